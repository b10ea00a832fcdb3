#pragma once
#include "KOVCollections.h"
#include "KOVILinkableObject.h"
#include <vector>

KOV_DECLARE_HANDLE(KOVOmbObjectInContext);

/// An object as it is picked in an assembly: with the components on the way to it, and the object in whose context it
/// is seen.
class KOVOmbObjectInContext : public KOVILinkableObject {
    KOV_CLASS(KOVOmbObjectInContext, KOVILinkableObject)
public:
    /// The path may be empty and the context null; E_INVALIDARG without object.
    static HRESULT CreateObjectInContext(const KOVListValKOVBaseUnknown_var& path, const KOVBaseUnknown_var& context,
                                         const KOVBaseUnknown_var& object, KOVOmbObjectInContext_var& made);

    HRESULT GetComponents(KOVListValKOVBaseUnknown_var& path);
    HRESULT GetContextObject(KOVBaseUnknown_var& object) { return object = context_.Get(), S_OK; }
    HRESULT GetTarget(KOVBaseUnknown_var& target) { return target = target_.Get(), S_OK; }
    /// That of the target.
    KOVBaseUnknown_var GetDocument() override;

private:
    std::vector<KOVBaseUnknown_WR> path_;
    KOVBaseUnknown_WR context_, target_;
};
