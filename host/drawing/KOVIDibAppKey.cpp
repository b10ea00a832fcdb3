/*
 * Makes the keys that hold an attribute and its type, both fixed at creation. A special key is
 * such a key whose class also carries an extension, which stores the path that its value depends
 * on.
 */
#include "KOVIDibAppKey.h"
#include "KOVAttributeInfos.h"
#include "KOVBinding.h"

namespace {

class KOVDibAppKey : public KOVIDibAppKey {
    KOV_CLASS(KOVDibAppKey, KOVIDibAppKey)
public:
    KOVDibAppKey(const KOVIType_var& type, const KOVAttributeInfos& infos) : type_(type), infos_(infos) {}
    HRESULT GetType(KOVIType_var& type) override { return type = type_, S_OK; }
    HRESULT GetAttributeInfos(KOVAttributeInfos& infos) override { return infos = infos_, S_OK; }

private:
    const KOVIType_var type_;
    const KOVAttributeInfos infos_;
};

// Differs from its base by the class name alone, so that plain keys don't answer
// `KOVIDibAppSpecialKey`.
class KOVDibAppSpecialKey : public KOVDibAppKey {
    KOV_CLASS(KOVDibAppSpecialKey, KOVDibAppKey)
};

class KOVEDibAppSpecialKey : public KOVIDibAppSpecialKey {
public:
    using KOVIDibAppSpecialKey::KOVIDibAppSpecialKey;
    void SetPath(const KOVPathElement& path) override { path_ = path; }
    const KOVPathElement& GetPath() override { return path_; }

private:
    KOVPathElement path_;
};

} // namespace

// The text has to match the class name of the special key, or the keys from CreateAppSpecialKey
// lose their path.
KOV_BOA(KOVIDibAppSpecialKey, KOVEDibAppSpecialKey, "KOVDibAppSpecialKey")

KOVIDibAppKey_var KOVDibAppKeyFactory::CreateAppKey(const KOVIType_var& type, const KOVAttributeInfos& infos)
{
    return new KOVDibAppKey(type, infos);
}

KOVIDibAppKey_var KOVDibAppKeyFactory::CreateAppSpecialKey(const KOVIType_var& type, const KOVAttributeInfos& infos)
{
    return new KOVDibAppSpecialKey(type, infos);
}
