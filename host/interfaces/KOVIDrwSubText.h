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

template <class C, class I = KOVIDrwSubText> class TIEKOVIDrwSubText : public KOVTie<C, I> {
public:
    using KOVTie<C, I>::KOVTie;
    KOVUnicodeString GetString() override { return this->implementation_->GetString(); }
    void SetString(const KOVUnicodeString& text) override { this->implementation_->SetString(text); }
    KOVIYubParm_var GetParm() override { return this->implementation_->GetParm(); }
    void SetParm(const KOVIYubParm_var& parameter) override { this->implementation_->SetParm(parameter); }
    KOVIYubRelation_var GetRelation() override { return this->implementation_->GetRelation(); }
    void SetRelation(const KOVIYubRelation_var& relation) override { this->implementation_->SetRelation(relation); }
    KOVIDrwTextStyle_var GetTextStyle() override { return this->implementation_->GetTextStyle(); }
    void SetTextStyle(const KOVIDrwTextStyle_var& style) override { this->implementation_->SetTextStyle(style); }
    KOVIDrwAnnFrame_var GetFrame() override { return this->implementation_->GetFrame(); }
    void SetFrame(const KOVIDrwAnnFrame_var& frame) override { this->implementation_->SetFrame(frame); }
};
