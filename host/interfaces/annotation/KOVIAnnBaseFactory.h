#pragma once
#include "KOVCollections.h"
#include "KOVInterface.h"
#include "KOVMath2D.h"
#include "KOVUnicodeString.h"

KOV_DECLARE_HANDLE(KOVIAnn2DSymbol);
KOV_DECLARE_HANDLE(KOVIAnnBaseFactory);
KOV_DECLARE_HANDLE(KOVIDftArrow);
KOV_DECLARE_HANDLE(KOVIDftBalloon);
KOV_DECLARE_HANDLE(KOVIDftText);
KOV_DECLARE_HANDLE(KOVIDrwLeader);
KOV_DECLARE_HANDLE(KOVIDrwTable);
KOV_DECLARE_HANDLE(KOVIDrwText);
enum KOVSymbolType : int;

/// Creates annotations of every common kind in a view, a template or another object that holds them. Null or a failure
/// when the object takes no more.
class KOVIAnnBaseFactory : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIAnnBaseFactory, KOVBaseUnknown)
public:
    /// A text with a leader that points at its position. A symbol below -1 leaves the one that new leaders have.
    virtual KOVIDrwText_var CreateTextWithLeader(KOVSymbolType symbol, KOVIDrwLeader_var& leader, double x, double y,
                                                 const KOVUnicodeString& string) = 0;
    virtual KOVIDrwText_var CreateDrwText(double x, double y, const KOVUnicodeString& string) = 0;
    virtual KOVIDrwText_var CreateDrwText() = 0;
    virtual HRESULT CreateDftText(const KOVMathPoint2D& position, KOVIDftText_var& text) = 0;
    virtual HRESULT CreateDftText(const KOVMathPoint2D& position, KOVIDftText_var& text,
                                  const KOVUnicodeString& string) = 0;

    /// One string for each cell, row by row.
    virtual HRESULT CreateTable(const KOVMathPoint2D& position, int rows, int columns,
                                const KOVListValKOVUnicodeString& contents, KOVIDrwTable_var& table) = 0;
    virtual HRESULT CreateDrwTable(const KOVMathPoint2D& position, int rows, int columns, double rowHeight,
                                   double columnWidth, KOVIDrwTable_var& table) = 0;
    /// Each list starts on a row of its own and fills as many as it needs.
    virtual HRESULT CreateDrwTable(const KOVMathPoint2D& position, const KOVListValKOVUnicodeString& first,
                                   const KOVListValKOVUnicodeString& second, int columns, KOVIDrwTable_var& table) = 0;

    /// A balloon with a leader to `head`.
    virtual HRESULT CreateDftBalloon(const KOVMathPoint2D& head, const KOVMathPoint2D& position,
                                     const KOVUnicodeString& string, KOVIDftBalloon_var& balloon) = 0;
    /// Symbol -999 leaves the one of the style. The ends are tied to the elements, which may be null.
    virtual HRESULT CreateDftArrow(const KOVMathPoint2D& head, const KOVMathPoint2D& tail, KOVIDftArrow_var& arrow,
                                   KOVSymbolType headSymbol, KOVSymbolType tailSymbol, KOVBaseUnknown* headElement,
                                   KOVBaseUnknown* tailElement) = 0;

    /// A label with a copy of what it is given: a symbol, a view or detail, a single element that can lie there, or a
    /// template of these. It doesn't follow them afterwards, as one of `KOVIAnnLabelInstanceFactory` does. Without a
    /// reference it is empty.
    virtual HRESULT CreateSymbolFromReference(KOVBaseUnknown* reference, const KOVMathPoint2D& position,
                                              KOVIAnn2DSymbol_var& symbol) = 0;
    /// A symbol of another feature type, named with its client and catalog.
    virtual HRESULT CreateCustomSymbol(const KOVUnicodeString& type, const KOVUnicodeString& clientId,
                                       const KOVUnicodeString& catalog, KOVIAnn2DSymbol_var& symbol) = 0;

    /// A copy of a template; the target is the element that it is made for.
    virtual HRESULT Instantiate(const KOVMathPoint2D& position, KOVBaseUnknown* templateObject, KOVBaseUnknown* target,
                                KOVBaseUnknown_var& instance) = 0;
    /// The same with its texts linked to the target.
    virtual HRESULT InstantiateWithLink(const KOVMathPoint2D& position, KOVBaseUnknown* templateObject,
                                        KOVBaseUnknown* target, KOVBaseUnknown_var& instance) = 0;
};
