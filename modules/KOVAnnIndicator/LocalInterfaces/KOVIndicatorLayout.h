#pragma once
#include "KOV2DCustomRep.h"
#include "KOVAnnIndicatorSetRep.h"
#include "KOVDrwBlankingToolbox.h"
#include "KOVDrwComplexTextRep.h"
#include "KOVIAnnAdjacentIndicator.h"

KOV_DECLARE_HANDLE(KOVIAnnIndicatorModel);
KOV_DECLARE_HANDLE(KOVIAnnIndicatorSet);
KOV_DECLARE_HANDLE(KOVIAnnInlineIndication);

/// Lays rows of indicators out, in the frame of the annotation's picture, and puts what they show into a
/// representation. One layout serves one build.
class KOVIndicatorLayout {
public:
    KOVIndicatorLayout(KOVAnnIndicatorSetRep& rep, bool isBold, float textSize,
                       const KOVIDftAnnDataFromStd_var& standard, const KOVDrwComplexTextVisuData& data);
    /// S_FALSE when there is no indicator at all.
    HRESULT Build(const KOVIAnnIndicatorSet_var& set, const KOVListValKOVMathPoint2D& rowPoints);

private:
    using Point = KOVMathPoint2Df;
    /// The right end of a row so far: its two edges, and the middle, where the next indicator begins.
    struct RowEnd {
        Point upper, lower, middle;
        float GetHeight() const { return std::hypot(upper.x - lower.x, upper.y - lower.y); }
    };

    void AddRow(KOVIAnnIndicatorSet& set, int row, Point upper, Point lower);
    HRESULT AddAdjacentIndicator(const KOVIAnnAdjacentIndicator_var& indicator);
    HRESULT AddInlineIndication(const KOVIAnnInlineIndication_var& indication);

    void DrawOpening(KOVAnnIndicatorType type);
    void DrawClosing(KOVAnnIndicatorType type);
    /// The width of the symbol's compartment; 0 when there is no symbol to show.
    float AddSymbol(const KOVUnicodeString& keyword);
    /// The same for a caption, whose compartment begins so far from the end of the row.
    float AddCaption(const KOVIAnnIndicatorModel_var& model, float distance);
    void DrawCompartments(float symbolWidth, float captionWidth, bool isAttachable);

    void DrawLine(const KOVListVal<Point>& points);
    void MoveEnd(float width);
    void MoveEdge(Point& edge, float width, bool isAttachable);
    KOVBlankingPolygon GetOutline() const;
    void AddOutline();

    KOVAnnIndicatorSetRep& rep_;
    const KOVIDftAnnDataFromStd_var& standard_;
    const KOVDrwComplexTextVisuData& data_;
    const float margin_; ///< around texts
    KOVGraphicAttributeSet lineLook_, textLook_;
    KOV2DGeometricTextGP::Style symbolStyle_;

    const KOV2DCustomRep_var frames_{new KOV2DCustomRep}, symbols_{new KOV2DCustomRep};
    KOVListVal<KOVDrwComplexTextRep_var> captions_;
    KOVListVal<Point> rowStartPoints_; ///< of each row, the upper one first
    RowEnd end_;
    bool isEmpty_ = true;
};
