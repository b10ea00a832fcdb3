#pragma once
#include "KOVInterface.h"

KOV_DECLARE_HANDLE(KOVIAnnVisuPriority);

/// The visual priorities that an annotation is drawn with: its own, those just behind and before it, and the one of
/// areas that only hide.
struct KOVVisuPriorities {
    unsigned own = 12, back = 11, front = 13, minimum = 3;
};

/// What lies before what in the picture of an annotation.
class KOVAnnVisuToolbox {
public:
    /// The defaults, with E_FAIL, for an annotation that has no priority.
    static HRESULT GetVisuPriority(const KOVIAnnVisuPriority_var& annotation, KOVVisuPriorities& priorities);
    /// The same, with the priority that the host gives to the extension lines of dimensions.
    static HRESULT GetVisuPriorityForNewDim(const KOVIAnnVisuPriority_var& dimension, KOVVisuPriorities& priorities,
                                            unsigned& extensionLines);
};
