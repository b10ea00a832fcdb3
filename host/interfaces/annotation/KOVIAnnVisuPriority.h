#pragma once
#include "KOVInterface.h"

KOV_DECLARE_HANDLE(KOVIAnnVisuPriority);

/// Which of two annotations hides the other. What is set on an annotation is set on its leaders too.
class KOVIAnnVisuPriority : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIAnnVisuPriority, KOVBaseUnknown)
public:
    /// Up to 12, the frontmost; from 2 on for an annotation, from 1 on for a leader.
    virtual HRESULT SetVisuPriority(unsigned priority) = 0;
    virtual HRESULT GetVisuPriority(unsigned& priority) = 0;
    /// 0 to 3.
    virtual HRESULT SetZBufferMode(int mode) = 0;
    /// Succeeds without a value of its own and then leaves `mode` as the caller set it.
    virtual HRESULT GetZBufferMode(int& mode) = 0;
};
