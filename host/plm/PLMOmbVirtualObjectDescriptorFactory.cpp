#include "KOVBinding.h"
#include "PLMIOmbVirtualObjectDescriptor.h"
#include <vector>

namespace {

class KOVVirtualObjectDescriptor : public PLMIOmbVirtualObjectDescriptor {
public:
    HRESULT GetComponents(KOVListValKOVBaseUnknown_var& path) override
    {
        path.RemoveAll();
        for (const KOVBaseUnknown_WR& component : path_) path.Append(component.Get());
        return S_OK;
    }
    HRESULT SetComponents(const KOVListValKOVBaseUnknown_var& path) override
    {
        path_.assign(path.begin(), path.end());
        return S_OK;
    }
    HRESULT GetContextObject(KOVBaseUnknown_var& object) override { return object = context_.Get(), S_OK; }
    HRESULT SetContextObject(const KOVBaseUnknown_var& object) override { return context_ = object, S_OK; }
    HRESULT BindTarget(KOVBaseUnknown_var& target) override { return target = target_.Get(), S_OK; }
    HRESULT SetTarget(const KOVBaseUnknown_var& target) override { return target_ = target, S_OK; }
    HRESULT Compare(const PLMIOmbVirtualObjectDescriptor_var& other) override
    {
        const auto* const same = dynamic_cast<const KOVVirtualObjectDescriptor*>(other.Get());
        return same && path_ == same->path_ && context_ == same->context_ && target_ == same->target_ ? S_OK : S_FALSE;
    }

private:
    std::vector<KOVBaseUnknown_WR> path_;
    KOVBaseUnknown_WR context_, target_;
};

class PLMOmbVirtualObjectDescriptorFactory : public PLMIOmbVirtualObjectDescriptorFactory {
public:
    HRESULT CreateDescriptor(const KOVBaseUnknown_var& target, PLMIOmbVirtualObjectDescriptor_var& descriptor) override
    {
        descriptor = new KOVVirtualObjectDescriptor;
        return descriptor->SetTarget(target);
    }
};

} // namespace

KOV_CREATE(PLMOmbVirtualObjectDescriptorFactory)
