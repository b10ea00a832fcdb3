/*
 * Checks a drawing document from its sheets and views through standards, styles and fonts to
 * updates, services and what is shown. The small classes in between are attached to a test type of
 * element or registered as observers, and write short notes to a common log. A test acts on the
 * document and compares the notes that TakeLog hands out and empties, which pins down the order
 * and number of the calls. The fixture offers one sheet of 420 x 297 with a view at 100, 50 and
 * scale 2. Static settings are put back where a test changes them.
 */
#include "ExpectNear.h"
#include "KOV2DCustomRep.h"
#include "KOVAnnAnnotationFilter.h"
#include "KOVAttributeInfos.h"
#include "KOVCheck.h"
#include "KOVCompDrwUpdateAdapter.h"
#include "KOVDftStyle.h"
#include "KOVDftStyleToolbox.h"
#include "KOVDibAnnServices.h"
#include "KOVDibCoordConverter.h"
#include "KOVDibModelerUndoRedoServices.h"
#include "KOVDibSettingsToolbox.h"
#include "KOVDibUDLObjectsFactoryServices.h"
#include "KOVDibViewEltFactoryAdapter.h"
#include "KOVDibVisuToolbox.h"
#include "KOVDrwFontList.h"
#include "KOVDrwStandard.h"
#include "KOVError.h"
#include "KOVIAlias.h"
#include "KOVIAnn2DPresentationContext.h"
#include "KOVIAnnAnnotationSet.h"
#include "KOVIAnnSet.h"
#include "KOVIAnnUpdateImpactable.h"
#include "KOVIBuild.h"
#include "KOVIDftStandard.h"
#include "KOVIDftStandardManager.h"
#include "KOVIDftStyle.h"
#include "KOVIDftViewPositioning.h"
#include "KOVIDibAppKey.h"
#include "KOVIDibBuildPathFromView.h"
#include "KOVIDibCsvTableRootGenerator.h"
#include "KOVIDibPrintGeoVisu.h"
#include "KOVIDibSheetsContainer.h"
#include "KOVIDibUpdateStatusGatherer.h"
#include "KOVIDifSymbolContainer.h"
#include "KOVIInstance.h"
#include "KOVIInstanceAttributes.h"
#include "KOVIModelEvents.h"
#include "KOVISpecAttrAccess.h"
#include "KOVIVisProperties.h"
#include "KOVIYubObject.h"
#include "KOVIYubParmFactory.h"
#include "KOVKeysView.h"
#include "KOVLayer.h"
#include "KOVMathConstant.h"
#include "KOVNotification.h"
#include "KOVPrint.h"
#include "KOVVisManager.h"
#include "LifeCycleObject.h"
#include "TestDrawing.h"
#include "TIEKOVI2DGeoVisu.h"
#include "TIEKOVIDrwUpdateListener.h"
#include <set>

// The classes below are tied to this one type, so an element made of it observes positions, takes
// styles, is updated, built and shown all at once, in whichever test it is used.
KOV_TEST_TYPE(ElementType, "AnnShapeElement")

namespace {

namespace Keys = KOVKeySetDraftCatalog;

class Drawing : public TestDrawing {
protected:
    // The names are part of what is expected later, in the notes of the observers, in the title
    // block and as values of keys.
    void SetUp() override
    {
        KOVIAlias_var(sheet_)->SetAlias("One");
        KOVIAlias_var(view_)->SetAlias("Front");
    }
};

// --- sheets and views

/// Notes the event, the sheet and how many there are while it is told.
class SheetObserver : public KOVIDibSheetsContainerObserver {
public:
    // Keeps a handle on the root, so the numbers can still be asked for while a sheet is being
    // removed.
    explicit SheetObserver(const KOVISpecObject_var& drawing) : sheets_(drawing) {}
    HRESULT OnSheetAdded(const KOVBaseUnknown_var& sheet) override { return Note("+", sheet); }
    HRESULT OnSheetRemoved(const KOVBaseUnknown_var& sheet) override { return Note("-", sheet); }
    HRESULT OnSheetMoved(const KOVBaseUnknown_var& sheet) override { return Note("~", sheet); }
    HRESULT OnSheetRenamed(const KOVBaseUnknown_var& sheet) override { return Note("=", sheet); }

private:
    // Yields for example +Two2/2 for a second sheet named Two. Number and count are asked for
    // during the call, so the note shows the state observers meet at that moment. This method
    // hides the function of the same name, which is why the call in it has to name the global one.
    HRESULT Note(const char* event, const KOVBaseUnknown_var& sheet)
    {
        int number = 0, count = 0;
        sheets_->GetSheetNumber(sheet, number);
        sheets_->GetNumberOfSheets(count);
        ::Note(event + KOVIAlias_var(sheet)->GetAlias() + KOVUnicodeString::BuildFromNum(number) + "/" +
               KOVUnicodeString::BuildFromNum(count));
        return S_OK;
    }
    const KOVIDibSheetsContainer_var sheets_;
};

TEST_F(Drawing, SheetsAreNumberedAndTheirObserversHearOfThem)
{
    const KOVISpecObject_var& root = drawing_->GetRoot();
    const KOVIDibSheetsContainerObservable_var sheets = root;
    KOVIDibSheetsContainerObserver_var observer(new SheetObserver(root));
    EXPECT_EQ(sheets->Register(observer), S_OK);
    // A second registration is answered with S_FALSE and has no effect: the log below has one note
    // for each event.
    EXPECT_EQ(sheets->Register(observer), S_FALSE);

    const KOVISpecObject_var second = drawing_->CreateSheet("Two", 297, 210);
    EXPECT_EQ(drawing_->MoveSheet(second, 1), S_OK);
    // There are two sheets, so place 3 does not exist; the refused move leaves no note.
    EXPECT_EQ(drawing_->MoveSheet(second, 3), E_INVALIDARG);
    // The other sheet was moved to the front before, so this one now reports number 2.
    KOVIAlias_var(sheet_)->SetAlias("First");
    root->RemoveComponent(second);
    EXPECT_EQ(TakeLog(), "+Two2/2 ~Two1/2 =First2/2 -Two1/2 ") << "a sheet that goes is still counted";

    // The root does not keep its observers alive. With the last handle gone the observer is
    // forgotten, and the next sheet leaves no note.
    observer = nullptr;
    drawing_->CreateSheet("Three", 297, 210);
    EXPECT_EQ(TakeLog(), "");
}

TEST(DrawingEnd, IsNotToldToTheObserversOfItsSheets)
{
    // The log outlives a single test, so what earlier ones left in it is dropped first.
    TakeLog();
    KOVDrawingDocument_var drawing(new KOVDrawingDocument);
    const KOVISpecObject_var root = drawing->GetRoot();
    const KOVIDibSheetsContainerObserver_var observer(new SheetObserver(root));
    KOVIDibSheetsContainerObservable_var(root)->Register(observer);
    // A weak reference, as a handle would keep the sheet alive and the last check would have no
    // meaning.
    const KOVBaseUnknown_WR sheet(drawing->CreateSheet("One", 420, 297));
    // Drops the note on the sheet just added, so that what remains comes from the end of the
    // document.
    TakeLog();
    drawing = nullptr;
    EXPECT_EQ(TakeLog(), "");
    EXPECT_FALSE(sheet);
}

TEST(DrawingEnd, LeavesTheContainerWithoutADocument)
{
    KOVDrawingDocument_var drawing(new KOVDrawingDocument);
    const KOVIContainer_var container = drawing->GetContainer();
    EXPECT_TRUE(container->GetDocument() == drawing);
    drawing = nullptr;
    // The container may be held longer than its document and must then answer null instead of
    // handing out an object that is gone.
    EXPECT_FALSE(container->GetDocument());
}

class PositioningObserver : public KOVIDftViewPositioningObserver {
public:
    using KOVIDftViewPositioningObserver::KOVIDftViewPositioningObserver;
    // Carries no numbers, so an observer has to ask the view for its new position.
    void OnPositioningChanged() override { Note("moved"); }
};
KOV_BOA(KOVIDftViewPositioningObserver, PositioningObserver, ElementType)

TEST_F(Drawing, AViewIsAContextThatTellsWhereItIs)
{
    const KOVIDftViewPositioning_var positioning = view_;
    const KOVIDftViewPositioningObserver_var observer(new PositioningObserver);
    EXPECT_EQ(positioning->Register(observer), S_OK);
    // A scale of 0, a number that is not one and an infinite scale are refused before anything is
    // written. The log later holds a single note, which belongs to the one call that succeeds.
    EXPECT_EQ(positioning->SetPositioning(1, 2, KOVPI / 2, 0), E_INVALIDARG);
    EXPECT_EQ(positioning->SetPositioning(1, std::nan(""), 0, 1), E_INVALIDARG);
    EXPECT_EQ(positioning->SetPositioning(1, 2, 0, HUGE_VAL), E_INVALIDARG);
    EXPECT_FALSE(drawing_->CreateView(sheet_, "", NAN, 2));
    EXPECT_EQ(positioning->SetPositioning(1, 2, KOVPI / 2, 3), S_OK);
    EXPECT_EQ(TakeLog(), "moved ");

    const KOVIAnn2DPresentationContext_var context = view_;
    double x = 0, y = 0, angle = 0;
    EXPECT_EQ(context->GetScale(x, y), S_OK);
    // A view has a single scale, which is given for both directions.
    EXPECT_EQ(std::pair(x, y), std::pair(3., 3.));
    EXPECT_EQ(context->GetPosition(x, y), S_OK);
    EXPECT_EQ(std::pair(x, y), std::pair(1., 2.));
    EXPECT_EQ(context->GetAngle(angle), S_OK);
    EXPECT_EQ(angle, KOVPI / 2);

    EXPECT_EQ(positioning->Unregister(observer), S_OK);
    positioning->SetPositioning(0, 0, 0, 1);
    EXPECT_EQ(TakeLog(), "");
}

class InstanceListener : public KOVIInstanceListener {
    // Reports the type and not the name, so a change of the view can be told from one of its
    // sheet.
    HRESULT OnInstanceChange(const KOVIInstance_var& instance) override
    {
        Note("changed " + KOVUnicodeString(instance->Type()->Name()));
        return S_OK;
    }
};

TEST_F(Drawing, ARuleThatWritesTheScaleOfAViewPlacesTheView)
{
    const KOVIInstanceListener_var listener(new InstanceListener);
    const KOVIDftViewPositioningObserver_var observer(new PositioningObserver);
    KOVIInstance_var(view_)->AddInstanceListener(listener);
    KOVIInstance_var(sheet_)->AddInstanceListener(listener);
    KOVIDftViewPositioning_var(view_)->Register(observer);

    const KOVIYubParmFactory_var values = KOVParmDictionary::GetVolatileFactory();
    const KOVIInstanceAttributes_var view = view_, sheet = sheet_;
    // Writing through attributes keeps the same limits as the methods do: no scale of 0, no
    // negative or infinite width. Neither listeners nor observers hear of a refused value.
    EXPECT_EQ(view->SetValue("Scale", values->CreateReal("", 0)), E_INVALIDARG);
    EXPECT_EQ(sheet->SetValue("Width", values->CreateReal("", -1)), E_INVALIDARG);
    EXPECT_EQ(sheet->SetValue("Width", values->CreateReal("", HUGE_VAL)), E_INVALIDARG);
    EXPECT_EQ(TakeLog(), "");
    EXPECT_EQ(view->SetValue("Scale", values->CreateReal("", 5)), S_OK);
    // One write gives one note from each side, the position first. The listener on the sheet is
    // silent, as a view does not pass its change on.
    EXPECT_EQ(TakeLog(), "moved changed View ");
    EXPECT_EQ(view->GetValue("Scale")->GetText(), "5");
    EXPECT_EQ(view->GetValue("PositionX")->GetText(), "100");

    TakeLog();
    // The other way round leads to the same two notes, so both ways of placing a view are equal
    // for those who listen.
    KOVIDftViewPositioning_var(view_)->SetPositioning(0, 0, 0, 1);
    EXPECT_EQ(TakeLog(), "moved changed View ");
}

TEST_F(Drawing, SheetsNeedASizeAndViewsASheetAndAScale)
{
    // Counted before the failing calls, so that anything they left behind would show in the last
    // check.
    const int features = container_->GetNumberOfFeatures();
    EXPECT_FALSE(drawing_->CreateSheet("", 420, 0));
    EXPECT_FALSE(drawing_->CreateSheet("", HUGE_VAL, 297));
    EXPECT_FALSE(drawing_->CreateView(sheet_, "", 0, 0, 0));
    EXPECT_FALSE(drawing_->CreateView(sheet_, "", 0, 0, HUGE_VAL));
    drawing_->GetRoot()->RemoveComponent(sheet_);
    EXPECT_FALSE(drawing_->CreateView(sheet_, "", 0, 0));
    // Four refused creations add nothing. Removing the sheet takes its view along, which makes the
    // difference 2.
    EXPECT_EQ(container_->GetNumberOfFeatures(), features - 2) << "the sheet and its view";
}

// Is factory and operation in one: Build hands the object to the adapter, which asks it back for
// the view and the element. The element is made beforehand, so the test can compare it with what
// comes out of Build.
class ElementFactory : public KOVDibViewEltFactoryAdapter, private KOVDibViewEltInstantiateOp {
public:
    ElementFactory(const KOVBaseUnknown_var& view, const KOVISpecObject_var& element) : view_(view), element_(element)
    {
    }
    KOVBaseUnknown_var Build() { return BuildDibViewElt(*this); }

private:
    KOVBaseUnknown_var GetFactoryTargetView() override { return view_; }
    KOVISpecObject_var Instantiate() override { return element_; }

    const KOVBaseUnknown_var view_;
    const KOVISpecObject_var element_;
};

TEST_F(Drawing, AFactoryPutsElementsIntoAView)
{
    const KOVISpecObject_var text = Make("DrwText");
    EXPECT_TRUE(ElementFactory(view_, text).Build() == text);
    EXPECT_TRUE(text->GetFather() == view_);
    // The text is in the view by now, and a refused target does not take it out: the set below
    // still has it.
    EXPECT_FALSE(ElementFactory(sheet_, text).Build()) << "a sheet holds views alone";
    EXPECT_FALSE(ElementFactory(nullptr, text).Build());

    const KOVIAnnAnnotationSet_var set = view_;
    EXPECT_EQ(set->GetNbAnnotations(), 1);
    EXPECT_EQ(set->IsAnnotationInSet(text.GetObject()), S_OK);
    EXPECT_EQ(set->IsAnnotationInSet(sheet_.GetObject()), S_FALSE);
    // Collects what it accepts. FilterAnnotations fills it and Next hands the matches out one by
    // one, so the table added below must not turn up.
    struct Texts : KOVAnnAnnotationFilter {
        bool Accepts(KOVBaseUnknown* annotation) const override { return annotation->IsAKindOf("DrwText"); }
    } texts;
    ElementFactory(view_, Make("DrwTable")).Build();
    EXPECT_EQ(set->FilterAnnotations(texts), S_OK);
    EXPECT_TRUE(texts.Next() == text);
    EXPECT_FALSE(texts.HasNext());

    EXPECT_EQ(set->RemoveAnnotation(text.GetObject()), S_OK);
    // Removing is deleting here: the handle of the test becomes null, although it was never reset.
    EXPECT_TRUE(text.IsNull());
    EXPECT_EQ(set->RemoveAllAnnotations(), S_OK);
    EXPECT_TRUE(set->IsEmpty());
}

TEST_F(Drawing, TheAnnotationsOfAViewAreWithoutItsGeometry)
{
    const KOVISpecObject_var line = KOVDrawingGeometry(view_).AddLine({0, 0}, {1, 1}), text = Make("DrwText"),
                             other = drawing_->CreateView(sheet_, "Other", 0, 0);
    EXPECT_EQ(KOVIAnnSet_var(other)->AddAnnotation(text.GetObject()), S_OK);
    // An annotation belongs to one view, so adding it to a second one takes it out of the first
    // without an extra call.
    EXPECT_EQ(KOVIAnnSet_var(view_)->AddAnnotation(text.GetObject()), S_OK);
    EXPECT_TRUE(text->GetFather() == view_);
    EXPECT_TRUE(KOVIAnnAnnotationSet_var(other)->IsEmpty()) << "it moved";
    EXPECT_EQ(KOVIAnnSet_var(view_)->AddAnnotation(nullptr), E_FAIL);

    const KOVIAnnAnnotationSet_var set = view_;
    EXPECT_EQ(set->GetNbAnnotations(), 1);
    EXPECT_EQ(set->IsAnnotationInSet(line.GetObject()), S_FALSE);
    // Clears annotations alone. The line is an element of the view too, but neither counted nor
    // removed here.
    EXPECT_EQ(set->RemoveAllAnnotations(), S_OK);
    EXPECT_TRUE(text.IsNull());
    EXPECT_FALSE(line.IsNull());
}

TEST_F(Drawing, SymbolsAreListedAtAnyDepth)
{
    const KOVISpecObject_var symbol = Make("DrwAnnLabel");
    ElementFactory(view_, Make("DrwText")).Build();
    ElementFactory(view_, symbol).Build();
    // From the root, the sheet and the view the same symbol is found, once each, and the plain
    // text next to it is left out.
    for (const KOVISpecObject_var& container : {drawing_->GetRoot(), sheet_, view_}) {
        KOVListValKOVBaseUnknown_var symbols;
        EXPECT_EQ(KOVIDifSymbolContainer_var(container)->ListSymbols(symbols), S_OK);
        ASSERT_EQ(symbols.Size(), 1);
        EXPECT_TRUE(symbols[1] == symbol);
    }
}

TEST_F(Drawing, APathLeadsFromTheDocumentDownToAView)
{
    KOVPathElement path;
    EXPECT_EQ(KOVIDibBuildPathFromView_var(view_)->BuildPathFromView(path), S_OK);
    // The second call with the same path checks that it is filled anew; appending would give 6
    // elements instead of 3.
    EXPECT_EQ(KOVIDibBuildPathFromView_var(view_)->BuildPathFromView(path), S_OK);
    ASSERT_EQ(path.GetSize(), 3);
    EXPECT_TRUE(path.GetElement(1) == drawing_->GetRoot());
    EXPECT_TRUE(path.GetElement(2) == sheet_);
    EXPECT_TRUE(path.GetElement(3) == view_);
}

// --- standards and styles

TEST(DrawingStandard, EachHasWhatAnnotationsAskFor)
{
    for (const char* name : {"ISO", "ANSI", "ASME", "JIS"}) {
        SCOPED_TRACE(name);
        const KOVIDrwStandard_var standard = KOVDrwStandard::Create(name);
        ASSERT_TRUE(standard);
        KOVUnicodeString text;
        EXPECT_EQ(standard->GetName(text), S_OK);
        EXPECT_EQ(text, name);
        EXPECT_GT(standard->GetVersion(), 260);
        EXPECT_TRUE(KOVIDftStandard_var(standard));

        const char* numbers[] = {"Annotation.Text.LeaderGap",
                                 "Annotation.Text.LeaderVertSpace",
                                 "Annotation.BlankBackground.AroundLeader.Margin",
                                 "Annotation.BlankBackground.AroundLeader.MarginAroundRef",
                                 "Annotation.BlankBackground.AroundValue.Margin",
                                 "Annotation.Welding.FlagParameter.Parameter1",
                                 "Annotation.Roughness.ExtensionLine.GapToSurf",
                                 "DressUp.Symbols.FilledArrow.Angle",
                                 "Dimension.SYMBFilledArrowSide"};
        for (const char* key : numbers) {
            // Starts below zero, so a call that reports success without writing the value fails
            // the second check.
            double value = -1;
            EXPECT_EQ(standard->GetDoubleParameter(key, value), S_OK) << key;
            EXPECT_GT(value, 0) << key;
        }

        int symbols = 0, frames = 0;
        EXPECT_EQ(standard->GetNumberOfEntries("EngineeringSymbols", symbols), S_OK);
        EXPECT_EQ(symbols, 42);
        // A set drops duplicates. If it ends up with as many positions as there are symbols, no
        // two symbols share one.
        std::set<int> positions;
        for (int entry = 1, position = 0; entry <= symbols; ++entry) {
            EXPECT_EQ(standard->GetStringAttribute("EngineeringSymbols.Name", entry, text), S_OK);
            EXPECT_EQ(standard->GetIntegerAttribute("EngineeringSymbols.Position", entry, position), S_OK);
            positions.insert(position);
        }
        EXPECT_EQ(int(positions.size()), symbols);

        EXPECT_EQ(standard->GetNumberOfEntries("Frames", frames), S_OK);
        ASSERT_EQ(frames, 21);
        for (int entry = 1, type = 0; entry <= frames; ++entry) {
            EXPECT_EQ(standard->GetIntegerAttribute("Frames.Type", entry, type), S_OK);
            // Entries count from 1, and the type of a frame is equal to its entry, so the one may
            // serve as the other.
            EXPECT_EQ(type, entry);
        }
    }
    EXPECT_FALSE(KOVDrwStandard::Create("Common of nobody"));
}

TEST(DrawingStandard, IsReadFromText)
{
    // The text has one key and its values on a line, quotes around values with blanks, comments
    // after a hash sign and tables between node and end. Columns follow the name of the table, and
    // a dash leaves a cell empty.
    const KOVIDrwStandard_var standard(new KOVDrwStandard(R"(
        name House
        version 89
        General.AllowedTextFonts "Fine Font" Other
        Gap 1.5        # replaced below
        Gap 2.5
        node Frames Name Length
          "Flag note" 12.5
          Item -
        end
        node Frames Name Type
          Later 3
        end)"));
    EXPECT_EQ(standard->GetVersion(), 89);

    // The variables get values beforehand, since a failed query must leave them as they were.
    double real = 7;
    int integer = 7;
    KOVUnicodeString text = "kept";
    EXPECT_EQ(standard->GetDoubleParameter("Gap", real), S_OK);
    // A key given twice has its last value.
    EXPECT_EQ(real, 2.5);
    EXPECT_EQ(standard->GetIntegerParameter("Nothing", integer), E_FAIL);
    EXPECT_EQ(standard->GetStringParameter("Nothing", text), E_FAIL);
    EXPECT_EQ(integer, 7);
    EXPECT_EQ(text, "kept");

    KOVListValKOVUnicodeString fonts;
    EXPECT_EQ(standard->GetStringListParameter("General.AllowedTextFonts", fonts), S_OK);
    EXPECT_EQ(fonts, (KOVListValKOVUnicodeString{"Fine Font", "Other"}));
    EXPECT_EQ(standard->GetStringListParameter("Nothing", fonts), E_FAIL);

    EXPECT_EQ(standard->GetNumberOfEntries("Frames", integer), S_OK);
    // The second block of the same node goes on with the table: two entries from the first and one
    // from the second make 3.
    EXPECT_EQ(integer, 3);
    EXPECT_EQ(standard->GetNumberOfEntries("Nothing", integer), E_FAIL);
    EXPECT_EQ(standard->GetStringAttribute("Frames.Name", 1, text), S_OK);
    EXPECT_EQ(text, "Flag note");
    EXPECT_EQ(standard->GetDoubleAttribute("Frames.Length", 1, real), S_OK);
    EXPECT_EQ(real, 12.5);
    // Entries 0 and 4 lie outside the table, 2 has a dash for its length, and 3 comes from the
    // block that has no such column. All of them fail alike.
    for (int entry : {0, 2, 3, 4}) EXPECT_EQ(standard->GetDoubleAttribute("Frames.Length", entry, real), E_FAIL);
    // The first entry stems from the block without types, whereas the third one has its 3.
    EXPECT_EQ(standard->GetIntegerAttribute("Frames.Type", 1, integer), E_FAIL);
    EXPECT_EQ(standard->GetIntegerAttribute("Frames.Type", 3, integer), S_OK);
    EXPECT_EQ(integer, 3);
}

TEST(DrawingStandard, ReportsWrongValuesAndKeepsThoseBefore)
{
    // Every value after the include is wrong in some way: an unknown name, a comma for a point, no
    // number, a fraction for an integer, a word, and a number with a unit.
    const KOVIDrwStandard_var standard(new KOVDrwStandard(R"(
        include standards/ANSI.txt
        name "Acme works"
        Annotation.Text.LeaderGap 5,0
        Annotation.Text.LeaderVertSpace nan
        TXTDatumMode 1.5
        Own wide
        node Frames Name Length
          Acme 12mm
        end)"));
    KOVCheckLog log;
    // Asks for everything twice, to see that the answers stay the same and that no fault is
    // reported again.
    for (int round = 0; round < 2; ++round) {
        KOVUnicodeString name;
        EXPECT_EQ(standard->GetName(name), S_OK);
        EXPECT_EQ(name, "ANSI");
        double gap = 0, space = 0, own = 7;
        int mode = 0;
        EXPECT_EQ(standard->GetDoubleParameter("Annotation.Text.LeaderGap", gap), S_OK);
        EXPECT_EQ(standard->GetDoubleParameter("Annotation.Text.LeaderVertSpace", space), S_OK);
        EXPECT_EQ(standard->GetIntegerParameter("TXTDatumMode", mode), S_OK);
        // All three come from the included standard, whose values stand where the later ones
        // cannot be read.
        EXPECT_EQ(std::tuple(gap, space, mode), std::tuple(2, 1, 1));
        EXPECT_EQ(standard->GetDoubleParameter("Own", own), E_FAIL);
        // The included standard has 21 frames, so the one added here is entry 22.
        EXPECT_EQ(standard->GetDoubleAttribute("Frames.Length", 22, own), E_FAIL);
        EXPECT_EQ(own, 7);
    }
    // These are the name, the gap, the space, the mode, the own key and the length of the added
    // frame.
    EXPECT_EQ(log.GetFailures().size(), 6u) << "each once";
    log.Clear();
    KOVUnicodeString name;
    EXPECT_EQ(KOVIDrwStandard_var(new KOVDrwStandard("name Acme"))->GetName(name), S_OK);
    // Without an include there is no earlier name to keep, so the answer is the ISO standard.
    EXPECT_EQ(name, "ISO");
}

class StyledElement : public KOVIDftElementWithStyle {
public:
    using KOVIDftElementWithStyle::KOVIDftElementWithStyle;
    // The note names standard, type and style, so it shows from where the style was taken. The
    // result is that of setting the graphic properties, which is what ApplyStyle is expected to
    // pass on as S_OK.
    HRESULT SetStyle(const KOVIDftStyle_var& style, DftStyleApplyMode, DftStyleApplyContext) override
    {
        KOVUnicodeString standard;
        style->GetStandard()->GetName(standard);
        Note(standard + "/" + style->GetTypeName() + "/" + style->GetName());
        return KOVDftStyleToolbox::SetGraphicProperties(style, "Graphic", this, 0);
    }
    HRESULT GetCompliantStyleTypes(KOVListValKOVUnicodeString& types) override
    {
        types = {"Arrow"};
        return S_OK;
    }
};
KOV_BOA(KOVIDftElementWithStyle, StyledElement, ElementType)

TEST_F(Drawing, TheCurrentStyleOfTheDocumentsStandardIsApplied)
{
    const KOVIDftStandardManager_var manager = container_;
    // A sheet is an object but no standard, so it is refused and the next call sets the first
    // standard of this test.
    EXPECT_EQ(manager->SetCurrentStandard(sheet_), E_INVALIDARG);
    EXPECT_EQ(manager->SetCurrentStandard(KOVDrwStandard::Create("JIS")), S_OK);

    auto apply = [](const KOVISpecObject_var& element, const char* type, const char* name) {
        return KOVDftStyleToolbox::ApplyStyle(element.GetObject(), type, name, DftStyleKeepMissing, DftStyleOnCreation);
    };
    const KOVISpecObject_var element = Make(ElementType);
    // An empty name stands for the current style of the type; the log shows that this is Default.
    EXPECT_EQ(apply(element, "Arrow", ""), S_OK);
    EXPECT_EQ(apply(element, "Text", "Default"), S_OK);
    // A wrong style, a wrong type and an object without the style interface fail before SetStyle
    // is reached, so the log has two notes for five calls.
    EXPECT_EQ(apply(element, "Arrow", "Nobody's"), E_FAIL);
    EXPECT_EQ(apply(element, "Nothing", ""), E_FAIL);
    EXPECT_EQ(apply(sheet_, "Arrow", ""), E_FAIL) << "takes no style";
    EXPECT_EQ(TakeLog(), "JIS/Arrow/Default JIS/Text/Default ");

    KOVBaseUnknown_var standard;
    manager->GetCurrentStandard(standard);
    const KOVIDftStyleManager_var styles = standard;
    KOVUnicodeString name;
    KOVIDftStyle_var style;
    EXPECT_EQ(styles->GetCurrentStyleName("Text", name), S_OK);
    EXPECT_EQ(name, "Default");
    EXPECT_EQ(styles->SetCurrentStyleName("Text", "Nobody's"), E_FAIL);
    ASSERT_EQ(styles->GetStyle("Text", name, style), S_OK);
    // Standard and style manager are two interfaces of the same object, and a style leads back to
    // it.
    EXPECT_TRUE(style->GetStyleManager() == standard);
    KOVRawCollint colour;
    EXPECT_EQ(style->GetColorValue("Font.Color", colour), S_OK);
    EXPECT_EQ(colour, (KOVRawCollint{0, 0, 0}));
    EXPECT_EQ(style->GetStringValue("Font.Name", name), S_OK);
    EXPECT_EQ(name, "");

    ASSERT_EQ(styles->GetStyle("Table", "Default", style), S_OK);
    // A node may be a group or a value at the end of a path. The names further down show that a
    // path has to match by whole parts: Cell and Font.Siz are beginnings of existing names and are
    // still not found.
    for (const char* node : {"CellStyles", "CellStyles.WholeTable", "CellStyles.WholeTable.Font.Size", "Mirroring"})
        EXPECT_TRUE(style->HasNode(node)) << node;
    for (const char* node : {"CellStyles.TopRows", "Cell", "CellStyles.WholeTable.Font.Siz", ""})
        EXPECT_FALSE(style->HasNode(node)) << node;
}

TEST(DrawingStyles, DefaultGoesBeforeACompanysOwnWhileNoneIsChosen)
{
    const KOVHostFile own{"styles/Text/Bold.txt", ""}, usual{"styles/Text/Default.txt", ""},
        other{"styles/Text/Large.txt", ""};
    // Default wins although another file comes before it in the list. Without it the first one,
    // Bold, is taken, and an empty list gives an empty name.
    EXPECT_EQ(KOVGetUsualStyleName({own, usual, other}), "Default");
    EXPECT_EQ(KOVGetUsualStyleName({own, other}), "Bold");
    EXPECT_EQ(KOVGetUsualStyleName({}), "");
}

TEST(DrawingFonts, AreKnownByFileAndByShortName)
{
    const KOVDrwFontList* fonts = KOVDrwFontList::sGetDrwFontList();
    ASSERT_TRUE(fonts);
    for (const char* file : {"QXISO1.otf", "SYM1.font", "SYM2.font", "SSS4.font"}) {
        const int index = fonts->Index(file);
        ASSERT_GE(index, 0) << file;
        EXPECT_EQ(fonts->FontName(index), file);
        // File name and short name lead to the same index, which stays valid for FontName and
        // Regular as well.
        EXPECT_EQ(fonts->Index(fonts->ShortName(file)), index);
        EXPECT_EQ(fonts->Regular(file), index);
    }
    // Asked for bold and italic, a font with such a variant gives the name of that file, and one
    // without it gives itself. An unknown font ends at the default one.
    EXPECT_EQ(fonts->GetBestMatch("QXISO1.otf", true, true), "QXISO1BI.otf");
    EXPECT_LT(fonts->BoldItalic("SYM1.font"), 0);
    EXPECT_EQ(fonts->GetBestMatch("SYM1.font", true, true), "SYM1.font");
    EXPECT_LT(fonts->Index("nothing.font"), 0);
    EXPECT_EQ(fonts->ShortName("nothing.font"), "nothing.font");
    EXPECT_EQ(fonts->GetBestMatch("nothing.font", true, false), fonts->GetDrwDefaultFontName());

    KOVDrwFontList::SetAvailable(false);
    EXPECT_FALSE(KOVDrwFontList::sGetDrwFontList());
    // Whether fonts are available is a static setting, so it has to be switched on again for the
    // tests that follow.
    KOVDrwFontList::SetAvailable(true);
}

// --- places

TEST_F(Drawing, APointOfAViewHasAPlaceOnTheSheet)
{
    const KOVISpecObject_var view = drawing_->CreateView(sheet_, "Turned", 100, 50);
    KOVIDftViewPositioning_var(view)->SetPositioning(100, 50, KOVPIBY2, 2);
    const KOVDibCoordConverter converter((KOVPathElement(view.GetObject())));
    // Scaled by 2, the point 10, 3 becomes 20, 6; a quarter turn makes it -6, 20, and the shift by
    // 100, 50 gives 94, 70. The line below goes the same way back.
    ExpectNear(converter.LeafToTop({10, 3}), {94, 70});
    ExpectNear(converter.TopToLeaf({94, 70}), {10, 3});
}

TEST_F(Drawing, ALongTableGoesOnOnASheetOfItsOwn)
{
    const KOVISpecObject_var first = drawing_->CreateView(sheet_, "Parts", 100, 50, 2, "DrwDetail");
    const KOVIDibCsvTableRootGenerator_var roots = drawing_->GetRoot();
    // The argument goes in as the view that is full and comes out as the view to go on with, so
    // the first one is kept under a name of its own.
    KOVBaseUnknown_var view = first;
    ASSERT_EQ(roots->CreateNextTarget(view), S_OK);
    const KOVISpecObject_var next = view;
    EXPECT_STREQ(next->GetType(), "DrwDetail");
    EXPECT_FALSE(next->GetFather() == sheet_);
    EXPECT_TRUE(next->GetFather()->GetFather() == drawing_->GetRoot());
    // The new view has the place and scale of the first: 100 + 2 * 3 = 106 and 50 + 2 * 4 = 58.
    ExpectNear(KOVDibCoordConverter(KOVPathElement(next.GetObject())).LeafToTop({3, 4}), {106, 58});

    view = sheet_;
    // A sheet has no next target. The call fails and leaves the argument as it was, so a caller
    // does not lose its object.
    EXPECT_EQ(roots->CreateNextTarget(view), E_FAIL);
    EXPECT_TRUE(view == sheet_);
}

// --- updates

class UpdatedElement : public KOVCompDrwUpdateAdapter {
public:
    using KOVCompDrwUpdateAdapter::KOVCompDrwUpdateAdapter;
    /// What the element refers to.
    KOVListValKOVISpecObject_var GetListDependencies() override
    {
        // Reads the attribute at every call, so a dependency set later counts without registering
        // anything. An empty attribute gives an empty list and not a list with a null in it.
        const KOVISpecAttrAccess_var attributes(this);
        const KOVISpecObject_var element = attributes->GetSpecObject(attributes->GetAttrKey("Element"));
        return element ? KOVListValKOVISpecObject_var{element} : KOVListValKOVISpecObject_var();
    }
};
KOV_BOA(KOVIDrwUpdateObservable, UpdatedElement, ElementType)
KOV_TIE(KOVIDrwUpdateListener, UpdatedElement, ElementType)

class BuiltElement : public KOVIBuild {
public:
    using KOVIBuild::KOVIBuild;
    // The name of the element decides what happens. The note comes last, so broken, which raises
    // an error, and empty, which builds through a null handle, never appear in the log, while
    // greedy does after it has removed its neighbour.
    int Build() override
    {
        const KOVUnicodeString name = KOVIAlias_var(this)->GetAlias();
        if (name == "broken") (new KOVError(1))->raise();
        if (name == "empty") KOVISpecObject_var()->Build();
        if (name == "greedy") {
            const KOVISpecObject_var view = KOVISpecObject_var(this)->GetFather();
            // Lists count from 1, so with greedy as the first element of the view this is the one
            // right behind it, whose turn has not come yet.
            LifeCycleObject_var(KOVISpecAttrAccess_var(view)->GetSpecObject(Keys::ViewElements, 2))->remove(KOVDeleted);
        }
        Note(name);
        return 0;
    }
};
KOV_BOA(KOVIBuild, BuiltElement, ElementType)

class DrawingUpdate : public Drawing {
protected:
    // Hides the method of the base class, which is therefore called by its full name. The
    // attribute is added even without a dependency, so that a test can fill it in later, for
    // instance to close a circle.
    KOVISpecObject_var Make(const char* name, const KOVISpecObject_var& dependency = nullptr)
    {
        const KOVISpecObject_var element = TestDrawing::Make(ElementType);
        KOVIAlias_var(element)->SetAlias(name);
        const auto* key = element->AddAttribute("Element", KOVAttributeKind::Object);
        if (dependency) KOVISpecAttrAccess_var(element)->SetSpecObject(key, dependency);
        return element;
    }
    /// What an update of the whole drawing builds.
    std::string Update()
    {
        // Setting up elements may leave notes too; they are dropped, so the result holds what this
        // update built, in order.
        TakeLog();
        EXPECT_EQ(KOVDrwUpdateEngine::Update(drawing_->GetRoot()), S_OK);
        return TakeLog();
    }
};

TEST_F(DrawingUpdate, GoesFromWhatOthersDependOnToWhatDependsOnIt)
{
    const KOVISpecObject_var base = Make("base"), middle = Make("middle", base), top = Make("top", middle);
    const KOVIAnnUpdateImpactable_var view = view_;
    // The view depends on the last link alone; middle and base are reached by following the
    // dependencies from there.
    EXPECT_EQ(view->AddUpdateDependency(top.GetObject()), S_OK);
    EXPECT_EQ(view->AddUpdateDependency(nullptr), E_INVALIDARG);

    EXPECT_EQ(Update(), "base middle top ");
    EXPECT_EQ(Update(), "");
    // Tells that middle has been changed, not that it must be built. So what depends on it is out
    // of date, up to the root, and the update builds top but not middle.
    KOVDibModelerUndoRedoServices::DispatchDibModificationEvent(middle.GetObject());
    EXPECT_FALSE(KOVIDrwUpdateObservable_var(top)->IsDrwUpToDate());
    EXPECT_FALSE(view_->IsUpToDate());
    EXPECT_FALSE(drawing_->GetRoot()->IsUpToDate());
    EXPECT_EQ(Update(), "top ");
    // An invalid cache does concern the element itself, so base is built again along with all that
    // follows from it.
    KOVIDrwUpdateListener_var(base)->OnCacheInvalid();
    EXPECT_EQ(Update(), "base middle top ");

    // Without the dependency the same change of middle still concerns top, but no longer reaches
    // the view.
    EXPECT_EQ(view->RemoveUpdateDependency(top.GetObject()), S_OK);
    KOVDibModelerUndoRedoServices::DispatchDibModificationEvent(middle.GetObject());
    EXPECT_TRUE(view_->IsUpToDate());
}

TEST_F(DrawingUpdate, AnAnnotationThatMovesToAnotherViewBelongsToThatOne)
{
    const KOVISpecObject_var element = Make("element"), other = drawing_->CreateView(sheet_, "Other", 0, 0);
    KOVIAnnSet_var(view_)->AddAnnotation(element.GetObject());
    KOVIAnnUpdateImpactable_var(view_)->AddUpdateDependency(element.GetObject());
    // The element itself is the observer here, through the class tied to its type. It has now
    // three bonds to the old view: as member, as dependency and as observer.
    KOVIDftViewPositioning_var(view_)->Register(element);
    TakeLog();
    EXPECT_EQ(KOVIAnnSet_var(other)->AddAnnotation(element.GetObject()), S_OK);
    // Another view means another position, so the element is told once even though no view was
    // placed anew.
    EXPECT_EQ(TakeLog(), "moved ");

    EXPECT_EQ(Update(), "element ");
    KOVIDftViewPositioning_var(view_)->SetPositioning(1, 1, 0, 2);
    EXPECT_EQ(TakeLog(), "") << "the old view concerns it no more";
    KOVIDftViewPositioning_var(other)->SetPositioning(1, 1, 0, 2);
    EXPECT_EQ(TakeLog(), "moved ");

    Update();
    KOVDibModelerUndoRedoServices::DispatchDibModificationEvent(element.GetObject());
    // The dependency has moved along with the element, so its change makes the new view out of
    // date and leaves the old one alone.
    EXPECT_TRUE(view_->IsUpToDate());
    EXPECT_FALSE(other->IsUpToDate());
}

TEST_F(DrawingUpdate, GoesOnAfterAnError)
{
    const KOVCheckLog reported;
    const KOVISpecObject_var base = Make("base"), broken = Make("broken", base), top = Make("top", broken);
    // The view depends on a chain of three and on two single elements, so an error in the chain
    // and another beside it can both be passed on the way.
    KOVIAnnUpdateImpactable_var(view_)->AddUpdateDependencies({top, Make("empty"), Make("sound")});
    EXPECT_EQ(KOVDrwUpdateEngine::Update(drawing_->GetRoot()), E_FAIL);
    // Both top, which depends on the broken one, and sound, which comes after the second error,
    // are still built. The failure shows in the result and in the root, which stays out of date.
    EXPECT_EQ(TakeLog(), "base top sound ");
    EXPECT_FALSE(drawing_->GetRoot()->IsUpToDate());

    KOVIAlias_var(broken)->SetAlias("mended");
    TakeLog();
    // Still a failure, as the element named empty goes on raising its error. Base and sound were
    // built before and are not built again.
    EXPECT_EQ(KOVDrwUpdateEngine::Update(drawing_->GetRoot()), E_FAIL);
    EXPECT_EQ(TakeLog(), "mended top ") << "what was built from something broken is built anew";
}

TEST_F(DrawingUpdate, PassesByWhatABuildRemoved)
{
    for (const char* name : {"greedy", "prey"})
        KOVISpecAttrAccess_var(view_)->SetSpecObject(Keys::ViewElements, Make(name));
    // The update has to notice that prey went while greedy was built; a list taken before and
    // walked through blindly would lead to a removed element.
    EXPECT_EQ(Update(), "greedy ");
}

TEST_F(DrawingUpdate, EndsOnACircle)
{
    const KOVISpecObject_var first = Make("first"), second = Make("second", first);
    const KOVISpecAttrAccess_var attributes = first;
    // First already exists when second is made with a dependency on it, so the way back can be set
    // only now, through the attribute that Make has added.
    attributes->SetSpecObject(attributes->GetAttrKey("Element"), second);
    KOVIAnnUpdateImpactable_var(view_)->AddUpdateDependency(first.GetObject());
    // Starting from first the update goes to second, finds first again already under way, and ends
    // there. So second is built before first.
    EXPECT_EQ(Update(), "second first ");
    KOVDibModelerUndoRedoServices::DispatchDibModificationEvent(first.GetObject());
    // Elsewhere a modified element is not built itself, but here it depends on itself by way of
    // second, so both are due.
    EXPECT_EQ(Update(), "second first ");
}

TEST_F(DrawingUpdate, ForgetsWhatIsGone)
{
    KOVISpecObject_var base = Make("base"), top = Make("top");
    const KOVIDrwUpdateListener_var listener = top;
    EXPECT_EQ(listener->AddUpdateDependencies({base, sheet_}), S_OK);
    // The cast relies on the class tied to this interface for the type of the element. It gives
    // access to the dependencies added by calls, which the interface used above does not show
    // here.
    const auto* adapter = static_cast<UpdatedElement*>(KOVIDrwUpdateObservable_var(top).Get());
    EXPECT_EQ(adapter->GetDeclaredDependencies().Size(), 2);

    const KOVBaseUnknown_WR weak(base);
    drawing_->GetRoot()->RemoveComponent(base);
    EXPECT_FALSE(weak);
    // Removing the feature took it out of the list by itself; only the sheet is left.
    EXPECT_EQ(adapter->GetDeclaredDependencies().Size(), 1);
    // The handle is null by now. Adding null is an error, whereas removing what is not in the list
    // is answered with S_FALSE.
    EXPECT_EQ(listener->AddUpdateDependencies({base}), E_INVALIDARG);
    EXPECT_EQ(listener->RemoveUpdateDependency(base), S_FALSE);
    EXPECT_EQ(listener->RemoveUpdateDependency(sheet_), S_OK);
    EXPECT_EQ(listener->RemoveUpdateDependency(sheet_), S_FALSE);
}

// The sign in front tells a modification from a deletion, and the type name tells the object.
class Recorder : public KOVIDibUndoRedoRecorder {
    void OnModification(const KOVBaseUnknown_var& object) override { Note("~" + KOVUnicodeString(object->IsA())); }
    void OnDeletion(const KOVBaseUnknown_var& object) override { Note("-" + KOVUnicodeString(object->IsA())); }
};

TEST_F(Drawing, ModificationsAreRecorded)
{
    KOVIDibUndoRedoRecorder_var recorder(new Recorder);
    // The services do not hold the recorder: as soon as the test drops its handle, events go
    // nowhere and cause no note. A caller has to keep the handle for as long as it wants to
    // record.
    KOVDibModelerUndoRedoServices::SetRecorder(recorder);
    KOVDibModelerUndoRedoServices::DispatchDibModificationEvent(view_.GetObject());
    KOVDibModelerUndoRedoServices::DispatchDibDeletionEvent(sheet_.GetObject());
    EXPECT_EQ(TakeLog(), "~View -Sheet ");
    recorder = nullptr;
    KOVDibModelerUndoRedoServices::DispatchDibModificationEvent(view_.GetObject());
    EXPECT_EQ(TakeLog(), "");
}

// The flag is open to the test, which changes it without telling anybody.
class Atom : public KOVIDibUpdateStatusAtom {
public:
    bool IsUpToDate() override { return upToDate; }
    HRESULT TakeImpact() override { return S_OK; }
    bool upToDate = true;
};

TEST_F(Drawing, TheDocumentGathersTheStatusOfItsAtoms)
{
    const KOVIDibUpdateStatusGatherer_var gatherer = drawing_;
    KOVHandle<Atom> atom(new Atom);
    EXPECT_TRUE(gatherer->IsUpToDate());
    EXPECT_EQ(gatherer->Register(atom), S_OK);
    EXPECT_EQ(gatherer->Register(atom), S_FALSE);
    atom->upToDate = false;
    // The atom sent no message, so the gatherer must ask its atoms at each call instead of
    // remembering an answer.
    EXPECT_FALSE(gatherer->IsUpToDate());
    atom = nullptr;
    // An atom that was out of date and is gone must not hold the document back, and registering
    // does not keep it alive.
    EXPECT_TRUE(gatherer->IsUpToDate());
}

// --- services

TEST_F(Drawing, KeysAreSolvedByTheElementOfTheirType)
{
    const KOVIType_var type = KOVIInstance_var(sheet_)->Type();
    EXPECT_EQ(type->Name(), "Sheet");
    const KOVIDibAppKey_var key = KOVDibAppKeyFactory::CreateAppKey(type, {nullptr, "Name"});
    EXPECT_FALSE(KOVIDibAppSpecialKey_var(key));
    KOVIValue_var value;
    // A plain key reads the attribute from the object it is put to, here the name of the sheet.
    EXPECT_EQ(KOVIDibAppKeys_var(sheet_)->GetValue(key, value), S_OK);
    EXPECT_EQ(value->GetText(), "One");

    const KOVIDibAppKey_var special = KOVDibAppKeyFactory::CreateAppSpecialKey(type, {nullptr, "Name"});
    KOVPathElement path;
    KOVIDibBuildPathFromView_var(view_)->BuildPathFromView(path);
    // A special key needs its path before it is asked. It then answers for the last element of
    // that path, the view, even though the question is put to the sheet.
    KOVIDibAppSpecialKey_var(special)->SetPath(path);
    EXPECT_EQ(KOVIDibAppKeys_var(sheet_)->GetValue(special, value), S_OK);
    EXPECT_EQ(value->GetText(), "Front") << "the lowest element of the path";

    EXPECT_EQ(KOVIDibAppKeys_var(sheet_)->GetValue(KOVDibAppKeyFactory::CreateAppKey(type, {nullptr, "None"}), value),
              S_OK);
    // An unknown attribute is no error: the call succeeds and clears the value that was left from
    // the question before, so callers have to test the value and not just the result.
    EXPECT_FALSE(value);
}

TEST_F(Drawing, TheDocumentHasTheAttributesOfTheProduct)
{
    // Starting from a view this leads to the object that carries the attributes for the whole
    // drawing.
    const KOVBaseUnknown_var product = KOVDibPLMComponentsToolbox::GetPLMRepresentation(view_.GetObject());
    const KOVIInstanceAttributes_var attributes = product;
    ASSERT_TRUE(attributes);
    // A missing attribute gives null; setting a value creates it, after which it is listed with
    // the type of that value.
    EXPECT_FALSE(attributes->GetValue("Title"));
    attributes->SetValue("Title", KOVParmDictionary::GetVolatileFactory()->CreateReal("Title", 5, "mm"));
    KOVListValKOVAttributeInfos infos;
    KOVYubSharedServices::ListAttributes(product, infos);
    ASSERT_EQ(infos.Size(), 1);
    EXPECT_EQ(infos[1].Name(), "Title");
    EXPECT_EQ(infos[1].Type()->Name(), "Real");

    KOVUnicodeString text;
    KOVBaseUnknown* value = attributes->GetValue("Title")->GetImpl();
    // The flag decides whether the unit is written after the number. An object that is no value,
    // like the view below, has no display at all.
    EXPECT_EQ(KOVDibAnnYubDisplay::GetDisplay(value, nullptr, nullptr, true, text), S_OK);
    EXPECT_EQ(text, "5 mm");
    EXPECT_EQ(KOVDibAnnYubDisplay::GetDisplay(value, nullptr, nullptr, false, text), S_OK);
    EXPECT_EQ(text, "5");
    EXPECT_EQ(KOVDibAnnYubDisplay::GetDisplay(view_.GetObject(), nullptr, nullptr, false, text), E_FAIL);
}

TEST(DrawingLayer, IsCurrentOrNot)
{
    EXPECT_FALSE(KOVLayer::GetCurrentLayer());
    KOVLayer::SetCurrentLayer(7);
    EXPECT_EQ(KOVLayer::GetCurrentLayer()->GetNumber(), 7u);
    // The current layer is static, so it has to be unset or elements of later tests would get it.
    KOVLayer::UnsetCurrentLayer();
    EXPECT_FALSE(KOVLayer::GetCurrentLayer());
}

TEST(DrawingApplicationTexts, HaveNumbersFrom0To5)
{
    KOVUnicodeString value = "kept";
    EXPECT_EQ(KOVDibAnnServices::RetrieveGAAttributeValue(5, value), E_FAIL);
    EXPECT_EQ(KOVDibAnnServices::SetGAAttributeValue(6, "x"), E_INVALIDARG);
    EXPECT_EQ(KOVDibAnnServices::SetGAAttributeValue(5, "approved"), S_OK);
    // Number 6 is out of range for reading and writing, but with different results: reading fails
    // as for a text never set, writing reports a wrong argument. In both cases of reading the
    // variable keeps its value.
    EXPECT_EQ(KOVDibAnnServices::RetrieveGAAttributeValue(6, value), E_FAIL);
    EXPECT_EQ(value, "kept");
    EXPECT_EQ(KOVDibAnnServices::RetrieveGAAttributeValue(5, value), S_OK);
    EXPECT_EQ(value, "approved");
    // The texts are reached by static calls and belong to no document, so the one set here is
    // taken back before other tests run.
    KOVDibAnnServices::SetGAAttributeValue(5, "");
}

TEST_F(Drawing, FeaturesHaveSettingsAndAnIdentifierThatStays)
{
    const KOVDibSettingsProvider_var settings = KOVDibSettingsToolbox::GetDibSettingsProvider(view_.GetObject());
    ASSERT_TRUE(settings);
    // Set by way of the view and read by way of the sheet: features of one drawing share the same
    // settings. The document itself is no feature and has none.
    settings->SetStandardDriven(false);
    EXPECT_FALSE(KOVDibSettingsToolbox::GetDibSettingsProvider(sheet_.GetObject())->IsStandardDriven());
    EXPECT_FALSE(KOVDibSettingsToolbox::GetDibSettingsProvider(drawing_.GetObject()));

    KOVUnicodeString first, again, other;
    EXPECT_EQ(KOVDibFeatPropertiesServices::GetFeatureUUID(view_.GetObject(), first), S_OK);
    EXPECT_EQ(KOVDibFeatPropertiesServices::GetFeatureUUID(view_.GetObject(), again), S_OK);
    EXPECT_EQ(KOVDibFeatPropertiesServices::GetFeatureUUID(sheet_.GetObject(), other), S_OK);
    // The usual written form of a UUID, 32 digits and 4 hyphens.
    EXPECT_EQ(first.GetLengthInChar(), 36);
    EXPECT_EQ(first, again);
    EXPECT_FALSE(first == other);
    const KOVISpecObject_var copy = view_->InstanciateForCopy(container_, "");
    // A copy must not take over the identifier of its origin, or the two features could not be
    // told apart.
    EXPECT_EQ(KOVDibFeatPropertiesServices::GetFeatureUUID(copy.GetObject(), other), S_OK);
    EXPECT_FALSE(first == other);
    EXPECT_EQ(KOVDibFeatPropertiesServices::GetFeatureUUID(drawing_.GetObject(), other), E_FAIL);
}

TEST(DrawingUDL, AnObjectIsOneRecordWithSeveralFaces)
{
    // The three interfaces below are faces of this one object, and whatever is set through them
    // ends up in a single record, which is read here directly.
    const KOVBaseUnknown_var object = KOVDibUDLObjectsFactoryServices::CreateDibUDLTextWithLink();
    KOVIDibUDLSymbolComponent_var(object)->SetTypeName("AnnWithLink");
    KOVIDibUDLObject_var(object)->SetFontSize(3.5);
    KOVIDibUDLAnnWithLink_var(object)->SetText("5 mm");
    const KOVDibUDLRecord* record = KOVDibUDLObjectsFactoryServices::GetRecord(object);
    ASSERT_TRUE(record);
    EXPECT_EQ(record->typeName, "AnnWithLink");
    EXPECT_EQ(record->fontSize, 3.5);
    EXPECT_EQ(record->text, "5 mm");
    const KOVBaseUnknown_var plain = KOVDibUDLObjectsFactoryServices::CreateDibUDLAnnotation();
    EXPECT_FALSE(KOVIDibUDLAnnWithLink_var(plain));
    // This object is no table, so it takes no cells, although it has the method for it.
    EXPECT_EQ(KOVIDibUDLAnnotation_var(plain)->AddCell(object), E_FAIL);
}

TEST(DrawingUDL, ATableHasItsCells)
{
    const KOVBaseUnknown_var table = KOVDibUDLObjectsFactoryServices::CreateDibUDLTableWithLink();
    const KOVIDibUDLAnnWithLink_var cell = KOVDibUDLObjectsFactoryServices::CreateDibUDLTextWithLink();
    cell->SetCellIndex(6);
    cell->SetPosition(12, -7);
    EXPECT_EQ(KOVIDibUDLAnnotation_var(table)->AddCell(cell), S_OK);
    // A null cell is refused and leaves no gap in the list, which has one entry below.
    EXPECT_EQ(KOVIDibUDLAnnotation_var(table)->AddCell(nullptr), E_FAIL);
    const KOVListValKOVBaseUnknown_var& cells = KOVDibUDLObjectsFactoryServices::GetRecord(table)->cells;
    ASSERT_EQ(cells.Size(), 1);
    const KOVDibUDLRecord* record = KOVDibUDLObjectsFactoryServices::GetRecord(cells[1]);
    EXPECT_EQ(record->cellIndex, 6);
    ExpectNear(record->position, {12, -7});
}

// --- representation

KOVListValKOVUnicodeString ListTexts(const KOVRep_var& rep)
{
    // Stays empty for a representation of another kind. Primitives are counted from 0 here, unlike
    // the children of a bag and the lists, which start at 1.
    KOVListValKOVUnicodeString texts;
    if (auto* custom = KOVSysDynamicCast<KOV2DCustomRep>(rep.GetObject()))
        for (int i = 0; i < custom->GetGPSize(); ++i)
            if (auto* text = KOVSysDynamicCast<KOV2DGeometricTextGP>(custom->GetGP(i).GetObject()))
                texts.Append(text->GetText());
    return texts;
}

class ShownElement : public KOVExtIVisu {
public:
    using KOVExtIVisu::KOVExtIVisu;
    KOVRep_var BuildRep() override
    {
        const KOV2DCustomRep_var rep(new KOV2DCustomRep);
        // Draws nothing, but gives itself a box of 0 to 1 in both directions; the tests that use
        // it count children and need no picture.
        rep->SetBoundingElement({0, 1, 0, 1});
        return rep;
    }
};
KOV_TIE(KOVI2DGeoVisu, ShownElement, ElementType)

TEST_F(Drawing, ANewElementOfAViewIsSeenOnTheSheet)
{
    const KOV2DViewpoint_var viewpoint(new KOV2DViewpoint);
    ASSERT_EQ(KOVVisManager::GetVisManager()->AttachTo(sheet_.GetObject(), viewpoint), S_OK);
    // Goes through the viewpoint each time, since a change may put another representation in its
    // place. The first child of a sheet is its frame, so the view is the second.
    auto countElements = [&] {
        const KOVRep_var view = KOVSysDynamicCast<KOV2DBagRep>(viewpoint->GetRep().GetObject())->GetChildren()[2];
        return KOVSysDynamicCast<KOV2DBagRep>(view.GetObject())->GetChildren().Size();
    };
    EXPECT_EQ(countElements(), 0);
    const KOVISpecObject_var element = Make(ElementType);
    ElementFactory(view_, element).Build();
    // Connects the view to the events of the element before the creation is sent, so that the
    // event finds its way to the representation of the view.
    KOVIModelEvents_var(view_)->ConnectTo(element.GetObject());
    const KOVHandle<KOVCreate> created(new KOVCreate(element.GetObject(), view_.GetObject(), 0));
    KOVDibVisuEventsToolbox::DispatchNotification(element.GetObject(), *created);
    EXPECT_EQ(countElements(), 1);
}

TEST_F(Drawing, WhatIsRemovedIsSeenNoMore)
{
    const KOV2DViewpoint_var viewpoint(new KOV2DViewpoint);
    ASSERT_EQ(KOVVisManager::GetVisManager()->AttachTo(sheet_.GetObject(), viewpoint), S_OK);
    auto getParts = [](const KOVRep_var& rep) {
        return KOVSysDynamicCast<KOV2DBagRep>(rep.GetObject())->GetChildren();
    };
    const KOVISpecObject_var line = KOVDrawingGeometry(view_).AddLine({0, 0}, {1, 1}),
                             other = drawing_->CreateView(sheet_, "Other", 0, 0, 5);
    // The frame and two views. With scales of 2 and 5 there is no common scale for the title block
    // to name.
    ASSERT_EQ(getParts(viewpoint->GetRep()).Size(), 3);
    EXPECT_EQ(getParts(getParts(viewpoint->GetRep())[2]).Size(), 1);
    EXPECT_FALSE(ListTexts(getParts(viewpoint->GetRep())[1]).Locate("2 : 1")) << "the views have different scales";

    view_->RemoveComponent(line);
    EXPECT_EQ(getParts(getParts(viewpoint->GetRep())[2]).Size(), 0);
    sheet_->RemoveComponent(other);
    EXPECT_EQ(getParts(viewpoint->GetRep()).Size(), 2);
    // With the second view gone the scale is unique again, so removing a view also has to renew
    // the frame.
    EXPECT_TRUE(ListTexts(getParts(viewpoint->GetRep())[1]).Locate("2 : 1"));
}

TEST_F(Drawing, WhatMovesToAnotherViewIsSeenThere)
{
    const KOVISpecObject_var other = drawing_->CreateView(sheet_, "Other", 0, 0), element = Make(ElementType);
    const KOV2DViewpoint_var viewpoint(new KOV2DViewpoint);
    // Put into the other view before the viewpoint is attached, so there is a picture of the
    // element in the old place that has to vanish.
    KOVIAnnSet_var(other)->AddAnnotation(element.GetObject());
    ASSERT_EQ(KOVVisManager::GetVisManager()->AttachTo(sheet_.GetObject(), viewpoint), S_OK);
    KOVIAnnSet_var(view_)->AddAnnotation(element.GetObject());
    for (const KOVISpecObject_var& view : {view_, other}) {
        const KOVRep_var rep = KOVI2DGeoVisu_var(view)->GiveRep();
        // The comparison gives the number expected: 1 child in the view it moved to and 0 in the
        // one it left.
        EXPECT_EQ(KOVSysDynamicCast<KOV2DBagRep>(rep.GetObject())->GetChildren().Size(), view == view_);
        EXPECT_EQ(rep->GetParents().Size(), 1);
    }
}

TEST_F(Drawing, TheTitleBlockFitsEverySheet)
{
    KOVIInstanceAttributes_var(drawing_)->SetValue("Title", KOVParmDictionary::GetVolatileFactory()->CreateString(
                                                                "", "Coupling of the auxiliary drive, left side"));
    const struct {
        double width, height;
    } sizes[] = {{420, 297}, {210, 297}, {210, 148}, {105, 148}};
    for (const auto& size : sizes) {
        const KOVISpecObject_var sheet = drawing_->CreateSheet("Sheet.1 of a long name", size.width, size.height);
        const KOVISpecObject_var view = drawing_->CreateView(sheet, "", 40, 60, 0.4);
        KOVDrawingGeometry(view).AddLine({10, 20}, {30, 20});
        const KOVRep_var page = KOVIDibPrintGeoVisu_var(sheet)->BuildRep();
        const std::string svg = KOVMakeSVG(KOVPrint2DRepImage::Fit(page));
        // The view lies at 40, 60 with scale 0.4, so the line starts at 40 + 4 = 44 and 60 + 8 =
        // 68 and ends at 52. On a page 297 high this reads M44 229L52, and the same distances hold
        // on the smaller sheets.
        const std::string line = "M44 " + std::to_string(int(size.height) - 68) + "L52 ";
        EXPECT_NE(svg.find(line), svg.npos) << line << " in\n" << svg;

        KOVListVal<KOV2DBoundingBox> fields;
        // Of the children of the page the first is the frame with the title block.
        const KOVRep_var frame = KOVSysDynamicCast<KOV2DBagRep>(page.GetObject())->GetChildren()[1];
        auto* drawn = KOVSysDynamicCast<KOV2DCustomRep>(frame.GetObject());
        for (int i = 0; i < drawn->GetGPSize(); ++i)
            if (KOVSysDynamicCast<KOV2DGeometricTextGP>(drawn->GetGP(i).GetObject()))
                fields.Append(drawn->GetGP(i)->GetBox());
        ASSERT_EQ(fields.Size(), 12) << "a label and a value each, the title first";
        // Texts alternate between label and value, so the next one of the same kind is two further
        // on, and each has to end before that one begins. The first two and the last two have no
        // right neighbour and must keep 10 from the edge of the sheet, which is 95 on a width of
        // 105.
        for (int i = 1; i <= 12; ++i)
            EXPECT_LT(fields[i].xmax, i < 3 || i > 10 ? float(size.width) - 10 : fields[i + 2].xmin)
                << i << " on a sheet of " << size.width;
    }
}

TEST_F(Drawing, ASheetShowsItsFrameAndItsViews)
{
    const KOV2DViewpoint_var viewpoint(new KOV2DViewpoint);
    ASSERT_EQ(KOVVisManager::GetVisManager()->AttachTo(sheet_.GetObject(), viewpoint), S_OK);
    // Asks the viewpoint anew at each call, because the changes below may replace the frame.
    auto getPart = [&](int position) {
        return KOVSysDynamicCast<KOV2DBagRep>(viewpoint->GetRep().GetObject())->GetChildren()[position];
    };
    const KOVListValKOVUnicodeString block = ListTexts(getPart(1));
    for (const char* text : {"One", "420 x 297 mm", "2 : 1", "ISO", "1 / 1"}) EXPECT_TRUE(block.Locate(text)) << text;

    auto* view = KOVSysDynamicCast<KOV2DBagRep>(getPart(2).GetObject());
    // The matrix of the view takes 10, 20 to 100 + 2 * 10 = 120 and 50 + 2 * 20 = 90.
    EXPECT_EQ(view->GetMatrix() * (KOVMathPoint2Df{10, 20}), (KOVMathPoint2Df{120, 90}));

    KOVIDftViewPositioning_var(view_)->SetPositioning(0, 0, 0, 0.2);
    // A scale below 1 is written as a reduction: 0.2 becomes 1 : 5. From here on one change after
    // another is made, of name, number of sheets, standard and title, and the block has to follow
    // without being attached again.
    EXPECT_TRUE(ListTexts(getPart(1)).Locate("1 : 5"));
    KOVIAlias_var(sheet_)->SetAlias("First");
    const KOVISpecObject_var second = drawing_->CreateSheet("Two", 297, 210);
    EXPECT_TRUE(ListTexts(getPart(1)).Locate("First"));
    EXPECT_TRUE(ListTexts(getPart(1)).Locate("1 / 2"));
    drawing_->GetRoot()->RemoveComponent(second);
    EXPECT_TRUE(ListTexts(getPart(1)).Locate("1 / 1"));
    KOVIDftStandardManager_var(container_)->SetCurrentStandard(KOVDrwStandard::Create("JIS"));
    EXPECT_TRUE(ListTexts(getPart(1)).Locate("JIS"));
    KOVIInstanceAttributes_var(drawing_)->SetValue("Title",
                                                   KOVParmDictionary::GetVolatileFactory()->CreateString("", "Pump"));
    EXPECT_TRUE(ListTexts(getPart(1)).Locate("Pump"));
    KOVVisManager::GetVisManager()->DetachFrom(viewpoint);
}

} // namespace
