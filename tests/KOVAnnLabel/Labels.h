/*
 * Sets up what tests of labels share: a document with a definition, and a drawing of its own in
 * which labels of that definition are placed. Library builds the definition, with one fixed text
 * and one that each label may change. Labels places instances, reads their texts, table cells and
 * imports back, and prints sheets as SVG text to search in. After a change in the definition,
 * Follow has to run before the labels are read, as it synchronises both views and then updates the
 * sheet.
 */
#pragma once
#include "KOVAnn2DSymbolFactory.h"
#include "KOVAnnLabelServices.h"
#include "KOVIAnn2DSymbol.h"
#include "KOVIAnnLabelImport.h"
#include "KOVIAnnLabelImportSet.h"
#include "KOVIAnnLabelImportSetManager.h"
#include "KOVIAnnLabelInstance.h"
#include "KOVIAnnLabelInstanceFactory.h"
#include "KOVIAnnPickableInSymbol.h"
#include "KOVIAnnSet.h"
#include "KOVIAnnSymbolModel.h"
#include "KOVIAnnTableFactory.h"
#include "KOVIAnnTextFactory.h"
#include "KOVIDftText.h"
#include "KOVIDibPrintGeoVisu.h"
#include "KOVIDrwTable.h"
#include "KOVIDrwTextProperties.h"
#include "KOVPrint.h"
#include "TestDrawing.h"

/// A document in which labels are defined, with one that shows a line, a text that is the same in all labels, and one
/// that each has of its own.
class Library {
public:
    // AddSymbol already needs view_ here, which works because document_ and view_ are declared
    // before definition_ and so are ready by then. The handles line_ and text_ are filled in the
    // body, once the symbol has content to put them in.
    Library() : definition_(AddSymbol())
    {
        const KOVISpecObject_var content = GetContent(definition_);
        line_ = KOVDrawingGeometry(content).AddLine({1, 2}, {31, 2});
        AddText(content, {2, 4}, "Fixed");
        text_ = AddText(content, {2, 12}, "Own");
        // This is what makes the second text one of the label's own; "Fixed" goes without it.
        KOVIAnnPickableInSymbol_var(text_)->SetPickableInSymbol(true);
        KOVIDrwTextProperties_var(definition_)->SetFrameType(KOVFrameRectangle);
    }
    // Runs during construction, so it may use document_ and view_ but none of the members after
    // them.
    KOVIAnn2DSymbol_var AddSymbol() const
    {
        KOVIAnn2DSymbol_var symbol;
        EXPECT_EQ(KOVAnn2DSymbolFactory(view_.GetObject()).CreateSymbolFromReference(nullptr, {5, 6}, symbol), S_OK);
        return symbol;
    }
    static KOVISpecObject_var GetContent(const KOVIAnnSymbolModel_var& symbol) { return symbol->GetContent(); }
    // Works for any place that offers a text factory, such as the content of a symbol or a view.
    static KOVIDftText_var AddText(const KOVISpecObject_var& place, const KOVMathPoint2D& position, const char* string)
    {
        KOVBaseUnknown_var text;
        EXPECT_EQ(KOVIAnnTextFactory_var(place)->CreateText(position, text), S_OK);
        KOVIDftText_var(text)->SetString(string);
        return text;
    }
    /// One that the labels have of their own.
    KOVIDrwTable_var AddTable(const KOVListValKOVUnicodeString& cells, int columns = 1) const
    {
        KOVIDrwTable_var table;
        const KOVIAnnTableFactory_var factory = GetContent(definition_);
        // The number of rows follows from the texts: 6 cells in 2 columns make 3 rows. The
        // division rounds down, so the number of cells should be a multiple of the columns, and
        // columns mustn't be 0.
        EXPECT_EQ(factory->CreateTable({1, 30}, cells.Size() / columns, columns, cells, table), S_OK);
        KOVIAnnPickableInSymbol_var(table)->SetPickableInSymbol(true);
        return table;
    }

    // Keep the order of these members: the view is created in the document, and the definition in
    // the view.
    const KOVDrawingDocument_var document_{new KOVDrawingDocument};
    const KOVISpecObject_var view_ = document_->CreateView(document_->CreateSheet("", 100, 100), "", 0, 0);
    const KOVIAnn2DSymbol_var definition_;
    KOVISpecObject_var line_;
    KOVIDftText_var text_;
};

class Labels : public TestDrawing {
protected:
    // The definition may belong to another document than the view, as it does with the one in
    // library_.
    static KOVIAnn2DSymbol_var AddLabel(const KOVISpecObject_var& view, const KOVMathPoint2D& position,
                                        const KOVBaseUnknown_var& definition)
    {
        KOVBaseUnknown_var label;
        EXPECT_EQ(KOVIAnnLabelInstanceFactory_var(view)->CreateLabelInstance(&position, nullptr, definition.GetObject(),
                                                                             label),
                  S_OK);
        return label;
    }
    KOVIAnn2DSymbol_var AddLabel(const KOVMathPoint2D& position = {10, 20}) const
    {
        return AddLabel(view_, position, library_.definition_);
    }
    // Lists count from 1, so this is the first instance. The label has to have one.
    static KOVIAnnLabelInstance_var GetInstance(const KOVIAnn2DSymbol_var& label)
    {
        KOVListValKOVBaseUnknown_var instances;
        label->ListLabelInstances(instances);
        return instances.GetAt(1);
    }
    // The result of the call isn't checked, so a test that depends on the import should look at
    // the handle.
    static KOVIAnnLabelImport_var GetImport(const KOVIAnn2DSymbol_var& label)
    {
        KOVIAnnLabelImport_var import;
        GetInstance(label)->GetImport(import);
        return import;
    }
    // A view without a set of imports gives an empty list.
    static KOVListValKOVBaseUnknown_var ListImports(const KOVISpecObject_var& view)
    {
        KOVListValKOVBaseUnknown_var imports;
        KOVIAnnLabelImportSet_var set;
        KOVIAnnLabelImportSetManager_var(view)->GetImportSet(set);
        if (set) set->GetImports(imports);
        return imports;
    }
    static KOVListVal<KOVIDftText_var> ListTexts(const KOVIAnn2DSymbol_var& label)
    {
        KOVListVal<KOVIDftText_var> texts;
        KOVListValKOVBaseUnknown_var members;
        KOVIAnnSet_var(label)->ListAnnotations(members);
        // Converting a member that isn't a text gives a null handle, which is skipped; the others
        // keep their order.
        for (const KOVIDftText_var text : members)
            if (text) texts.Append(text);
        return texts;
    }
    // Each string is followed by a space, so the texts "a" and "b" give "a b ", and an empty text
    // still shows as a space.
    static std::string GetStrings(const KOVListVal<KOVIDftText_var>& texts)
    {
        std::string all;
        for (const KOVIDftText_var& text : texts) {
            KOVUnicodeString string;
            text->GetString(string);
            all += string.ConvertToUTF8() + ' ';
        }
        return all;
    }
    static std::string GetTexts(const KOVIAnn2DSymbol_var& label) { return GetStrings(ListTexts(label)); }
    // Gives the first table among the annotations of the label, or null if there is none.
    static KOVIDrwTable_var GetTable(const KOVIAnnSet_var& label)
    {
        KOVListValKOVBaseUnknown_var members;
        label->ListAnnotations(members);
        for (const KOVIDrwTable_var table : members)
            if (table) return table;
        return nullptr;
    }
    // The list is empty both when the label has no table and when its cells can't be read.
    static KOVListVal<KOVIDftText_var> ListCells(const KOVIAnnSet_var& label)
    {
        KOVListValKOVBaseUnknown_var cells;
        KOVListVal<KOVIDftText_var> texts;
        if (const KOVIDrwTable_var table = GetTable(label); table && table->GetCells(cells) == S_OK)
            for (const KOVBaseUnknown_var& cell : cells) texts.Append(cell);
        return texts;
    }
    std::string Print() const { return KOVMakeSVG({KOVIDibPrintGeoVisu_var(sheet_)->BuildRep(), 420, 297}); }
    // For sheets of 100 by 100, like the one that Library creates.
    static std::string PrintPage(const KOVISpecObject_var& sheet)
    {
        return KOVMakeSVG({KOVIDibPrintGeoVisu_var(sheet)->BuildRep(), 100, 100});
    }
    // The search goes on one character after each find, so overlapping ones count too: "aa" is
    // found twice in "aaa".
    static int Count(const std::string& page, const std::string& text)
    {
        int count = 0;
        for (std::size_t at = page.find(text); at != page.npos; at = page.find(text, at + 1)) ++count;
        return count;
    }
    /// Takes over what changed in definitions.
    HRESULT Follow() const
    {
        // Both views are synchronised even if the first one reports something. The last result
        // other than S_OK is returned, so a S_FALSE from view_ isn't hidden by a S_OK from
        // otherView_.
        HRESULT result = S_OK;
        for (const KOVISpecObject_var& view : {view_, otherView_})
            if (const HRESULT each = KOVAnnLabelServices::SynchronizeAllLabelsWithLink(view); each != S_OK)
                result = each;
        // Comes after the synchronisation, so that the sheet is brought up to date with what that
        // changed.
        sheet_->Update();
        EXPECT_TRUE(sheet_->IsUpToDate());
        return result;
    }

    // Each test gets a library of its own and may change the definition freely.
    Library library_;
    // A second view on the same sheet, for labels that don't share view_. Follow covers it as
    // well.
    const KOVISpecObject_var otherView_ = drawing_->CreateView(sheet_, "Other", 200, 50, 1);
};
