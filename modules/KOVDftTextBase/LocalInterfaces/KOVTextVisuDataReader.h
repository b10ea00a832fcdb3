#pragma once
#include "KOVDrwComplexTextVisuData.h"
#include "KOVDrwTextGroup.h"
#include "KOVInterface.h"

class KOVPathElement;
KOV_DECLARE_HANDLE(KOVIAnn2DPresentationContext);
KOV_DECLARE_HANDLE(KOVIAnn2DSymbol);
KOV_DECLARE_HANDLE(KOVIDrwPrivateText);
KOV_DECLARE_HANDLE(KOVIDrwStandard);
KOV_DECLARE_HANDLE(KOVIDrwText);

/// What a representation of a text is wanted for.
struct KOVTextRepRequest {
    bool unwrapped = false; ///< to measure the text alone: without wrapping, frame and angle
    KOVPrintMode printMode = KOVOnScreen;
    bool inDitto = false;
    int dittoMode = 0;
    const KOVPathElement* path = nullptr;
};

/// Reads everything that the representation of a text needs from the text, its standard, its frame and the view or
/// symbol that shows it.
class KOVTextVisuDataReader {
public:
    KOVTextVisuDataReader(const KOVIDrwText_var& text, const KOVListPtrKOVDrwTextGroup& groups,
                          const KOVIDrwStandard_var& standard, const KOVTextRepRequest& request,
                          KOVDrwComplexTextVisuData& data)
        : text_(text), groups_(groups), standard_(standard), request_(request), data_(data)
    {
    }
    /// S_FALSE for a text that isn't to be drawn.
    HRESULT Read();

private:
    double GetReal(KOVDrwTextSetting setting) const;
    int GetInteger(KOVDrwTextSetting setting) const;
    HRESULT ReadText(const KOVIDrwPrivateText_var& text);
    void ReadExtendedAttributes();
    KOVDrwAnnotationKind GetKind() const;
    HRESULT ReadCell();
    void ReadBlanking();
    void ReadWrappingAndFrame();
    void ReadFrame();
    void ReadFill();
    HRESULT ReadContext(const KOVIAnn2DPresentationContext_var& context);
    HRESULT ReadScale(const KOVIAnn2DPresentationContext_var& context, int contextType);
    HRESULT ReadMirrorAndAngle(const KOVIAnn2DPresentationContext_var& context);
    void AddAngleOfContext(const KOVIAnn2DPresentationContext_var& context);
    HRESULT ReadPriorities();
    HRESULT ReadDatumStandard();
    void SetZBufferMode(int mode);

    const KOVIDrwText_var text_;
    const KOVListPtrKOVDrwTextGroup& groups_;
    const KOVIDrwStandard_var standard_;
    const KOVTextRepRequest request_;
    KOVDrwComplexTextVisuData& data_;
};
