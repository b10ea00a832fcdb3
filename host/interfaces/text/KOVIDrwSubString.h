#pragma once
#include "KOVCollections.h"
#include "KOVDrwTextDefinitions.h"
#include "KOVInterface.h"
#include "KOVUnicodeString.h"

KOV_DECLARE_HANDLE(KOVIDrwSubString);

/// The characters selected in a text. Positions are 1-based; a selection that ends at 0 is a caret before its start.
class KOVIDrwSubString : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIDrwSubString, KOVBaseUnknown)
public:
    /// What a template shows until it is solved.
    enum LinkTemplateDisplay : int {
        LinkTemplateTypeAndAttribute = 1,
        LinkTemplateAttribute = 2,
        LinkTemplateSubstitution = 3
    };

    /// Mode 0 takes positions as above; mode 1 takes places, counted by the characters before them, so that (k, k) is
    /// the caret after character k. A place never lies inside a value: a step that leads into one goes on to its other
    /// end, and the text's listeners are told.
    virtual HRESULT SetSelection(int start, int end, int mode) = 0;
    /// S_OK for a range, in order; S_FALSE for a caret; E_FAIL without a selection. Modes as above.
    virtual HRESULT GetSelection(int& start, int& end, int mode) = 0;
    virtual HRESULT ResetSelection() = 0;
    // At a caret these concern what is put there next; justification is that of its line.
    virtual HRESULT SetParameter(KOVDrwTextProperty property, const KOVUnicodeString& value) = 0;
    virtual HRESULT SetParameter(KOVDrwTextProperty property, double value) = 0;
    virtual HRESULT SetParameter(KOVDrwTextProperty property, int value) = 0;
    /// `KOV_S_NOVALUE`, and `uniform` 0, when the value is not the same everywhere. A caret leaves `uniform` alone.
    virtual HRESULT GetParameter(KOVDrwTextProperty property, KOVUnicodeString& value, int& uniform) = 0;
    virtual HRESULT GetParameter(KOVDrwTextProperty property, double& value, int& uniform) = 0;
    virtual HRESULT GetParameter(KOVDrwTextProperty property, int& value, int& uniform) = 0;
    // Characters and symbols leave the selection as it is: who types selects anew.
    virtual HRESULT SetString(const KOVUnicodeString& text) = 0;
    virtual HRESULT GetString(KOVUnicodeString& text) = 0;
    virtual HRESULT InsertSymbol(const KOVUnicodeString& symbol, const KOVUnicodeString& font) = 0;
    virtual HRESULT SetSymbol(const KOVUnicodeString& symbol) = 0;
    /// S_FALSE when the selection holds none, `KOV_S_NOVALUE` when it holds several.
    virtual HRESULT GetSymbol(KOVUnicodeString& symbol) = 0;

    // Values leave a caret behind them. E_NOTIMPL where texts of the kind take no links.
    virtual HRESULT InsertVariable(const KOVBaseUnknown_var& object, const KOVUnicodeString& templateText) = 0;
    virtual HRESULT SetParameterLink(KOVBaseUnknown* parameter) = 0;
    virtual HRESULT SetAttributeLink(KOVBaseUnknown* object, const KOVUnicodeString& attribute) = 0;
    virtual HRESULT SetLinkTemplate(KOVBaseUnknown* type, const KOVUnicodeString& attribute,
                                    LinkTemplateDisplay display) = 0;
    /// The objects whose values stand in the selection, each as often as it is shown there.
    virtual HRESULT GetListOfVariables(KOVListValKOVBaseUnknown_var& objects) = 0;
    virtual HRESULT GetVariablePositions(const KOVBaseUnknown_var& object, KOVRawCollint& positions) = 0;
};
