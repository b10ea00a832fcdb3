#pragma once
#include "KOVCollections.h"
#include "KOVDrwTextDefinitions.h"
#include "KOVIDrwAnnotationComponent.h"
#include "KOVInterface.h"
#include "KOVUnicodeString.h"

KOV_DECLARE_HANDLE(KOVIDrwText);

/// A text. Applications begin with `KOVIDftText`, unless they need its characters one by one. Ranges of characters are
/// 1-based with both ends in them; (0, 0) is the whole text.
class KOVIDrwText : public KOVIDrwAnnotationComponent {
    KOV_INTERFACE(KOVIDrwText, KOVIDrwAnnotationComponent)
public:
    /// Position 0 is the end of the text.
    virtual HRESULT InsertParameterLink(int position, KOVBaseUnknown* object, const KOVUnicodeString& templateText) = 0;
    /// Appends each object once.
    virtual HRESULT GetLinkedObjects(KOVListValKOVBaseUnknown_var& objects) = 0;
    /// Where its values start. S_FALSE when the text shows none.
    virtual HRESULT GetLinkedObjectPositions(KOVBaseUnknown* object, KOVRawCollint& positions) = 0;
    /// Drops all links; their values stay as plain text. E_NOTIMPL for any mode but 0.
    virtual HRESULT Isolate(int mode) = 0;
    virtual HRESULT GetStringAt(KOVUnicodeString& text, int start, int end) = 0;
    virtual HRESULT SetStringAt(const KOVUnicodeString& text, int start, int end) = 0;
    virtual HRESULT IsWrapped(KOVDrwWrappingMode& mode) = 0;
    /// Millimetres on the sheet; E_FAIL for a text that isn't wrapped.
    virtual HRESULT GetWrappingWidth(double& width) = 0;
    virtual HRESULT SetWrappingWidth(KOVDrwWrappingMode mode, double width) = 0;
    /// An empty font is chosen by the character and the standard.
    virtual HRESULT InsertSymbol(const KOVUnicodeString& symbol, int start, int end, const KOVUnicodeString& font) = 0;
    virtual HRESULT SetParameterOnSubString(KOVDrwTextProperty property, int start, int end,
                                            const KOVUnicodeString& value) = 0;
    virtual HRESULT SetParameterOnSubString(KOVDrwTextProperty property, int start, int end, double value) = 0;
    virtual HRESULT SetParameterOnSubString(KOVDrwTextProperty property, int start, int end, int value) = 0;
    /// `uniform` is 0, and the answer `KOV_S_NOVALUE`, when the value is not the same over the range.
    virtual HRESULT GetParameterOnSubString(KOVDrwTextProperty property, int start, int end, KOVUnicodeString& value,
                                            int& uniform) = 0;
    virtual HRESULT GetParameterOnSubString(KOVDrwTextProperty property, int start, int end, double& value,
                                            int& uniform) = 0;
    virtual HRESULT GetParameterOnSubString(KOVDrwTextProperty property, int start, int end, int& value,
                                            int& uniform) = 0;
    /// E_INVALIDARG for a setting of the other kind.
    virtual HRESULT SetGlobalParameter(KOVDrwTextSetting setting, double value) = 0;
    virtual HRESULT SetGlobalParameter(KOVDrwTextSetting setting, int value) = 0;
    virtual HRESULT GetGlobalParameter(KOVDrwTextSetting setting, double& value) = 0;
    virtual HRESULT GetGlobalParameter(KOVDrwTextSetting setting, int& value) = 0;
    virtual HRESULT SetAnchorPosition(KOVDrwAnchorPoint anchor) = 0;
    virtual HRESULT GetAnchorPosition(KOVDrwAnchorPoint& anchor) = 0;
};
