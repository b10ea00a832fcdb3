#pragma once
#include "KOVCollections.h"
#include "KOVInterface.h"

KOV_DECLARE_HANDLE(KOVIDrwAnnotation);
KOV_DECLARE_HANDLE(KOVIDrwEltWithLeader);
KOV_DECLARE_HANDLE(KOVISpecObject);

/// What annotations depend on, for the drawing's updates.
class KOVDrwUpdateDependenciesServices {
public:
    /// How a container lets its features declare what they depend on.
    enum DrwProtocol : int {
        ProtocolUnidentified = 0,
        ProtocolDrawing = 1,
        ProtocolLayout = 2, ///< the only one in which annotations declare dependencies
        ProtocolFeature = 4,
    };

    /// E_FAIL in a container of another kind; there a removed feature answers S_FALSE and counts as in a part.
    static HRESULT GetDrwProtocol(const KOVISpecObject_var& feature, DrwProtocol& protocol);
    /// Appends to a list, and to the trace of updates.
    static void Append(const KOVISpecObject_var& dependency, KOVListValKOVISpecObject_var& dependencies);
    // Both append to the list, and answer S_FALSE when there was nothing to append.
    static HRESULT GetListAssocsDependencies(const KOVIDrwAnnotation_var& annotation,
                                             KOVListValKOVISpecObject_var& dependencies);
    static HRESULT GetListLeaderDependencies(const KOVIDrwEltWithLeader_var& element,
                                             KOVListValKOVISpecObject_var& dependencies);
};
