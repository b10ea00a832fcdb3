#pragma once
#include "KOVNotification.h"

/// A 2D symbol is edited from now on, or no longer.
class KOVAnn2DSymbolEditStateModify : public KOVModify {
    KOV_CLASS(KOVAnn2DSymbolEditStateModify, KOVModify)
public:
    KOVAnn2DSymbolEditStateModify(KOVBaseUnknown* symbol, bool isEdited);
    bool IsEdited() const { return isEdited_; }
    KOVModelNotification_var Clone() const override { return new KOVAnn2DSymbolEditStateModify(*this); }

private:
    const bool isEdited_;
};

/// Something happened to an annotation in a 2D symbol.
class KOVAnn2DSymbolSubElementModify : public KOVModify {
    KOV_CLASS(KOVAnn2DSymbolSubElementModify, KOVModify)
public:
    /// Keeps a copy of what the annotation told, which may be null.
    KOVAnn2DSymbolSubElementModify(KOVBaseUnknown* symbol, const KOVModelNotification* told);
    const KOVModelNotification_var& GetSubElementNotification() const { return told_; }
    bool IsOfPart() const override { return true; }
    KOVModelNotification_var Clone() const override;

private:
    const KOVModelNotification_var told_;
};
