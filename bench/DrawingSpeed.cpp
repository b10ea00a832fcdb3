// Measures a drawing full of texts, each with a frame and a leader, from nothing to the printed page, and what a change
// costs then. Each figure has a limit; the program fails when one is passed.
#include "KOV2DCustomRep.h"
#include "KOVAnnModelToolbox.h"
#include "KOVCompDrwUpdateAdapter.h"
#include "KOVDrawingDocument.h"
#include "KOVDrwGenericFactory.h"
#include "KOVFont.h"
#include "KOVIBuild.h"
#include "KOVIDibPrintGeoVisu.h"
#include "KOVISpecAttrAccess.h"
#include "KOVKeysDrwAnnotation.h"
#include "KOVKeysDrwAnnotationComponent.h"
#include "KOVOMModule.h"
#include "KOVPrint.h"
#include "KOVVisManager.h"
#include "SpeedReport.h"
#include "TIEKOVI2DGeoVisu.h"

KOV_LOCAL_MODULE("benchmark")

namespace {

namespace Keys = KOVKeySetDraftCatalog;
const KOVISpecAttrKey* const& LeaderPoints = Keys::DrwAnnotationComponentAnchorLeaderDelta;

// --- a stand-in for the text: it is built, told and drawn as one, with a leader that is a feature of its own

class TextBuild : public KOVIBuild {
public:
    using KOVIBuild::KOVIBuild;
    int Build() override
    {
        for (const auto& leader :
             KOVISpecAttrAccess_var(this)->GetSpecObjectList(Keys::DrwAnnotationComponentLeaderList))
            leader->Build();
        KOVAnnModelToolbox::DispatchModify(this);
        return 0;
    }
};

/// The leader goes from a point beside the text to its frame.
class LeaderBuild : public KOVIBuild {
public:
    using KOVIBuild::KOVIBuild;
    int Build() override
    {
        const KOVISpecObject_var text = KOVISpecObject_var(this)->GetFather();
        const KOVISpecAttrAccess_var position = text;
        const double x = position->GetDouble(Keys::DrwAnnotationAnnPositionX),
                     y = position->GetDouble(Keys::DrwAnnotationAnnPositionY);
        KOVISpecAttrAccess_var(this)->SetDoubleList(LeaderPoints, {x - 8, y - 5, x - 4, y, x - 1, y});
        KOVAnnModelToolbox::DispatchModify(text.GetObject());
        return 0;
    }
};

class TextVisu : public KOVExtIVisu {
public:
    using KOVExtIVisu::KOVExtIVisu;
    KOVRep_var BuildRep() override
    {
        const KOVISpecAttrAccess_var text(this);
        const KOVMathPoint2Df origin{float(text->GetDouble(Keys::DrwAnnotationAnnPositionX)),
                                     float(text->GetDouble(Keys::DrwAnnotationAnnPositionY))};
        const KOV2DBagRep_var bag(new KOV2DFinalBagRep);
        const KOV2DCustomRep_var content(new KOV2DCustomRep), leaders(new KOV2DCustomRep);
        const KOVHandle<KOV2DGeometricTextGP> run(new KOV2DGeometricTextGP(
            origin, text->GetString(Keys::DrwAnnotationDrwAliasName), KOVFont::sGetFont("SSS1.font"), {3.5f}));
        const KOV2DBoundingBox box = run->GetBox();
        content->AddGP(new KOV2DRectangleGP({box.xmin - 1, box.ymin - 1}, {box.xmax + 1, box.ymax + 1}, false), {});
        content->AddGP(run, {});
        for (const auto& leader : text->GetSpecObjectList(Keys::DrwAnnotationComponentLeaderList)) {
            const KOVRawColldouble& values = KOVISpecAttrAccess_var(leader)->GetDoubleList(LeaderPoints);
            const std::vector<float> points(values.begin(), values.end());
            leaders->AddGP(new KOV2DLineGP(points.data(), int(points.size() / 2)), {});
            leaders->AddGP(
                new KOV2DArrowSymbolGP({points[0], points[1]}, {points[2], points[3]}, 3, 0.3f, KOVSymbolType(1)), {});
        }
        bag->AddChild(content);
        bag->AddChild(leaders);
        bag->ComputeBoundingElement();
        return bag;
    }
};

KOV_BOA(KOVIBuild, TextBuild, "DftDatumTarget")
KOV_TIE(KOVI2DGeoVisu, TextVisu, "DftDatumTarget")
KOV_BOA(KOVIBuild, LeaderBuild, "AnnTransitionSymbol")

class TextFactory : public KOVDrwGenericFactory {
public:
    using KOVDrwGenericFactory::KOVDrwGenericFactory;

protected:
    void GetInitSUH(KOVUnicodeString& type, KOVUnicodeString&, KOVUnicodeString& catalog) override
    {
        type = "DftDatumTarget";
        catalog = "DraftCatalog.feat";
    }
    HRESULT ApplyStyle(const KOVISpecObject_var&) override { return S_OK; }
};

void SetText(const KOVISpecObject_var& text, int number)
{
    KOVISpecAttrAccess_var(text)->SetString(Keys::DrwAnnotationDrwAliasName,
                                            "Text " + KOVUnicodeString::BuildFromNum(number));
}

KOVISpecObject_var MakeText(const KOVISpecObject_var& view, int number, double x, double y)
{
    TextFactory factory(view.GetObject());
    const KOVISpecObject_var text = factory.CreateNewFeatInstance();
    const KOVISpecAttrAccess_var attributes = text;
    attributes->SetDouble(Keys::DrwAnnotationAnnPositionX, x);
    attributes->SetDouble(Keys::DrwAnnotationAnnPositionY, y);
    attributes->SetSpecObject(Keys::DrwAnnotationComponentLeaderList,
                              view->GetFeatContainer()->CreateFeature("AnnTransitionSymbol"));
    SetText(text, number);
    factory.SetInContext(text, true);
    text->Update();
    return text;
}

// --- measures

/// Microseconds: the first three for each text, the others for the whole drawing.
struct Times {
    double made, printed, closed, changed, unchanged;
};

/// What is measured must have been done.
void Expect(const std::string& page, int number)
{
    if (page.find(">Text " + std::to_string(number) + "<") != page.npos) return;
    std::printf("  Text %d isn't drawn.\n", number);
    ++Failures;
}

Times Draw(int count)
{
    Times times{};
    const int columns = int(std::sqrt(count));
    const double width = 30, height = 15, each = 1000.0 * count;
    KOVDrawingDocument_var drawing(new KOVDrawingDocument);
    KOVISpecObject_var sheet = drawing->CreateSheet("", width * columns + 60, height * columns + 60);
    KOVISpecObject_var view = drawing->CreateView(sheet, "", 30, 30), text;
    auto update = [&drawing] { KOVDrwUpdateEngine::Update(drawing->GetRoot()); };
    times.made = TimeOf([&] {
        for (int i = 0; i < count; ++i) text = MakeText(view, i, width * (i % columns), height * (i / columns));
        update();
    });
    std::string page;
    times.printed = TimeOf([&] {
        const KOV2DRep_var shown = KOVIDibPrintGeoVisu_var(sheet)->BuildRep();
        page = KOVMakeSVG(KOVPrint2DRepImage::Fit(shown));
    });
    Expect(page, count - 1);

    KOV2DViewpoint_var viewpoint(new KOV2DViewpoint); // from now on each change is drawn
    KOVVisManager::GetVisManager()->AttachTo(sheet.GetObject(), viewpoint);
    int number = 0;
    times.changed = Measure(100, [&] {
        SetText(text, ++number);
        update();
    });
    times.unchanged = Measure(1000, update);
    Expect(KOVMakeSVG(KOVPrint2DRepImage::Fit(viewpoint->GetRep())), number);
    viewpoint = nullptr;
    sheet = view = text = nullptr;
    times.closed = TimeOf([&] { drawing = nullptr; });
    return {times.made / each, times.printed / each, times.closed / each, times.changed / 1000, times.unchanged / 1000};
}

} // namespace

int main(int argumentCount, char** arguments)
{
    KOVRegisterModule(KOVThisModule());
    if (KOVLoadLibrary(KOV_LIBRARY) != S_OK) return 1;
    if (argumentCount > 1) return Draw(std::atoi(arguments[1])), 0; // for a profile

    std::printf("%-64s %8s %8s\n", "Microseconds", "figure", "limit");
    double first = 0;
    for (int count : {1000, 10000, 100000}) {
        const Times times = Draw(count);
        if (!first) first = times.changed;
        std::printf("\n%d texts, each with a frame and a leader\n", count);
        Report("to make and update one", times.made, 100);
        Report("to print it", times.printed, 100);
        Report("all that, and to close the drawing", times.made + times.printed + times.closed, 100);
        Report("to change one, update the drawing and see the change", times.changed, 100);
        Report("the same, as against 1000 texts", times.changed / first, 3);
        Report("to update a drawing in which nothing changed", times.unchanged, 0.1);
    }
    std::puts(Failures ? "\nNot all holds." : "\nAll holds.");
    return Failures != 0;
}
