/*
 * Implements a table for tests as a bare list of rows, with just enough of the model, factory and
 * association interfaces around it for code that creates, splits and moves tables. The state is in
 * the public fields of PlainTable. The model and the factory hold none of their own: they are
 * bound to the feature types at the end of the anonymous namespace and reach the fields through
 * PlainTable::Get. A table enters a view through AddTable, whether it is created by the factory or
 * split off another one, and tests can set and read its fields directly.
 */
#include "PlainTable.h"
#include "KOVAssPositioningBehavior.h"
#include "KOVBinding.h"
#include "KOVFeatureType.h"
#include "KOVIAnnSet.h"
#include "KOVIContainer.h"
#include "StubKOVIAnnBaseFactory.h"
#include "StubKOVIDftTableAppExtension.h"
#include "StubKOVIDrwAssociativePosition.h"
#include "StubKOVIDrwTableModel.h"
#include "TestDrawing.h"
#include <algorithm>
#include <cmath>

namespace {

// The comma makes the call usable as an initializer, so the types are registered during static
// initialization, before a test creates a feature of them.
const bool typesAdded =
    (KOVFeatureType::AddTypes("DraftCatalog.feat", "type PlainTable : DrwTable\ntype PlainView : View"), true);

KOVISpecObject_var AddTable(const KOVISpecObject_var& view)
{
    const KOVISpecObject_var table = view->GetFeatContainer()->CreateFeature(PlainTableType);
    KOVIAnnSet_var(view)->AddAnnotation(table.GetObject());
    return table;
}

// Ends each text with a bar, so "a" and "b" become "a|b|". A row is 10 high, or 60 if its first
// text starts with "tall", which lets a test choose heights through the contents.
PlainTable::Row MakeRow(const KOVUnicodeString* texts, int count)
{
    std::string text;
    for (int i = 0; i < count; ++i) text += texts[i].ConvertToUTF8() + "|";
    return {text, text.starts_with("tall") ? 60. : 10.};
}

class PlainModel : public StubKOVIDrwTableModel<> {
public:
    using StubKOVIDrwTableModel::StubKOVIDrwTableModel;
    HRESULT GetRowSizesFromVisu(KOVRawColldouble& heights) override
    {
        heights.RemoveAll();
        for (const PlainTable::Row& row : PlainTable::Get(this).rows) heights.Append(row.height);
        return S_OK;
    }
    // Fixed, whatever the field widths says; the sum of 100 is the width that GetCorner reckons
    // with.
    HRESULT GetColumnSizesFromVisu(KOVRawColldouble& widths) override { return widths = {40, 60}, S_OK; }
    HRESULT Split(int row, KOVBaseUnknown_var& newTable) override
    {
        PlainTable& table = PlainTable::Get(this);
        // Counts down before comparing: 1 makes the next split fail, 2 the one after it, while 0
        // becomes -1 and lets them pass. A failing split leaves no note and no new table.
        if (--table.failingSplit == 0) return E_FAIL;
        Note("split" + KOVUnicodeString::BuildFromNum(row));
        newTable = AddTable(KOVISpecObject_var(this)->GetFather());
        PlainTable& piece = PlainTable::Get(newTable);
        // Rows count from 1 and the given one opens the new table: with five rows, a split at 3
        // leaves two and hands over three.
        const auto first = table.rows.begin() + (row - 1);
        piece.rows.assign(first, table.rows.end());
        table.rows.erase(first, table.rows.end());
        // The piece lies at the same position until somebody moves it. Column widths and behaviour
        // are not handed on, so it starts with the defaults and follows nothing.
        piece.position = table.position;
        piece.angle = table.angle;
        piece.anchor = table.anchor;
        piece.isWatched = table.isWatched;
        return S_OK;
    }
    HRESULT CopyRowsFrom(KOVBaseUnknown* source, int firstSourceRow, int targetRow, int count) override
    {
        const auto first = PlainTable::Get(source).rows.begin() + (firstSourceRow - 1);
        // Copied first because source and target may be the same table, and a vector can't insert
        // a range of its own elements.
        const std::vector<PlainTable::Row> copies(first, first + count);
        std::vector<PlainTable::Row>& rows = PlainTable::Get(this).rows;
        // Target row 0 means the end; otherwise the copies go in front of that row.
        rows.insert(targetRow ? rows.begin() + (targetRow - 1) : rows.end(), copies.begin(), copies.end());
        return S_OK;
    }
    HRESULT GetApplicativeExtension(KOVIDftTableAppExtension_var& extension) override
    {
        if (PlainTable::Get(this).isWatched) extension = new StubKOVIDftTableAppExtension<>;
        return S_OK;
    }
};

/// Ties a plain table to nothing, but has its behaviour.
class PlainAssociation : public StubKOVIDrwAssociativePosition<> {
public:
    explicit PlainAssociation(int& behavior) : behavior_(behavior) {}
    KOVAssPositioningBehavior GetPositioningBehavior() override { return KOVAssPositioningBehavior(behavior_); }
    HRESULT SetPositioningBehavior(KOVAssPositioningBehavior behavior) override { return behavior_ = behavior, S_OK; }

private:
    // Refers to the field of the table, so a change made through the association is seen there,
    // and the table has to outlive it.
    int& behavior_;
};

class PlainFactory : public StubKOVIAnnBaseFactory<> {
public:
    using StubKOVIAnnBaseFactory::CreateDrwTable;
    using StubKOVIAnnBaseFactory::StubKOVIAnnBaseFactory;
    HRESULT CreateTable(const KOVMathPoint2D& position, int rows, int columns,
                        const KOVListValKOVUnicodeString& contents, KOVIDrwTable_var& table) override
    {
        EXPECT_EQ(contents.Size(), rows * columns);
        table = AddTable(this);
        PlainTable& plain = PlainTable::Get(table);
        plain.position = position;
        // Contents are listed row by row from 1: with two columns the second row starts at 1 * 2 +
        // 1 = 3.
        for (int row = 0; row < rows; ++row) plain.rows.push_back(MakeRow(&contents[row * columns + 1], columns));
        return S_OK;
    }
};

} // namespace

KOV_BOA(KOVIDrwTable, PlainTable, PlainTableType)
KOV_BOA(KOVIDrwTableModel, PlainModel, PlainTableType)
KOV_BOA(KOVIAnnBaseFactory, PlainFactory, PlainViewType)

PlainTable& PlainTable::Get(const KOVBaseUnknown_var& table)
{
    // The cast is unchecked, so the argument must be a table of PlainTableType.
    return static_cast<PlainTable&>(*KOVIDrwTable_var(table));
}

KOVMathPoint2D PlainTable::GetCorner(int x, int y) const
{
    double height = 0;
    for (const Row& row : rows) height += row.height;
    const KOVMathVector2D right(std::cos(angle), std::sin(angle));
    // Anchors 1 to 9 run down the left, middle and right column. Anchor 1 puts the upper left
    // corner at the position itself; for anchor 5 at angle 0 that corner is 50 to the left and
    // half the height above.
    return position + right * (100 * (x - (anchor - 1) / 3 / 2.)) +
           right.GetNormal() * (height * (y - 1 + (anchor - 1) % 3 / 2.));
}

HRESULT PlainTable::SetColumnWidth(float width, int column, int count)
{
    Note("width" + KOVUnicodeString::BuildFromNum(int(width)) + " of " + KOVUnicodeString::BuildFromNum(column) + "+" +
         KOVUnicodeString::BuildFromNum(count));
    // A range that reaches past the known widths is noted but not stored: column 2 with a count of
    // 2 would end at 3.
    if (column + count - 1 <= widths.Size()) widths[column] = width;
    return S_OK;
}

HRESULT PlainTable::AddRow(int, const KOVListValKOVUnicodeString& texts)
{
    rows.push_back(MakeRow(&texts[1], texts.Size()));
    return S_OK;
}

HRESULT PlainTable::DeleteRow(int)
{
    // Takes the last row whichever is asked for, just as AddRow appends wherever it is told to
    // insert; there must be one.
    rows.pop_back();
    return S_OK;
}

void PlainTable::Move(double dx, double dy)
{
    position = position + KOVMathVector2D(dx, dy);
    // Lets a test see which behaviour was in force at the time of the move, even if it is restored
    // afterwards.
    behaviorWhileMoved = behavior;
}

void PlainTable::GetTextBox(KOVMathPoint2D& p1, KOVMathPoint2D& p2, KOVMathPoint2D& p3, KOVMathPoint2D& p4)
{
    p1 = GetCorner(0, 0), p2 = GetCorner(1, 0), p3 = GetCorner(0, 1), p4 = GetCorner(1, 1);
}

HRESULT PlainTable::GetAssociativePosition(KOVIDrwAssociativePosition_var& association)
{
    // Without a behaviour the handle stays as it was, and the call still succeeds.
    if (behavior) association = new PlainAssociation(behavior);
    return S_OK;
}
