/*
 * Derives the drawing priorities around an annotation from its own one, and for a dimension also
 * supplies that of the extension lines.
 */
#include "KOVAnnVisuToolbox.h"
#include "KOVCheck.h"
#include "KOVDibVisuToolbox.h"
#include "KOVIAnnVisuPriority.h"

HRESULT KOVAnnVisuToolbox::GetVisuPriority(const KOVIAnnVisuPriority_var& annotation, KOVVisuPriorities& priorities)
{
    if (!KOVCheckPointer(annotation.Get())) return E_UNEXPECTED;
    priorities = {};
    unsigned own = 0;
    if (Failed(annotation->GetVisuPriority(own))) return E_FAIL;
    priorities.own = own;
    // Priorities are unsigned, so 0 must not be decremented. An own priority of 5 gives back 4 and
    // front 6, while 0 gives 0 and 1.
    priorities.back = own > 0 ? own - 1 : 0;
    priorities.front = own + 1;
    priorities.minimum = std::min(priorities.minimum, priorities.back);
    return S_OK;
}

HRESULT KOVAnnVisuToolbox::GetVisuPriorityForNewDim(const KOVIAnnVisuPriority_var& dimension,
                                                    KOVVisuPriorities& priorities, unsigned& extensionLines)
{
    extensionLines = KOVDibVisuToolbox::GiveVisualPriority(DftVisualExtensionLine);
    return GetVisuPriority(dimension, priorities);
}
