#pragma once
#include "KOVAnnPlacedBagRep.h"
#include "KOVTablePlacement.h"
#include <map>

class KOVTableLayout;
KOV_DECLARE_HANDLE(KOV2DCustomRep);
KOV_DECLARE_HANDLE(KOVDrwCellRep);
KOV_DECLARE_HANDLE(KOVDrwTable2DBagRep);
KOV_DECLARE_HANDLE(KOVIDftAnnDataFromStd);
struct KOVDrwLeaderAndArrowVisuData;
struct KOVDrwTableVisuData;

/// The representation of a table. Its first child hides what lies behind; then come a `KOVDrwCellRep` for each cell,
/// row by row, the lines, and the leaders. Its matrix places them all.
///
/// Its own frame has the origin at the top left corner of the table, and the rows below it.
class KOVDrwTable2DBagRep : public KOVAnnPlacedBagRep {
    KOV_CLASS(KOVDrwTable2DBagRep, KOVAnnPlacedBagRep)
public:
    static KOVDrwTable2DBagRep_var CreateRep() { return new KOVDrwTable2DBagRep; }

    /// Lays the table out, as often as it changes. The leaders are gone then. After a failure, the representation has
    /// what was built until then.
    HRESULT Update(const KOVDrwTableVisuData& data);

    // --- placement: changes count after `UpdateMatrix`
    HRESULT UpdateMatrix();
    HRESULT ComputeTransfo(KOVMathTransformation2D& placement) const override;
    HRESULT ComputeContextToLocalTransfo(KOVMathTransformation2D& placement) const override;
    void SetTablePosition(float x, float y) { placement_.position = {x, y}; }
    /// How far the anchor is moved to come to the origin, turned and scaled as the table is.
    KOVMathVector2D GetAnchorTranslation() const { return placement_.GetAnchorTranslation(box_); }

    // --- sizes, without the scale of the table
    const KOV2DBoundingBox& GetBoundingRect(bool) const override { return box_; }
    /// E_FAIL before the first layout.
    HRESULT GetRowDimensionsFromVisu(KOVRawColldouble& heights) const;
    HRESULT GetColumnDimensionsFromVisu(KOVRawColldouble& widths) const;

    // --- parts
    /// The lines of the table; null before the first layout.
    KOV2DCustomRep_var GetBorderRep() const { return borders_; }
    void RemoveBlankingPolygon();

    // --- leaders
    /// The corners, counter-clockwise from the lower left. The list must be empty.
    HRESULT GetPointsForFrame(KOVListValKOVMathPoint2D& points) const;
    /// The corners, and unless asked for them alone the points along the sides, as
    /// `KOVDrwTableServices::ComputeFramePoints` gives them. The list must be empty.
    HRESULT GetPointsForLeader(bool cornersOnly, KOVListValKOVMathPoint2D& points) const;
    HRESULT AddLeader(const KOVListValKOVMathPoint2D& points, const KOVRawColldouble& gaps,
                      const KOVDrwLeaderAndArrowVisuData& data, const KOVIDftAnnDataFromStd_var& standard);
    /// Takes the last leaders away.
    void RemoveLeaders(int count);

    // --- cells that other applications are told of, by their numbers
    /// The next layout notes where the texts of these cells lie.
    void SetUDLCellsInfos(const KOVRawCollint& cells);
    /// E_FAIL for a cell that wasn't asked for.
    HRESULT GetUDLCellPosition(int cell, double& x, double& y) const;

private:
    /// A cell as it was laid out last. What is the same the next time isn't touched, so that a change among thousands
    /// of cells is quick.
    struct DrawnCell {
        KOV2DBagRep_var content;
        bool isText = false;  ///< no picture
        KOV2DBoundingBox box; ///< of the content
        KOVMathPoint2Df place;
    };
    KOVDrwTable2DBagRep() = default;
    void Empty();
    void PrepareCells(int count);
    void PlaceCells(const KOVTableLayout& layout, const KOVDrwTableVisuData& data);
    void NoteUDLCell(int index, KOVMathPoint2Df place, const KOV2DBagRep_var& content);

    KOVTablePlacement placement_;
    KOV2DBoundingBox box_{0, 0, 0, 0};
    KOVRawColldouble rowHeights_, columnWidths_;
    KOV2DCustomRep_var borders_;
    KOVListVal<DrawnCell> cells_;
    std::map<int, KOVMathPoint2Df> udlCells_;
};
