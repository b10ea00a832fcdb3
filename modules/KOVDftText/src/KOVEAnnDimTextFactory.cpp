/*
 * Makes the text for one named place in a dimension's value block and puts it where an earlier
 * text may already stand. The factory of the block hands the role to a short-lived implementation
 * object, which sets the old text aside, makes the new one and stores it under the role's
 * attribute. Until the new text is complete, an early return removes it and restores the old one;
 * after that the old one is deleted.
 */
#include "KOVBinding.h"
#include "KOVCheck.h"
#include "KOVDftTextGenericFactory.h"
#include "KOVIAnnDimText.h"
#include "KOVIAnnDimTextFactory.h"
#include "KOVISpecAttrAccess.h"
#include "KOVNewFeature.h"
#include "KOVSteps.h"
#include <algorithm>
#include <iterator>
#include <utility>

namespace {

/// By number, from 1 on; also the attributes of a value block in which its texts stand.
constexpr const char* Roles[] = {"beforeElt",   "afterElt",  "upperElt", "lowerElt",     "beforeSymbol",
                                 "afterSymbol", "valuePres", "fakeElem", "componentList"};

/// The text that had a place before: it gets that back unless another text takes it for good.
class Predecessor {
public:
    Predecessor(const KOVISpecAttrAccess_var& valueBlock, const char* role) : valueBlock_(valueBlock)
    {
        if (valueBlock) place_ = valueBlock->GetAttrKey(role);
        // A place of the list kind has no single text to set aside, so nothing is restored or
        // deleted for it.
        if (place_ && place_->GetKind() != KOVAttributeKind::List) text_ = valueBlock->GetSpecObject(place_);
    }
    ~Predecessor()
    {
        if (text_) KOVStopErrors([this] { valueBlock_->SetSpecObject(place_, text_); });
    }
    // Emptying text_ first keeps the destructor from putting the text back. The feature goes
    // because the local guard ends without Keep().
    void Delete() { const KOVNewFeature deleted(std::exchange(text_, nullptr)); }

private:
    const KOVISpecAttrAccess_var valueBlock_;
    const KOVISpecAttrKey* place_ = nullptr;
    KOVISpecObject_var text_;
};

class KOVAnnDimTextFactoryImpl : public KOVDftTextGenericFactory {
public:
    explicit KOVAnnDimTextFactoryImpl(KOVBaseUnknown* valueBlock)
        : KOVDftTextGenericFactory(valueBlock, "AnnDimText", "DimensionCatalog.feat")
    {
    }
    KOVIDrwText_var CreateDimText(const KOVUnicodeString& role);

protected:
    HRESULT DoGetStyleType(KOVUnicodeString& type) override { return type = "Text", S_OK; }
    HRESULT Aggregate(const KOVISpecObject_var& text) override;

private:
    // Set by CreateDimText before the text is made, because Aggregate reads it to find the place.
    const char* role_ = nullptr;
};

KOVIDrwText_var KOVAnnDimTextFactoryImpl::CreateDimText(const KOVUnicodeString& role)
{
    const auto* const found = std::find(std::begin(Roles), std::end(Roles), role);
    if (found == std::end(Roles)) return nullptr;
    role_ = *found;
    // Declared before the guard of the new feature and so destroyed after it: on failure the new
    // text is gone before the old one returns to its place.
    Predecessor predecessor(GetFactoryTargetView(), role_);
    KOVISpecObject_var feature;
    if (!KOVCheckTrue(CreateTextInstance(false, feature) == S_OK) || !KOVCheckHandle(feature)) return nullptr;
    KOVNewFeature made(feature);
    const KOVIAnnDimText_var text = feature;
    // The array counts from 0 and the roles from 1: "upperElt" is at index 2 and gets number 3.
    // Reordering Roles would change the numbers given to texts.
    const auto number = KOVDimTextRole(found - Roles + 1);
    if (!KOVCheckHandle(text) || Failed(text->SetTextPosition(number)) ||
        !KOVCheckTrue(text->SetStringAt("", 0, 0) == S_OK))
        return nullptr;
    KOVGoesWell([&] { feature->Update(); });
    made.Keep();
    predecessor.Delete();
    return text;
}

/// A text belongs to its value block, not to the view.
HRESULT KOVAnnDimTextFactoryImpl::Aggregate(const KOVISpecObject_var& text)
{
    const KOVISpecAttrAccess_var valueBlock = GetFactoryTargetView();
    if (!KOVCheckPointer(valueBlock.Get())) return E_UNEXPECTED;
    const KOVISpecAttrKey* place = valueBlock->GetAttrKey(role_);
    if (!KOVCheckPointer(place)) return E_UNEXPECTED;
    valueBlock->SetSpecObject(place, text);
    return S_OK;
}

class KOVEAnnDimTextFactory : public KOVIAnnDimTextFactory {
public:
    using KOVIAnnDimTextFactory::KOVIAnnDimTextFactory;
    KOVIDrwText_var CreateDimText(const KOVUnicodeString& role) override
    {
        // A new object for each call, so the role of one text can't reach the next.
        return KOVAnnDimTextFactoryImpl(this).CreateDimText(role);
    }
};

} // namespace

KOV_BOA(KOVIAnnDimTextFactory, KOVEAnnDimTextFactory, "AnnClassicValueBlockElement", "AnnComposedValueBlockElement")
