/*
 * Makes the record of a drawing text in one of two forms, a plain annotation or a text with a
 * link, and works out where the text stands. The text itself decides the form through IsOkForUDL,
 * and that choice is remembered for the type name, so CreateUDLObject has to run before
 * GetUDLTypeName. Link details come from the text first, and from its information access only when
 * the text gives neither an id nor a kind.
 */
#include "KOVAnnUDLObjectProviderAdapter.h"
#include "KOVBinding.h"
#include "KOVCheck.h"
#include "KOVDibUDLObjectsFactoryServices.h"
#include "KOVDrwCpxText2DBagRep.h"
#include "KOVIAnnPrivateText.h"
#include "KOVIDifPLMInformationAccess.h"
#include "KOVIDrwPrivateText.h"
#include "KOVIDrwText.h"

namespace {

/// A text that shows one linked value is recorded with its link.
class KOVEDrwTextUDLObjectProvider : public KOVAnnUDLObjectProviderAdapter {
public:
    using KOVAnnUDLObjectProviderAdapter::KOVAnnUDLObjectProviderAdapter;

    HRESULT CreateUDLObject(KOVIDibUDLObject_var& object) override
    {
        // Cleared first and set last, so a caller sees either null or an object whose filling has
        // been carried out.
        object = nullptr;
        const KOVIAnnPrivateText_var text(this);
        if (!KOVCheckHandle(text)) return E_UNEXPECTED;
        // Kept in a member because GetUDLTypeName has no other way to know the form. Until this
        // has run, the type name is "AnnText".
        withLink_ = text->IsOkForUDL();
        const KOVIDibUDLObject_var made = withLink_ ? KOVDibUDLObjectsFactoryServices::CreateDibUDLTextWithLink()
                                                    : KOVDibUDLObjectsFactoryServices::CreateDibUDLAnnotation();
        if (!KOVCheckHandle(made)) return E_UNEXPECTED;
        // The common annotation data goes in for both forms, before the link details are added.
        FillUDLObject(made);
        if (withLink_) FillLink(text, made);
        object = made;
        return S_OK;
    }
    KOVUnicodeString GetUDLTypeName() override { return withLink_ ? "AnnWithLink" : "AnnText"; }
    /// The table places the texts of its cells.
    HRESULT GetTransformationFromRep(KOVBaseUnknown* rep, KOVMathTransformation2D& transformation) override
    {
        const KOVIDrwPrivateText_var text(this);
        int owner = KOVTextOwnerNone;
        // An unreadable owner is treated like a table: no transformation is given, and the caller
        // gets E_FAIL.
        if (!text || Failed(text->GetOwnerType(owner)) || owner == KOVTextOwnerTable) return E_FAIL;
        const auto* textRep = KOVSysDynamicCast<KOVDrwCpxText2DBagRep>(rep);
        return textRep ? textRep->ComputeTransfo(transformation) : E_FAIL;
    }

private:
    void FillLink(const KOVIAnnPrivateText_var& text, const KOVIDibUDLObject_var& object)
    {
        // Both handles are views of the same new object. If either is missing the link details are
        // left out, yet the object is still returned to the caller.
        const KOVIDibUDLAnnWithLink_var link = object;
        const KOVIDibUDLSymbolComponent_var component = object;
        if (!KOVCheckHandle(link) || !KOVCheckHandle(component)) return;
        KOVUnicodeString attribute, plmId, kind, characters;
        text->GetPLMAttNameForUDL(attribute, plmId, kind);
        // Empty strings are not written, so whatever the object holds for that name stays in
        // place.
        if (!attribute.IsEmpty()) link->SetLinkName(attribute);
        if (!plmId.IsEmpty()) component->SetFirstName(plmId);
        if (!kind.IsEmpty()) component->SetSecondName(kind);
        // The range 0, 0 asks for the whole string. The text is set only if it could be read.
        if (const KOVIDrwText_var whole = text; whole && Succeeded(whole->GetStringAt(characters, 0, 0)))
            link->SetText(characters);
        // One of the two is enough to keep the names given by the text. FillSource writes the same
        // two names and would otherwise replace them.
        if (plmId.IsEmpty() && kind.IsEmpty()) FillSource(component);
    }
    /// Says where the value comes from when the text doesn't.
    void FillSource(const KOVIDibUDLSymbolComponent_var& component)
    {
        // The chain stops at the first step that fails, and what was set before it remains. If the
        // id can't be read, for example, the relation is recorded but both names are left alone.
        // The order therefore decides how much a partial source provides.
        const KOVIDifPLMInformationAccess_var source(this);
        KOVUnicodeString relation, id, type;
        (void)(KOVCheckHandle(source) && KOVCheckSuccess(source->GetLinkRelationId(relation)) &&
               KOVCheckSuccess(component->SetIdentifier(relation)) &&
               KOVCheckSuccess(source->GetLinkedComponentPhysicalId(id)) &&
               KOVCheckSuccess(component->SetFirstName(id)) &&
               KOVCheckSuccess(source->GetLinkedComponentTypeName(type)) &&
               KOVCheckSuccess(component->SetSecondName(type)));
    }

    bool withLink_ = false;
};

} // namespace

KOV_BOA(KOVIDibUDLObjectProvider, KOVEDrwTextUDLObjectProvider, "DrwText")
