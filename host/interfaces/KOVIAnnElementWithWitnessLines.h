#pragma once
#include "KOVCollections.h"
#include "KOVInterface.h"

KOV_DECLARE_HANDLE(KOVIAnnElementWithWitnessLines);
KOV_DECLARE_HANDLE(KOVIAnnWitnessLine);
KOV_DECLARE_HANDLE_LIST(KOVIAnnWitnessLine);

/// An element with lines in space.
class KOVIAnnElementWithWitnessLines : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIAnnElementWithWitnessLines, KOVBaseUnknown)
public:
    virtual KOVListValKOVIAnnWitnessLine_var GetWitnessLines() = 0;
};

template <class C, class I = KOVIAnnElementWithWitnessLines>
class TIEKOVIAnnElementWithWitnessLines : public KOVTie<C, I> {
public:
    using KOVTie<C, I>::KOVTie;
    KOVListValKOVIAnnWitnessLine_var GetWitnessLines() override { return this->implementation_->GetWitnessLines(); }
};
