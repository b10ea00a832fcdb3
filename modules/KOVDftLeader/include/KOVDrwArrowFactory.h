#pragma once
#include "KOVDrwGenericFactory.h"
#include "KOVMath2D.h"

KOV_DECLARE_HANDLE(KOVIDftArrow);
enum KOVSymbolType : int;

/// Makes the free arrows of a view.
class KOVDrwArrowFactory : public KOVDrwGenericFactory {
public:
    using KOVDrwGenericFactory::KOVDrwGenericFactory;

    /// `KOVSymbolOfStyle` leaves what the style says. The ends are tied to the elements, which may be null. E_FAIL when
    /// the handle holds an arrow already.
    HRESULT CreateDftArrow(const KOVMathPoint2D& head, const KOVMathPoint2D& tail, KOVIDftArrow_var& arrow,
                           KOVSymbolType headSymbol, KOVSymbolType tailSymbol, KOVBaseUnknown* headElement,
                           KOVBaseUnknown* tailElement);

protected:
    HRESULT ApplyStyle(const KOVISpecObject_var& feature) override;
    void GetInitSUH(KOVUnicodeString& startupType, KOVUnicodeString& clientId, KOVUnicodeString& catalogName) override;
};
