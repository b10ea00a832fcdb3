#pragma once
#include "KOVInterface.h"
#include "KOVUnicodeString.h"

struct KOVDrwFrameData;
KOV_DECLARE_HANDLE(KOVIDrwAnnFrame);
enum KOVDrwFrameType : int;

/// The frame of an annotation. Its shapes come from the drafting standard, each with a type number and a name.
class KOVIDrwAnnFrame : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIDrwAnnFrame, KOVBaseUnknown)
public:
    virtual KOVDrwFrameType GetType() = 0;
    virtual void CheckStandard() = 0;
    virtual HRESULT SetFrameType(KOVDrwFrameType type) = 0;
    /// Always answers KOV_S_NOTHANDLED, a success.
    virtual HRESULT GetFrameType(KOVDrwFrameType& type) = 0;
    virtual HRESULT GetFrameName(KOVUnicodeString& name) = 0;
    /// Changes nothing when the standard doesn't know the name.
    virtual HRESULT SetFrameName(const KOVUnicodeString& name) = 0;
    /// 1 filled, 0 not.
    virtual HRESULT SetFill(int fill) = 0;
    virtual HRESULT GetFill(int& fill) = 0;
    virtual HRESULT SetMargins(double vertical, double horizontal) = 0;
    virtual HRESULT GetMargins(double& vertical, double& horizontal) = 0;
    /// Fills in the sizes of a fixed frame; E_FAIL for one that follows its text.
    virtual HRESULT GetFrameData(KOVDrwFrameData& data) = 0;
};
