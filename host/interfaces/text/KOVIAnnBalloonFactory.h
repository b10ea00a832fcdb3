#pragma once
#include "KOVInterface.h"
#include "KOVMath2D.h"
#include "KOVUnicodeString.h"

KOV_DECLARE_HANDLE(KOVIAnnBalloonFactory);
KOV_DECLARE_HANDLE(KOVIDftBalloon);

/// Creates balloons in a view.
class KOVIAnnBalloonFactory : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIAnnBalloonFactory, KOVBaseUnknown)
public:
    /// A balloon with a leader to `head`, where it ends as inside a surface, in ISO with a dot. Once the leader is tied
    /// to an edge (`KOVIDftLeader::SetAssociativity`), it ends with an arrow.
    virtual HRESULT CreateBalloon(const KOVMathPoint2D& head, const KOVMathPoint2D& position,
                                  const KOVUnicodeString& text, KOVIDftBalloon_var& balloon) = 0;
    /// An empty balloon of another feature type, named with its client and catalog.
    virtual HRESULT CreateCustomBalloon(const KOVUnicodeString& type, const KOVUnicodeString& clientId,
                                        const KOVUnicodeString& catalog, KOVIDftBalloon_var& balloon) = 0;
};
