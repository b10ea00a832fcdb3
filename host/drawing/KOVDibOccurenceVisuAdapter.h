#pragma once
#include "KOVI2DGeoVisu.h"
#include "KOVPathElement.h"

/// Visualisation of an occurrence: an object that shows another one in a path of its own.
class KOVDibOccurenceVisuAdapter : public KOVExtIVisu {
public:
    using KOVExtIVisu::KOVExtIVisu;

    /// What is shown; held weakly.
    void SetReference(KOVBaseUnknown* object, const KOVPathElement& path)
    {
        reference_ = KOVBaseUnknown_WR(object);
        path_ = path;
        SetRepNotUpToDate();
    }
    KOVRep_var BuildRep() override { return BuildOccurenceRep(); }

protected:
    virtual KOVRep_var BuildOccurenceRep() = 0;
    KOVBaseUnknown_var GetReference() const { return reference_.Get(); }
    const KOVPathElement& GetPath() const { return path_; }

private:
    KOVBaseUnknown_WR reference_;
    KOVPathElement path_;
};
