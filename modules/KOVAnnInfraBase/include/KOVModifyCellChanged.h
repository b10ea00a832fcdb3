#pragma once
#include "KOVNotification.h"

/// What a cell of a table shows changed, or what a text shows by itself: its representation is built anew.
class KOVModifyCellChanged : public KOVModify {
    KOV_CLASS(KOVModifyCellChanged, KOVModify)
public:
    explicit KOVModifyCellChanged(KOVBaseUnknown* object) : KOVModify(object, KOVBaseUnknown::ClassId(), 1) {}
    KOVModelNotification_var Clone() const override { return new KOVModifyCellChanged(*this); }
};
