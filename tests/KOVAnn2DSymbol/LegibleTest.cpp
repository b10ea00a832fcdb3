// What should stay legible does so on the sheet, wherever it lies.
#include "DrawnSymbols.h"
#include "KOV2DCustomRep.h"
#include "KOVAnnotVersions.h"
#include "KOVCheck.h"
#include "KOVDrawingDitto.h"
#include "KOVIAnnBaseFactory.h"
#include "KOVIAnnLabelInstanceFactory.h"
#include "KOVIDftArrow.h"
#include "KOVIDftViewPositioning.h"
#include "KOVIDibComponentLightVisu.h"
#include "KOVIDibPrintGeoVisu.h"
#include "KOVIDrwTable.h"
#include "KOVIDrwTableModel.h"
#include "KOVMathConstant.h"
#include "KOVMathTransformation2D.h"
#include "KOVPrint.h"
#include "KOVVisManager.h"
#include <cmath>
#include <functional>
#include <map>
#include <random>
#include <sstream>

namespace {

/// A text or table in symbols and dittos that lie in each other, all of them turned, mirrored and scaled at random.
class Legible : public DrawnSymbols {
protected:
    /// What is wrong with the characters in a picture; empty for what is drawn as it should be.
    static std::string Check(const KOVRep_var& rep, int& count, const KOV3x3Matrix& around = {})
    {
        // Goes down through the bags and multiplies their matrices from the outside in, so that
        // each text is judged by how it stands on the whole page. Every text met is added to
        // count, which lets the caller notice that some are missing.
        if (const auto* bag = KOVSysDynamicCast<KOV2DBagRep>(rep.GetObject())) {
            std::string faults;
            for (const KOVRep_var& child : bag->GetChildren()) faults += Check(child, count, around * bag->GetMatrix());
            return faults;
        }
        const auto* drawn = KOVSysDynamicCast<KOV2DCustomRep>(rep.GetObject());
        // Pictures that are neither bags nor custom reps leave drawn null, and the loop does not
        // run.
        for (int i = 0; drawn && i < drawn->GetGPSize(); ++i) {
            const KOVGraphicPrimitive_var primitive = drawn->GetGP(i);
            const auto* letters = KOVSysDynamicCast<KOV2DGeometricTextGP>(primitive.GetObject());
            if (!letters) continue;
            ++count;
            // The first column is the direction of writing as it is seen, the second the direction
            // from the foot of the letters to their top.
            const KOV3x3Matrix seen = around * letters->GetBaseline();
            const double size = std::hypot(seen.first.x, seen.first.y);
            // A negative determinant means mirror writing. With columns (-1, 0) and (0, 1) it is
            // -1; a half turn, with (-1, 0) and (0, -1), gives 1 and is caught by the next check
            // instead.
            if (seen.first.x * seen.second.y < seen.first.y * seen.second.x) return "mirror writing ";
            // Writing that runs straight up or down is allowed, and the tolerance, relative to the
            // size of the letters, keeps rounding from turning it into a fault.
            if (seen.first.x < -1e-3 * size) return "upside down ";
        }
        return {};
    }
    // Multiplies the height of a picture by the scales of all bags above it. This takes the second
    // diagonal element as the scale, so it holds only where nothing is turned: a height of 2 in
    // bags with 1 and 5 gives 10.
    static float GetHeightOnSheet(const KOVRep_var& rep)
    {
        auto* bag = KOVSysDynamicCast<KOV2DBagRep>(rep.GetObject());
        bag->ComputeBoundingElement();
        float height = bag->GetBoundingElement().GetHeight();
        // The list of parents counts from 1, so its size is also the index of the last one, and 0
        // ends the climb at the top.
        while (const int last = bag->GetParents().Size())
            height *= (bag = bag->GetParents()[last])->GetMatrix().second.y;
        return height;
    }
    double Roll(double least, double most) { return std::uniform_real_distribution<>(least, most)(random_); }
    // Includes the upper bound, unlike the overload above: Roll(1) is the toss of a coin, and
    // Roll(2) used as a condition is true in two cases out of three.
    int Roll(int most) { return int(random_() % unsigned(most + 1)); }
    // In the order of the values that follow KOVMirroringNone, since PlaceSymbol uses one number
    // both for the value and for these words.
    static constexpr const char* Mirrorings[] = {"", " mirrored at x", " mirrored at y", " mirrored twice"};

    // Like the other functions that put something, it keeps a call that places the part anew, runs
    // it once, and thereby writes the first entry in the story. The content is returned, so that
    // the next part can be put into it.
    KOVISpecObject_var PutSymbol(const KOVISpecObject_var& place)
    {
        const KOVIAnn2DSymbol_var symbol = AddSymbol(place, {Roll(-20., 20.), Roll(-20., 20.)});
        placed_.push_back([=, this] { PlaceSymbol(symbol); });
        placed_.back()();
        return GetContent(symbol);
    }
    void PlaceSymbol(const KOVIAnn2DSymbol_var& symbol)
    {
        const KOVIDrwTextProperties_var properties = symbol;
        // All numbers are rolled before anything is set, in a fixed order, so that a seed leads to
        // the same placement again.
        const int mirroring = Roll(3), angle = int(Roll(0., 360.)), reference = Roll(1), follows = Roll(1);
        const double scale = Roll(0.5, 2.);
        properties->SetMirroring(KOVDrwMirroringDefinition(KOVMirroringNone + mirroring));
        properties->SetScaleMode(follows ? KOVScaleApplied : KOVScaleNotApplied);
        symbol->SetOrientationReference(reference);
        symbol->SetOrientation(angle);
        EXPECT_EQ(symbol->SetScale(scale, scale), S_OK);
        story_ << "symbol at " << angle << (reference ? "" : " by the sheet") << Mirrorings[mirroring] << ", ";
    }
    // Makes a new detail and shows it at the place. The detail is returned and not the ditto,
    // because what is to be seen through the ditto has to be put there.
    KOVISpecObject_var PutDitto(const KOVISpecObject_var& place)
    {
        return PutDitto(place, drawing_->CreateView(details_, "", Roll(0., 400.), 50, Roll(0.5, 2.), "DrwDetail"));
    }
    // Shows something that exists already, which may be the content of a symbol as well as a
    // detail.
    KOVISpecObject_var PutDitto(const KOVISpecObject_var& place, const KOVISpecObject_var& detail)
    {
        const KOVISpecObject_var ditto = KOVDrawingDitto::Create(place, detail, {});
        placed_.push_back([=, this] { PlaceDitto(ditto); });
        placed_.back()();
        return detail;
    }
    void PlaceDitto(const KOVISpecObject_var& ditto)
    {
        const double angle = Roll(0., 360.), scale = Roll(0.5, 2.);
        const bool isMirrored = Roll(1);
        // Scales, and turns x round if mirrored: a scale of 2 gives -2 and 2 on the diagonal. The
        // rotation stands to the left of it in the product and so is applied afterwards.
        const KOVMath2x2Matrix mirror({isMirrored ? -scale : scale, 0}, {0, scale});
        const KOVMathVector2D origin(Roll(-20., 20.), Roll(-20., 20.));
        EXPECT_EQ(
            KOVDrawingDitto::Place(ditto, {KOVMath2x2Matrix::Rotation(angle * KOVDegreeToRadian) * mirror, origin}),
            S_OK);
        story_ << "ditto at " << int(angle) << (isMirrored ? " mirrored" : "") << ", ";
    }
    void PutText(const KOVISpecObject_var& place)
    {
        const KOVIDrwText_var text = AddText(place, {3, 4}, "Legible");
        // Texts and tables are asked to flip by themselves; this is what has to undo the turns and
        // mirrorings of all that they lie in.
        EXPECT_EQ(KOVIDrwTextProperties_var(text)->SetAutoFlip(true), S_OK);
        placed_.push_back([=, this] { Turn(text); });
        placed_.back()();
    }
    // Serves texts and tables alike; they are told apart only for the story.
    void Turn(const KOVIDrwAnnotationComponent_var& annotation)
    {
        const int angle = int(Roll(0., 360.)), reference = Roll(1);
        annotation->SetOrientationReference(reference);
        annotation->SetOrientation(angle);
        story_ << (KOVIDrwTable_var(annotation) ? "table at " : "text at ") << angle
               << (reference ? ", " : " by the sheet, ");
    }
    void PutTable(const KOVISpecObject_var& place)
    {
        KOVIDrwTable_var table;
        EXPECT_EQ(KOVIAnnBaseFactory_var(place)->CreateTable({3, 4}, 1, 2, {"a", "b"}, table), S_OK);
        KOVIDrwTableModel_var(table)->SetAutoFlip(true);
        placed_.push_back([=, this] { Turn(table); });
        placed_.back()();
    }
    void PutLabel(const KOVISpecObject_var& place, const KOVISpecObject_var& definition)
    {
        KOVBaseUnknown_var label;
        KOVIAnnLabelInstanceFactory_var(place)->CreateLabelInstance(nullptr, nullptr, definition.GetObject(), label);
        // A label is placed like a symbol, so it can be mirrored, scaled and turned apart from its
        // definition.
        placed_.push_back([=, this] { PlaceSymbol(label); });
        placed_.back()();
    }
    void PlaceView(const KOVISpecObject_var& view)
    {
        // Half of the views are not turned at all, so the plain case is tried often too.
        const double angle = Roll(1) ? Roll(0., 360.) : 0;
        KOVIDftViewPositioning_var(view)->SetPositioning(200, 150, angle * KOVDegreeToRadian, Roll(0.5, 2.));
        story_ << "view at " << int(angle) << ", ";
    }
    // Gives all faults of a sheet on screen and on paper in one string, which is empty if there
    // are none. The sheet has to be up to date, as nothing is updated here.
    std::string Look(const KOVISpecObject_var& sheet)
    {
        const KOVRep_var screen = KOVI2DGeoVisu_var(sheet)->GiveRep(),
                         paper = KOVIDibPrintGeoVisu_var(sheet)->BuildRep();
        int count = 0, printed = 0;
        std::string faults = Check(screen, count);
        if (const std::string onPaper = Check(paper, printed); !onPaper.empty()) faults += "on paper " + onPaper;
        // Without this check a page that had lost its texts would pass, since Check finds no fault
        // where there is nothing to read.
        if (count < 13 || count != printed) faults += "not there ";
        if (KOVMakeSVG({screen, 420, 297}) != KOVMakeSVG({paper, 420, 297})) faults += "paper differs ";
        return faults;
    }

    const KOVISpecObject_var details_ = drawing_->CreateSheet("Details", 420, 297);
    // Seeded with the number of the run, so that a failing run can be repeated. The distributions
    // of the standard library may differ between implementations, and the placements with them.
    std::mt19937 random_;
    std::ostringstream story_;
    std::vector<std::function<void()>> placed_; ///< place each part anew
};

/// A symbol that follows its view is as large as that has it, and what keeps its size in it is not.
TEST_F(Legible, AsLargeInSymbolsThatFollowTheirView)
{
    const KOVIAnn2DSymbol_var symbol = AddEmpty(view_, {10, 20});
    const KOVISpecObject_var content = GetContent(symbol);
    KOVIDrwTextProperties_var(symbol)->SetScaleMode(KOVScaleApplied);
    const KOVBaseUnknown_var text = AddText(content, {3, 4}, "text");
    KOVIDrwTable_var table;
    KOVIDftArrow_var arrow;
    const KOVIAnnBaseFactory_var factory = content;
    factory->CreateTable({3, 40}, 1, 1, {"c"}, table);
    factory->CreateDftArrow({60, 0}, {100, 0}, arrow, KOVSymbolFilledArrow, KOVSymbolNone, nullptr, nullptr);
    std::map<std::string, float> sizes;
    for (const double scale : {1., 5.}) {
        KOVIDftViewPositioning_var(view_)->SetPositioning(0, 0, 0, scale);
        sheet_->Update();
        const KOVRep_var sheet = KOVI2DGeoVisu_var(sheet_)->GiveRep();
        for (const auto& [name, object] :
             {std::pair("text", text), {"table", KOVBaseUnknown_var(table)}, {"arrow", KOVBaseUnknown_var(arrow)}}) {
            const float height = GetHeightOnSheet(KOVI2DGeoVisu_var(object)->GiveRep());
            // A height that is the same at both scales proves nothing if the picture is empty, so
            // it has to have some size.
            EXPECT_GT(height, 1) << name;
            // On the first pass emplace stores the height, which is then compared with itself; on
            // the second it leaves the entry alone and gives back the height at scale 1, which the
            // one at scale 5 has to match.
            EXPECT_NEAR(height, sizes.emplace(name, height).first->second, 1e-3) << name << " at " << scale;
        }
    }
    const KOVISpecObject_var place = drawing_->CreateView(sheet_, "", 250, 50),
                             ditto = KOVDrawingDitto::Create(place, content, {});
    for (const double scale : {1., 3.}) {
        // Now the ditto brings the scale and not the view, and the arrow has to be as high at 1
        // and at 3 as it was in the symbol.
        KOVDrawingDitto::Place(ditto, KOVMathTransformation2D::Scaling(KOVMathO2D, scale));
        sheet_->Update();
        const KOVRep_var shown = KOVI2DGeoVisu_var(ditto)->GiveRep();
        const KOVRep_var last = KOVSysDynamicCast<KOV2DBagRep>(shown.GetObject())->GetChildren()[3];
        EXPECT_NEAR(GetHeightOnSheet(last), sizes["arrow"], 1e-3) << "in a ditto, at " << scale;
    }
}

/// What is seen in a view twice, in a symbol there and in a ditto that shows the symbol's content.
TEST_F(Legible, WhereverTheyAreSeen)
{
    const KOVISpecObject_var place = drawing_->CreateView(sheet_, "", 250, 50),
                             content = GetContent(AddSymbol(view_, {1, 2}));
    EXPECT_TRUE(KOVDrawingDitto::Create(place, view_, {}));
    // Each text in the content is now drawn four times: in the symbol and in this ditto, and both
    // again where the other view shows view_.
    EXPECT_TRUE(KOVDrawingDitto::Create(view_, content, {}));
    AddText(content, {3, 4}, "Old");
    for (const char* const string : {"New", "Newer"}) {
        sheet_->Update();
        EXPECT_EQ(Look(sheet_), "");
        // Added after the look, so that the second round meets pictures that have been drawn once
        // and have to take in a text that came later.
        AddText(content, {3, 14}, string);
    }
}

/// Each label has its own picture, whoever has it drawn.
TEST_F(Legible, InLabelsThatAreSeenInAMirrorToo)
{
    const KOVIAnn2DSymbol_var definition = AddSymbol(view_, {1, 2});
    KOVIDrwTable_var table;
    KOVIAnnBaseFactory_var(GetContent(definition))->CreateTable({3, 4}, 1, 1, {"c"}, table);
    KOVBaseUnknown_var label;
    KOVIAnnLabelInstanceFactory_var(GetContent(AddSymbol(view_, {30, 20})))
        ->CreateLabelInstance(nullptr, nullptr, definition.GetObject(), label);
    // The whole view is seen in a mirror as well, so the table in the label is needed in two forms
    // at once; a single picture for both would be mirror writing in one of them.
    KOVDrawingDitto::Create(drawing_->CreateView(sheet_, "", 250, 50), view_,
                            KOVMathTransformation2D::Reflection({KOVMathO2D, KOVMathI2D}));
    sheet_->Update();
    EXPECT_EQ(Look(sheet_), "");
    // Lets the pictures be made again, this time without an update of the sheet before they are
    // asked for.
    KOVVisManager::MarkOutdated(sheet_);
    EXPECT_EQ(Look(sheet_), "");
}

TEST_F(Legible, ButNotInThemselves)
{
    const KOVISpecObject_var detail = drawing_->CreateView(details_, "", 0, 0, 1, "DrwDetail"),
                             inDetail = GetContent(AddSymbol(detail, {1, 2})),
                             inView = GetContent(AddSymbol(view_, {1, 2}));
    // The symbol lies in the detail, so a ditto of the detail in it would contain itself without
    // end, and none is created. The same detail in a symbol outside is fine.
    EXPECT_FALSE(KOVDrawingDitto::Create(inDetail, detail, {}));
    EXPECT_TRUE(KOVDrawingDitto::Create(inView, detail, {}));
}

TEST_F(Legible, InEachOtherAndOnPaper)
{
    constexpr int Runs = 200;
    for (int run = 0; run < Runs; ++run) {
        random_.seed(unsigned(run));
        story_.str("");
        const KOVISpecObject_var sheet = drawing_->CreateSheet("", 420, 297);
        KOVISpecObject_var place = drawing_->CreateView(sheet, "", 0, 0, 1);
        // The view is the first part in the list, so a later change may move it like any other.
        placed_ = {[this, place] { PlaceView(place); }};
        placed_[0]();
        // Nests up to three symbols or dittos, each in the one before, with symbols twice as
        // likely. At level 0 the text or table lies directly in the view.
        for (int level = Roll(3); level > 0; --level) place = Roll(2) ? PutSymbol(place) : PutDitto(place);
        Roll(2) ? PutText(place) : PutTable(place);
        std::string faults;
        // Looks up to four times and places one part anew after each look without faults, so that
        // what was drawn before has to follow. The story has every step up to the fault.
        for (int change = 0; change < 4 && faults.empty(); ++change) {
            sheet->Update();
            // The dittos show views of the details sheet, so that sheet has to be up to date as
            // well before the look.
            details_->Update();
            faults = Look(sheet);
            // The words are written first, as the part adds its new placement to the story when it
            // is called.
            if (faults.empty()) story_ << "\n  then ", placed_[random_() % placed_.size()]();
        }
        ASSERT_EQ(faults, "") << story_.str();
        // Takes the sheet away again, so that the drawing does not gather 200 of them.
        sheet->GetFather()->RemoveComponent(sheet.GetObject());
    }
}

/// Symbols in a detail, with dittos and labels of each other, and the pictures that legends have of them.
TEST_F(Legible, WhereOneDittoShowsWhatLiesInTheDetailOfAnother)
{
    constexpr int Runs = 100;
    for (int run = 0; run < Runs; ++run) {
        random_.seed(unsigned(run));
        story_.str("");
        const KOVISpecObject_var sheet = drawing_->CreateSheet("", 420, 297);
        placed_.clear();
        KOVListValKOVISpecObject_var places{PutDitto(drawing_->CreateView(sheet, "", 0, 0))};
        // The list counts from 1: with three places Roll(2) gives 0 to 2, and the sum is 1 to 3.
        const auto pick = [&] { return places[Roll(places.Size() - 1) + 1]; };
        for (int count = 4; count > 0; --count) {
            const KOVISpecObject_var place = pick();
            // The new place gets the number that it will have once it is appended; the story uses
            // these numbers from here on.
            story_ << "\n  " << places.Size() + 1 << " in " << places.Locate(place) << ": ";
            places.Append(Roll(3) ? PutSymbol(place) : PutDitto(place));
            // The list has grown by one, so its last entry is the place just made, and each of the
            // four has something to read in it.
            Roll(2) ? PutText(places[places.Size()]) : PutTable(places[places.Size()]);
        }
        // Six tries to show one place in another. Some are passed over, so there may be fewer
        // dittos and labels than that.
        for (int count = 6; count > 0; --count) {
            const KOVISpecObject_var place = pick(), shown = pick();
            // If the place can be seen in what is to be shown, the new ditto would contain itself,
            // as in ButNotInThemselves.
            if (KOVDrawingDitto::IsSeenIn(place, shown)) continue;
            story_ << "\n  in " << places.Locate(place) << ", " << places.Locate(shown) << " as ";
            // Only the content of a symbol can be shown by a label, as a label needs the symbol as
            // its definition. This is done in one case out of three, otherwise a ditto shows the
            // content.
            if (KOVIAnn2DSymbol_var(shown->GetFather()) && !Roll(2))
                PutLabel(place, shown->GetFather());
            else
                PutDitto(place, shown);
        }
        for (int change = 0; change < 2; ++change) {
            sheet->Update();
            details_->Update();
            std::string faults = Look(sheet);
            int letters = 0;
            for (const KOVISpecObject_var& place : places)
                if (const KOVIDibComponentLightVisu_var symbol = place->GetFather())
                    if (!Check(symbol->GiveRep(), letters).empty()) faults += "in legends";
            ASSERT_EQ(faults, "") << run << ": " << story_.str();
            story_ << "\n  then ", placed_[random_() % placed_.size()]();
        }
        sheet->GetFather()->RemoveComponent(sheet.GetObject());
    }
}

/// They stand as in their detail, so that a ditto may turn them upside down.
TEST_F(Legible, InOlderTablesWithoutMirrorWriting)
{
    const KOVCheckLog log;
    // Three bits, one for each mirroring: 1 for the symbol, 2 for the ditto beside it and 4 for
    // the ditto in the view. At 5 the table is mirrored twice in its symbol but once in the ditto
    // beside, which shows the content without the symbol's own mirroring.
    for (int mirrored = 0; mirrored < 8; ++mirrored) {
        const auto mirror = [mirrored](int bit) {
            // Turns x round if the bit is set and changes nothing otherwise.
            return KOVMathTransformation2D(KOVMath2x2Matrix({mirrored & bit ? -1. : 1., 0}, {0, 1}), KOVMathO2D);
        };
        const KOVISpecObject_var detail = drawing_->CreateView(details_, "", 50, 50, 1, "DrwDetail");
        const KOVIAnn2DSymbol_var symbol = AddSymbol(detail, {1, 2}), beside = AddSymbol(detail, {30, 2});
        if (mirrored & 1) KOVIDrwTextProperties_var(symbol)->SetMirroring(KOVMirroringVertical);
        KOVIDrwTable_var table;
        KOVIAnnBaseFactory_var(GetContent(symbol))->CreateTable({3, 4}, 1, 1, {"c"}, table);
        // The last version before tables in dittos were treated in the new way.
        KOVIDrwTableModel_var(table)->SetVersion(KOVSince::TablesInDittos - 1);
        KOVIDrwTableModel_var(table)->SetAutoFlip(true);
        KOVDrawingDitto::Create(GetContent(beside), GetContent(symbol), mirror(2));
        KOVDrawingDitto::Create(view_, detail, mirror(4));
        sheet_->Update();
        details_->Update();
        // Dittos of earlier rounds stay in the view, so each look covers them too.
        EXPECT_EQ(Look(sheet_), "") << mirrored;
    }
}

} // namespace
