#pragma once
#include "KOVDftTextGenericFactory.h"
#include "KOVMath2D.h"

KOV_DECLARE_HANDLE(KOVIDftBalloon);

/// Makes the balloons of a view or a detail.
class KOVDftBalloonFactory : public KOVDftTextGenericFactory {
public:
    explicit KOVDftBalloonFactory(KOVBaseUnknown* target)
        : KOVDftTextGenericFactory(target, "DftBalloon", "DraftCatalog.feat")
    {
    }

    /// A balloon with a leader to `head`, up to date.
    virtual HRESULT CreateBalloon(const KOVMathPoint2D& head, const KOVMathPoint2D& position,
                                  const KOVUnicodeString& text, KOVIDftBalloon_var& balloon);
    /// An empty balloon at the origin from another startup, which the factory keeps.
    virtual HRESULT CreateCustomBalloon(const KOVUnicodeString& type, const KOVUnicodeString& clientId,
                                        const KOVUnicodeString& catalog, KOVIDftBalloon_var& balloon);
    /// The same as `CreateBalloon` for a handle that must be null.
    virtual HRESULT CreateDftBalloon(const KOVMathPoint2D& head, const KOVMathPoint2D& position,
                                     const KOVUnicodeString& text, KOVIDftBalloon_var& balloon);

protected:
    HRESULT ApplyStyle(const KOVISpecObject_var& feature) override;
    HRESULT DoGetStyleType(KOVUnicodeString& type) override { return type = "Balloon", S_OK; }
};
