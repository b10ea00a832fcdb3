#pragma once
#include "KOVPathElement.h"

/// Keeps a selection path of its own, whatever becomes of the one it was made from.
class KOVAnnSelectionHelper : public KOVBaseUnknown {
    KOV_CLASS(KOVAnnSelectionHelper, KOVBaseUnknown)
public:
    explicit KOVAnnSelectionHelper(const KOVPathElement& selection) : selection_(selection) {}
    const KOVPathElement& GetPrivateSelection() const { return selection_; }

private:
    const KOVPathElement selection_;
};
