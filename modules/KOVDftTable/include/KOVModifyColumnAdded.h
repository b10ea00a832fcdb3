#pragma once
#include "KOVNotification.h"

/// A table has more or fewer columns: its representation is built anew. For other libraries to tell.
class KOVModifyColumnAdded : public KOVModify {
    KOV_CLASS(KOVModifyColumnAdded, KOVModify)
public:
    explicit KOVModifyColumnAdded(KOVBaseUnknown* table) : KOVModify(table, KOVBaseUnknown::ClassId(), 1) {}
    KOVModelNotification_var Clone() const override { return new KOVModifyColumnAdded(*this); }
};
