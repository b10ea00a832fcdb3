#include "KOVAnnLabelMembers.h"
#include "KOVAnnAttributes.h"
#include "KOVAnnModelToolbox.h"
#include "KOVAnnStoredValues.h"
#include "KOVAnnTemplateServices.h"
#include "KOVCheck.h"
#include "KOVIAnn2DSymbol.h"
#include "KOVIAnnPickableInSymbol.h"
#include "KOVIAnnSet.h"
#include "KOVIDrwTable.h"
#include "KOVIDrwText.h"
#include "KOVIDrwTextProperties.h"
#include "KOVIPLMComponent.h"
#include "KOVISpecAttrAccess.h"
#include "KOVISpecObject.h"
#include "KOVKeysDrwAnnSymbol.h"
#include <vector>

namespace {

KOVListValKOVBaseUnknown_var ListMembers(const KOVIAnnSet_var& symbol)
{
    KOVListValKOVBaseUnknown_var members;
    if (KOVCheckHandle(symbol)) (void)KOVCheckSuccess(symbol->ListAnnotations(members));
    return members;
}

/// An element of an import that labels have copies of.
struct Source {
    KOVBaseUnknown_var element;
    KOVUnicodeString reference; ///< by which the copies know it
    KOVBaseUnknown_var copy;    ///< in the label
};

KOVUnicodeString GetIdentifier(const KOVBaseUnknown_var& element)
{
    KOVUnicodeString uuid;
    KOVDibFeatPropertiesServices::GetFeatureUUID(element.GetObject(), uuid);
    return uuid;
}

/// Arrows can't be placed like a template: the import draws them.
std::vector<Source> ListSources(const KOVBaseUnknown_var& import)
{
    std::vector<Source> sources;
    for (const KOVBaseUnknown_var& element : ListMembers(import)) {
        const KOVIAnnPickableInSymbol_var inSymbol = element;
        bool isPickable = false;
        if (!inSymbol || Failed(inSymbol->GetPickableInSymbol(isPickable)) || !isPickable) continue;
        if (!KOVIDrwAnnotation_var(element)) continue;
        const KOVUnicodeString reference = inSymbol->GetAnnReference();
        sources.push_back({element, reference.IsEmpty() ? GetIdentifier(element) : reference, nullptr});
    }
    return sources;
}

/// Elements that were copied within the definition have the same reference: each gets a copy of its own.
Source* FindSource(std::vector<Source>& sources, const KOVUnicodeString& reference)
{
    Source* found = nullptr;
    for (Source& source : sources) {
        if (!(source.reference == reference)) continue;
        if (!source.copy) return &source;
        if (!found) found = &source;
    }
    return found;
}

/// The text itself, or those in the cells of a table.
KOVListValKOVBaseUnknown_var ListTexts(const KOVBaseUnknown_var& element)
{
    KOVListValKOVBaseUnknown_var texts;
    if (KOVIDrwText_var(element))
        texts.Append(element);
    else if (const KOVIDrwTable_var table = element)
        table->GetCells(texts);
    return texts;
}

KOVUnicodeString GetString(const KOVIDrwText_var& text)
{
    KOVUnicodeString string;
    text->GetStringAt(string, 0, 0);
    return string;
}

/// What a copy was given to show, kept with it: not every way to change a text marks it as modified.
constexpr const char* GivenString = "GivenString";

void NoteGivenString(const KOVIDrwText_var& text)
{
    const KOVISpecAttrKey* const key = KOVGetOrAddKey(text.GetObject(), GivenString, KOVAttributeKind::String);
    if (key) KOVISpecAttrAccess_var(text)->SetString(key, GetString(text));
}

bool ShowsGivenString(const KOVIDrwText_var& text)
{
    const KOVISpecAttrAccess_var attributes = text;
    const KOVISpecAttrKey* const key = attributes->GetAttrKey(GivenString);
    return !key || attributes->GetString(key) == GetString(text);
}

/// Values that follow from elsewhere also change a text, but not those of a copy alone.
bool IsEdited(const KOVIDrwText_var& source, const KOVIDrwText_var& text)
{
    if (ShowsGivenString(text)) return false;
    KOVListValKOVBaseUnknown_var linked;
    source->GetLinkedObjects(linked);
    return linked.IsEmpty();
}

void RefreshText(const KOVIDrwText_var& source, const KOVIDrwText_var& text)
{
    // What a label keeps of its own: 1 the string, 2 the properties, 3 both.
    const KOVIAnnPickableInSymbol_var inSymbol = text;
    const KOVIDrwTextProperties_var properties = text, newProperties = source;
    if (!KOVCheckHandle(inSymbol) || !KOVCheckHandle(properties) || !KOVCheckHandle(newProperties)) return;
    int modified = 0;
    inSymbol->GetModifiedInInstance(modified);
    if (modified < 2) properties->SetValue(newProperties);
    if (modified != 0 && modified != 2) return;
    const KOVUnicodeString newString = GetString(source);
    if (GetString(text) == newString) return;
    if (IsEdited(source, text)) {
        inSymbol->SetModifiedInInstance(modified + 1);
        return;
    }
    text->SetStringAt(newString, 0, 0);
    inSymbol->SetModifiedInInstance(modified); // that wasn't the user
    NoteGivenString(text);
}

/// What an angle counts from.
void CopyOrientationReference(const KOVIDrwAnnotationComponent_var& source, const KOVIDrwAnnotationComponent_var& copy)
{
    int reference = 0, present = 0;
    if (!source || !copy || Failed(source->GetOrientationReference(reference))) return;
    if (Failed(copy->GetOrientationReference(present)) || present != reference)
        copy->SetOrientationReference(reference);
}

void Refresh(const KOVIDrwAnnotation_var& source, const KOVIDrwAnnotation_var& copy)
{
    const KOVListValKOVBaseUnknown_var from = ListTexts(source), to = ListTexts(copy);
    for (int i = 1; from.Size() == to.Size() && i <= to.Size(); ++i) RefreshText(from[i], to[i]);
    double x = 0, y = 0;
    if (Succeeded(source->GetPosition(x, y))) copy->SetPosition(x, y);
    CopyOrientationReference(source, copy);
    copy->SetOrientation(source->GetOrientation());
}

/// A table that has other rows or columns now. One that was changed in its label stays all the same.
bool IsOutgrown(const KOVBaseUnknown_var& source, const KOVBaseUnknown_var& copy)
{
    const KOVListValKOVBaseUnknown_var texts = ListTexts(copy);
    if (ListTexts(source).Size() == texts.Size()) return false;
    for (const KOVIDrwText_var text : texts) {
        int modified = 0;
        KOVIAnnPickableInSymbol_var(text)->GetModifiedInInstance(modified);
        if (modified || !ShowsGivenString(text)) return false;
    }
    return true;
}

void Instantiate(Source& source, const KOVBaseUnknown_var& label)
{
    KOVAnnTemplateInstantiationServices::Instantiate(label.GetObject(), nullptr, nullptr, source.element.GetObject(),
                                                     source.copy);
    const KOVIAnnPickableInSymbol_var inSymbol = source.copy;
    if (!inSymbol) return;
    // What is put into a symbol turns and grows with it, unless the definition has it otherwise.
    CopyOrientationReference(source.element, source.copy);
    KOVDrwScaleMode mode = KOVScaleApplied;
    const KOVIDrwTextProperties_var from = source.element, to = source.copy;
    if (from && to && Succeeded(from->GetScaleMode(mode))) to->SetScaleMode(mode);
    inSymbol->SetModifiedInInstance(0);
    for (const KOVIDrwText_var text : ListTexts(source.copy)) {
        KOVIAnnPickableInSymbol_var(text)->SetModifiedInInstance(0);
        NoteGivenString(text);
    }
    if (inSymbol->GetAnnReference().IsEmpty()) inSymbol->SetAnnReference(source.element);
}

/// A master that the import leaves to its labels is the copy in each; any other is found through the import.
void MatchMaster(const KOVBaseUnknown_var& import, const KOVIAnn2DSymbol_var& label, const std::vector<Source>& sources)
{
    const auto getMaster = [](const KOVBaseUnknown_var& symbol) {
        return KOVGetAttribute<KOVISpecObject_var>(symbol, KOVKeySetDraftCatalog::DrwAnnSymbolMaster);
    };
    const KOVISpecObject_var master = getMaster(import), present = getMaster(label);
    if (!master && !present) return;
    const KOVIAnnPickableInSymbol_var inSymbol = present;
    if (present && (!inSymbol || inSymbol->GetAnnReference().IsEmpty())) return; // a user's choice
    KOVBaseUnknown_var copy;
    for (const Source& source : sources)
        if (source.element == master) copy = source.copy;
    if (copy == present || !KOVCheckHandle(label)) return;
    if (copy)
        label->SetMaster(copy.GetObject());
    else
        label->ResetMaster();
}

} // namespace

void KOVMatchLabelMembers(const KOVBaseUnknown_var& import, const KOVBaseUnknown_var& label)
{
    std::vector<Source> sources = ListSources(import);
    for (const KOVBaseUnknown_var& member : ListMembers(label)) {
        const KOVIAnnPickableInSymbol_var inSymbol = member;
        const KOVUnicodeString reference = inSymbol ? inSymbol->GetAnnReference() : KOVUnicodeString();
        if (reference.IsEmpty()) continue;
        Source* const source = FindSource(sources, reference);
        if (source && !IsOutgrown(source->element, member)) {
            source->copy = member;
            Refresh(source->element, member);
        } else if (source || !(reference == GetIdentifier(member))) { // what refers to itself is the label's own
            KOVAnnModelToolbox::DeleteSpec(member.GetObject());
        }
    }
    for (Source& source : sources)
        if (!source.copy) Instantiate(source, label);
    MatchMaster(import, label, sources);
}

void KOVRemoveLabelMembers(const KOVBaseUnknown_var& label)
{
    const KOVListValKOVBaseUnknown_var members = ListMembers(label);
    for (int i = members.Size(); i >= 1; --i) {
        const KOVIAnnPickableInSymbol_var inSymbol = members[i];
        const KOVUnicodeString reference = inSymbol ? inSymbol->GetAnnReference() : KOVUnicodeString();
        if (!reference.IsEmpty() && !(reference == GetIdentifier(inSymbol)))
            KOVAnnModelToolbox::DeleteSpec(inSymbol.GetObject());
    }
}
