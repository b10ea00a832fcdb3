#pragma once
#include "KOVInterface.h"

KOV_DECLARE_HANDLE(KOVIDibVisuPriority);

/// An element of a drawing that is drawn over those of a lower priority. For the priority of a kind of object, see
/// `KOVDibVisuToolbox`.
class KOVIDibVisuPriority : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIDibVisuPriority, KOVBaseUnknown)
public:
    virtual HRESULT GetVisuPriority(unsigned& priority) = 0;
    /// E_INVALIDARG above 15.
    virtual HRESULT SetVisuPriority(unsigned priority) = 0;
};
