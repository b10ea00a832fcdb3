#pragma once
#include "KOVAnnPlacedBagRep.h"
#include "KOVDrwComplexTextRep.h"
#include "KOVTextPlacement.h"

KOV_DECLARE_HANDLE(KOVAnnFrameContentBehavior);
KOV_DECLARE_HANDLE(KOVDrwAnnFrameRep);
KOV_DECLARE_HANDLE(KOVDrwCpxText2DBagRep);
struct KOVDrwLeaderAndArrowVisuData;

/// The representation of one text. Its first child is the content, a laid-out rich text or a picture in its place; then
/// come the frame, the leaders and the extension lines. Its matrix places them all.
class KOVDrwCpxText2DBagRep : public KOVAnnPlacedBagRep {
    KOV_CLASS(KOVDrwCpxText2DBagRep, KOVAnnPlacedBagRep)
public:
    static KOVDrwCpxText2DBagRep_var CreateRep() { return new KOVDrwCpxText2DBagRep; }

    /// Fills an empty representation. A content takes the place of the text, and may bring rules of its own for its
    /// anchor; `blanking` hides what lies behind it. Data beyond the limit of a drawing leave the representation empty.
    HRESULT Init(const KOVListPtrKOVDrwTextGroup& groups, const KOVIDftAnnDataFromStd_var& standard,
                 const KOVGraphicAttributeSet& attributes, const KOVDrwHeaderGroup& header,
                 const KOVDrwComplexTextVisuData& data, bool blanking = false, const KOV2DRep_var& content = nullptr,
                 const KOVAnnFrameContentBehavior_var& behavior = nullptr);
    /// Draws the frame, and what is hidden, anew around the content. The leaders and extension lines are gone then.
    HRESULT Update(const KOVDrwComplexTextVisuData& data, bool blanking = false);
    /// Fits a picture that stands in the place of the text, and places it anew; anything else stays as it is.
    HRESULT ScaleContentToSize(double width, double height);

    // --- placement: changes count after `UpdateMatrix`
    HRESULT UpdateMatrix();
    HRESULT ComputeTransfo(KOVMathTransformation2D& placement) const override;
    HRESULT ComputeContextToLocalTransfo(KOVMathTransformation2D& placement) const override;
    void SetTextPosition(float x, float y) { placement_.position = {x, y}; }
    /// 0 to 3; another mode changes nothing.
    void SetMirror(int mode);
    void SetTextAngle(float angle) { placement_.textAngle = angle; }
    void SetOtherAngle(float angle) { placement_.otherAngle = angle; }
    void SetOtherScale(float scale) { placement_.otherScale = scale; }
    float GetTextAngle() const { return placement_.textAngle; }
    float GetViewAngle() const { return placement_.viewAngle; }

    // --- parts
    KOV2DRep_var GetContentRep() const;
    /// Null when the text has no frame, or doesn't show it.
    KOVDrwAnnFrameRep_var GetFrameRep() const;
    const KOV2DBoundingBox& GetBoundingRect(bool outer) const override;
    HRESULT GetContentBoundingRect(KOV2DBoundingBox& box) const;
    /// The points that leaders attach to. Mode 0 gives one on each side, as the standard has them, any other the
    /// corners, counter-clockwise from the lower left. The list must be empty.
    HRESULT GetShapeForLeader(int mode, const KOVUnicodeString& standard, KOVListValKOVMathPoint2D& points) const;

    HRESULT AddLeader(const KOVListValKOVMathPoint2D& points, const KOVRawColldouble& gaps,
                      const KOVDrwLeaderAndArrowVisuData& data, const KOVIDftAnnDataFromStd_var& standard);
    /// Takes the last leaders away.
    void RemoveLeaders(int count);
    void AddExtensionLine(const KOVMathPoint2D& from, const KOVMathPoint2D& to);
    /// A line between each two points.
    void AddExtensionLines(const KOVListValKOVMathPoint2D& points);
    void RemoveExtLine();
    void ResetChildPointer() { extensionLines_ = nullptr; }

    // --- editing, for a content that is a text
    void SetEditMode(int selectionColour, int caretColour, int start, int end);
    void ResetEditMode();
    void SetSubStringSelection(int start, int end);
    int GetCharLocation(int primitive, int offset) const;
    KOVListVal<KOVMathPoint2Df> GetGunBoundingBox(int start, int end) const;

    /// A wrapping width for a text whose lines end only where they are told to.
    static constexpr float Unwrapped = -1;
    /// What a table hands to the texts of its cells, for as long as one is built.
    class CellContext {
    public:
        CellContext(float wrappingWidth, int zBufferMode)
            : wrappingWidth_(std::exchange(FakeWrapping, wrappingWidth)),
              zBufferMode_(std::exchange(FatherZBufferMode, zBufferMode))
        {
        }
        ~CellContext() { FakeWrapping = wrappingWidth_, FatherZBufferMode = zBufferMode_; }
        CellContext(const CellContext&) = delete;

    private:
        const float wrappingWidth_;
        const int zBufferMode_;
    };
    /// 0 for none.
    static float GetFakeWrapping() { return FakeWrapping; }
    /// Negative for none.
    static int GetFatherZBufferMode() { return FatherZBufferMode; }
    /// The wrapping width that was handed over when the text was laid out.
    float GetCellWidth() const { return cellWidth_; }
    /// Whether a table that hands over these values gets the same picture. 0 is no width.
    bool FitsCell(float wrappingWidth, int zBufferMode) const
    {
        return GetChildren().IsEmpty() || (cellWidth_ == wrappingWidth && zBufferMode_ == zBufferMode);
    }

private:
    static inline float FakeWrapping = 0;
    static inline int FatherZBufferMode = -1;

    KOVDrwCpxText2DBagRep() = default;
    KOVDrwComplexTextRep* GetText() const;
    void ReadPlacement(const KOVDrwComplexTextVisuData& data);
    KOVDrwAnnFrameRep_var MakeFrame(const KOVDrwFrameData& data, KOVDrwAnnotationKind kind, float fontHeight) const;
    void AddFrame(const KOVDrwAnnFrameRep_var& frame);
    HRESULT GetAnchorBox(KOVTextPlacement::Box& box) const;
    template <class Get> HRESULT Compute(KOVMathTransformation2D& placement, Get get) const;

    KOVTextPlacement placement_;
    float cellWidth_ = 0;
    int zBufferMode_ = 0;
    KOV2DBoundingBox textBox_{0, 0, 0, 0};
    int explicitBoxMode_ = 0; ///< 1 draws the frame around the explicit box, 2 ties the leaders to it
    KOV2DBoundingBox explicitBox_{0, 0, 0, 0};
    KOVAnnFrameContentBehavior_var frameContentBehavior_;
    KOV2DCustomRep_var extensionLines_;
};
