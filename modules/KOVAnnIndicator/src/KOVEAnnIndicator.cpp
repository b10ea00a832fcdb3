// Indicators as features of a document.
#include "KOVAnnAttributes.h"
#include "KOVBinding.h"
#include "KOVDftTextRange.h"
#include "KOVIAnnAdjacentIndicator.h"
#include "KOVIAnnIndicatorModel.h"
#include "KOVIAnnInlineIndication.h"
#include "KOVIDftTextRangeEditor.h"
#include "KOVKeysAnnAdjacentIndicator.h"
#include "KOVKeysAnnIndicatorWithCaption.h"
#include "KOVSpecObjectExt.h"
#include "TIEKOVISpecObject.h"

namespace {

namespace Keys = KOVKeySetAnnCatalog;

// --- what they keep

template <class I> class CaptionModel : public I {
public:
    using I::I;
    KOVUnicodeString GetCaption() override
    {
        return KOVGetAttribute<KOVUnicodeString>(this, Keys::AnnIndicatorWithCaptionCaption);
    }
    HRESULT SetCaption(const KOVUnicodeString& richText) override
    {
        // The text is checked before anything is written, so a refused one leaves the stored
        // caption as it was.
        const bool isWhole = KOVParsedText::IsWhole(richText);
        return isWhole ? KOVWriteAttribute(this, Keys::AnnIndicatorWithCaptionCaption, richText) : E_INVALIDARG;
    }
    KOVBaseUnknown_var GetCaptionTextRange() override
    {
        // Gives out a new range at each call, tied to the attribute rather than to a copy of the
        // text. Null means that the feature gives no access to its attributes.
        const KOVISpecAttrAccess_var attributes(this);
        if (!KOVCheckHandle(attributes)) return nullptr;
        return new KOVDftTextRange(attributes, Keys::AnnIndicatorWithCaptionCaption);
    }
};
using KOVEAnnInlineIndicationModel = CaptionModel<KOVIAnnInlineIndicationModel>;

// The caption's text and the flag that says whether there is a caption are two separate
// attributes. Writing one leaves the other alone; the indicator classes further down keep them in
// step.
class KOVEAnnAdjacentIndicatorModel : public CaptionModel<KOVIAnnAdjacentIndicatorModel> {
public:
    using CaptionModel::CaptionModel;
    int GetSymbol() override
    {
        const KOVISpecAttrAccess_var attributes(this);
        return KOVCheckHandle(attributes) ? attributes->GetInteger(Keys::AnnAdjacentIndicatorSymbol) : -1;
    }
    HRESULT SetSymbol(int symbol) override { return KOVWriteAttribute(this, Keys::AnnAdjacentIndicatorSymbol, symbol); }
    bool HasCaption() override { return KOVGetAttribute<bool>(this, Keys::AnnAdjacentIndicatorHasCaption); }
    HRESULT SetHasCaption(bool hasCaption) override
    {
        return KOVWriteAttribute(this, Keys::AnnAdjacentIndicatorHasCaption, hasCaption);
    }
};

// --- as applications see them

/// An indicator of interface I over its model. An extension asks for the model at each call: kept, it would keep the
/// feature alive.
template <class I, class Model> class CaptionedIndicator : public I {
public:
    using I::I;
    // Works on the text range that the model gives out, not on the model's own GetCaption, so text
    // comes and goes through the range's editor.
    HRESULT GetCaption(KOVUnicodeString& caption) override
    {
        const KOVIDftTextRangeEditor_var editor = FindCaption();
        return KOVCheckHandle(editor) ? editor->GetString(caption) : E_UNEXPECTED;
    }
    HRESULT SetCaption(const KOVUnicodeString& caption) override
    {
        const KOVIDftTextRangeEditor_var editor = FindCaption();
        if (!KOVCheckHandle(editor)) return E_UNEXPECTED;
        const HRESULT result = editor->SetString(caption);
        // Both results are merged bit by bit. S_OK adds nothing, S_FALSE survives beside S_OK, and
        // a failure keeps its sign bit, so S_FALSE with E_UNEXPECTED still counts as failed.
        return Failed(result) ? result : result | OnCaptionEdited();
    }
    HRESULT GetCaptionTextRange(KOVBaseUnknown_var& range) override
    {
        // The handle has to come in empty; one that already holds something is refused and stays
        // unchanged.
        if (range) return E_INVALIDARG;
        range = FindCaption();
        // Handing out the range counts as an edit, because a caller can write through it without
        // coming back here. For an adjacent indicator this means that it has a caption from now
        // on, even if nothing gets written.
        return range ? OnCaptionEdited() : E_UNEXPECTED;
    }

protected:
    // Called after the text was written or its range was given out. Inline indications need
    // nothing more; adjacent ones override it to set their caption flag.
    virtual HRESULT OnCaptionEdited() { return S_OK; }

private:
    KOVBaseUnknown_var FindCaption()
    {
        const KOVHandle<Model> model(this);
        return KOVCheckHandle(model) ? model->GetCaptionTextRange() : nullptr;
    }
};
using KOVEAnnInlineIndication = CaptionedIndicator<KOVIAnnInlineIndication, KOVIAnnInlineIndicationModel>;

/// In the order of their numbers in stored documents.
const KOVListValKOVUnicodeString& GetAllowedSymbols()
{
    // Places count from 1, so "<PARALLEL>" is 3, and that number is what a feature stores. Add a
    // new keyword at the end: putting one in between would change the meaning of the numbers after
    // it.
    static const KOVListValKOVUnicodeString symbols{"<ANGULAR>", "<CIRCULARRUNOUT>", "<PARALLEL>", "<PERPENDICULAR>",
                                                    "<SYMMETRY>"};
    return symbols;
}

// The kind is fixed by the template argument and is not read from an attribute. The four kinds
// share all the code below and differ in what GetType answers.
template <KOVAnnIndicatorType Type>
class AdjacentIndicator : public CaptionedIndicator<KOVIAnnAdjacentIndicator, KOVIAnnAdjacentIndicatorModel> {
public:
    using CaptionedIndicator::CaptionedIndicator;
    HRESULT GetType(KOVAnnIndicatorType& type) override
    {
        type = Type;
        return S_OK;
    }
    HRESULT GetSymbol(KOVUnicodeString& keyword) override
    {
        const KOVIAnnAdjacentIndicatorModel_var model(this);
        if (!KOVCheckHandle(model)) return E_UNEXPECTED;
        // The stored number is used directly as the place in the list; 5 gives "<SYMMETRY>".
        keyword = GetAllowedSymbols().GetAt(model->GetSymbol());
        return S_OK;
    }
    HRESULT SetSymbol(const KOVUnicodeString& keyword) override
    {
        const KOVIAnnAdjacentIndicatorModel_var model(this);
        const int number = GetAllowedSymbols().Locate(keyword);
        // A keyword that is not in the list has no place above 0, so it is reported and the stored
        // symbol stays.
        return KOVCheckHandle(model) && KOVCheckTrue(number > 0) ? model->SetSymbol(number) : E_UNEXPECTED;
    }
    HRESULT HasCaption(bool& hasCaption) override
    {
        const KOVIAnnAdjacentIndicatorModel_var model(this);
        if (!KOVCheckHandle(model)) return E_UNEXPECTED;
        hasCaption = model->HasCaption();
        return S_OK;
    }
    // Clears the flag only. The text stays in its attribute, and GetCaption still returns it;
    // SetCaption or GetCaptionTextRange turns the flag on again.
    HRESULT RemoveCaption() override { return ShowCaption(false); }

protected:
    HRESULT OnCaptionEdited() override { return ShowCaption(true); }

private:
    HRESULT ShowCaption(bool isShown)
    {
        const KOVIAnnAdjacentIndicatorModel_var model(this);
        return KOVCheckHandle(model) ? model->SetHasCaption(isShown) : E_UNEXPECTED;
    }
};
using KOVEAnnIntersectionPlaneIndicator = AdjacentIndicator<KOVIntersectionPlane>;
using KOVEAnnOrientationPlaneIndicator = AdjacentIndicator<KOVOrientationPlane>;
using KOVEAnnCollectionPlaneIndicator = AdjacentIndicator<KOVCollectionPlane>;
using KOVEAnnDirectionFeatureIndicator = AdjacentIndicator<KOVDirectionFeature>;

using KOVEAnnIndicatorSpecObject = KOVSpecObjectExt;

} // namespace

// The model of adjacent indicators is bound once, as their attributes are the same, while the
// interface is bound once for each kind, since the bound class decides the type.
KOV_DEFINE_INTERFACE(KOVIAnnInlineIndicationModel)
KOV_DEFINE_INTERFACE(KOVIAnnAdjacentIndicatorModel)
KOV_BOA(KOVIAnnInlineIndicationModel, KOVEAnnInlineIndicationModel, "AnnInlineIndication")
KOV_BOA(KOVIAnnAdjacentIndicatorModel, KOVEAnnAdjacentIndicatorModel, "AnnAdjacentIndicator")
KOV_BOA(KOVIAnnInlineIndication, KOVEAnnInlineIndication, "AnnInlineIndication")
KOV_BOA(KOVIAnnAdjacentIndicator, KOVEAnnIntersectionPlaneIndicator, "AnnIntersectionPlaneIndicator")
KOV_BOA(KOVIAnnAdjacentIndicator, KOVEAnnOrientationPlaneIndicator, "AnnOrientationPlaneIndicator")
KOV_BOA(KOVIAnnAdjacentIndicator, KOVEAnnCollectionPlaneIndicator, "AnnCollectionPlaneIndicator")
KOV_BOA(KOVIAnnAdjacentIndicator, KOVEAnnDirectionFeatureIndicator, "AnnDirectionFeatureIndicator")
KOV_TIE(KOVISpecObject, KOVEAnnIndicatorSpecObject, "AnnIndicator")
