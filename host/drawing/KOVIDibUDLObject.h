#pragma once
#include "KOVInterface.h"
#include "KOVMathTransformation2D.h"
#include "KOVUnicodeString.h"

KOV_DECLARE_HANDLE(KOVIDibUDLAnnWithLink);
KOV_DECLARE_HANDLE(KOVIDibUDLAnnotation);
KOV_DECLARE_HANDLE(KOVIDibUDLObject);
KOV_DECLARE_HANDLE(KOVIDibUDLSymbolComponent);
KOV_DECLARE_HANDLE(KOVIDibUDLWUQObject);
KOV_DECLARE_HANDLE(KOVRep);

// The record of an annotation that the host keeps for other applications. One object answers all these interfaces, each
// of which fills a part of the record.

/// What the placement refers to, and how the text looks.
class KOVIDibUDLObject : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIDibUDLObject, KOVBaseUnknown)
public:
    virtual HRESULT SetReference(const KOVUnicodeString& uuid) = 0;
    virtual HRESULT SetFontColor(int red, int green, int blue, int alpha) = 0;
    virtual HRESULT SetFontSize(double size) = 0;
    virtual HRESULT SetFontName(const KOVUnicodeString& name) = 0;
    virtual HRESULT SetFontFamily(const KOVUnicodeString& name) = 0;
    virtual HRESULT SetBold(bool bold) = 0;
    virtual HRESULT SetItalic(bool italic) = 0;
};

/// Identity, type and placement.
class KOVIDibUDLSymbolComponent : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIDibUDLSymbolComponent, KOVBaseUnknown)
public:
    virtual HRESULT SetIdentifier(const KOVUnicodeString& uuid) = 0;
    virtual HRESULT SetFirstName(const KOVUnicodeString& name) = 0;
    virtual HRESULT SetSecondName(const KOVUnicodeString& name) = 0;
    virtual HRESULT SetTypeName(const KOVUnicodeString& name) = 0;
    virtual HRESULT SetTransformation(const KOVMathTransformation2D& transformation) = 0;
};

/// The picture.
class KOVIDibUDLWUQObject : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIDibUDLWUQObject, KOVBaseUnknown)
public:
    virtual HRESULT SetRepresentation(const KOVRep_var& representation) = 0;
};

/// The record of an annotation.
class KOVIDibUDLAnnotation : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIDibUDLAnnotation, KOVBaseUnknown)
public:
    /// Adds the record of a cell's text; E_FAIL when this isn't that of a table whose cells have links.
    virtual HRESULT AddCell(const KOVIDibUDLAnnWithLink_var& cell) = 0;
};

/// The text that shows the value of a link.
class KOVIDibUDLAnnWithLink : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIDibUDLAnnWithLink, KOVBaseUnknown)
public:
    virtual HRESULT SetText(const KOVUnicodeString& text) = 0;
    virtual HRESULT SetLinkName(const KOVUnicodeString& name) = 0;
    /// Of a cell's text: its number, counted row by row from 1, and its place in the table.
    virtual HRESULT SetCellIndex(int index) = 0;
    virtual HRESULT SetPosition(double x, double y) = 0;
};
