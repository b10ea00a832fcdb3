#pragma once
#include "KOVIValue.h"

/// Whether an annotation component is shown, kept in a Boolean parameter "Activity" that the component refers to. A
/// component without it is active, and gets one when it is switched off. Older documents have an integer instead, which
/// is replaced as soon as it is read or written.
class KOVDrwAnnotationActivate : public KOVBaseUnknown {
public:
    using KOVBaseUnknown::KOVBaseUnknown;
    HRESULT IsInactive(int& inactive);
    HRESULT Activate() { return SetActivity(KOVYub::True); }
    HRESULT Deactivate() { return SetActivity(KOVYub::False); }

private:
    HRESULT SetActivity(KOVYub::Boolean active);
    HRESULT StoreParameter(KOVYub::Boolean active);
};
