#pragma once
#include "KOVInterface.h"
#include "KOVUnicodeString.h"

KOV_DECLARE_HANDLE(KOVIAnnAdjacentIndicator);

/// The plane or direction that an adjacent indicator names.
enum KOVAnnIndicatorType : int {
    KOVIntersectionPlane = 1,
    KOVOrientationPlane = 2,
    KOVCollectionPlane = 4,
    KOVDirectionFeature = 8,
};

/// A framed sign beside a tolerance or a dimension: an engineering symbol, and a caption when it has one.
///
/// An application makes one by its class name, such as "KOVAnnOrientationPlaneIndicatorProxy", fills it and adds it to
/// an annotation, see `KOVIAnnIndicatorSet`. From then on it answers for the indicator in the document.
class KOVIAnnAdjacentIndicator : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIAnnAdjacentIndicator, KOVBaseUnknown)
public:
    /// The characters alone; they are kept while the caption isn't shown.
    virtual HRESULT GetCaption(KOVUnicodeString& caption) = 0;
    /// Also shows the caption, as asking for its range does.
    virtual HRESULT SetCaption(const KOVUnicodeString& caption) = 0;
    /// The caption as a `KOVIDftTextRange`, to give it another look. The handle has to be null before. E_NOTIMPL while
    /// the indicator lies in no document.
    virtual HRESULT GetCaptionTextRange(KOVBaseUnknown_var& range) = 0;
    virtual HRESULT GetType(KOVAnnIndicatorType& type) = 0;
    /// A keyword of the drafting standard; empty for none.
    virtual HRESULT GetSymbol(KOVUnicodeString& keyword) = 0;
    /// "<ANGULAR>", "<CIRCULARRUNOUT>", "<PARALLEL>", "<PERPENDICULAR>" or "<SYMMETRY>".
    virtual HRESULT SetSymbol(const KOVUnicodeString& keyword) = 0;
    virtual HRESULT HasCaption(bool& hasCaption) = 0;
    virtual HRESULT RemoveCaption() = 0;
};
