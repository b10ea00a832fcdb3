#pragma once
#include "KOVDftTextGenericFactory.h"

KOV_DECLARE_HANDLE(KOVIDrwLeader);
KOV_DECLARE_HANDLE(KOVIDrwText);
enum KOVSymbolType : int;

/// Makes the texts of a view, a detail or a template. A null handle says that none was made.
class KOVAnnTextFactoryImpl : public KOVDftTextGenericFactory {
public:
    explicit KOVAnnTextFactoryImpl(KOVBaseUnknown* target);

    /// An empty text, up to date.
    virtual KOVIDrwText_var CreateDrwText();
    virtual KOVIDrwText_var CreateDrwText(double x, double y, const KOVUnicodeString& string);
    /// A text with a leader that points at its position. A symbol below -1 leaves the one that new leaders have. The
    /// handle must be null.
    virtual KOVIDrwText_var CreateTextWithLeader(KOVSymbolType symbol, KOVIDrwLeader_var& leader, double x, double y,
                                                 const KOVUnicodeString& string);
    /// A text from another startup, which the factory keeps. S_OK whether there is a text or not.
    virtual HRESULT CreateCustomText(const KOVUnicodeString& type, const KOVUnicodeString& clientId,
                                     const KOVUnicodeString& catalog, KOVIDrwText_var& text);

protected:
    HRESULT DoGetStyleType(KOVUnicodeString& type) override { return type = "Text", S_OK; }
};
