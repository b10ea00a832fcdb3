/*
 * Lets callers read or replace an annotation's text through one abstract interface, whatever class
 * implements it.
 */
#pragma once
#include "KOVInterface.h"
#include "KOVUnicodeString.h"

KOV_DECLARE_HANDLE(KOVIDftComplexText);

/// A text-like annotation as one string.
class KOVIDftComplexText : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIDftComplexText, KOVBaseUnknown)
public:
    virtual HRESULT SetString(const KOVUnicodeString& text) = 0;
    // The result arrives in the caller's own string, so check the HRESULT before using it.
    virtual HRESULT GetString(KOVUnicodeString& text) = 0;
};
