#pragma once
#include "KOVInterface.h"

/// How an annotation and an object that it shows a value of are to be linked.
enum KOVAnnLinkType : int {
    KOVAnnNoLink = 0,
    KOVAnnLinkToParameter = 1, ///< in the annotation's own component
    KOVAnnLinkToAttribute = 2, ///< of a component, the annotation's own
    KOVAnnLinkToOther = 3,     ///< either, in another component
};

/// For the host's applications.
class KOVAnnApplicativeTextToolbox {
public:
    KOVAnnApplicativeTextToolbox() = delete;
    /// The target is a `PLMIOmbVirtualObjectDescriptor`.
    static HRESULT GetLinkTypeForAnn(const KOVBaseUnknown_var& annotation, const KOVBaseUnknown_var& target,
                                     KOVAnnLinkType& linkType);
};
