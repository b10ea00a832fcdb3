#pragma once
#include "KOVDrwTextGroup.h"
#include "KOVIDrwSubString.h"

/// The selection of a text that is edited. A value that is shown from elsewhere is selected whole, and so is a
/// character that takes two positions.
class KOVDrwTextSubStringAdapter : public KOVIDrwSubString {
public:
    using KOVIDrwSubString::KOVIDrwSubString;

    HRESULT SetSelection(int start, int end, int mode) override;
    HRESULT GetSelection(int& start, int& end, int mode) override;
    HRESULT ResetSelection() override;
    HRESULT SetParameter(KOVDrwTextProperty property, const KOVUnicodeString& value) override;
    HRESULT SetParameter(KOVDrwTextProperty property, double value) override;
    HRESULT SetParameter(KOVDrwTextProperty property, int value) override;
    HRESULT GetParameter(KOVDrwTextProperty property, KOVUnicodeString& value, int& uniform) override;
    HRESULT GetParameter(KOVDrwTextProperty property, double& value, int& uniform) override;
    HRESULT GetParameter(KOVDrwTextProperty property, int& value, int& uniform) override;
    HRESULT SetString(const KOVUnicodeString& text) override;
    HRESULT GetString(KOVUnicodeString& text) override;
    HRESULT InsertSymbol(const KOVUnicodeString& symbol, const KOVUnicodeString& font) override;
    HRESULT SetSymbol(const KOVUnicodeString& symbol) override;
    HRESULT GetSymbol(KOVUnicodeString& symbol) override;

    HRESULT InsertVariable(const KOVBaseUnknown_var&, const KOVUnicodeString&) override { return E_NOTIMPL; }
    HRESULT SetParameterLink(KOVBaseUnknown*) override { return E_NOTIMPL; }
    HRESULT SetAttributeLink(KOVBaseUnknown*, const KOVUnicodeString&) override { return E_NOTIMPL; }
    HRESULT SetLinkTemplate(KOVBaseUnknown*, const KOVUnicodeString&, LinkTemplateDisplay) override
    {
        return E_NOTIMPL;
    }
    HRESULT GetListOfVariables(KOVListValKOVBaseUnknown_var&) override { return E_NOTIMPL; }
    HRESULT GetVariablePositions(const KOVBaseUnknown_var&, KOVRawCollint&) override { return E_NOTIMPL; }

protected:
    /// The next character that is typed looks as the one before the caret does now.
    void RefreshCaretLook();

private:
    /// From one character to another; the place before `start` without an end; nothing without a start.
    struct Selection {
        int start = 0, end = 0;
        bool IsCaret() const { return start && !end; }
        // Places are counted by the characters before them.
        int GetPlaceBefore() const { return start - 1; }
        int GetPlaceBehind() const { return end ? end : start - 1; }
        bool operator==(const Selection&) const = default;
    };
    /// How the next character looks that is typed at the caret.
    struct CaretLook {
        KOVDrwTextGroup group; ///< without characters; its font and colour don't count
        KOVDrwFontAndColor fontAndColor;
        /// A group that looks so, for the shared header group as it is now.
        KOVDrwTextGroup MakeGroup() const;
    };

    /// Shows and tells that the selection, or the look of the caret, is another one.
    HRESULT InvokeSelectionChange();
    bool KeepWhole(const KOVListPtrKOVDrwTextGroup& groups, bool byPlaces, Selection& selection);
    void KeepInStep();
    HRESULT JustifyLine(int justification);
    void GiveSymbolCaretLook();
    void ReadCaretLook(const KOVListPtrKOVDrwTextGroup& groups);
    template <class Value> HRESULT ReadParameter(KOVDrwTextProperty property, Value& value, int& uniform);
    template <class Value> HRESULT WriteSelection(KOVDrwTextProperty property, const Value& value);

    Selection selection_;
    CaretLook caretLook_;
};
