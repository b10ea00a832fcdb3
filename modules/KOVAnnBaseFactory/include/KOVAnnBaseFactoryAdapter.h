#pragma once
#include "KOVIAnnBaseFactory.h"

/// Creates annotations of every common kind in the feature that it extends, each with the factory of its kind. What
/// holds annotations in a way of its own overrides when it takes one, and what is done to a new one.
class KOVAnnBaseFactoryAdapter : public KOVIAnnBaseFactory {
public:
    using KOVIAnnBaseFactory::KOVIAnnBaseFactory;

    KOVIDrwText_var CreateTextWithLeader(KOVSymbolType symbol, KOVIDrwLeader_var& leader, double x, double y,
                                         const KOVUnicodeString& string) override;
    KOVIDrwText_var CreateDrwText(double x, double y, const KOVUnicodeString& string) override;
    KOVIDrwText_var CreateDrwText() override;
    HRESULT CreateDftText(const KOVMathPoint2D& position, KOVIDftText_var& text) override;
    HRESULT CreateDftText(const KOVMathPoint2D& position, KOVIDftText_var& text,
                          const KOVUnicodeString& string) override;

    HRESULT CreateTable(const KOVMathPoint2D& position, int rows, int columns,
                        const KOVListValKOVUnicodeString& contents, KOVIDrwTable_var& table) override;
    HRESULT CreateDrwTable(const KOVMathPoint2D& position, int rows, int columns, double rowHeight, double columnWidth,
                           KOVIDrwTable_var& table) override;
    HRESULT CreateDrwTable(const KOVMathPoint2D& position, const KOVListValKOVUnicodeString& first,
                           const KOVListValKOVUnicodeString& second, int columns, KOVIDrwTable_var& table) override;

    HRESULT CreateDftBalloon(const KOVMathPoint2D& head, const KOVMathPoint2D& position, const KOVUnicodeString& string,
                             KOVIDftBalloon_var& balloon) override;
    HRESULT CreateDftArrow(const KOVMathPoint2D& head, const KOVMathPoint2D& tail, KOVIDftArrow_var& arrow,
                           KOVSymbolType headSymbol, KOVSymbolType tailSymbol, KOVBaseUnknown* headElement,
                           KOVBaseUnknown* tailElement) override;

    HRESULT CreateSymbolFromReference(KOVBaseUnknown* reference, const KOVMathPoint2D& position,
                                      KOVIAnn2DSymbol_var& symbol) override;
    HRESULT CreateCustomSymbol(const KOVUnicodeString& type, const KOVUnicodeString& clientId,
                               const KOVUnicodeString& catalog, KOVIAnn2DSymbol_var& symbol) override;

    HRESULT Instantiate(const KOVMathPoint2D& position, KOVBaseUnknown* templateObject, KOVBaseUnknown* target,
                        KOVBaseUnknown_var& instance) override;
    HRESULT InstantiateWithLink(const KOVMathPoint2D& position, KOVBaseUnknown* templateObject, KOVBaseUnknown* target,
                                KOVBaseUnknown_var& instance) override;

protected:
    virtual bool IsCreationAllowed() { return true; }
    // Called after each attempt, with a null handle when it failed. Balloons, arrows, symbols of other types and copies
    // of templates are left as they are made.
    virtual void DoAfterTextCreation(const KOVIDrwText_var&) {}
    virtual void DoAfterTableCreation(const KOVIDrwTable_var&) {}
    virtual void DoAfterSymbolCreation(const KOVIAnn2DSymbol_var&) {}
};
