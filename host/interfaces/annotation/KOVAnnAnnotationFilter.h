#pragma once
#include "KOVCollections.h"
#include "KOVInterface.h"

/// Picks annotations: those that it accepts are walked afterwards, in the order in which they were shown to it.
class KOVAnnAnnotationFilter {
public:
    virtual ~KOVAnnAnnotationFilter() = default;

    void Filter(KOVBaseUnknown* annotation)
    {
        if (annotation && Accepts(annotation)) accepted_.Append(annotation);
    }
    bool HasNext() const { return next_ <= accepted_.Size(); }
    /// Null past the end.
    KOVBaseUnknown_var Next() { return HasNext() ? accepted_[next_++] : KOVBaseUnknown_var(); }

protected:
    virtual bool Accepts(KOVBaseUnknown* annotation) const = 0;

private:
    KOVListValKOVBaseUnknown_var accepted_;
    int next_ = 1;
};
