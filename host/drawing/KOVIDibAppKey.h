#pragma once
#include "KOVInterface.h"
#include "KOVPathElement.h"

class KOVAttributeInfos;
KOV_DECLARE_HANDLE(KOVIDibAppKey);
KOV_DECLARE_HANDLE(KOVIDibAppKeys);
KOV_DECLARE_HANDLE(KOVIDibAppSpecialKey);
KOV_DECLARE_HANDLE(KOVIType);
KOV_DECLARE_HANDLE(KOVIValue);

/// Application key: an attribute of a knowledge type, whose value a text shows.
class KOVIDibAppKey : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIDibAppKey, KOVBaseUnknown)
public:
    virtual HRESULT GetType(KOVIType_var& type) = 0;
    virtual HRESULT GetAttributeInfos(KOVAttributeInfos& infos) = 0;
};

/// A key whose value depends on where it is shown: it is that of the lowest element of a path which has the attribute.
class KOVIDibAppSpecialKey : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIDibAppSpecialKey, KOVBaseUnknown)
public:
    virtual void SetPath(const KOVPathElement& path) = 0;
    virtual const KOVPathElement& GetPath() = 0;
};

/// An object that gives the values of the keys of its type.
class KOVIDibAppKeys : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIDibAppKeys, KOVBaseUnknown)
public:
    /// The value may be null with a success: the object has none now.
    virtual HRESULT GetValue(const KOVIDibAppKey_var& key, KOVIValue_var& value) = 0;
};

class KOVDibAppKeyFactory {
public:
    static KOVIDibAppKey_var CreateAppKey(const KOVIType_var& type, const KOVAttributeInfos& infos);
    /// Answers `KOVIDibAppSpecialKey` too.
    static KOVIDibAppKey_var CreateAppSpecialKey(const KOVIType_var& type, const KOVAttributeInfos& infos);
};
