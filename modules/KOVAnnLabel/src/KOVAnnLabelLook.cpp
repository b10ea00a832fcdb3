#include "KOVAnnLabelLook.h"
#include "KOVCheck.h"
#include "KOVDrwTextDefinitions.h"
#include "KOVIAlias.h"
#include "KOVIAnnLegendTableItem.h"
#include "KOVIAnnLockAccess.h"
#include "KOVIAnnSymbolModel.h"
#include "KOVIDrwAnnFrame.h"
#include "KOVIDrwAnnotationComponent.h"
#include "KOVIDrwTextProperties.h"
#include "KOVISpecAttrAccess.h"
#include "KOVIVisProperties.h"
#include "KOVKeysDrwAnnSymbol.h"

namespace {

/// The same interface of two objects.
template <class I> struct Pair {
    KOVHandle<I> from, to;
    Pair(const KOVBaseUnknown_var& source, const KOVBaseUnknown_var& target) : from(source), to(target) {}

    bool IsComplete(KOVSourcePlace place = KOVSourcePlace::Here()) const
    {
        return KOVCheckHandle(from, place) && KOVCheckHandle(to, place);
    }
    /// A value that can't be read counts as the given one.
    template <class T, class Get, class Set> void Copy(Get get, Set set, T value) const
    {
        ((*from).*get)(value);
        ((*to).*set)(value);
    }
};

void CopyGraphics(const Pair<KOVIVisProperties>& objects, KOVVisPropertyType type, int geometry)
{
    KOVVisPropertiesValues values;
    objects.from->GetPropertiesAtt(values, type, geometry);
    objects.to->SetPropertiesAtt(values, type, geometry);
}

void CopyFrame(const Pair<KOVIDrwAnnFrame>& frames, const Pair<KOVIVisProperties>& lines)
{
    frames.Copy(&KOVIDrwAnnFrame::GetFrameType, &KOVIDrwAnnFrame::SetFrameType, KOVFrameNone);
    frames.Copy(&KOVIDrwAnnFrame::GetFrameName, &KOVIDrwAnnFrame::SetFrameName, KOVUnicodeString());
    frames.Copy(&KOVIDrwAnnFrame::GetFill, &KOVIDrwAnnFrame::SetFill, 0);
    double vertical = 0, horizontal = 0;
    frames.from->GetMargins(vertical, horizontal);
    frames.to->SetMargins(vertical, horizontal);
    for (KOVVisPropertyType type : {KOVVPColor, KOVVPLineType, KOVVPWidth}) CopyGraphics(lines, type, KOVGeometryLine);
}

void CopyTextSettings(const Pair<KOVIDrwTextProperties>& texts)
{
    using Text = KOVITextProperties;
    texts.Copy(&Text::GetAnchorPoint, &Text::SetAnchorPoint, KOVDrwAnchorPoint(1));
    texts.Copy(&Text::GetMirroring, &Text::SetMirroring, KOVDrwMirroringDefinition(5));
    texts.Copy(&Text::GetBlankingMode, &Text::SetBlankingMode, KOVDrwBlankingMode(1));
    texts.Copy(&Text::GetScaleMode, &Text::SetScaleMode, KOVDrwScaleMode(0));
}

} // namespace

KOVAnnLabelScales KOVAnnLabelScales::Read(KOVIAnnSymbolModel& symbol)
{
    KOVAnnLabelScales scales;
    symbol.GetNonUniformScale(scales.isNonUniform);
    symbol.GetLockRatio(scales.isLocked);
    symbol.GetScale(scales.horizontal, scales.vertical);
    return scales;
}

/// Past the symbol's model, which keeps the ratio of the old scales and gives those with annotations no other.
HRESULT KOVAnnLabelScales::Write(const KOVBaseUnknown_var& symbol) const
{
    namespace Keys = KOVKeySetDraftCatalog;
    const KOVISpecAttrAccess_var attributes = symbol;
    if (!KOVCheckHandle(attributes)) return E_UNEXPECTED;
    attributes->SetInteger(Keys::DrwAnnSymbolNonUniformScale, isNonUniform);
    attributes->SetDouble(Keys::DrwAnnSymbolScaleVer, vertical);
    attributes->SetDouble(Keys::DrwAnnSymbolScaleHor, horizontal);
    return attributes->SetInteger(Keys::DrwAnnSymbolLockRatio, isLocked);
}

HRESULT KOVCopyLabelLook(const KOVBaseUnknown_var& source, const KOVBaseUnknown_var& target,
                         const KOVBaseUnknown_var& graphics)
{
    const Pair<KOVIDrwAnnotationComponent> components(source, target);
    const Pair<KOVIVisProperties> looks(source, graphics);
    const Pair<KOVIAnnSymbolModel> models(source, target);
    const Pair<KOVIAnnLegendTableItem> items(source, target);
    const Pair<KOVIAlias> names(source, target);
    const Pair<KOVIDrwTextProperties> texts(source, target);
    const Pair<KOVIAnnLockAccess> locks(source, target);
    if (!components.IsComplete() || !looks.IsComplete() || !models.IsComplete() || !items.IsComplete() ||
        !names.IsComplete() || !texts.IsComplete() || !locks.IsComplete())
        return E_UNEXPECTED;

    if (const KOVIDrwAnnFrame_var frame = components.from->GetGlobalFrame()) {
        const Pair<KOVIDrwAnnFrame> frames(frame, components.to->GetGlobalFrame());
        const Pair<KOVIVisProperties> lines(frames.from, frames.to);
        if (!frames.IsComplete() || !lines.IsComplete()) return E_UNEXPECTED;
        CopyFrame(frames, lines);
    }
    CopyGraphics(looks, KOVVPAllLineProperties, KOVGeometrySymbol);
    if (Failed(KOVAnnLabelScales::Read(*models.from).Write(target))) return E_UNEXPECTED;
    if (const KOVUnicodeString designation = items.from->GetDesignation(); !designation.IsEmpty())
        items.to->SetDesignation(designation);
    if (const KOVUnicodeString alias = names.from->GetAlias(); !alias.IsEmpty()) names.to->SetAlias(alias);
    CopyTextSettings(texts);
    components.Copy(&KOVIDrwAnnotationComponent::GetOrientationReference,
                    &KOVIDrwAnnotationComponent::SetOrientationReference, 1);
    components.to->SetOrientation(components.from->GetOrientation());
    locks.Copy(&KOVIAnnLockAccess::GetLockEdition, &KOVIAnnLockAccess::SetLockEdition, false);
    return S_OK;
}
