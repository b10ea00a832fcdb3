/*
 * Drives two documents with three sheets through edits that are chosen by bytes, and looks for
 * faults after them. Make takes the first byte as an index into a table of actions and the others
 * as a supply of choices, runs the action and updates both documents unless the update is put off.
 * FindFault compares pictures of the sheets as text and reports the first difference, failed
 * check, exception or leftover. It belongs after each Make, since a later refused edit clears the
 * log of failed checks.
 */
#pragma once
#include "KOVAnn2DSymbolFactory.h"
#include "KOVAnnImageStreamFactory.h"
#include "KOVAnnLabelServices.h"
#include "KOVAnnModelToolbox.h"
#include "KOVAssPositioningBehavior.h"
#include "KOVAssProjectingMode.h"
#include "KOVCheck.h"
#include "KOVDrawingDitto.h"
#include "KOVDrawingDocument.h"
#include "KOVDrawingGeometry.h"
#include "KOVDrwStandard.h"
#include "KOVDrwTableDefinitions.h"
#include "KOVError.h"
#include "KOVIActivate.h"
#include "KOVIAnn2DSymbol.h"
#include "KOVIAnnApplicativeText.h"
#include "KOVIAnnBaseFactory.h"
#include "KOVIAnnDitto.h"
#include "KOVIAnnFrameContentManager.h"
#include "KOVIAnnLabelImportSetManager.h"
#include "KOVIAnnLabelInstanceFactory.h"
#include "KOVIAnnPickableInSymbol.h"
#include "KOVIAnnSet.h"
#include "KOVIAnnSymbolModel.h"
#include "KOVIDftAnnotation.h"
#include "KOVIDftArrow.h"
#include "KOVIDftBalloon.h"
#include "KOVIDftElementWithLeader.h"
#include "KOVIDftLeader.h"
#include "KOVIDftStandardManager.h"
#include "KOVIDftTable.h"
#include "KOVIDftText.h"
#include "KOVIDftViewPositioning.h"
#include "KOVIDibApplicativeDelete.h"
#include "KOVIDibPrintGeoVisu.h"
#include "KOVIDif2DShape.h"
#include "KOVIDrwAnnotation.h"
#include "KOVIDrwAnnotationComponent.h"
#include "KOVIDrwAssociativePosition.h"
#include "KOVIDrwEltWithLeader.h"
#include "KOVIDrwLeader.h"
#include "KOVIDrwTable.h"
#include "KOVIDrwTableModel.h"
#include "KOVIDrwText.h"
#include "KOVIDrwTextProperties.h"
#include "KOVIProperty.h"
#include "KOVISharedPart.h"
#include "KOVISpecAttrAccess.h"
#include "KOVISpecObject.h"
#include "KOVIVisProperties.h"
#include "KOVIYubParmFactory.h"
#include "KOVMathTransformation2D.h"
#include "KOVOsmCloningService.h"
#include "KOVPrint.h"
#include "KOVSymbolType.h"
#include "KOVVisManager.h"
#include <algorithm>
#include <array>
#include <cmath>
#include <cstdlib>
#include <sstream>
#include <string>
#include <vector>

/// Two drawings in which annotations of all kinds lie, in views, symbols and details, and point at each other. They are
/// edited as applications and users do: after each edit the screen, the paper and a fresh picture agree, a second build
/// changes nothing, no check fails, and nothing is left behind.
class RandomDrawings {
public:
    /// The first byte says what is done, the others on what and how. New kinds of edits come last in the list, so that
    /// kept histories stay what they are.
    using Edit = std::array<unsigned char, 8>;

    RandomDrawings()
    {
        // Sheets 0 and 1 share the first document, which sheet 0 creates; sheet 2 creates the
        // second one.
        for (int i = 0; i < 3; ++i) Open(i);
    }
    // The switch for layers is static and does not belong to a drawing. A layer hidden by the last
    // edits would stay hidden for the next object.
    ~RandomDrawings() { KOVVisManager::ShowLayer(1, true); }

    void Make(const Edit& edit)
    {
        // The choices are read straight from the bytes of the caller, so the pointers are good
        // only while this call runs. Seven bytes are left after the first.
        next_ = edit.data() + 1, end_ = edit.data() + edit.size();
        // A byte below the size of the list names its entry directly and larger ones wrap: with 61
        // entries, byte 61 is the first entry again.
        const Action& action = Actions[edit[0] % std::size(Actions)];
        // Written before the action runs, so that an edit that throws stands in the history too.
        // Find adds below it what the edit works on.
        history_ += std::string(action.name) + '\n';
        try {
            (this->*action.make)();
            // The edit that brings the counter to 0 goes on to the update. PutOffUpdate passes
            // here itself: if it sets 2, the counter falls to 1 and this call returns, and the
            // next edit updates.
            if (putOff_ > 0 && --putOff_ > 0) return;
            // Both documents are updated, whichever was edited, because a label in one may have
            // its definition in the other.
            for (const KOVDrawingDocument_var& document : documents_) document->GetRoot()->Update();
        } catch (const KOVError::ThrowSmartPtr& error) {
            // Nothing clears this text, so FindFault gives the same answer from here on, whatever
            // edits follow.
            fault_ = "an error: " + error->GetMessageText().ConvertToUTF8();
        } catch (const std::exception& error) {
            fault_ = std::string("an exception: ") + error.what();
        }
    }

    /// What is wrong after the last edit; empty when all is well. What is shown counts once all is updated.
    std::string FindFault()
    {
        if (!fault_.empty()) return fault_;
        if (!checks_.GetFailures().empty()) return "a failed check: " + checks_.GetFailures()[0].text;
        // While the update is put off, pictures may lag behind the edits, so only exceptions and
        // failed checks count.
        if (putOff_ > 0) return {};
        std::vector<std::string> papers;
        for (const auto& [sheet, viewpoint] : pages_) {
            // This picture has to be taken before the sheet is marked as outdated. Taken
            // afterwards it would be the fresh one, and a change that the screen had missed could
            // not be seen.
            const std::string shown = Draw(viewpoint->GetRep());
            const std::string paper = Draw(KOVIDibPrintGeoVisu_var(sheet)->BuildRep());
            KOVVisManager::MarkOutdated(sheet);
            const std::string fresh = Draw(viewpoint->GetRep());
            if (!AreAlike(shown, fresh)) return Tell("the screen shows an old picture", shown, fresh);
            if (!AreAlike(fresh, paper)) return Tell("screen and paper differ", fresh, paper);
            // Kept in the order of pages_, so that the loop after the second build finds the
            // picture of each sheet by its index.
            papers.push_back(paper);
        }
        // The annotations are marked as not up to date, also those that no edit touched, and are
        // built again. A build that starts from its own last result, and so shifts or grows
        // something each time, shows in the pictures that follow.
        for (const KOVDrawingDocument_var& document : documents_) {
            for (const KOVISpecObject_var feature : document->GetRoot()->ListComponents(KOVIDrwAnnotation::ClassId()))
                feature->SetUpToDate(false);
            document->GetRoot()->Update();
        }
        for (std::size_t i = 0; i < std::size(pages_); ++i) {
            const std::string again = Draw(KOVIDibPrintGeoVisu_var(pages_[i].sheet)->BuildRep());
            if (!AreAlike(papers[i], again)) return Tell("a second build changes something", papers[i], again);
        }
        // Drawing and the second build may fail checks as well, so the log is read once more.
        if (!checks_.GetFailures().empty()) return "a failed check: " + checks_.GetFailures()[0].text;
        // What stands at the top of a container may be the document's own root, a parameter or a
        // shared part. Any other feature there has lost its owner, such as a copy that no set
        // took.
        for (const KOVDrawingDocument_var& document : documents_)
            for (const KOVISpecObject_var& feature : document->GetContainer()->ListRoots())
                if (!(feature == document->GetRoot()) && !KOVIYubParm_var(feature) && !KOVISharedPart_var(feature))
                    return std::string("left behind: ") + feature->GetType();
        return {};
    }

    /// The edits up to now, in words.
    const std::string& GetHistory() const { return history_; }

private:
    // The methods take no arguments and get what they need from Pick and Find, which is what lets
    // one table hold them all.
    struct Action {
        const char* name;
        void (RandomDrawings::*make)();
    };

    /// Whether two pages show the same, but for what a computation loses.
    static bool AreAlike(const std::string& first, const std::string& second)
    {
        const char *a = first.c_str(), *b = second.c_str();
        const auto isNumber = [](char c) { return (c >= '0' && c <= '9') || c == '-' || c == '.'; };
        while (*a || *b) {
            // Numbers are read whole on both sides, so 12 and 11.99 are alike although their
            // characters differ. A lone hyphen, as in stroke-width, passes this test too; strtod
            // does not move then, and the characters are compared instead.
            if (isNumber(*a) && isNumber(*b)) {
                char *behindA = nullptr, *behindB = nullptr;
                const double x = std::strtod(a, &behindA), y = std::strtod(b, &behindB);
                if (behindA != a && behindB != b) {
                    // The fixed part serves numbers near 0, the other part large ones: at 0 the
                    // limit is 0.02, at 100 it is 0.12. The number from the first text sets it.
                    if (std::abs(x - y) > 0.02 + 1e-3 * std::abs(x)) return false;
                    a = behindA, b = behindB;
                    continue;
                }
            }
            // If one text ends first, its closing 0 differs from the character of the other, so
            // the loop is left here before a pointer runs past the end.
            if (*a++ != *b++) return false;
        }
        return true;
    }

    /// A sheet and who looks at it.
    struct Page {
        KOVISpecObject_var sheet;
        KOV2DViewpoint_var viewpoint;
    };

    // 420 by 297 is the size that Open gives its sheets. As text, pictures can be compared number
    // by number, and a difference can be shown as two lines.
    static std::string Draw(const KOVRep_var& rep) { return KOVMakeSVG({rep, 420, 297}); }
    /// Makes a sheet with two views and a detail; the last one begins the other drawing.
    void Open(int number)
    {
        // Numbers 0 and 1 give index 0, and 2 gives index 1. A document is made only where the
        // slot is empty, which CloseOtherDrawing relies on to get a new one.
        KOVDrawingDocument_var& document = documents_[number / 2];
        if (!document) document = new KOVDrawingDocument;
        Page& page = pages_[number];
        page.sheet = document->CreateSheet("Sheet", 420, 297);
        document->CreateView(page.sheet, "View", 100, 80, number ? 1 : 2);
        document->CreateView(page.sheet, "Other", 250, 100, 1);
        document->CreateView(page.sheet, "Detail", 50, 200, 1, "DrwDetail");
        page.viewpoint = new KOV2DViewpoint;
        KOVVisManager::GetVisManager()->AttachTo(page.sheet.GetObject(), page.viewpoint);
        // This runs once for each sheet, so the first document gets two parameters of this name.
        KOVIYubParmFactory_var(document->GetContainer())->CreateReal("Width", 12, "mm");
    }
    /// The first lines that differ.
    static std::string Tell(const std::string& what, const std::string& first, const std::string& second)
    {
        std::istringstream lines(first), others(second);
        std::string line, other;
        // A text that has run out counts as the line (end), so a surplus line of the other one is
        // shown against it. When both run out together, the second condition stops the loop.
        do {
            if (!std::getline(lines, line)) line = "(end)";
            if (!std::getline(others, other)) other = "(end)";
        } while (AreAlike(line, other) && line != "(end)");
        return what + "\n- " + line + "\n+ " + other;
    }

    /// A call that is refused may report why.
    void Take(HRESULT result)
    {
        // Edits are chosen without regard to whether they make sense, so refusals are expected.
        // Failures recorded by a call that reports success stay in the log for FindFault.
        if (Failed(result)) checks_.Clear();
    }

    // --- choices

    int Pick(int count) { return next_ == end_ || count < 2 ? 0 : *next_++ % count; }
    // Pick gives 0 when the bytes are used up, so this gives false then. An edit that wants more
    // choices than it has still ends, and in the same way each time.
    bool Toss() { return Pick(2); }
    // One byte selects one of 64 steps, so the lower bound can be reached and the upper one
    // cannot. From -20 to 60 a step is 1.25: a byte of 16 gives 0, and 63 gives 58.75.
    double PickNumber(double from, double to) { return from + (to - from) * Pick(64) / 64; }
    // The braces fix the order, x before y. As arguments of a plain call the two picks could come
    // in either order, and the same bytes could give another point.
    KOVMathPoint2D PickPoint() { return {PickNumber(-20, 60), PickNumber(-20, 60)}; }
    /// One of the features that offer an interface, in the first document unless it shall be any; null if there is
    /// none.
    template <class I> KOVHandle<I> Find(bool inAny = false)
    {
        KOVListValKOVBaseUnknown_var found;
        for (const KOVDrawingDocument_var& document : documents_) {
            for (const KOVBaseUnknown_var& each : document->GetRoot()->ListComponents(I::ClassId()))
                if (!IsImported(each)) found.Append(each);
            // The loop begins with the first document, so without inAny the other drawing is not
            // looked at.
            if (!inAny) break;
        }
        if (found.IsEmpty()) return nullptr;
        // Pick counts from 0 and the list from 1. A single candidate costs no byte, since Pick
        // reads none for a count below 2, so the bytes that later choices get depend on what the
        // drawings hold.
        const KOVBaseUnknown_var object = found[Pick(found.Size()) + 1];
        history_ += "    on " + Describe(object) + '\n';
        return object;
    }
    /// Nobody edits what labels took over from their definitions.
    static bool IsImported(KOVISpecObject_var object)
    {
        while (object && !object->IsAKindOf("AnnLabelImportSet")) object = object->GetFather();
        // The walk up the fathers stops at an import set, so object is null here unless one was
        // met. The object it began with counts as well.
        return bool(object);
    }
    static std::string Describe(const KOVBaseUnknown_var& object)
    {
        std::string path;
        for (KOVISpecObject_var each = object; each; each = each->GetFather())
            path += std::string(each->GetType()) + " < ";
        // The path runs from the object outward to its last father. The cut takes off the
        // separator behind that one, which is three characters long.
        return path.substr(0, path.size() - 3);
    }
    KOVIAnnBaseFactory_var FindPlace()
    {
        int count = 0;
        for (const KOVDrawingDocument_var& document : documents_)
            count += document->GetContainer()->GetNumberOfFeatures();
        // Above 400 features in both documents together there is no place any more, so callers
        // have to expect null. Otherwise one choice in four looks through both documents, the
        // others through the first.
        return count > 400 ? nullptr : Find<KOVIAnnBaseFactory>(Pick(4) == 0);
    }
    /// What something else can be tied to, or can't.
    KOVBaseUnknown_var FindTarget()
    {
        // About half of the choices are annotations, a third lines or shapes and a sixth leaders.
        // Nothing keeps the caller's own annotation out, so a tie of something to itself is tried
        // too.
        if (Toss()) return Find<KOVIDrwAnnotation>();
        if (Pick(3)) return FindElement(false);
        return Find<KOVIDrwLeader>();
    }
    KOVBaseUnknown_var FindElement(bool inAny)
    {
        if (Toss()) return Find<KOVIDifLine>(inAny);
        return Find<KOVIDif2DShape>(inAny);
    }
    KOVMathTransformation2D PickPlacement()
    {
        const double angle = PickNumber(0, KOV2PI), scale = PickNumber(0.5, 2);
        // A negative second entry mirrors what is placed; otherwise it is only turned, scaled and
        // shifted. Angle and scale are picked in declarations of their own, so each has its fixed
        // byte.
        const KOVMath2x2Matrix size({scale, 0}, {0, Toss() ? -scale : scale});
        return {KOVMath2x2Matrix::Rotation(angle) * size, PickPoint() - KOVMathO2D};
    }
    KOVUnicodeString PickText()
    {
        static constexpr const char* Texts[] = {"note", "6 x 9", "a longer text", "two\nlines", ""};
        return Texts[Pick(int(std::size(Texts)))];
    }

    // --- what is made

    void AddText()
    {
        KOVIDftText_var text;
        const auto place = FindPlace();
        // Picked ahead of the call, because PickText among the arguments takes a byte too and the
        // order in which arguments are worked out is not fixed.
        const KOVMathPoint2D position = PickPoint();
        if (place) Take(place->CreateDftText(position, text, PickText()));
    }
    void AddBalloon()
    {
        KOVIDftBalloon_var balloon;
        const auto place = FindPlace();
        const KOVMathPoint2D head = PickPoint();
        if (place) Take(place->CreateDftBalloon(head, PickPoint(), "7", balloon));
    }
    void AddTable()
    {
        KOVIDrwTable_var table;
        const auto place = FindPlace();
        const int rows = 1 + Pick(3), columns = 1 + Pick(3);
        KOVListValKOVUnicodeString texts;
        // One text for each cell, counted from 0: a table of 2 by 3 gets 0 to 5.
        for (int i = 0; i < rows * columns; ++i) texts.Append(std::to_string(i).c_str());
        if (place) Take(place->CreateTable(PickPoint(), rows, columns, texts, table));
    }
    void AddSymbol()
    {
        KOVIAnn2DSymbol_var symbol;
        const KOVISpecObject_var place = FindPlace();
        if (!place) return;
        // No reference is given, so the content is drawn afterwards: a rectangle 10 wide and 4
        // high that begins at 1, 2 and not at the origin.
        KOVAnn2DSymbolFactory(place.GetObject()).CreateSymbolFromReference(nullptr, PickPoint(), symbol);
        if (!symbol) return;
        const KOVISpecObject_var content = KOVIAnnSymbolModel_var(symbol)->GetContent();
        KOVDrawingGeometry(content).AddPolyline({{1, 2}, {11, 2}, {11, 6}, {1, 6}}, true);
    }
    void AddLabel()
    {
        // No label is made while the other drawing holds no symbol. Once it does, the definition
        // is picked from both documents, so it can also come from the first one.
        const KOVISpecObject_var definition =
            documents_[1]->GetRoot()->ListComponents(KOVIAnn2DSymbol::ClassId()).IsEmpty()
                ? nullptr
                : Find<KOVIAnn2DSymbol>(true);
        const KOVIAnnLabelInstanceFactory_var place = FindPlace();
        const KOVMathPoint2D position = PickPoint();
        KOVBaseUnknown_var label;
        if (place && definition) Take(place->CreateLabelInstance(&position, nullptr, definition.GetObject(), label));
    }
    void AddArrow()
    {
        KOVIDftArrow_var arrow;
        const auto place = FindPlace();
        const KOVMathPoint2D head = PickPoint(), tail = PickPoint();
        // Half of the arrows are made free. A target that is not found is null as well, which also
        // gives a free arrow.
        const KOVBaseUnknown_var element = Toss() ? FindTarget() : nullptr;
        if (place)
            Take(place->CreateDftArrow(head, tail, arrow, KOVSymbolFilledArrow, KOVSymbolNone, element.GetObject(),
                                       nullptr));
    }
    void AddDitto()
    {
        // Any place in the first document can be picked as the detail, an ordinary view too, and
        // even the same place that is to hold the ditto.
        const KOVISpecObject_var view = FindPlace(), detail = Find<KOVIAnnBaseFactory>();
        if (view && detail) KOVDrawingDitto::Create(view, detail, PickPlacement());
    }
    void AddElement()
    {
        const KOVISpecObject_var place = FindPlace();
        if (!place) return;
        const KOVMathPoint2D point = PickPoint();
        if (Toss())
            KOVDrawingGeometry(place).AddCircle(point, PickNumber(2, 20));
        else
            KOVDrawingGeometry(place).AddLine(point, PickPoint());
    }
    void AddLeader()
    {
        KOVIDftLeader_var leader;
        const auto element = Find<KOVIDftElementWithLeader>();
        const int anchor = Pick(9);
        // An arrow may offer the interface for leaders too, but it is not given further ones here.
        if (!element || KOVIDftArrow_var(element)) return;
        Take(element->AddLeader(anchor, PickPoint(), leader, KOVSymbolFilledArrow));
    }

    // --- texts

    void Write()
    {
        const auto text = Find<KOVIDrwText>(true);
        // Both run from 0 to 5 and are neither sorted nor held within the text, so reversed ranges
        // and ranges behind the end are tried as well.
        const int start = Pick(6), end = Pick(6);
        if (text) Take(text->SetStringAt(PickText(), start, end));
    }
    void ShowParameter()
    {
        const auto text = Find<KOVIDrwText>();
        const KOVBaseUnknown_var parameter = Find<KOVIYubParm>();
        if (text && parameter) Take(text->InsertParameterLink(Pick(5), parameter.GetObject(), ""));
    }
    void ChangeParameter()
    {
        // Roots that are no parameters become null in the conversion and are skipped. Each
        // parameter takes a byte of its own; those that come after the last byte get 1.
        for (const KOVDrawingDocument_var& document : documents_)
            for (const KOVIYubParm_var parameter : document->GetContainer()->ListRoots())
                if (parameter) parameter->Valuate(PickNumber(1, 200));
    }
    void SetFrame()
    {
        if (const auto properties = Find<KOVIDrwTextProperties>())
            Take(properties->SetFrameType(KOVDrwFrameType(Pick(22))));
    }
    void SetFontSize()
    {
        if (const auto properties = Find<KOVIDrwTextProperties>()) Take(properties->SetFontSize(PickNumber(2, 9)));
    }
    void SetAnchor()
    {
        if (const auto properties = Find<KOVIDrwTextProperties>())
            Take(properties->SetAnchorPoint(KOVDrwAnchorPoint(1 + Pick(9))));
    }
    void Mirror()
    {
        if (const auto properties = Find<KOVIDrwTextProperties>())
            Take(properties->SetMirroring(KOVDrwMirroringDefinition(1 + Pick(5))));
    }
    void SetColour()
    {
        const auto properties = Find<KOVIVisProperties>();
        KOVVisPropertiesValues look;
        look.SetColor(unsigned(Pick(2)) * 200, 100, 0);
        if (properties) Take(properties->SetPropertiesAtt(look, KOVVPColor, KOVGeometryLine));
    }
    void PutOnLayer()
    {
        KOVIVisProperties_var properties;
        if (Toss())
            properties = Find<KOVIDrwAnnotation>();
        else
            properties = Find<KOVIAnnSet>();
        KOVVisPropertiesValues look;
        // This is layer 0 or 1, while ShowLayer switches only layer 1, so a layer that can be
        // hidden and one that no edit here hides are both in use.
        look.SetLayer(unsigned(Pick(2)));
        if (properties) Take(properties->SetPropertiesAtt(look, KOVVPLayer, KOVGeometryNone));
    }
    void ShowLayer() { KOVVisManager::ShowLayer(1, Toss()); }

    void InsertKey()
    {
        const auto text = Find<KOVIAnnApplicativeText>();
        if (text) Take(text->InsertAppKey(Toss() ? "nbSheet" : "numSheet"));
    }
    void Wrap()
    {
        const auto text = Find<KOVIDftText>();
        if (text) Take(text->SetWrappingWidth(PickNumber(3, 40)));
    }
    void Blank()
    {
        const auto properties = Find<KOVIDrwTextProperties>();
        if (properties) Take(properties->SetBlankingMode(KOVDrwBlankingMode(Pick(3))));
    }
    void FollowView()
    {
        const auto properties = Find<KOVIDrwTextProperties>();
        if (properties) Take(properties->SetScaleMode(Toss() ? KOVScaleApplied : KOVScaleNotApplied));
    }

    // --- places

    void Move()
    {
        const auto annotation = Find<KOVIDrwAnnotation>(true);
        const double dx = PickNumber(-9, 9), dy = PickNumber(-9, 9);
        if (annotation) annotation->Move(dx, dy);
    }
    void Turn()
    {
        // Steps of 45, from 0 to 315. PlaceView gives its angle in steps of a quarter of pi, so
        // the two calls must not share a value.
        if (const auto annotation = Find<KOVIDrwAnnotation>(true)) Take(annotation->SetOrientation(45 * Pick(8)));
    }
    void Scale()
    {
        const double scale = PickNumber(0.5, 3);
        if (const auto symbol = Find<KOVIAnn2DSymbol>()) Take(symbol->SetScale(scale, scale));
    }
    void TiePosition()
    {
        const auto annotation = Find<KOVIDftAnnotation>();
        const KOVBaseUnknown_var target = FindTarget();
        if (annotation && target)
            Take(annotation->SetAssociativePosition(target.GetObject(), 0, Toss(), KOVAssPositioningDefault,
                                                    KOVAssProjectingDefault));
    }
    void TieOrientation()
    {
        const auto annotation = Find<KOVIDftAnnotation>();
        const KOVBaseUnknown_var target = FindTarget();
        if (annotation && target)
            Take(annotation->SetAssociativeOrientation(target.GetObject(), KOVAssProjectingDefault));
    }
    void Untie()
    {
        if (const auto annotation = Find<KOVIDftAnnotation>())
            Toss() ? annotation->RemoveAssociativePosition() : annotation->RemoveAssociativeOrientation();
    }
    void TieLeader()
    {
        const auto leader = Find<KOVIDftLeader>();
        const KOVBaseUnknown_var target = FindTarget();
        if (leader && target) Take(leader->SetAssociativity(target.GetObject(), Pick(2)));
    }
    void BendLeader()
    {
        const auto leader = Find<KOVIDftLeader>();
        const int after = Pick(3);
        int count = 0;
        if (!leader || Failed(leader->GetNbPoints(count))) return;
        // A new point goes to a position from 0 to 2 that is at most the count. A point is removed
        // only while there are two or more, and the number stays in range: with 2 points, an after
        // of 2 removes the first.
        if (Toss())
            Take(leader->AddPoint(std::min(after, count), PickPoint()));
        else if (count > 1)
            Take(leader->RemovePoint(1 + after % count));
    }
    void PullLeader()
    {
        const auto leader = Find<KOVIDftLeader>();
        const int number = Pick(3);
        int count = 0;
        if (!leader || Failed(leader->GetNbPoints(count))) return;
        if (Toss())
            Take(leader->SetPoint(std::min(number, count), PickPoint()));
        else
            Take(leader->SetAnchorPoint(Pick(9)));
    }
    void RemoveLeader()
    {
        const auto element = Find<KOVIDftElementWithLeader>();
        int count = 0;
        // A count of 0 has to be left out, since Pick would give 0 for it and leader 1 would be
        // asked for.
        if (element && Succeeded(element->GetNbLeader(count)) && count) Take(element->RemoveLeader(1 + Pick(count)));
    }
    void MoveElement()
    {
        const KOVISpecObject_var element = FindElement(true);
        if (element) KOVDrawingGeometry::Move(element, {PickNumber(-9, 9), PickNumber(-9, 9)});
    }
    void PlaceView()
    {
        const auto view = Find<KOVIDftViewPositioning>();
        const double x = PickNumber(50, 300), y = PickNumber(50, 200), angle = KOVPI / 4 * Pick(8);
        if (view) Take(view->SetPositioning(x, y, angle, PickNumber(0.5, 3)));
    }

    void TieArrow()
    {
        const auto arrow = Find<KOVIDftArrow>();
        const KOVBaseUnknown_var target = FindTarget();
        const KOVMathPoint2D point = PickPoint();
        if (arrow && target) Take(arrow->AttachExtremity(target.GetObject(), point, Pick(2)));
    }
    void HandTieOver()
    {
        const auto from = Find<KOVIDrwAnnotation>(), to = Find<KOVIDrwAnnotation>();
        KOVIDrwAssociativePosition_var position;
        // The position object itself is handed over, so the second annotation is given a tie that
        // the first one already holds. Both may be the same annotation.
        if (from && to && Succeeded(from->GetAssociativePosition(position)) && position)
            Take(to->SetAssociativePosition(position));
    }
    void HandLeaderOver()
    {
        const auto leader = Find<KOVIDrwLeader>();
        const auto element = Find<KOVIDrwEltWithLeader>();
        // An arrow is not handed on as a leader, and an element that is itself a leader gets none.
        if (leader && element && !KOVIDftArrow_var(leader) && !KOVIDrwLeader_var(element)) element->AddLeader(leader);
    }
    void PlaceDitto()
    {
        const KOVISpecObject_var ditto = Find<KOVIAnnDitto>();
        if (ditto) Take(KOVDrawingDitto::Place(ditto, PickPlacement()));
    }
    void StandBySheet()
    {
        const auto annotation = Find<KOVIDrwAnnotationComponent>();
        if (annotation) Take(annotation->SetOrientationReference(Pick(2)));
    }

    // --- tables

    void EditTable()
    {
        const auto table = Find<KOVIDrwTable>();
        int rows = 0, columns = 0;
        if (!table || Failed(table->GetNbRows(rows)) || Failed(table->GetNbColumns(columns))) return;
        // Rows and columns count from 1. For a count of 0 Pick gives 0, so the number is still 1
        // and the call is left to refuse it.
        const int row = 1 + Pick(rows), column = 1 + Pick(columns);
        switch (Pick(10)) {
        case 0:
            return Take(table->AddRow(row, {"new"}));
        case 1:
            return Take(table->AddColumn(column, {"new"}));
        case 2:
            // The last row is not deleted here, nor the last column below. The void() gives both
            // branches the type that Take returns.
            return rows > 1 ? Take(table->DeleteRow(row)) : void();
        case 3:
            return columns > 1 ? Take(table->DeleteColumn(column)) : void();
        case 4:
            return Take(table->SetColumnWidth(float(PickNumber(0, 40)), column, 1));
        case 5:
            return Take(table->SetRowHeight(float(PickNumber(0, 20)), row, 1));
        case 6:
            return Take(table->SetCellBorders(row, column, Pick(16)));
        case 7:
            return Take(table->SetCellTextAnchor(row, column, 1 + Pick(9)));
        case 8:
            return Take(table->SetMargins(float(Pick(4)), 1));
        case 9:
            return Take(table->ClearCells(row, column, 1, 1));
        }
    }
    void MergeCells()
    {
        const auto table = Find<KOVIDrwTable>();
        int rows = 0, columns = 0;
        if (!table || Failed(table->GetNbRows(rows)) || Failed(table->GetNbColumns(columns))) return;
        const int row = 1 + Pick(rows), column = 1 + Pick(columns);
        if (Toss()) {
            // The area begins at the chosen cell and ends inside the table: of 3 rows, row 2
            // leaves 1 or 2 to merge. The number of rows is picked ahead of the call, so that its
            // byte comes before that of the columns.
            const int nbRows = 1 + Pick(rows - row + 1);
            Take(table->MergeCells(row, column, nbRows, 1 + Pick(columns - column + 1)));
        } else
            Take(table->UnmergeCells(row, column));
    }
    void InvertTable()
    {
        if (const auto table = Find<KOVIDrwTable>()) Take(table->Invert(1 + Pick(3)));
    }

    void MoveRows()
    {
        // The second table may be the first one again or, if the toss says so, may lie in the
        // other drawing.
        const KOVIDrwTableModel_var table = Find<KOVIDrwTable>(), other = Find<KOVIDrwTable>(Toss());
        int rows = 0, otherRows = 0;
        if (!table || !other || Failed(table->GetTableSize(rows, KOVIndexOfRow, false)) ||
            Failed(other->GetTableSize(otherRows, KOVIndexOfRow, false)))
            return;
        // Each number is drawn from the rows of its own table. MoveRow takes otherRow as the goal
        // within the first table, where it may lie behind the last row.
        const int row = 1 + Pick(rows), otherRow = 1 + Pick(otherRows);
        KOVBaseUnknown_var piece;
        switch (Pick(4)) {
        case 0:
            return Take(table->MoveRow(row, 1, otherRow));
        case 1:
            return Take(table->ImportRowFrom(other.GetObject(), otherRow, row));
        case 2:
            return Take(table->CopyRowsFrom(other.GetObject(), otherRow, row, 1));
        case 3:
            return Take(table->Split(row, piece));
        }
    }
    void ShowPicture()
    {
        const auto table = Find<KOVIDrwTable>();
        int rows = 0, columns = 0;
        if (!table || Failed(table->GetNbRows(rows)) || Failed(table->GetNbColumns(columns))) return;
        // The picture shows the sheet of the other drawing, built as for paper. It is stored in
        // the container of the first document, where the table lies as well.
        const KOVRep_var drawn = KOVIDibPrintGeoVisu_var(pages_[2].sheet)->BuildRep();
        KOVBaseUnknown_var picture;
        const KOVAnnRasterImageStreamFactory factory(documents_[0]->GetContainer());
        if (Failed(factory.CreateRasterImage(KOVPrint2DRepImage{drawn, 30, 20}.Rasterize(50), picture))) return;
        const int row = 1 + Pick(rows);
        Take(table->SetCellContent(row, 1 + Pick(columns), picture.GetObject()));
    }

    // --- what comes and goes

    void Carry()
    {
        const KOVBaseUnknown_var annotation = Find<KOVIDrwAnnotation>(true);
        // The annotation comes from either document and the set in three cases out of four from
        // the first, so some annotations are carried from one drawing to the other.
        const auto set = Find<KOVIAnnSet>(Pick(4) == 0);
        if (annotation && set) Take(set->AddAnnotation(annotation.GetObject()));
    }
    void Copy()
    {
        const KOVISpecObject_var annotation = Find<KOVIDrwAnnotation>(true);
        const KOVISpecObject_var place = FindPlace();
        if (!annotation || !place) return;
        const KOVISpecObject_var copy = KOVOsmCloningService::SimpleClone(annotation, place->GetFeatContainer());
        // The clone has no owner until the set takes it. A refused one has to be deleted, or
        // FindFault would report it as left behind, and the failures that came with the refusal
        // are dropped as in Take.
        if (!copy || Succeeded(KOVIAnnSet_var(place)->AddAnnotation(copy.GetObject()))) return;
        checks_.Clear();
        KOVAnnModelToolbox::DeleteSpec(copy.GetObject());
    }
    void SwitchOnOrOff()
    {
        const KOVIActivate_var activity = Find<KOVIDrwAnnotation>(true);
        if (activity) Toss() ? activity->Activate() : activity->Deactivate();
    }
    void Delete()
    {
        if (const auto feature = Find<KOVIDibApplicativeDelete>(true)) Take(feature->Delete());
    }
    void FollowDefinitions()
    {
        for (const KOVBaseUnknown_var& place :
             documents_[0]->GetRoot()->ListComponents(KOVIAnnLabelImportSetManager::ClassId()))
            KOVAnnLabelServices::SynchronizeAllLabelsWithLink(place);
    }
    void SetPickable()
    {
        if (const auto annotation = Find<KOVIAnnPickableInSymbol>(true)) Take(annotation->SetPickableInSymbol(Toss()));
    }

    void Fill()
    {
        const auto symbol = Find<KOVIAnn2DSymbol>(true);
        // Half of the time nothing is filled. Both symbols are picked from the same list, so a
        // symbol may be asked to take its content from itself.
        const KOVBaseUnknown_var reference = Toss() ? Find<KOVIAnn2DSymbol>(true) : nullptr;
        if (symbol && reference) Take(symbol->SetContentFromReference(reference.GetObject()));
    }
    void ShowView()
    {
        const auto text = Find<KOVIAnnFrameContentManager>();
        const KOVBaseUnknown_var view = Find<KOVIDftViewPositioning>();
        // The view can be the one in which the text lies, so a text may be asked to show itself.
        if (text && view) Take(text->SetFrameContent(view.GetObject(), 1));
    }
    void DeleteView()
    {
        const KOVISpecObject_var view = Find<KOVIDftViewPositioning>();
        if (view && view->GetFather()) view->GetFather()->RemoveComponent(view);
    }
    void MoveSheet()
    {
        if (Toss()) Take(documents_[0]->MoveSheet(pages_[0].sheet, 1 + Pick(2)));
        // The new sheet does not enter pages_, so FindFault takes no picture of it. What lies on
        // it still takes part in the updates, the checks and the search for leftovers.
        if (Toss()) documents_[0]->CreateSheet("New", 100, 100);
    }
    void CloseOtherDrawing()
    {
        // The page lets go of its sheet and viewpoint before the document is released. Open then
        // finds the slot empty and makes a new document, while labels in the first drawing may
        // still have had their definitions in the old one.
        pages_[2] = {};
        documents_[1] = nullptr;
        Open(2);
    }

    /// With another element, so that what one names of the other leads to its copy.
    void CopyTogether()
    {
        const KOVISpecObject_var elements[] = {FindElementOfView(), FindElementOfView()};
        const auto set = Find<KOVIAnnSet>(Toss());
        if (!elements[0] || !elements[1] || !set) return;
        KOVOsmCloningService service;
        if (Failed(service.OpenTransaction(elements[0], set))) return;
        for (const KOVISpecObject_var& element : elements)
            service.AddFeatureToClone(element, KOVISpecObject_var(set)->GetFeatContainer());
        service.Clone();
        for (const KOVISpecObject_var& element : elements) {
            const KOVISpecObject_var copy = service.GetClone(element);
            // A copy that has a father already is in its place, for instance as part of the copy
            // of the other element. Only the rest is offered to the set, and what the set refuses
            // is deleted for the same reason as in Copy.
            if (copy.IsNull() || copy->GetFather() || Succeeded(set->AddAnnotation(copy.GetObject()))) continue;
            checks_.Clear();
            KOVAnnModelToolbox::DeleteSpec(copy.GetObject());
        }
    }
    /// Annotations, arrows, dittos and geometry.
    KOVISpecObject_var FindElementOfView()
    {
        // The tosses follow one another: half are annotations, a quarter arrows, an eighth dittos
        // and the rest geometry, which also comes out when no bytes are left.
        if (Toss()) return Find<KOVIDrwAnnotation>();
        if (Toss()) return Find<KOVIDftArrow>();
        if (Toss()) return Find<KOVIAnnDitto>();
        return FindElement(false);
    }
    void CarryView()
    {
        const KOVISpecObject_var view = Find<KOVIDftViewPositioning>(true), sheet = pages_[Pick(3)].sheet;
        const KOVISpecObject_var old = view ? view->GetFather() : nullptr;
        // Only views that lie on a sheet are carried, and only to a different one. The goal can be
        // any of the three pages, so the view may be asked to change the document too.
        if (!old || !old->IsAKindOf("Sheet") || old == sheet) return;
        Take(old->MoveToList(view, sheet, KOVISpecAttrAccess_var(sheet)->GetAttrKey("Views")));
    }
    void SetStandard()
    {
        static constexpr const char* Names[] = {"ISO", "ASME", "JIS", "ANSI"};
        const KOVIDftStandardManager_var manager = documents_[0]->GetContainer();
        // Only the first document is changed, so the two drawings can follow different standards.
        // The 4 has to go along with the size of Names.
        manager->SetCurrentStandard(KOVDrwStandard::Create(Names[Pick(4)]));
    }

    /// Applications change many things before they update.
    void PutOffUpdate()
    {
        // From 2 to 17 edits, this one included. A delay that is running is not extended, so the
        // update comes at the latest with the sixteenth edit after this one.
        if (putOff_ == 0) putOff_ = 2 + Pick(16);
    }

    /// Applications take edits back so, and hand looks over.
    void WriteProperties()
    {
        const KOVISpecObject_var annotation = Find<KOVIDrwAnnotation>(), other = Find<KOVIDrwAnnotation>();
        // The other annotation needs no test for null: both are picked from the same list, so if
        // one was found, the other was too. They may be the same one.
        if (!annotation || annotation->IsAKindOf("DrwAnnLabel") ||
            !(annotation->GetType() == std::string(other->GetType())))
            return;
        KOVIProperty_var(annotation)->CopyFrom(KOVIProperty_var(other));
    }

    // The place of an entry is what the first byte selects, so moving or removing one changes what
    // kept histories do from that place on. This is why the order differs from that of the methods
    // above.
    static constexpr Action Actions[] = {
        {"add a text", &RandomDrawings::AddText},
        {"add a balloon", &RandomDrawings::AddBalloon},
        {"add a table", &RandomDrawings::AddTable},
        {"add a symbol", &RandomDrawings::AddSymbol},
        {"add a label", &RandomDrawings::AddLabel},
        {"add an arrow", &RandomDrawings::AddArrow},
        {"add a ditto", &RandomDrawings::AddDitto},
        {"add an element", &RandomDrawings::AddElement},
        {"add a leader", &RandomDrawings::AddLeader},
        {"write", &RandomDrawings::Write},
        {"show a parameter", &RandomDrawings::ShowParameter},
        {"change parameters", &RandomDrawings::ChangeParameter},
        {"frame", &RandomDrawings::SetFrame},
        {"set the size of letters", &RandomDrawings::SetFontSize},
        {"anchor", &RandomDrawings::SetAnchor},
        {"mirror", &RandomDrawings::Mirror},
        {"colour", &RandomDrawings::SetColour},
        {"put on a layer", &RandomDrawings::PutOnLayer},
        {"show or hide a layer", &RandomDrawings::ShowLayer},
        {"move", &RandomDrawings::Move},
        {"turn", &RandomDrawings::Turn},
        {"scale", &RandomDrawings::Scale},
        {"tie the position", &RandomDrawings::TiePosition},
        {"tie the orientation", &RandomDrawings::TieOrientation},
        {"untie", &RandomDrawings::Untie},
        {"tie a leader", &RandomDrawings::TieLeader},
        {"bend a leader", &RandomDrawings::BendLeader},
        {"pull a leader", &RandomDrawings::PullLeader},
        {"remove a leader", &RandomDrawings::RemoveLeader},
        {"move an element", &RandomDrawings::MoveElement},
        {"place a view", &RandomDrawings::PlaceView},
        {"edit a table", &RandomDrawings::EditTable},
        {"merge cells", &RandomDrawings::MergeCells},
        {"invert a table", &RandomDrawings::InvertTable},
        {"carry", &RandomDrawings::Carry},
        {"copy", &RandomDrawings::Copy},
        {"switch on or off", &RandomDrawings::SwitchOnOrOff},
        {"delete", &RandomDrawings::Delete},
        {"follow definitions", &RandomDrawings::FollowDefinitions},
        {"make pickable in its symbol", &RandomDrawings::SetPickable},
        {"fill a symbol", &RandomDrawings::Fill},
        {"show a view in a text", &RandomDrawings::ShowView},
        {"delete a view", &RandomDrawings::DeleteView},
        {"insert a key", &RandomDrawings::InsertKey},
        {"wrap", &RandomDrawings::Wrap},
        {"blank", &RandomDrawings::Blank},
        {"let it follow the scale of its view", &RandomDrawings::FollowView},
        {"place a ditto", &RandomDrawings::PlaceDitto},
        {"let it stand by the sheet or the view", &RandomDrawings::StandBySheet},
        {"move rows", &RandomDrawings::MoveRows},
        {"show a picture", &RandomDrawings::ShowPicture},
        {"move or add a sheet", &RandomDrawings::MoveSheet},
        {"close the other drawing", &RandomDrawings::CloseOtherDrawing},
        {"tie an arrow", &RandomDrawings::TieArrow},
        {"hand a tie over", &RandomDrawings::HandTieOver},
        {"hand a leader over", &RandomDrawings::HandLeaderOver},
        {"copy together", &RandomDrawings::CopyTogether},
        {"carry a view", &RandomDrawings::CarryView},
        {"set the standard", &RandomDrawings::SetStandard},
        {"put off the update", &RandomDrawings::PutOffUpdate},
        {"write properties", &RandomDrawings::WriteProperties},
    };

    // Make sets both, and Pick moves this one up to end_ but not beyond it.
    const unsigned char* next_ = nullptr;
    const unsigned char* end_ = nullptr;
    int putOff_ = 0; ///< how many edits come before the next update, this one included
    std::string history_, fault_;
    // Declared before the documents, so it exists before they are opened and is destroyed after
    // they are released.
    KOVCheckLog checks_;
    // Find looks through the first one unless told otherwise. The other one supplies definitions
    // for labels and lets edits reach across drawings.
    KOVDrawingDocument_var documents_[2];
    Page pages_[3]; ///< the last one is that of the other document
};
