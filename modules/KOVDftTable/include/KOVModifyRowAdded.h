#pragma once
#include "KOVNotification.h"

/// A table has more or fewer rows: its representation is built anew.
class KOVModifyRowAdded : public KOVModify {
    KOV_CLASS(KOVModifyRowAdded, KOVModify)
public:
    explicit KOVModifyRowAdded(KOVBaseUnknown* table) : KOVModify(table, KOVBaseUnknown::ClassId(), 1) {}
    KOVModelNotification_var Clone() const override { return new KOVModifyRowAdded(*this); }
};
