#pragma once
#include "KOVI2DGeoVisu.h"
#include "KOVPathElement.h"

KOV_DECLARE_HANDLE(KOVIDibOccurence);

/// An object that shows another one, which it holds weakly, in a path of its own.
class KOVIDibOccurence : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIDibOccurence, KOVBaseUnknown)
public:
    virtual void SetReference(const KOVBaseUnknown_var& object, const KOVPathElement& path) = 0;
    virtual KOVBaseUnknown_var GetReference() = 0;
    virtual const KOVPathElement& GetPath() = 0;
};

/// Visualisation of an occurrence, on the screen or on paper.
class KOVDibOccurenceVisuAdapter : public KOVExtIVisu {
public:
    using KOVExtIVisu::KOVExtIVisu;
    KOVRep_var BuildRep() override { return BuildOccurenceRep(); }

protected:
    virtual KOVRep_var BuildOccurenceRep() = 0;
    KOVBaseUnknown_var GetReference() { return KOVIDibOccurence_var(this)->GetReference(); }
    const KOVPathElement& GetPath() { return KOVIDibOccurence_var(this)->GetPath(); }
};
