#pragma once
#include "KOVInterface.h"

class KOVNotification;
struct KOV3x3Matrix;
KOV_DECLARE_HANDLE(KOVIDftDittoVisu);
KOV_DECLARE_HANDLE(KOVRep);

/// Draws an annotation inside a ditto, the instance of a detail that places it with a matrix.
/// One without this interface looks as in its detail, larger, turned and mirrored with all that lies there.
class KOVIDftDittoVisu : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIDftDittoVisu, KOVBaseUnknown)
public:
    virtual KOVRep_var BuildRepInDitto(KOVBaseUnknown* ditto, const KOV3x3Matrix& matrix, int mode) = 0;
    virtual KOVRep_var BuildPrintRepInDitto(KOVBaseUnknown* ditto, const KOV3x3Matrix& matrix, int mode) = 0;
    /// Places a representation anew; S_FALSE when nothing was done. `notification` may be null.
    virtual HRESULT ModifyRepInDitto(KOVBaseUnknown* ditto, KOVRep& rep, const KOV3x3Matrix& matrix,
                                     const KOVNotification* notification, int mode) = 0;
};
