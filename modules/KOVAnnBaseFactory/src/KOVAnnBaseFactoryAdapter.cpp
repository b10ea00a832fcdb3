#include "KOVAnnBaseFactoryAdapter.h"
#include "KOVAnn2DSymbolFactory.h"
#include "KOVAnnTemplateServices.h"
#include "KOVAnnTextFactoryImpl.h"
#include "KOVCheck.h"
#include "KOVDftBalloonFactory.h"
#include "KOVDftTableFactoryImpl.h"
#include "KOVDibTolerances.h"
#include "KOVDrwArrowFactory.h"
#include "KOVIAnn2DSymbol.h"
#include "KOVIDftArrow.h"
#include "KOVIDftBalloon.h"
#include "KOVIDftText.h"
#include "KOVIDrwLeader.h"
#include "KOVIDrwTable.h"
#include "KOVIDrwText.h"
#include "KOVMath2D.h"

// --- texts

KOVIDrwText_var KOVAnnBaseFactoryAdapter::CreateTextWithLeader(KOVSymbolType symbol, KOVIDrwLeader_var& leader,
                                                               double x, double y, const KOVUnicodeString& string)
{
    if (!IsCreationAllowed()) return nullptr;
    const KOVIDrwText_var text = KOVAnnTextFactoryImpl(this).CreateTextWithLeader(symbol, leader, x, y, string);
    DoAfterTextCreation(text);
    return text;
}

KOVIDrwText_var KOVAnnBaseFactoryAdapter::CreateDrwText(double x, double y, const KOVUnicodeString& string)
{
    if (!IsCreationAllowed()) return nullptr;
    const KOVIDrwText_var text = KOVAnnTextFactoryImpl(this).CreateDrwText(x, y, string);
    DoAfterTextCreation(text);
    return text;
}

KOVIDrwText_var KOVAnnBaseFactoryAdapter::CreateDrwText()
{
    if (!IsCreationAllowed()) return nullptr;
    const KOVIDrwText_var text = KOVAnnTextFactoryImpl(this).CreateDrwText();
    DoAfterTextCreation(text);
    return text;
}

HRESULT KOVAnnBaseFactoryAdapter::CreateDftText(const KOVMathPoint2D& position, KOVIDftText_var& text)
{
    if (!IsCreationAllowed()) return E_FAIL;
    const KOVIDrwText_var made = CreateDrwText(position.GetX(), position.GetY(), "");
    if (!KOVCheckHandle(made)) return E_UNEXPECTED;
    DoAfterTextCreation(made);
    text = made;
    return text ? S_OK : E_NOINTERFACE;
}

HRESULT KOVAnnBaseFactoryAdapter::CreateDftText(const KOVMathPoint2D& position, KOVIDftText_var& text,
                                                const KOVUnicodeString& string)
{
    if (!IsCreationAllowed()) return E_FAIL;
    const KOVIDrwText_var made = CreateDrwText(position.GetX(), position.GetY(), string);
    DoAfterTextCreation(made);
    if (!made) return E_FAIL;
    text = made;
    return text ? S_OK : E_NOINTERFACE;
}

// --- tables

HRESULT KOVAnnBaseFactoryAdapter::CreateTable(const KOVMathPoint2D& position, int rows, int columns,
                                              const KOVListValKOVUnicodeString& contents, KOVIDrwTable_var& table)
{
    if (!IsCreationAllowed()) return E_FAIL;
    const HRESULT result = KOVDftTableFactoryImpl(this).CreateTable(position, rows, columns, contents, table);
    DoAfterTableCreation(table);
    return result;
}

HRESULT KOVAnnBaseFactoryAdapter::CreateDrwTable(const KOVMathPoint2D& position, int rows, int columns,
                                                 double rowHeight, double columnWidth, KOVIDrwTable_var& table)
{
    if (!IsCreationAllowed()) return E_FAIL;
    if (!KOVCheckTrue(columnWidth > GetDibTolerance(DibLength))) return E_UNEXPECTED;
    const HRESULT result =
        KOVDftTableFactoryImpl(this).CreateDrwTable(position, rows, columns, rowHeight, columnWidth, table);
    DoAfterTableCreation(Succeeded(result) ? table : nullptr); // refused when the handle holds another one
    return result;
}

HRESULT KOVAnnBaseFactoryAdapter::CreateDrwTable(const KOVMathPoint2D& position,
                                                 const KOVListValKOVUnicodeString& first,
                                                 const KOVListValKOVUnicodeString& second, int columns,
                                                 KOVIDrwTable_var& table)
{
    if (!IsCreationAllowed()) return E_FAIL;
    const HRESULT result = KOVDftTableFactoryImpl(this).CreateDrwTable(position, first, second, columns, table);
    DoAfterTableCreation(table);
    return result;
}

// --- other kinds

HRESULT KOVAnnBaseFactoryAdapter::CreateDftBalloon(const KOVMathPoint2D& head, const KOVMathPoint2D& position,
                                                   const KOVUnicodeString& string, KOVIDftBalloon_var& balloon)
{
    if (!IsCreationAllowed()) return E_FAIL;
    return KOVDftBalloonFactory(this).CreateDftBalloon(head, position, string, balloon);
}

HRESULT KOVAnnBaseFactoryAdapter::CreateDftArrow(const KOVMathPoint2D& head, const KOVMathPoint2D& tail,
                                                 KOVIDftArrow_var& arrow, KOVSymbolType headSymbol,
                                                 KOVSymbolType tailSymbol, KOVBaseUnknown* headElement,
                                                 KOVBaseUnknown* tailElement)
{
    if (!IsCreationAllowed()) return E_FAIL;
    return KOVDrwArrowFactory(this).CreateDftArrow(head, tail, arrow, headSymbol, tailSymbol, headElement, tailElement);
}

HRESULT KOVAnnBaseFactoryAdapter::CreateSymbolFromReference(KOVBaseUnknown* reference, const KOVMathPoint2D& position,
                                                            KOVIAnn2DSymbol_var& symbol)
{
    if (!IsCreationAllowed()) return E_FAIL;
    const HRESULT result = KOVAnn2DSymbolFactory(this).CreateSymbolFromReference(reference, position, symbol);
    DoAfterSymbolCreation(symbol);
    return result;
}

HRESULT KOVAnnBaseFactoryAdapter::CreateCustomSymbol(const KOVUnicodeString& type, const KOVUnicodeString& clientId,
                                                     const KOVUnicodeString& catalog, KOVIAnn2DSymbol_var& symbol)
{
    if (!IsCreationAllowed()) return E_FAIL;
    return KOVAnn2DSymbolFactory(this).CreateCustomSymbol(type, clientId, catalog, symbol);
}

HRESULT KOVAnnBaseFactoryAdapter::Instantiate(const KOVMathPoint2D& position, KOVBaseUnknown* templateObject,
                                              KOVBaseUnknown* target, KOVBaseUnknown_var& instance)
{
    if (!IsCreationAllowed()) return E_FAIL;
    return KOVAnnTemplateInstantiationServices::Instantiate(GetImpl(), position, target, templateObject, instance);
}

HRESULT KOVAnnBaseFactoryAdapter::InstantiateWithLink(const KOVMathPoint2D& position, KOVBaseUnknown* templateObject,
                                                      KOVBaseUnknown* target, KOVBaseUnknown_var& instance)
{
    if (!IsCreationAllowed()) return E_FAIL;
    return KOVAnnTemplateInstantiationServices::InstantiateWithLink(GetImpl(), &position, target, templateObject,
                                                                    instance);
}
