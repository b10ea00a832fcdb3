#pragma once
#include "KOVDrwStartupFactory.h"
#include "KOVMath2D.h"

KOV_DECLARE_HANDLE(KOVIDrwTable);

/// Makes the tables of a view, a detail or a template, with a text in each cell. What fails halfway is deleted again.
class KOVDftTableFactoryImpl : public KOVDrwStartupFactory {
public:
    explicit KOVDftTableFactoryImpl(KOVBaseUnknown* target)
        : KOVDrwStartupFactory(target, "DrwTable", "DrwTable", "DraftCatalog.feat")
    {
    }

    /// A table that fits its content, with one text for each cell, row by row; E_INVALIDARG for any other number.
    virtual HRESULT CreateTable(const KOVMathPoint2D& position, int rows, int columns,
                                const KOVListValKOVUnicodeString& texts, KOVIDrwTable_var& table);
    /// An empty table. E_FAIL when the handle holds one already.
    virtual HRESULT CreateDrwTable(const KOVMathPoint2D& position, int rows, int columns, double rowHeight,
                                   double columnWidth, KOVIDrwTable_var& table);
    /// A table that fits its content. Each list starts on a row of its own and fills as many as it needs.
    virtual HRESULT CreateDrwTable(const KOVMathPoint2D& position, const KOVListValKOVUnicodeString& first,
                                   const KOVListValKOVUnicodeString& second, int columns, KOVIDrwTable_var& table);
    /// A table with one empty cell, at the origin, from another startup, which the factory keeps.
    virtual HRESULT CreateCustomTable(const KOVUnicodeString& type, const KOVUnicodeString& clientId,
                                      const KOVUnicodeString& catalog, KOVIDrwTable_var& table);

protected:
    HRESULT ApplyStyle(const KOVISpecObject_var& feature) override;

private:
    struct Grid;
    HRESULT Create(const KOVMathPoint2D& position, const Grid& grid, KOVIDrwTable_var& table);
    bool Fill(const KOVISpecObject_var& feature, const Grid& grid);
    bool AddCell(const KOVISpecObject_var& table, const KOVISpecObject_var& model, const KOVUnicodeString& text,
                 double wrappingWidth);
};
