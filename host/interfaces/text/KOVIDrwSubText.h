#pragma once
#include "KOVInterface.h"
#include "KOVUnicodeString.h"

KOV_DECLARE_HANDLE(KOVIDrwAnnFrame);
KOV_DECLARE_HANDLE(KOVIDrwSubText);
KOV_DECLARE_HANDLE(KOVIDrwTextStyle);
KOV_DECLARE_HANDLE(KOVIYubParm);
KOV_DECLARE_HANDLE(KOVIYubRelation);

/// A piece of a text. A range of characters offers its string only: everything else reports that, and answers null.
class KOVIDrwSubText : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIDrwSubText, KOVBaseUnknown)
public:
    virtual KOVUnicodeString GetString() = 0;
    virtual void SetString(const KOVUnicodeString& text) = 0;
    virtual KOVIYubParm_var GetParm() = 0;
    virtual void SetParm(const KOVIYubParm_var& parameter) = 0;
    virtual KOVIYubRelation_var GetRelation() = 0;
    virtual void SetRelation(const KOVIYubRelation_var& relation) = 0;
    virtual KOVIDrwTextStyle_var GetTextStyle() = 0;
    virtual void SetTextStyle(const KOVIDrwTextStyle_var& style) = 0;
    virtual KOVIDrwAnnFrame_var GetFrame() = 0;
    virtual void SetFrame(const KOVIDrwAnnFrame_var& frame) = 0;
};
