// Annotations as the host's other elements are: with a selection path, an alias and groups.
#include "KOVAnnSelectionHelper.h"
#include "KOVCheck.h"
#include "KOVIAlias.h"
#include "KOVIDibBuildPathFromView.h"
#include "KOVIDifGroupable.h"
#include "KOVISpecAttrAccess.h"
#include "KOVKeysDrwAnnotation.h"
#include "StubKOVIAnnSymbolModel.h"
#include "TestDrawing.h"

// Bound to SymbolModel at the end of the file, so that objects of this type count label updates,
// whereas a DrwText leaves the count at 0.
KOV_TEST_TYPE(LabelImportType, "AnnLabelImport")

namespace {

using Elements = KOVListValKOVBaseUnknown_var;

class Selection : public TestDrawing {
protected:
};

// Path elements are numbered from 1 to GetSize(). The copy lets a whole path be compared with an
// expected list.
Elements List(const KOVPathElement& path)
{
    Elements elements;
    for (int i = 1; i <= path.GetSize(); ++i) elements.Append(path.GetElement(i));
    return elements;
}

TEST_F(Selection, PathsLeadDownToTheAnnotation)
{
    // A table completes a path itself, an arrow doesn't.
    const KOVISpecObject_var table = AddTo(view_, "Elements", "DrwTable"), cell = AddTo(table, "CellList", "DrwText"),
                             arrow = AddTo(view_, "Elements", "DrwArrow"),
                             text = AddTo(arrow, "HeadAssocPos", "DrwText");
    // The path handed in is "reached", and "completed" is the same path afterwards. An empty one
    // is filled from the root down, one that stops at an ancestor gets just the rest, and one that
    // already ends at the annotation stays as it is.
    const struct {
        KOVISpecObject_var annotation;
        Elements reached, completed;
    } cases[] = {
        {table, {view_}, {view_, table}},
        {cell, {view_}, {view_, table, cell}},
        {cell, {view_, table}, {view_, table, cell}},
        {cell, {view_, table, cell}, {view_, table, cell}},
        {cell, {}, {drawing_->GetRoot(), sheet_, view_, table, cell}},
        {text, {view_}, {view_, arrow, text}},
        {text, {view_, arrow}, {view_, arrow, text}},
    };
    for (const auto& each : cases) {
        KOVPathElement path;
        for (const KOVBaseUnknown_var& element : each.reached) path.AddChildElement(element);
        EXPECT_EQ(KOVIDibBuildPathFromView_var(each.annotation)->BuildPathFromView(path), S_OK);
        EXPECT_EQ(List(path), each.completed) << each.reached.Size() << " of " << each.completed.Size();
    }
}

TEST_F(Selection, IsKeptWhateverBecomesOfThePath)
{
    // The helper has to hold a path of its own: emptying the one it was made from must not empty
    // the kept selection.
    KOVPathElement path(view_.GetObject());
    const KOVHandle<KOVAnnSelectionHelper> kept(new KOVAnnSelectionHelper(path));
    path.RemoveElements();
    EXPECT_EQ(List(kept->GetPrivateSelection()), (Elements{view_}));
}

// Global because the binding creates the SymbolModel objects and the test has no pointer to them.
int LabelImports = 0;

class SymbolModel : public StubKOVIAnnSymbolModel<> {
public:
    using StubKOVIAnnSymbolModel::StubKOVIAnnSymbolModel;
    HRESULT UpdateForLabelImport() override { return ++LabelImports, S_OK; }
};

TEST_F(Selection, AnAliasIsStoredAndKnownToTheLabelsOfASymbol)
{
    const struct {
        const char* type;
        int labelImports;
    } cases[] = {{"DrwText", 0}, {LabelImportType, 1}};
    for (const auto& each : cases) {
        LabelImports = 0;
        const KOVISpecObject_var annotation = AddTo(view_, "Elements", each.type);
        const KOVIAlias_var alias = annotation;
        EXPECT_EQ(alias->GetAlias(), each.type) << "the host's default";
        alias->SetAlias("Note");
        EXPECT_EQ(alias->GetAlias(), "Note");
        // Reading the attribute shows that the alias is stored in the annotation and not just held
        // by the interface.
        EXPECT_EQ(KOVISpecAttrAccess_var(annotation)->GetString(KOVKeySetDraftCatalog::DrwAnnotationDrwAliasName),
                  "Note");
        EXPECT_EQ(LabelImports, each.labelImports);
    }
}

TEST_F(Selection, GroupsTakeAnnotations)
{
    // A view of type View2DL serves as the group, through the binding at the end of the file.
    const KOVISpecObject_var group = drawing_->CreateView(sheet_, "", 0, 0, 1, "View2DL"),
                             text = AddTo(view_, "Elements", "DrwText");
    const KOVIDifGroupable_var groupable = text;
    EXPECT_FALSE(groupable->IsGrouped());
    EXPECT_EQ(groupable->AddToGroup(group), S_OK);
    EXPECT_TRUE(groupable->IsGrouped());
    // Joining a group moves the text in the tree: its father is no longer the view.
    EXPECT_TRUE(text->GetFather() == group);
    // Begun after the successful call, so the one failure it holds comes from the sheet, which is
    // no group.
    const KOVCheckLog log;
    EXPECT_EQ(groupable->AddToGroup(sheet_), E_UNEXPECTED);
    EXPECT_EQ(log.GetFailures().size(), 1u);
}

} // namespace

KOV_BOA(KOVIAnnSymbolModel, SymbolModel, LabelImportType)
KOV_BOA(KOVIDifGroup, KOVIDifGroup, "View2DL")
