#pragma once
#include "KOVDrwAnnotWithLeadVisuExt.h"
#include "KOVDrwTable2DBagRep.h"
#include "KOVPrintMode.h"
#include <map>

KOV_DECLARE_HANDLE(KOVIDrwTable);
struct KOVDrwTableVisuData;

/// Visualisation of tables, on the screen and on paper. The texts of the cells draw themselves, on the screen once for
/// as long as they don't change.
class KOVDrwTableVisuExt : public KOVDrwAnnotWithLeadVisuExt {
public:
    using KOVDrwAnnotWithLeadVisuExt::KOVDrwAnnotWithLeadVisuExt;

    KOVRep_var GiveRep() override;
    /// A table that moves keeps its representation, and so does one whose cells change.
    bool ModifyRep(const KOVNotification& notification) override;
    /// The text of a cell comes after the representation of the cell.
    HRESULT BuildRepPath(const KOVPathElement& path, KOVRepPath& repPath) override;
    /// Where only leaders are to be picked, that of a table leads to nothing, not even to its view.
    HRESULT DecodeGraphic(const KOVPickPath& picked, KOVPathElement& path) override;
    /// The texts that are shown.
    KOVListValKOVBaseUnknown_var GetChildrenList() override;
    /// Of the table without its cells.
    void GetLineGraphicAttribute(KOVIVisProperties* properties, KOVVisPropertiesValues& values) override;
    /// The texts keep their own look.
    void SetLineGraphicAttribute(KOVRep* rep, KOVVisPropertyType type, const KOVVisPropertiesValues& values) override;

    KOVRep_var BuildRepInDitto(KOVBaseUnknown* ditto, const KOV3x3Matrix& matrix, int mode) override;
    KOVRep_var BuildPrintRepInDitto(KOVBaseUnknown* ditto, const KOV3x3Matrix& matrix, int mode) override;
    HRESULT ModifyRepInDitto(KOVBaseUnknown* ditto, KOVRep& rep, const KOV3x3Matrix& matrix,
                             const KOVNotification* notification, int mode) override;

protected:
    /// The instance of a detail that a representation is built for.
    struct Ditto {
        KOVBaseUnknown* object;
        int mode;
    };
    /// Empty for a table that is inactive or can't be drawn.
    KOVDrwTable2DBagRep_var BuildTableRep(KOVPrintMode mode, const Ditto* ditto = nullptr);
    /// As it would be on the screen, also where it is hidden.
    KOVDrwTable2DBagRep_var BuildToMeasure();

    HRESULT CreateLeader(KOV2DBagRep& bag, const Points& line, const KOVRawColldouble& gaps,
                         const KOVDrwLeaderAndArrowVisuData& data) override;
    void RemoveLeaders(KOV2DBagRep& bag, int count) override;
    HRESULT DoGetAnnVersion(int& version) override;
    void GetPointsForFrame(const KOV2DBagRep& bag, Points& contour) override;
    void GetPointsForLeader(const KOV2DBagRep& bag, const KOVUnicodeString& standard, bool ofStandard,
                            Points& anchorPoints) override;
    KOV2DBoundingBox DoGetTextBox(const KOV2DBagRep& bag) override;
    void AddHighlightSymbols(KOV2DBagRep& bag, KOVListValKOVRep_var& parts) override;

private:
    bool IsHidden();
    struct Cells;
    /// What the current representation shows in its cells, so that only those texts are asked again that changed.
    struct ShownCells {
        struct Text {
            int number = 0;
            float width = 0;
            bool operator==(const Text&) const = default;
        };
        /// Of a text over automatic columns.
        struct Extent {
            float line = 0, word = 0; ///< the widest one
        };
        KOVListValKOVBaseUnknown_var texts; ///< of the table
        KOVListVal<Text> cells;
        KOVListVal<KOV2DBagRep_var> contents;
        std::map<int, Extent> extents; ///< by cell
        int zBufferMode = 0;
    };
    HRESULT UpdateRep(KOVDrwTable2DBagRep& rep, KOVPrintMode mode, const Ditto* ditto, bool isCurrent);
    HRESULT ReadTable(const KOVIDrwTable_var& table, KOVDrwTableVisuData& data);
    HRESULT BuildCellReps(const KOVIDrwTable_var& table, KOVDrwTableVisuData& data, Cells& cells);
    void FillCell(KOVDrwTableVisuData& data, Cells& cells, int cell, int text, float width);
    /// Whether the current representation shows a text that didn't change since.
    bool IsShown(const KOVDrwTableVisuData& data, const Cells& cells, int cell, int text) const;
    void FillCellsOverAutomaticColumns(KOVDrwTableVisuData& data, Cells& cells);
    KOV2DBagRep_var RetrieveCellRep(Cells& cells, int text, float width, int cell);
    bool FollowMove(KOVDrwTable2DBagRep& rep, const KOV3x3Matrix& placement);
    /// Under the matrix of a ditto. False for older tables, which are there as in the detail.
    bool Place(KOVDrwTable2DBagRep& rep, const KOVMath2x2Matrix& matrix);

    ShownCells shown_;
};
