#pragma once
#include "KOVInterface.h"

/// Brings labels in step with their definitions in other documents. The labels themselves change with the next update.
class KOVAnnLabelServices {
public:
    /// All labels of a view or template. S_FALSE when a definition can't be reached: its labels keep what they show.
    static HRESULT SynchronizeAllLabelsWithLink(const KOVBaseUnknown_var& view);
    /// One label, and with it all others of its definition there. S_OK also for a symbol that follows none.
    static HRESULT SynchronizeLabelWithLink(const KOVBaseUnknown_var& label);
};
