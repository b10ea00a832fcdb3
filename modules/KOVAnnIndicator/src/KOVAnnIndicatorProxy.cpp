// Indicators that an application makes by their class names, and how features are made of them.
#include "KOVAnnStartup.h"
#include "KOVBinding.h"
#include "KOVCheck.h"
#include "KOVIAnnAdjacentIndicator.h"
#include "KOVIAnnIndicatorBuilder.h"
#include "KOVIAnnInlineIndication.h"
#include "KOVNewFeature.h"
#include "KOVUnicodeString.h"
#include "StubKOVIAnnAdjacentIndicator.h"
#include "StubKOVIAnnInlineIndication.h"

namespace {

// --- what an indicator has while it lies in no document

template <class Stub> class KOVAnnIndicatorProxyData : public Stub {
public:
    using Stub::Stub;
    HRESULT GetCaption(KOVUnicodeString& caption) override
    {
        caption = caption_;
        return S_OK;
    }
    // Setting a caption also switches it on, even when the text is empty: the flag, not the text,
    // tells whether there is one.
    HRESULT SetCaption(const KOVUnicodeString& caption) override
    {
        caption_ = caption;
        hasCaption_ = true;
        return S_OK;
    }

protected:
    KOVUnicodeString caption_;
    // False until the first SetCaption.
    bool hasCaption_ = false;
};
using InlineData = KOVAnnIndicatorProxyData<StubKOVIAnnInlineIndication<>>;

class AdjacentData : public KOVAnnIndicatorProxyData<StubKOVIAnnAdjacentIndicator<>> {
public:
    HRESULT GetSymbol(KOVUnicodeString& keyword) override
    {
        keyword = symbol_;
        return S_OK;
    }
    /// Takes any keyword; a wrong one is refused when the indicator is built.
    HRESULT SetSymbol(const KOVUnicodeString& keyword) override
    {
        symbol_ = keyword;
        return S_OK;
    }
    HRESULT HasCaption(bool& hasCaption) override
    {
        hasCaption = hasCaption_;
        return S_OK;
    }
    // Clears the flag alone. The text stays, so GetCaption still returns it.
    HRESULT RemoveCaption() override
    {
        hasCaption_ = false;
        return S_OK;
    }

private:
    KOVUnicodeString symbol_;
};

// --- the indicators

/// Answers for the feature that its builder made, and from its own data while there is none.
template <class I, class Data> class IndicatorProxy : public I {
public:
    // Each call goes to whichever object FindDelegate picks at that moment. After a build a setter
    // therefore changes the feature and leaves data_ as it was: with SetCaption("A"), Build,
    // SetCaption("B") and Discard, GetCaption gives "A" again.
    HRESULT GetCaption(KOVUnicodeString& caption) override { return Delegate(&I::GetCaption, caption); }
    HRESULT SetCaption(const KOVUnicodeString& caption) override { return Delegate(&I::SetCaption, caption); }
    HRESULT GetCaptionTextRange(KOVBaseUnknown_var& range) override { return Delegate(&I::GetCaptionTextRange, range); }

protected:
    // Two packs, because the types differ: for SetCaption the parameter is a const
    // KOVUnicodeString&, while the argument is deduced without the reference. A single pack would
    // fail to match both.
    template <class... Parameters, class... Arguments>
    HRESULT Delegate(HRESULT (I::*operation)(Parameters...), Arguments&... arguments)
    {
        const KOVHandle<I> delegate = FindDelegate();
        return KOVCheckHandle(delegate) ? (delegate.Get()->*operation)(arguments...) : E_UNEXPECTED;
    }

private:
    // Looks the builder up through this object's own interfaces at each call, so nothing has to be
    // updated when a feature is built or discarded. A proxy class without a bound builder can't
    // answer even from its own data: its delegated calls return E_UNEXPECTED.
    KOVHandle<I> FindDelegate()
    {
        const KOVIAnnIndicatorBuilder_var builder(this);
        if (!KOVCheckHandle(builder)) return nullptr;
        const KOVHandle<I> feature = builder->GetBuiltFeature();
        return feature ? feature : data_;
    }

    // Made with the proxy and never replaced, so there is something to answer from before a build
    // and after a discard.
    const KOVHandle<I> data_ = new Data;
};

class KOVAnnInlineIndicationProxy : public IndicatorProxy<KOVIAnnInlineIndication, InlineData> {
    KOV_CLASS(KOVAnnInlineIndicationProxy, IndicatorProxy)
};

// Adds what inline indications don't have: a type, a symbol and a caption that may be absent.
class AdjacentIndicatorProxy : public IndicatorProxy<KOVIAnnAdjacentIndicator, AdjacentData> {
public:
    explicit AdjacentIndicatorProxy(KOVAnnIndicatorType type) : type_(type) {}

    // Not delegated: the type is fixed at construction, is the same before and after a build, and
    // AdjacentData doesn't keep one.
    HRESULT GetType(KOVAnnIndicatorType& type) override
    {
        type = type_;
        return S_OK;
    }
    HRESULT GetSymbol(KOVUnicodeString& keyword) override { return Delegate(&Interface::GetSymbol, keyword); }
    HRESULT SetSymbol(const KOVUnicodeString& keyword) override { return Delegate(&Interface::SetSymbol, keyword); }
    HRESULT HasCaption(bool& hasCaption) override { return Delegate(&Interface::HasCaption, hasCaption); }
    HRESULT RemoveCaption() override { return Delegate(&Interface::RemoveCaption); }

private:
    using Interface = KOVIAnnAdjacentIndicator;
    const KOVAnnIndicatorType type_;
};

// This class and the three after it differ only in the type they pass on and in the builder bound
// to their name at the end.
class KOVAnnIntersectionPlaneIndicatorProxy : public AdjacentIndicatorProxy {
    KOV_CLASS(KOVAnnIntersectionPlaneIndicatorProxy, AdjacentIndicatorProxy)
public:
    KOVAnnIntersectionPlaneIndicatorProxy() : AdjacentIndicatorProxy(KOVIntersectionPlane) {}
};
class KOVAnnOrientationPlaneIndicatorProxy : public AdjacentIndicatorProxy {
    KOV_CLASS(KOVAnnOrientationPlaneIndicatorProxy, AdjacentIndicatorProxy)
public:
    KOVAnnOrientationPlaneIndicatorProxy() : AdjacentIndicatorProxy(KOVOrientationPlane) {}
};
class KOVAnnCollectionPlaneIndicatorProxy : public AdjacentIndicatorProxy {
    KOV_CLASS(KOVAnnCollectionPlaneIndicatorProxy, AdjacentIndicatorProxy)
public:
    KOVAnnCollectionPlaneIndicatorProxy() : AdjacentIndicatorProxy(KOVCollectionPlane) {}
};
class KOVAnnDirectionFeatureIndicatorProxy : public AdjacentIndicatorProxy {
    KOV_CLASS(KOVAnnDirectionFeatureIndicatorProxy, AdjacentIndicatorProxy)
public:
    KOVAnnDirectionFeatureIndicatorProxy() : AdjacentIndicatorProxy(KOVDirectionFeature) {}
};

// --- the builders, each an extension of an indicator that makes features of one type

bool Fill(const KOVIAnnInlineIndication_var& from, const KOVIAnnInlineIndication_var& to)
{
    KOVUnicodeString caption;
    // The handles are tested first, since && stops there before a null one is used.
    return KOVCheckHandle(from) && KOVCheckHandle(to) && KOVCheckSuccess(from->GetCaption(caption)) &&
           KOVCheckSuccess(to->SetCaption(caption));
}

// The order matters. SetCaption may switch the caption on, as it does in the data above, so
// RemoveCaption has to come after it. For an indicator without a caption, the target gets
// SetCaption("") and then RemoveCaption(), and ends without one. The first call that fails ends
// the copy and with it the build.
bool Fill(const KOVIAnnAdjacentIndicator_var& from, const KOVIAnnAdjacentIndicator_var& to)
{
    KOVUnicodeString caption, symbol;
    bool hasCaption = false;
    return KOVCheckHandle(from) && KOVCheckHandle(to) && KOVCheckSuccess(from->GetCaption(caption)) &&
           KOVCheckSuccess(to->SetCaption(caption)) && KOVCheckSuccess(from->GetSymbol(symbol)) &&
           KOVCheckSuccess(to->SetSymbol(symbol)) && KOVCheckSuccess(from->HasCaption(hasCaption)) &&
           (hasCaption || KOVCheckSuccess(to->RemoveCaption()));
}

template <class I, const char* FeatureType> class Builder : public KOVIAnnIndicatorBuilder {
public:
    using KOVIAnnIndicatorBuilder::KOVIAnnIndicatorBuilder;
    // E_FAIL when a feature is already there: Discard has to come before another Build.
    // E_INVALIDARG when the argument isn't a container.
    HRESULT Build(KOVBaseUnknown* container) override
    {
        if (!KOVCheckTrue(!built_)) return E_FAIL;
        const KOVIContainer_var place(container);
        if (!KOVCheckHandle(place)) return E_INVALIDARG;
        KOVNewFeature feature(KOVInstantiateStartup(place, FeatureType, "AnnCatalog.feat"));
        // built_ must still be null while Fill runs. The proxy, reached here through this, asks
        // GetBuiltFeature at each getter and so reads its own data; with built_ already set, the
        // new feature would be copied onto itself.
        if (!feature || !Fill(KOVHandle<I>(this), KOVHandle<I>(feature.Get()))) return E_UNEXPECTED;
        // Kept only once it is filled. After a failure built_ is still null, and Build may be
        // called again.
        built_ = feature.Keep();
        return S_OK;
    }
    // Null before a build and after Discard, by which FindDelegate knows to use the proxy's own
    // data.
    KOVBaseUnknown_var GetBuiltFeature() override { return built_; }
    // Hands the feature to a temporary KOVNewFeature, which ends at once without Keep. built_ is
    // null by then, so the proxy is back to its own data and can be built anew.
    void Discard() override { KOVNewFeature(std::exchange(built_, nullptr)); }

private:
    KOVBaseUnknown_var built_;
};

// Named arrays, because a string literal can't be a template argument. The values are startup
// names in AnnCatalog.feat.
constexpr char IntersectionPlane[] = "AnnIntersectionPlaneIndicator";
constexpr char OrientationPlane[] = "AnnOrientationPlaneIndicator";
constexpr char CollectionPlane[] = "AnnCollectionPlaneIndicator";
constexpr char DirectionFeature[] = "AnnDirectionFeatureIndicator";
constexpr char Indication[] = "AnnInlineIndication";

using KOEVAnnIntersectionPlaneIndicatorProxyBuilder = Builder<KOVIAnnAdjacentIndicator, IntersectionPlane>;
using KOVEAnnOrientationPlaneIndicatorProxyBuilder = Builder<KOVIAnnAdjacentIndicator, OrientationPlane>;
using KOVEAnnCollectionPlaneIndicatorProxyBuilder = Builder<KOVIAnnAdjacentIndicator, CollectionPlane>;
using KOVEAnnDirectionFeatureIndicatorProxyBuilder = Builder<KOVIAnnAdjacentIndicator, DirectionFeature>;
using KOVEAnnInlineIndicationProxyBuilder = Builder<KOVIAnnInlineIndication, Indication>;

} // namespace

// A proxy and its builder meet only through the class names in these bindings, and their types
// have to agree: KOVAnnCollectionPlaneIndicatorProxy answers KOVCollectionPlane, and its builder
// makes an AnnCollectionPlaneIndicator.
KOV_DEFINE_INTERFACE(KOVIAnnIndicatorBuilder)
KOV_CREATE(KOVAnnIntersectionPlaneIndicatorProxy)
KOV_CREATE(KOVAnnOrientationPlaneIndicatorProxy)
KOV_CREATE(KOVAnnCollectionPlaneIndicatorProxy)
KOV_CREATE(KOVAnnDirectionFeatureIndicatorProxy)
KOV_CREATE(KOVAnnInlineIndicationProxy)
KOV_BOA(KOVIAnnIndicatorBuilder, KOEVAnnIntersectionPlaneIndicatorProxyBuilder, "KOVAnnIntersectionPlaneIndicatorProxy")
KOV_BOA(KOVIAnnIndicatorBuilder, KOVEAnnOrientationPlaneIndicatorProxyBuilder, "KOVAnnOrientationPlaneIndicatorProxy")
KOV_BOA(KOVIAnnIndicatorBuilder, KOVEAnnCollectionPlaneIndicatorProxyBuilder, "KOVAnnCollectionPlaneIndicatorProxy")
KOV_BOA(KOVIAnnIndicatorBuilder, KOVEAnnDirectionFeatureIndicatorProxyBuilder, "KOVAnnDirectionFeatureIndicatorProxy")
KOV_BOA(KOVIAnnIndicatorBuilder, KOVEAnnInlineIndicationProxyBuilder, "KOVAnnInlineIndicationProxy")
