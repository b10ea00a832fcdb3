#pragma once
#include "KOVISpecObject.h"
#include "KOVMath2D.h"
#include "StubKOVIDrwTable.h"
#include <string>
#include <vector>

inline constexpr const char* PlainTableType = "PlainTable";
inline constexpr const char* PlainViewType = "PlainView"; ///< its factory makes plain tables

/// A table of two columns that is nothing but rows with a text and a height.
class PlainTable : public StubKOVIDrwTable<> {
public:
    using StubKOVIDrwTable::StubKOVIDrwTable;
    static PlainTable& Get(const KOVBaseUnknown_var& table);

    struct Row {
        std::string text;
        double height;
    };
    std::vector<Row> rows;
    KOVMathPoint2D position;
    double angle = 0;
    int anchor = 1;
    KOVRawColldouble widths{0, 60};           ///< the first is automatic
    int behavior = 0, behaviorWhileMoved = 0; ///< how it follows an element; 0: it doesn't
    int failingSplit = 0;                     ///< counted from 1
    bool isWatched = false;                   ///< by an application

    /// 0 is left or below, 1 right or above.
    KOVMathPoint2D GetCorner(int x, int y) const;

    HRESULT GetNbRows(int& count) override { return count = int(rows.size()), S_OK; }
    HRESULT GetNbColumns(int& count) override { return count = 2, S_OK; }
    HRESULT GetAnchorPoint(int& code) override { return code = anchor, S_OK; }
    HRESULT SetAnchorPoint(int code) override { return anchor = code, S_OK; }
    HRESULT GetColumnWidth(int column, float& width) override { return width = float(widths[column]), S_OK; }
    HRESULT SetColumnWidth(float width, int column, int count) override;
    /// No cell is merged.
    HRESULT GetMergeInfos(int row, int column, int& firstRow, int& firstColumn, int& nbRows, int& nbColumns,
                          int& masterRow, int& masterColumn) override
    {
        firstRow = masterRow = row, firstColumn = masterColumn = column, nbRows = nbColumns = 0;
        return S_FALSE;
    }
    HRESULT AddRow(int position, const KOVListValKOVUnicodeString& texts) override;
    HRESULT DeleteRow(int row) override;
    void Move(double dx, double dy) override;
    void GetTextBox(KOVMathPoint2D& p1, KOVMathPoint2D& p2, KOVMathPoint2D& p3, KOVMathPoint2D& p4) override;
    HRESULT GetAssociativePosition(KOVIDrwAssociativePosition_var& association) override;
    using StubKOVIDrwTable::GetAssociativePosition;
};
