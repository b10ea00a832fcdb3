#include "KOVAnnLabelMembers.h"
#include "KOVAnnAttributes.h"
#include "KOVAnnLabelElements.h"
#include "KOVAnnLabelLook.h"
#include "KOVAnnLabelNotes.h"
#include "KOVAnnModelToolbox.h"
#include "KOVAnnStoredValues.h"
#include "KOVCheck.h"
#include "KOVIAnn2DSymbol.h"
#include "KOVIAnnPickableInSymbol.h"
#include "KOVIAnnSet.h"
#include "KOVIAnnSymbolModel.h"
#include "KOVIDrwAnnotation.h"
#include "KOVIPLMComponent.h"
#include "KOVISpecAttrAccess.h"
#include "KOVISpecObject.h"
#include "KOVKeysDrwAnnSymbol.h"
#include "KOVKeysView.h"
#include <algorithm>
#include <vector>

namespace Keys = KOVKeySetDraftCatalog;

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

KOVISpecObject_var GetMaster(const KOVBaseUnknown_var& symbol)
{
    return KOVGetAttribute<KOVISpecObject_var>(symbol, Keys::DrwAnnSymbolMaster);
}

/// The same for all copies of an element, and empty for no master.
KOVUnicodeString DescribeMaster(const KOVBaseUnknown_var& master)
{
    const KOVIAnnPickableInSymbol_var inSymbol = master;
    return inSymbol ? u"of " + inSymbol->GetAnnReference() : KOVUnicodeString();
}

/// A master that the import leaves to its labels is the copy in each; any other is found through the import.
KOVBaseUnknown_var FindMaster(const KOVBaseUnknown_var& import, const std::vector<Source>& sources)
{
    if (const KOVISpecObject_var master = GetMaster(import))
        for (const Source& source : sources)
            if (source.element == master) return source.copy;
    return nullptr;
}

void GiveMaster(const KOVIAnn2DSymbol_var& label, const KOVBaseUnknown_var& master)
{
    if (master == GetMaster(label) || !KOVCheckHandle(label)) return;
    if (master)
        label->SetMaster(master.GetObject());
    else
        label->ResetMaster();
}

int CountSources(const std::vector<Source>& sources, const KOVUnicodeString& reference)
{
    return int(std::count_if(sources.begin(), sources.end(),
                             [&](const Source& source) { return source.reference == reference; }));
}

/// Elements that were copied within the definition have the same reference: each has one copy, first the one that was
/// given what the element shows.
Source* FindSource(std::vector<Source>& sources, const KOVUnicodeString& reference, const KOVBaseUnknown_var& copy,
                   bool showsTheSame)
{
    const bool isClear = !showsTheSame || CountSources(sources, reference) == 1;
    for (Source& source : sources)
        if (source.reference == reference && !source.copy && (isClear || KOVWasGivenStringsOf(source.element, copy)))
            return &source;
    return nullptr;
}

/// A label that kept two different scales from before takes no texts.
void TakeEqualScales(const KOVIAnnSymbolModel_var& import, const KOVIAnnSymbolModel_var& label)
{
    if (!KOVCheckHandle(import) || !KOVCheckHandle(label)) return;
    const auto present = KOVAnnLabelScales::Read(*label);
    if (present.horizontal != present.vertical) KOVAnnLabelScales::Read(*import).Write(label);
}

/// How many elements of the definition have a reference.
std::string GetNoteOfCount(const KOVUnicodeString& reference) { return "Count" + reference.ConvertToUTF8(); }

constexpr const char *OwnElements = "OwnElements", ///< those from a definition are marked, by their notes
    *Reference = "Reference", *Master = "Master";

/// Who says anew whether an element can be picked makes it refer to itself.
void RestoreReference(const KOVIAnnPickableInSymbol_var& copy, const std::vector<Source>& sources)
{
    const KOVAnnLabelNotes notes(copy);
    if (!notes.Has(Reference) || notes.IsAsNoted(Reference, copy->GetAnnReference())) return;
    for (const Source& source : sources)
        if (notes.IsAsNoted(Reference, source.reference)) KOVWriteAttribute(copy, "AnnReference", source.reference);
}

KOVListValKOVBaseUnknown_var ListCopies(const KOVBaseUnknown_var& label, const std::vector<Source>& sources,
                                        const KOVAnnLabelNotes& notes)
{
    KOVListValKOVBaseUnknown_var copies;
    for (const KOVBaseUnknown_var& member : ListMembers(label)) {
        const KOVIAnnPickableInSymbol_var inSymbol = member;
        if (inSymbol) RestoreReference(inSymbol, sources);
        const KOVUnicodeString reference = inSymbol ? inSymbol->GetAnnReference() : KOVUnicodeString();
        if (reference.IsEmpty()) continue;
        const bool isCopy = notes.Has(OwnElements) ? KOVAnnLabelNotes::AreOn(member)
                                                   : !(reference == GetIdentifier(member)); // of older documents
        if (isCopy) copies.Append(member);
    }
    return copies;
}

/// Gives the elements their copies. Others go, unless the label's user made them there.
void Assign(KOVListValKOVBaseUnknown_var copies, std::vector<Source>& sources, const KOVAnnLabelNotes& notes)
{
    for (const bool showsTheSame : {true, false})
        for (int i = 1; i <= copies.Size(); ++i) {
            const KOVUnicodeString reference = KOVIAnnPickableInSymbol_var(copies[i])->GetAnnReference();
            Source* const source = FindSource(sources, reference, copies[i], showsTheSame);
            if (!source) continue;
            source->copy = copies[i];
            copies.RemovePosition(i--);
        }
    for (const KOVBaseUnknown_var& copy : copies) {
        const KOVUnicodeString reference = KOVIAnnPickableInSymbol_var(copy)->GetAnnReference();
        const std::string count = GetNoteOfCount(reference);
        const bool isCopiedInLabel =
                       CountSources(sources, reference) && (!notes.Has(count) || notes.IsAsNoted(count, "1")),
                   isFromElsewhere = notes.Has(OwnElements) && !notes.Has(count);
        if (isCopiedInLabel || isFromElsewhere)
            KOVAnnLabelNotes(copy).Forget(); // and so the mark
        else
            KOVAnnModelToolbox::DeleteSpec(copy.GetObject());
    }
}

} // namespace

void KOVMatchLabelMembers(const KOVBaseUnknown_var& import, const KOVBaseUnknown_var& label)
{
    KOVAnnLabelNotes notes(label);
    std::vector<Source> sources = ListSources(import);
    const KOVListValKOVBaseUnknown_var present = ListCopies(label, sources, notes);
    const KOVBaseUnknown_var master = GetMaster(label);
    const bool hasMaster = bool(master), isMasterLeft = notes.IsAsNoted(Master, DescribeMaster(master)) &&
                                                        (!hasMaster || KOVAnnLabelNotes::AreOn(master));
    Assign(present, sources, notes);
    notes.Forget();
    notes.Note(OwnElements, "");
    for (const Source& source : sources)
        notes.Note(GetNoteOfCount(source.reference), std::to_string(CountSources(sources, source.reference)));

    if (!sources.empty()) TakeEqualScales(import, label);
    KOVListValKOVISpecObject_var copies;
    for (Source& source : sources) {
        if (!source.copy || !KOVRefreshLabelElement(source.element, source.copy)) {
            const KOVBaseUnknown_var made = KOVMakeLabelElement(source.element, label);
            if (source.copy && made) KOVReplaceLabelElement(source.copy, made);
            if (made) source.copy = made;
        }
        if (source.copy) KOVAnnLabelNotes(source.copy).Note(Reference, source.reference);
        copies.Append(source.copy);
    }
    // What comes later is drawn over what was there before, as in the definition.
    if (const KOVIAnnSymbolModel_var symbol = label)
        KOVArrangeEntries(symbol->GetContent().GetObject(), Keys::ViewElements, copies);
    const KOVBaseUnknown_var given = FindMaster(import, sources);
    const bool isMasterGone = hasMaster && !GetMaster(label); // which its user chose
    if (isMasterLeft || isMasterGone) GiveMaster(label, given);
    notes.Note(Master, DescribeMaster(given));
}
