#pragma once
#include "KOVDrwAnnotationAdapter.h"
#include "KOVDrwTextDefinitions.h"
#include "KOVDrwTextGroup.h"

KOV_DECLARE_HANDLE(KOVIDftAnnDataFromStd);

/// Base of the extensions of all kinds of text.
///
/// The content of a text is one string of rich text. Each operation parses it into groups, reads or edits these, and
/// stores them as rich text again, which changes the feature only where the text became another one. Characters are
/// counted from 1, and the range (0, 0) is the whole text.
///
/// A value that is shown from elsewhere can't be cut by a range; the hooks say what else a kind of text refuses. What
/// is refused changes nothing.
class KOVDrwTextAdapter : public KOVDrwAnnotationAdapter {
public:
    using KOVDrwAnnotationAdapter::KOVDrwAnnotationAdapter;

    int Build() override;
    void Reset() override;
    HRESULT ChangeComponentState(KOVComponentState from, KOVComponentState to, void* context) override;
    virtual void BeforeUndoRedo() {}
    virtual void AfterUndoRedo();

    // --- rich text and groups
    virtual HRESULT GetEncodedString(KOVUnicodeString& richText);
    /// E_INVALIDARG for what can't be read. A field stays one where it shows what the text shows by that link or key,
    /// or what the link stores: others come from another text, which numbers its own, and become plain. So does a
    /// group.
    virtual HRESULT SetEncodedString(const KOVUnicodeString& richText);
    virtual HRESULT StoreContent(const KOVUnicodeString& richText);
    /// The text's own list, with groups that live until it is parsed again.
    virtual HRESULT GetListOfGroup(KOVListPtrKOVDrwTextGroup*& groups);
    virtual HRESULT CleanListOfGroup();
    virtual HRESULT InsertTextGroup(const KOVDrwTextGroup& group, int start, int end);
    virtual HRESULT InsertField(const KOVDrwTextGroup& field, int start, int end);
    virtual void TakeOver(KOVDrwTextGroup& group);
    /// What people select and write keeps off characters that they don't see, which few kinds of text have.
    virtual void KeepOffHidden(const KOVListPtrKOVDrwTextGroup&, int& /*start*/, int& /*end*/) {}
    virtual void ChooseCharacters(const KOVListPtrKOVDrwTextGroup&, KOVDrwTextProperty, bool /*isRead*/, int& /*start*/,
                                  int& /*end*/)
    {
    }

    // --- characters
    virtual HRESULT GetStringAt(KOVUnicodeString& text, int start, int end);
    virtual HRESULT GetStringAtWithoutCheck(KOVUnicodeString& text, int start, int end);
    virtual HRESULT CheckString(const KOVUnicodeString& text, int start, int end)
    {
        return DoPreCheckString(text, start, end);
    }
    /// A reversed range is the whole text, and so is one that starts at 0.
    virtual HRESULT SetStringAt(const KOVUnicodeString& text, int start, int end);
    virtual HRESULT SetStringAtWithoutCheck(const KOVUnicodeString& text, int start, int end);
    virtual HRESULT InsertSymbol(const KOVUnicodeString& symbol, int start, int end, const KOVUnicodeString& font);
    virtual HRESULT SetSymbol(const KOVUnicodeString& symbol, int start, int end);

    virtual HRESULT SetParameterOnSubString(KOVDrwTextProperty property, int start, int end,
                                            const KOVUnicodeString& value);
    virtual HRESULT SetParameterOnSubString(KOVDrwTextProperty property, int start, int end, double value);
    virtual HRESULT SetParameterOnSubString(KOVDrwTextProperty property, int start, int end, int value);
    virtual HRESULT GetParameterOnSubString(KOVDrwTextProperty property, int start, int end, KOVUnicodeString& value,
                                            int& uniform);
    virtual HRESULT GetParameterOnSubString(KOVDrwTextProperty property, int start, int end, double& value,
                                            int& uniform);
    virtual HRESULT GetParameterOnSubString(KOVDrwTextProperty property, int start, int end, int& value, int& uniform);
    virtual HRESULT ApplyScale(KOVDrwTextProperty property, double factor);

    // --- settings of the whole text
    virtual HRESULT GetGlobalParameter(KOVDrwTextSetting setting, int& value);
    virtual HRESULT SetGlobalParameter(KOVDrwTextSetting setting, int value);
    virtual HRESULT GetGlobalParameter(KOVDrwTextSetting setting, double& value);
    virtual HRESULT SetGlobalParameter(KOVDrwTextSetting setting, double value);
    virtual HRESULT GetVersion(int& version) { return GetGlobalParameter(SettingAnnotationVersion, version); }
    virtual HRESULT SetVersion(int version) { return SetGlobalParameter(SettingAnnotationVersion, version); }
    virtual HRESULT IsWrapped(KOVDrwWrappingMode& mode);
    virtual HRESULT GetWrappingWidth(double& width);
    virtual HRESULT SetWrappingWidth(KOVDrwWrappingMode mode, double width);
    virtual HRESULT GetAnchorPosition(KOVDrwAnchorPoint& anchor);
    virtual HRESULT SetAnchorPosition(KOVDrwAnchorPoint anchor);
    HRESULT GetTextBoxDisplay(KOVDftTextBoxDisplay& mode) override;
    HRESULT SetTextBoxDisplay(KOVDftTextBoxDisplay mode) override;

    // --- values from elsewhere; the kinds that take links override the first four
    virtual HRESULT InsertParameterLink(int, KOVBaseUnknown*, const KOVUnicodeString&) { return E_NOTIMPL; }
    virtual HRESULT GetLinkedObjects(KOVListValKOVBaseUnknown_var&) { return E_NOTIMPL; }
    virtual HRESULT GetLinkedObjectPositions(KOVBaseUnknown*, KOVRawCollint&) { return E_NOTIMPL; }
    virtual HRESULT Isolate(int) { return E_NOTIMPL; }
    virtual HRESULT UpdateValuesAppKey(const KOVBaseUnknown_var& excluded);
    /// Only an applicative text can do this.
    virtual HRESULT CleanAppText();
    virtual void ForceShowEAValues(bool show) { showsEAValues_ = show; }
    virtual bool IsShowEAValues() { return showsEAValues_; }

    // --- place
    void Move(double dx, double dy) override;
    virtual void GetTextBox(KOVMathPoint2D& p1, KOVMathPoint2D& p2, KOVMathPoint2D& p3, KOVMathPoint2D& p4);
    HRESULT GetFrameBox(KOVMathPoint2D& p1, KOVMathPoint2D& p2, KOVMathPoint2D& p3, KOVMathPoint2D& p4) override;
    HRESULT GetLeaderAnchorPoints(KOVListValKOVMathPoint2D& points, KOVRawCollint& kinds) override;
    HRESULT GetAnchorDeltasAndVectors(KOVRawColldouble& deltas, KOVListValKOVMathDirection2D& vectors) override;

    // --- what the text belongs to, and what it publishes
    virtual HRESULT GetOwnerType(int& type, KOVISpecObject_var* owner = nullptr);
    virtual bool IsOkForUDL();
    virtual HRESULT GetPLMAttNameForUDL(KOVUnicodeString& attributeName, KOVUnicodeString& plmId,
                                        KOVUnicodeString& kind);

protected:
    // The hooks answer a failure to refuse something. Where they answer KOV_S_NOTHANDLED, what is asked for is read by
    // `DoGetValueFor...` and can't be written.

    virtual HRESULT DoPreCheckString(const KOVUnicodeString& text, int start, int end) = 0;
    /// May also change the range in which the property is written.
    virtual HRESULT DoPreCheckParam(KOVDrwTextProperty, int& /*start*/, int& /*end*/) { return S_OK; }
    virtual HRESULT DoGetValueForParam(KOVDrwTextProperty, KOVUnicodeString&) { return E_NOTIMPL; }
    virtual HRESULT DoGetValueForParam(KOVDrwTextProperty, double&) { return E_NOTIMPL; }
    virtual HRESULT DoGetValueForParam(KOVDrwTextProperty, int&) { return E_NOTIMPL; }
    virtual HRESULT DoPreCheckGlobalParam(KOVDrwTextSetting) { return S_OK; }
    virtual HRESULT DoGetValueForGlobalParam(KOVDrwTextSetting, double&) { return E_NOTIMPL; }
    virtual HRESULT DoGetValueForGlobalParam(KOVDrwTextSetting, int&) { return E_NOTIMPL; }
    /// Any answer but S_OK keeps the wrapping as it is.
    virtual HRESULT DoPreCheckWrapping() = 0;
    /// Takes the anchor points of the three anchor types.
    virtual HRESULT DoPreCheckAnchorPosition(KOVDrwAnchorPoint anchor);
    /// The same for a stored one; the text has the first anchor point where that is refused.
    virtual HRESULT DoPostCheckAnchorPosition(KOVDrwAnchorPoint anchor) { return DoPreCheckAnchorPosition(anchor); }
    /// The text was moved, wrapped or changed by an undo.
    virtual HRESULT DoRefreshGunRep() { return S_OK; }

    enum RangeUse : int { WritesString = 0, ReadsString = 1, WritesProperty = 2, InsertsLink = 3, ReadsProperty = 4 };
    /// E_FAIL when a range would cut a value that is shown from elsewhere.
    virtual HRESULT DoPreCheckGrpInsecable(int start, int end, RangeUse use);

    /// Parses the text, and makes its fonts and colours those of the shared header group.
    void InitListOfGroup();
    const KOVListPtrKOVDrwTextGroup& GetGroups() const { return groups_; }
    HRESULT DoUpdateValuesAppKey(const KOVBaseUnknown_var& excluded);
    /// Drops the links that the text shows no more, and brings all values that it shows up to date.
    void RefreshValues();

private:
    void RefreshListOfGroup();
    HRESULT ValuateEncodedString(const KOVUnicodeString& richText);
    HRESULT StoreGroups();
    void KeepOffHidden(int& start, int& end);
    HRESULT CheckInsertion(const KOVUnicodeString& characters, int& start, int& end);
    bool HasField(KOVDrwTextProperty kind, int number);
    HRESULT GetStandardData(KOVIDftAnnDataFromStd_var& data);
    template <class Value>
    HRESULT ReadParameter(KOVDrwTextProperty property, int start, int end, Value& value, int& uniform);
    template <class Value> HRESULT WriteParameter(KOVDrwTextProperty property, int start, int end, const Value& value);

    KOVDrwTextGroups groups_;
    KOVUnicodeString parsed_; ///< the rich text that the groups were made from or stored as
    bool showsEAValues_ = true;
};
