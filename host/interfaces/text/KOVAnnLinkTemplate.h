#pragma once
#include "KOVInterface.h"
#include "KOVUnicodeString.h"

KOV_DECLARE_HANDLE(KOVAnnLinkTemplate);

/// A template of a text, apart from the text: which attribute of which type it stands for, and the target that solves
/// it. Each kind has one sort of target, an object or an identifier, and answers E_NOTIMPL for the other.
class KOVAnnLinkTemplate : public KOVBaseUnknown {
    KOV_CLASS(KOVAnnLinkTemplate, KOVBaseUnknown)
public:
    virtual HRESULT GetTypeName(KOVUnicodeString& name) = 0;
    virtual HRESULT GetAttributeName(KOVUnicodeString& name) = 0;
    virtual HRESULT GetAttributeValue(KOVUnicodeString&) { return E_NOTIMPL; }
    virtual HRESULT GetEATarget(KOVUnicodeString&) { return E_NOTIMPL; }
    virtual HRESULT HasTarget(bool& has) = 0;
    virtual HRESULT GetTarget(KOVBaseUnknown_var&) { return E_NOTIMPL; }
    /// True for good once another target was put.
    virtual HRESULT IsTargetModified(bool& modified) = 0;
    // S_FALSE when the target is the same.
    virtual HRESULT PutTarget(KOVBaseUnknown*) { return E_NOTIMPL; }
    virtual HRESULT PutEATarget(const KOVUnicodeString&) { return E_NOTIMPL; }
    // E_INVALIDARG for an empty name.
    virtual HRESULT SetTypeName(const KOVUnicodeString& name) = 0;
    virtual HRESULT SetAttributeName(const KOVUnicodeString& name) = 0;
};
