/*
 * Makes text features, gives them a string, a position and, if asked, a leader, and offers this to
 * views, details and templates through an extension. A new feature is held by a KOVNewFeature
 * while it is being set up, and is handed out through Keep once the checked steps are done; a
 * failed check returns a null handle. The variant with a position builds on the plain one, and the
 * extension uses a fresh factory for each call.
 */
#include "KOVAnnTextFactoryImpl.h"
#include "KOVBinding.h"
#include "KOVCheck.h"
#include "KOVIAnnTextFactory.h"
#include "KOVIDrwEltWithLeader.h"
#include "KOVIDrwLeader.h"
#include "KOVIDrwText.h"
#include "KOVNewFeature.h"
#include "KOVSteps.h"
#include "KOVSymbolType.h"
#include <cmath>

namespace {

/// A text that can't be built is a text nevertheless.
void Update(const KOVISpecObject_var& text)
{
    KOVGoesWell([&] { text->Update(); });
}

} // namespace

KOVAnnTextFactoryImpl::KOVAnnTextFactoryImpl(KOVBaseUnknown* target)
    : KOVDftTextGenericFactory(target, "DrwText", "DraftCatalog.feat")
{
}

KOVIDrwText_var KOVAnnTextFactoryImpl::CreateDrwText()
{
    KOVISpecObject_var feature;
    // Only S_OK counts here: another success code such as S_FALSE is refused as well.
    if (!KOVCheckTrue(CreateTextInstance(false, feature) == S_OK) || !KOVCheckHandle(feature)) return nullptr;
    KOVNewFeature made(feature);
    const KOVIDrwText_var text = feature;
    if (!KOVCheckHandle(text) || !KOVCheckTrue(text->SetStringAt("", 0, 0) == S_OK)) return nullptr;
    Update(feature);
    return made.Keep();
}

KOVIDrwText_var KOVAnnTextFactoryImpl::CreateDrwText(double x, double y, const KOVUnicodeString& string)
{
    // NaN and infinity are refused before a feature is made, so that there is nothing to take
    // back.
    if (!KOVCheckTrue(std::isfinite(x) && std::isfinite(y))) return nullptr;
    const KOVIDrwText_var text = CreateDrwText();
    if (!KOVCheckHandle(text)) return nullptr;
    // The guard inside CreateDrwText ended with its own Keep, so the steps below need another one.
    KOVNewFeature made(text);
    text->SetPosition(x, y);
    text->SetStringAt(string, 0, 0);
    return made.Keep();
}

KOVIDrwText_var KOVAnnTextFactoryImpl::CreateTextWithLeader(KOVSymbolType symbol, KOVIDrwLeader_var& leader, double x,
                                                            double y, const KOVUnicodeString& string)
{
    if (!KOVCheckTrue(!leader && std::isfinite(x) && std::isfinite(y))) return nullptr;
    KOVISpecObject_var feature;
    if (!KOVCheckTrue(CreateTextInstance(true, feature) == S_OK) || !KOVCheckHandle(feature)) return nullptr;
    KOVNewFeature made(feature);
    const KOVIDrwEltWithLeader_var element = feature;
    const KOVIDrwText_var text = feature;
    // The leader has to come with the instance, which was asked for with true above. None is added
    // here, so a feature without one is refused.
    if (!KOVCheckHandle(element) || !KOVCheckTrue(element->GetNbLeader() > 0) || !KOVCheckHandle(text)) return nullptr;
    text->SetPosition(x, y);
    if (!KOVCheckTrue(text->SetStringAt(string, 0, 0) == S_OK)) return nullptr;

    const KOVIDrwLeader_var first = element->GetLeader(1);
    if (!KOVCheckHandle(first)) return nullptr;
    // The limit itself is passed on: -2 leaves the leader's symbol alone, while -1 and 0 are both
    // set.
    if (symbol >= -1) first->SetSymbolType(symbol);
    first->SetPoint(1, x, y);
    Update(feature);
    // Handed over after the last check, so that each null return above leaves the caller's handle
    // null.
    leader = first;
    return made.Keep();
}

HRESULT KOVAnnTextFactoryImpl::CreateCustomText(const KOVUnicodeString& type, const KOVUnicodeString& clientId,
                                                const KOVUnicodeString& catalog, KOVIDrwText_var& text)
{
    // The startup stays with this factory, so later texts from the same object are made from it
    // too.
    SetStartup(type, clientId, catalog);
    text = CreateDrwText();
    return S_OK;
}

namespace {

class KOVEAnnTextFactory : public KOVIAnnTextFactory {
public:
    using KOVIAnnTextFactory::KOVIAnnTextFactory;

    HRESULT CreateText(const KOVMathPoint2D& position, KOVBaseUnknown_var& text) override
    {
        // A text that couldn't be made is E_FAIL here, whereas CreateCustomText below reports it
        // by the null handle alone.
        text = KOVAnnTextFactoryImpl(this).CreateDrwText(position.GetX(), position.GetY(), "");
        return text ? S_OK : E_FAIL;
    }
    HRESULT CreateCustomText(const KOVUnicodeString& type, const KOVUnicodeString& clientId,
                             const KOVUnicodeString& catalog, KOVIDrwText_var& text) override
    {
        // The factory ends with this call, so the startup set in it has no effect on a later
        // CreateText.
        return KOVAnnTextFactoryImpl(this).CreateCustomText(type, clientId, catalog, text);
    }
};

} // namespace

KOV_BOA(KOVIAnnTextFactory, KOVEAnnTextFactory, "View", "DrwDetail", "View2DL", "DifViewRoot", "DIFDetailTemplate",
        "DIFLabelTemplate", "DIFTableTemplate", "DIFTextTemplate")
