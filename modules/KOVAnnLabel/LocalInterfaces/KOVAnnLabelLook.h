#pragma once
#include "KOVInterface.h"

class KOVAnnLabelNotes;
KOV_DECLARE_HANDLE(KOVIAnnSymbolModel);

/// The scales of a symbol as they are stored.
struct KOVAnnLabelScales {
    bool isNonUniform = false, isLocked = true;
    double horizontal = 1, vertical = 1;

    static KOVAnnLabelScales Read(KOVIAnnSymbolModel& symbol);
    /// Whatever the symbol holds, and wherever it lies.
    HRESULT Write(const KOVBaseUnknown_var& symbol) const;
};

/// Gives a symbol the look of another: its frame, if it has one, scales, names, text settings and lock. The graphic
/// properties go to `graphics`, which may be the symbol itself. With notes, what the symbol's user changed stays.
/// Nothing changes when one of them lacks an interface.
HRESULT KOVCopyLabelLook(const KOVBaseUnknown_var& source, const KOVBaseUnknown_var& target,
                         const KOVBaseUnknown_var& graphics, KOVAnnLabelNotes* notes = nullptr);

/// Brings layer, priority and activity of an element in a label in line with those of its source.
void KOVFollowPlaceInView(const KOVBaseUnknown_var& source, const KOVBaseUnknown_var& target, KOVAnnLabelNotes& notes);
