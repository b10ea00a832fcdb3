#pragma once
#include "KOVDrwExtITextProperties.h"

/// Properties of a 2D symbol, which has a place, a frame and leaders as texts do, but no characters: nothing here is
/// about the texts that it shows.
class KOVEAnn2DSymbolTextProperties : public KOVDrwExtITextProperties {
public:
    using KOVDrwExtITextProperties::KOVDrwExtITextProperties;

    // Settings are kept with the symbol. What can't be read, because another value was stored, is the default; a new
    // one makes the symbol out of date, and no more.
    HRESULT GetAnchorPoint(KOVDrwAnchorPoint& anchor) override;
    /// The positions of a text's anchor types stand for those on the frame.
    HRESULT SetAnchorPoint(KOVDrwAnchorPoint anchor) override;
    HRESULT GetBlankingMode(KOVDrwBlankingMode& mode) override;
    HRESULT SetBlankingMode(KOVDrwBlankingMode mode) override;
    HRESULT GetMirroring(KOVDrwMirroringDefinition& mirroring) override;
    HRESULT SetMirroring(KOVDrwMirroringDefinition mirroring) override;
    HRESULT GetScaleMode(KOVDrwScaleMode& mode) override;
    HRESULT SetScaleMode(KOVDrwScaleMode mode) override;
    HRESULT GetSupportedAnchorTypes(KOVListVal<KOVDrwAnchorType>& types) override;

    HRESULT GetSupportedFrameTypes(KOVListVal<KOVDrwFrameType>& types) override { return types.RemoveAll(), S_OK; }
    HRESULT GetFrameType(KOVDrwFrameType& type) override;
    /// A frame is made when it is first needed, and stays. Leaders go back to the anchor points that all frames have.
    HRESULT SetFrameType(KOVDrwFrameType type) override;
    HRESULT GetFrameName(KOVUnicodeString& name) override;
    HRESULT SetFrameName(const KOVUnicodeString& name) override;

    // Without a frame, these do nothing.
    HRESULT GetFrameColor(unsigned& red, unsigned& green, unsigned& blue, unsigned& alpha) override;
    HRESULT SetFrameColor(unsigned red, unsigned green, unsigned blue, unsigned alpha) override;
    HRESULT GetFrameThickness(unsigned& thickness) override;
    HRESULT SetFrameThickness(unsigned thickness) override;
    HRESULT GetFrameLineType(unsigned& lineType) override;
    HRESULT SetFrameLineType(unsigned lineType) override;

    /// Builds the symbol.
    HRESULT Refresh(KOVDrwRefreshContext context) override;

protected:
    virtual HRESULT UpdateLeaderAnchors();
};
