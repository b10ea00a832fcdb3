/*
 * Builds the picture of a 2D symbol in layers: its settings are read into one data record, its
 * content is drawn into a holder bag, the box of its master is noted in the record, and Init joins
 * holder and record. The order matters, because the master is looked up in the content just drawn
 * and the outcome must be in the record before Init or Update takes it. UpdateSymbolRep repeats
 * these steps around a content that exists already. Measuring prefers the picture that is shown
 * and builds one only where that is missing or out of date.
 */
#include "KOVAnn2DSymbolToolbox.h"
#include "KOVAnnConfiguration.h"
#include "KOVAnnFrameContent2DBagRep.h"
#include "KOVAnnModelToolbox.h"
#include "KOVCheck.h"
#include "KOVDftAnnotationToolBox.h"
#include "KOVDibVisuToolbox.h"
#include "KOVDrwCpxText2DBagRep.h"
#include "KOVDrwHeaderGroup.h"
#include "KOVGetEnv.h"
#include "KOVI2DGeoVisu.h"
#include "KOVIAnn2DPresentationContext.h"
#include "KOVIAnn2DSymbol.h"
#include "KOVIAnnLabelImport.h"
#include "KOVIAnnSymbolModel.h"
#include "KOVIDftAnnDataFromStd.h"
#include "KOVIDftAnnotationAppExtension.h"
#include "KOVIDftDittoVisu.h"
#include "KOVIDibPrintGeoVisu.h"
#include "KOVIDifRepresentationAccess.h"
#include "KOVIDrwAnnFrame.h"
#include "KOVIDrwPrintable.h"
#include "KOVIDrwStandard.h"
#include "KOVImagePath.h"
#include "KOVISpecObject.h"
#include "KOVPixelImage.h"
#include "KOVPlacement.h"
#include "KOVSheetView.h"
#include "KOVSymbolLeaders.h"
#include "KOVSymbolMaster.h"
#include "KOVSymbolVisuData.h"
#include "KOVVisManager.h"

namespace {

using Data = KOVDrwComplexTextVisuData;

/// Whether what is measured is always drawn for that alone, and never taken from the scene.
const bool MeasuresCopies = KOVGetEnv("KOV_VisuProtoOnAnn");

// --- content

void AddNewReps(const KOVListValKOVBaseUnknown_var& elements, KOV2DBagRep& bag)
{
    for (const KOVI2DGeoVisu_var visu : elements) {
        const KOVRep_var rep = KOVCheckHandle(visu) ? visu->BuildRep() : nullptr;
        if (!rep) continue;
        rep->SetIdentificator(visu.GetObject()); // by which the master is found
        bag.AddChild(rep);
    }
}

/// Draws what lies in a content anew.
KOV2DBagRep_var CopyContentRep(const KOVBaseUnknown_var& content)
{
    // This bag is returned empty, not null, when the lists can't be read. AddContent therefore
    // doesn't turn to the visualization manager in that case.
    const KOV2DBagRep_var copy(new KOV2DFinalBagRep);
    const KOVIDifRepresentationAccess_var access = content;
    KOVListValKOVBaseUnknown_var geometry, annotations, symbols;
    if (!access || !KOVCheckSuccess(access->GetRepresentationList2(annotations)) ||
        !KOVCheckSuccess(access->GetRepresentationList1(geometry)) ||
        !KOVCheckSuccess(access->GetRepresentationList3(symbols)))
        return copy;
    AddNewReps(geometry, *copy);
    AddNewReps(symbols, *copy);
    // Annotations go one level deeper than geometry and symbols. GetContentBox treats this bag as
    // a single child and computes its box anew.
    const KOV2DBagRep_var texts(new KOV2DFinalBagRep);
    copy->AddChild(texts);
    AddNewReps(annotations, *texts);
    return copy;
}

/// Proxies, which are on paper alone, don't count, so that the symbol lies there as on the screen.
KOV2DBoundingBox GetContentBox(const KOV2DBagRep& content)
{
    // Only direct children are looked at, and those that aren't 2D representations are passed
    // over. If nothing counts, the box stays as it was constructed.
    KOV2DBoundingBox box;
    for (const KOVRep_var& element : content.GetChildren()) {
        auto* const rep = KOVSysDynamicCast<KOV2DRep>(element.GetObject());
        const bool isBag = KOVSysDynamicCast<KOV2DBagRep>(element.GetObject());
        // Only a bag is asked for its object, so a simple representation is never left out as a
        // proxy.
        const KOVBaseUnknown_var object = isBag ? element->GetIdentificator().GetId() : nullptr;
        if (!rep || (object && object->IsAKindOf("AnnProxy"))) continue;
        // The box of a bag may be older than what lies in it, so it is always computed again; a
        // simple element keeps a box that isn't empty.
        if (isBag || rep->GetBoundingElement().IsEmpty()) rep->ComputeBoundingElement();
        box.Join(rep->GetBoundingElement());
    }
    // The boxes were joined in the coordinates of the content. Its matrix brings them to those of
    // the holder: with one that doubles lengths, 0 to 10 becomes 0 to 20.
    return content.GetMatrix() * box;
}

/// The box of a content follows what lies in it, with the leaders there, only when it is asked to.
void ComputeContentBox(KOVBaseUnknown* symbol, KOV2DBagRep& holder)
{
    // Where there is a content that stays, its box is given to the bag that is drawn, so that
    // letters turned over in a ditto don't change the size of the frame. What is drawn remains the
    // bag itself.
    const KOV2DBagRep_var staying = KOVGetContentThatStays(symbol);
    for (const KOVRep_var& content : holder.GetChildren())
        if (auto* const bag = KOVSysDynamicCast<KOV2DBagRep>(content.GetObject()))
            bag->SetBoundingElement(GetContentBox(staying ? *staying : *bag));
    // Comes last, since the holder takes its extent from the boxes that were just set on its
    // children.
    holder.ComputeBoundingElement();
}

using Ditto = KOVAnn2DSymbolToolbox::Ditto;

/// Draws what lies in a content for a ditto, where it may stand otherwise than in the symbol itself.
KOVRep_var BuildContentInDitto(const KOVIAnnSymbolModel_var& symbol, const Ditto& ditto, int printMode)
{
    const KOVIDftDittoVisu_var content = symbol->GetContent();
    if (!KOVCheckHandle(content)) return nullptr;
    // The zero vector leaves out where the view lies on the sheet: only its matrix matters for how
    // the content stands.
    const KOV3x3Matrix matrix = KOVToMatrix({KOVGetSheetViewIn(symbol).GetMatrix(), KOVMathVector2D()});
    return printMode == KOVOnScreen ? content->BuildRepInDitto(ditto.object, matrix, ditto.mode)
                                    : content->BuildPrintRepInDitto(ditto.object, matrix, ditto.mode);
}

/// Null for a content that is being printed already: a proxy may lie in the symbol that it shows.
KOVRep_var PrintContent(const KOVBaseUnknown_var& content, int printMode)
{
    // Shared by nested calls and used as a stack: Entry appends the content, and its destructor
    // removes the last position on each way out. Inner calls end before outer ones, so the last
    // position is the right one.
    static KOVListPtr<KOVBaseUnknown> printed;
    // If content A holds a proxy that shows the symbol of A, the inner call finds A here and
    // returns null. AddContent then takes the picture from the visualization manager, and the
    // printing doesn't go round in circles.
    if (printed.Locate(content.GetObject())) return nullptr;
    struct Entry {
        explicit Entry(KOVBaseUnknown* object) { printed.Append(object); }
        ~Entry() { printed.RemovePosition(printed.Size()); }
    } const entry(content.GetObject());
    // A content that can't be printed as a picture isn't given up, but goes on to the way for
    // paper below.
    if (const KOVIDrwPrintable_var picture = printMode == KOVAsPicture ? content : nullptr)
        return picture->BuildPrintableRep();
    const KOVIDibPrintGeoVisu_var paper = content;
    return paper ? paper->BuildRep() : nullptr;
}

HRESULT AddContent(const KOVIAnnSymbolModel_var& symbol, int printMode, const Ditto* ditto, bool copies,
                   KOV2DBagRep& holder)
{
    // A symbol without content is no failure: the holder stays as it is and the frame can still be
    // drawn.
    const KOVBaseUnknown_var content = symbol->GetContent();
    if (content.IsNull()) return S_OK;
    // A ditto goes before the print mode, and copies count only on the screen outside a ditto. For
    // the plain screen case none of the branches applies and the handle stays null on purpose.
    KOVRep_var rep;
    if (ditto)
        rep = BuildContentInDitto(symbol, *ditto, printMode);
    else if (printMode != KOVOnScreen)
        rep = PrintContent(content, printMode);
    else if (copies)
        rep = CopyContentRep(content);
    // Reached for the plain screen case, but also when one of the special ways gave nothing; both
    // take the representation that the manager builds.
    if (!rep) {
        KOVVisManager* const manager = KOVVisManager::GetVisManager();
        if (!KOVCheckPointer(manager)) return E_UNEXPECTED;
        rep = manager->BuildRep(content->GetImpl());
    }
    // Something other than a 2D bag is left out without an error, and the result is still S_OK.
    if (KOVSysDynamicCast<KOV2DBagRep>(rep.GetObject())) holder.AddChild(rep);
    ComputeContentBox(symbol.GetObject(), holder);
    return S_OK;
}

/// A symbol that hides what lies behind its annotations would hide its own geometry too.
void RaiseContent(const KOV2DBagRep& holder, const Data& data)
{
    const bool hides = data.blankingMode == KOVBlankingFull || data.textFrameData.frameBlankingMode > KOVBlankingFull;
    // Priorities are set in either case. Where nothing is hidden the default ones replace those of
    // an earlier call, which matters when UpdateSymbolRep runs after blanking was turned off.
    KOV2DRep::Priorities priorities;
    if (hides) priorities.lowest = unsigned(data.visuPriority);
    for (const KOVRep_var& content : holder.GetChildren())
        if (auto* const rep = KOVSysDynamicCast<KOV2DRep>(content.GetObject())) rep->SetPriorities(priorities);
}

// --- the picture of an empty label

KOVPixelImage_var LoadEmptyPicture()
{
    KOVUnicodeString path;
    if (!KOVCheckSuccess(KOVGetImagePathName("EmptyLabel.png", path))) return nullptr;
    return KOVPixelImage::CreateFromFile(path.ConvertToUTF8());
}

bool ShowsEmptyPicture(KOVBaseUnknown* symbol)
{
    KOVIDftAnnotationAppExtension_var application;
    const HRESULT result = KOVDftAnnotationToolBox::GetAppExtension(symbol, application);
    // The picture is shown by default: only an application extension that was found and says no
    // can prevent it.
    return result != S_OK || !application || application->IsEmptySymbolPictureAllowed();
}

HRESULT AddEmptyPicture(KOV2DBagRep& holder)
{
    // Brings the image to drawing size: 240 columns with a pixel size of 1 give a width of 240 * 7
    // / 240 = 7.
    constexpr float Scale = 7.f / 240;
    // Read from disk on the first call and then shared. A null from a failed load is kept as well,
    // so later calls fail without trying again.
    static const KOVPixelImage_var picture = LoadEmptyPicture();
    if (!KOVCheckHandle(picture)) return E_UNEXPECTED;
    int columns = 0, rows = 0;
    picture->GetSize(columns, rows);
    const float width = float(columns) * picture->GetXPixelSize() * Scale,
                height = float(rows) * picture->GetYPixelSize() * Scale;
    if (!KOVCheckTrue(columns >= 2 && rows >= 2 && width > 0 && height > 0)) return E_UNEXPECTED;
    KOVGraphicAttributeSet attributes;
    KOVDibVisuToolbox::SetVisualPriority(DftVisualPicture, attributes);
    // The values are xmin, xmax, ymin and ymax, so the picture has its lower left corner at the
    // origin of the symbol.
    const KOV2DBoundingBox box{0, width, 0, height};
    holder.AddChild(KOV2DImagePixelRep::CreateRep(box, box, picture, attributes));
    holder.ComputeBoundingElement();
    return S_OK;
}

// --- frame and master

/// The frame hides what lies behind it where it is told to; elsewhere the content does.
bool IsBlankedByContent(const Data& data)
{
    return data.textFrameData.frameBlankingMode == 0 || data.textFrameData.frameType == KOVFrameNone;
}

KOVGraphicAttributeSet GetLook(KOVBaseUnknown* symbol)
{
    KOVGraphicAttributeSet look;
    KOVAnnModelToolbox::GetVPAtt(symbol, look, DftVisualAnnotation, 0);
    return look;
}

/// What a label keeps of its definition has neither frame nor place, and hides nothing: that is for the label.
HRESULT ReadData(KOVBaseUnknown* symbol, int printMode, Data& data)
{
    if (!KOVCheckSuccess(KOVReadSymbolVisuData(symbol, data))) return E_UNEXPECTED;
    data.printMode = KOVPrintMode(printMode);
    // Must follow the reading, which fills the same fields. For such a symbol the print mode that
    // the caller asked for is replaced.
    if (KOVIAnnLabelImport_var(symbol)) {
        data.printMode = KOVWithoutPlacement;
        data.blankingMode = data.textFrameData.frameBlankingMode = KOVBlankingOff;
    }
    return S_OK;
}

/// Ties the leaders of a symbol to its master, if it has one, or draws an old symbol's frame around that. The box is
/// that of the master moved, but not turned, to its place.
void ReadMaster(KOVBaseUnknown* symbol, const KOVRep_var& content, KOVDrwFrameData& frame, KOVDrwFrameType& frameType)
{
    enum BoxUse { FrameAroundMaster = 1, LeadersToMaster = 2 };
    const KOVIAnn2DSymbol_var drawn(symbol);
    const KOVIAnnSymbolModel_var model(symbol);
    const KOVISpecObject_var master = drawn ? drawn->GetMaster() : nullptr;
    if (!master || !KOVCheckHandle(model)) return;
    // This flag separates the two uses of a master: with it leaders are tied to the master,
    // without it the box serves to draw the frame around.
    const bool hasLeaders = model->IsNewMasterActivated();
    // Set before the master is searched for, so the leaders get their frame type even if the
    // picture doesn't contain it.
    if (hasLeaders) frameType = KOVGetFrameTypeForLeaders(symbol);

    const KOVAnnPlacedBagRep_var drawnMaster = KOVFindMasterRep(symbol, content);
    KOVMathTransformation2D placement;
    // Without a drawn master or a placement the explicit box isn't touched, and the frame keeps
    // what was read from the settings.
    if (!drawnMaster || Failed(drawnMaster->ComputeContextToLocalTransfo(placement))) return;
    const KOV2DBoundingBox box = drawnMaster->GetBoundingRect(false);
    // Only the vector of the placement is used. A master that covers x from 0 to 4 and is placed
    // at x = 10 gives 10 to 14, whatever its angle.
    const auto x = float(placement.GetVector().GetX()), y = float(placement.GetVector().GetY());
    frame.useExplicitBox = hasLeaders ? LeadersToMaster : FrameAroundMaster;
    frame.explicitXMin = box.xmin + x;
    frame.explicitXMax = box.xmax + x;
    frame.explicitYMin = box.ymin + y;
    frame.explicitYMax = box.ymax + y;
}

} // namespace

// --- building

KOVDrwCpxText2DBagRep_var KOVAnn2DSymbolToolbox::BuildSymbolRep(KOVBaseUnknown* symbol, int printMode,
                                                                KOVDrwFrameType& frameType, bool toMeasure,
                                                                const Ditto* ditto)
{
    // Set before the first return, so that the caller has a defined value whatever fails below.
    frameType = KOVFrameNone;
    if (!KOVCheckPointer(symbol)) return nullptr;
    // Made before the checks, because later failures return it empty; null is kept for a missing
    // symbol.
    const KOVDrwCpxText2DBagRep_var rep = KOVDrwCpxText2DBagRep::CreateRep();
    const KOVIDrwAnnotationComponent_var component(symbol);
    const KOVIAnnSymbolModel_var model(symbol);
    const KOVIAnn2DSymbol_var drawn(symbol);
    KOVIDrwStandard_var standard;
    if (!KOVCheckHandle(component) || !KOVCheckHandle(model) || !KOVCheckHandle(drawn) ||
        !KOVCheckSuccess(component->GetStandard(standard)))
        return rep;
    const KOVIDftAnnDataFromStd_var symbols = standard;
    Data data;
    if (!KOVCheckHandle(symbols) || Failed(ReadData(symbol, printMode, data))) return rep;
    // The type from the settings is a first answer, which ReadMaster may replace for the leaders.
    frameType = data.textFrameData.frameType;

    const KOVAnnFrameContent2DBagRep_var content = KOVAnnFrameContent2DBagRep::CreateRep();
    content->SetBlankingCodes(data.backPriority, data.minPriority);
    // An empty symbol never has its content drawn. If the picture isn't allowed either, the holder
    // stays empty and the representation is still initialized.
    const bool isEmpty = drawn->IsEmpty();
    if (isEmpty && ShowsEmptyPicture(symbol) && Failed(AddEmptyPicture(*content))) return rep;
    if (!isEmpty && Failed(AddContent(model, printMode, ditto, toMeasure && MeasuresCopies, *content))) return rep;
    RaiseContent(*content, data);

    // Needs the finished content, in which it searches for the master, and must come before Init,
    // which takes the explicit box from the data.
    ReadMaster(symbol, content, data.textFrameData, frameType);
    (void)KOVCheckSuccess(rep->Init({}, symbols, GetLook(symbol), {}, data, IsBlankedByContent(data), content));
    return rep;
}

KOVDrwCpxText2DBagRep_var KOVAnn2DSymbolToolbox::BuildLightSymbolRep(KOVBaseUnknown* symbol)
{
    if (!KOVCheckPointer(symbol)) return nullptr;
    const KOVDrwCpxText2DBagRep_var rep = KOVDrwCpxText2DBagRep::CreateRep();
    const KOVIAnnSymbolModel_var model(symbol);
    const KOVAnnFrameContent2DBagRep_var content = KOVAnnFrameContent2DBagRep::CreateRep();
    // Upright and at its own scale, however the symbol is placed.
    const KOVShownElsewhere inLegend{KOVIAnn2DPresentationContext_var(symbol), KOVSheetView{}, symbol};
    // The symbol is treated as a ditto of itself. This leads AddContent to BuildContentInDitto,
    // which takes the matrix from the sheet view that applies at that moment.
    const Ditto picture{symbol, KOVAnnConfiguration::GetCurrentAnnVersion()};
    if (!KOVCheckHandle(model) || Failed(AddContent(model, KOVOnScreen, &picture, false, *content))) return rep;
    Data data;
    KOVReadSymbolFrame(symbol, nullptr, data.blankingMode, data);
    // ReadMaster needs a place to write to, but the caller of this picture isn't told about it.
    KOVDrwFrameType frameType = KOVFrameNone;
    ReadMaster(symbol, content, data.textFrameData, frameType);
    (void)KOVCheckSuccess(rep->Init({}, nullptr, {}, {}, data, false, content));
    return rep;
}

HRESULT KOVAnn2DSymbolToolbox::UpdateSymbolRep(KOVDrwCpxText2DBagRep& rep, KOVDrwFrameType& frameType)
{
    // The symbol isn't passed in but found by the identificator, so a representation without one
    // is refused.
    const KOVBaseUnknown_var symbol = rep.GetIdentificator().GetId();
    Data data;
    if (!KOVCheckHandle(symbol) || Failed(ReadData(symbol.GetObject(), KOVOnScreen, data))) return E_UNEXPECTED;
    // Follows BuildSymbolRep from the point where the content is in place: box first, then
    // priorities, but nothing is drawn again. A content of another type skips this and only frame
    // and master are read anew.
    if (auto* const content = KOVSysDynamicCast<KOVAnnFrameContent2DBagRep>(rep.GetContentRep().GetObject())) {
        content->RemoveBlankingPolygon();
        ComputeContentBox(symbol.GetObject(), *content);
        RaiseContent(*content, data);
    }
    frameType = data.textFrameData.frameType;
    ReadMaster(symbol.GetObject(), rep.GetContentRep(), data.textFrameData, frameType);
    return KOVCheckSuccess(rep.Update(data, IsBlankedByContent(data))) ? S_OK : E_UNEXPECTED;
}

// --- measuring

KOVDrwCpxText2DBagRep_var KOVAnn2DSymbolToolbox::GetShownRep(KOVBaseUnknown* symbol)
{
    const KOVI2DGeoVisu_var visu(symbol);
    const KOVISpecObject_var feature(symbol);
    // Both have to be up to date: a picture may match its feature while the feature itself still
    // waits for an update.
    if (MeasuresCopies || !visu || !visu->IsRepUpToDate() || !feature->IsUpToDate()) return nullptr;
    auto* const shown = KOVSysDynamicCast<KOVDrwCpxText2DBagRep>(visu->GiveRep().GetObject());
    return shown && !shown->GetChildren().IsEmpty() ? shown : nullptr; // that of an inactive symbol has none
}

KOVDrwCpxText2DBagRep_var KOVAnn2DSymbolToolbox::GiveSymbolRep(KOVBaseUnknown* symbol, KOVDrwFrameType& frameType)
{
    if (!KOVCheckPointer(symbol)) return nullptr;
    if (const KOVDrwCpxText2DBagRep_var shown = GetShownRep(symbol)) {
        // A shown representation isn't asked for its frame type, so that is worked out from the
        // symbol, as ReadMaster does for one that ties leaders to its master.
        frameType = KOVGetFrameTypeForLeaders(symbol);
        return shown;
    }
    // Asks for a representation to measure, so that the content is copied if the environment
    // variable says so. A failure inside gives an empty one, not null.
    return BuildSymbolRep(symbol, KOVOnScreen, frameType, true);
}

HRESULT KOVAnn2DSymbolToolbox::GetMasterBox(KOVBaseUnknown* symbol, KOVMathTransformation2D& placement,
                                            KOV2DBoundingBox& box)
{
    if (!KOVCheckHandle(KOVIAnn2DSymbol_var(symbol))) return E_UNEXPECTED;
    const KOVAnnPlacedBagRep_var master = KOVGetMasterRep(symbol, MeasuresCopies);
    if (!master) return E_FAIL;
    // The box is in the coordinates of the master, and the caller has to apply the placement. It
    // is written even if the placement then can't be computed; without a master neither output is
    // touched.
    box = master->GetBoundingRect(false);
    return master->ComputeContextToLocalTransfo(placement);
}
