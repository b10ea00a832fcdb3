#pragma once
#include "KOVInterface.h"
#include "KOVUnicodeString.h"

KOV_DECLARE_HANDLE(KOVIAnnIndicatorModel);
KOV_DECLARE_HANDLE(KOVIAnnInlineIndicationModel);
KOV_DECLARE_HANDLE(KOVIAnnAdjacentIndicatorModel);

/// What an indicator keeps in its document. Writing one value leaves the others as they are.
class KOVIAnnIndicatorModel : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIAnnIndicatorModel, KOVBaseUnknown)
public:
    /// As rich text.
    virtual KOVUnicodeString GetCaption() = 0;
    virtual HRESULT SetCaption(const KOVUnicodeString& richText) = 0;
    /// The whole caption as a new range, a `KOVIDftTextRange`.
    virtual KOVBaseUnknown_var GetCaptionTextRange() = 0;
};

class KOVIAnnInlineIndicationModel : public KOVIAnnIndicatorModel {
    KOV_INTERFACE_WITH_ID(KOVIAnnInlineIndicationModel, KOVIAnnIndicatorModel,
                          {0x1563432C, 0xF8E0, 0x4E34, {0xAC, 0x15, 0x22, 0xAE, 0xAD, 0xB9, 0x40, 0x51}})
};

class KOVIAnnAdjacentIndicatorModel : public KOVIAnnIndicatorModel {
    KOV_INTERFACE_WITH_ID(KOVIAnnAdjacentIndicatorModel, KOVIAnnIndicatorModel,
                          {0x69095AA9, 0xAEAB, 0x425E, {0xB0, 0x88, 0x36, 0xD2, 0x9F, 0xBE, 0x58, 0xCD}})
public:
    /// Its number among the symbols that are allowed, from 1; 0 for none.
    virtual int GetSymbol() = 0;
    virtual HRESULT SetSymbol(int symbol) = 0;
    virtual bool HasCaption() = 0;
    virtual HRESULT SetHasCaption(bool hasCaption) = 0;
};
