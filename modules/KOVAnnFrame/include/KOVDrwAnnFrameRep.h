#pragma once
#include "KOV2DCustomRep.h"
#include "KOVDrwFrameData.h"
#include "KOVMath2D.h"
#include <optional>

KOV_DECLARE_HANDLE(KOVDrwAnnFrameRep);
class KOVVisPropertiesValues;

/// The frame around a text: its outline, its fill, and what it hides behind itself. Made once and for all; only its
/// colours and lines change later.
class KOVDrwAnnFrameRep : public KOV2DCustomRep {
    KOV_CLASS(KOVDrwAnnFrameRep, KOV2DCustomRep)
public:
    /// The frame around a box, in the frame of the text. The font height is that of the text's first characters; it
    /// counts for datum symbols. Null, and reported, for a record without frame type and where the hidden area can't be
    /// computed; empty for an unknown type.
    static KOVDrwAnnFrameRep_var CreateFrameRep(const KOV2DBoundingBox& box, const KOVDrwFrameData& data,
                                                const KOVGraphicAttributeSet& outline, KOVDrwAnnotationKind kind,
                                                float fontHeight);

    KOVDrwFrameType GetType() const { return type_; }
    /// The box of the outline; the bounding element also counts what the frame hides.
    const KOV2DBoundingBox& GetBoundingRect() const { return outlineBox_; }
    /// The closed outline of a flag or a parallelogram, whose box doesn't tell how far its sides lean; empty for
    /// others.
    KOVListValKOVMathPoint2D GetSlantedOutline() const;
    /// How far pointed, round and leaning ends reach past the corners; none for frames without such ends.
    std::optional<float> GetEndLength() const { return endLength_; }
    /// Radius of a circle, diagonal of a square; S_FALSE, and 0, for the other frames.
    HRESULT GetInternalData(float& value) const;

    /// The line type by which a shape says what it means; 0 for those that take any.
    static unsigned GetLineTypeOf(KOVDrwFrameType type);
    /// Gives the lines another look.
    void ApplyVisProperties(const KOVVisPropertiesValues& values);
    /// Recolours the fill.
    void ApplyMeshVisProperties(const KOVVisPropertiesValues& values);

private:
    friend class KOVFrameDrawing;
    KOVDrwAnnFrameRep(const KOVDrwFrameData& data);

    const KOVDrwFrameType type_;
    const int outlinePriority_;
    const unsigned zBufferMode_;
    KOV2DBoundingBox outlineBox_{0, 0, 0, 0};
    std::optional<float> endLength_;
    float internalData_ = 0;
};
