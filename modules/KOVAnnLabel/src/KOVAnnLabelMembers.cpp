#include "KOVAnnLabelMembers.h"
#include "KOVAnnAttributes.h"
#include "KOVAnnLabelElements.h"
#include "KOVAnnLabelLook.h"
#include "KOVAnnLabelNames.h"
#include "KOVAnnLabelNotes.h"
#include "KOVAnnModelToolbox.h"
#include "KOVAnnStoredValues.h"
#include "KOVCheck.h"
#include "KOVIAnn2DSymbol.h"
#include "KOVIAnnPickableInSymbol.h"
#include "KOVIAnnSet.h"
#include "KOVIAnnSymbolModel.h"
#include "KOVIDrwAnnotation.h"
#include "KOVISpecAttrAccess.h"
#include "KOVISpecObject.h"
#include "KOVKeysDrwAnnSymbol.h"
#include "KOVKeysView.h"
#include "KOVSteps.h"
#include <algorithm>
#include <map>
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
    KOVUnicodeString name, reference; ///< what is copied within a definition, or with all of it, has one reference
    KOVBaseUnknown_var copy;          ///< in the label
};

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
        sources.push_back({element, KOVGetNameInDefinition(element),
                           reference.IsEmpty() ? KOVGetIdentifier(element) : reference, nullptr});
    }
    return sources;
}

KOVISpecObject_var GetMaster(const KOVBaseUnknown_var& symbol)
{
    return KOVGetAttribute<KOVISpecObject_var>(symbol, Keys::DrwAnnSymbolMaster);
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

/// A label that kept two different scales from before takes no texts.
void TakeEqualScales(const KOVIAnnSymbolModel_var& import, const KOVIAnnSymbolModel_var& label)
{
    if (!KOVCheckHandle(import) || !KOVCheckHandle(label)) return;
    const auto present = KOVAnnLabelScales::Read(*label);
    if (present.horizontal != present.vertical) KOVAnnLabelScales::Read(*import).Write(label);
}

constexpr const char *OwnElements = "OwnElements", ///< those from a definition are marked, by their notes
    *Reference = "Reference", *Words = "Words", *Master = "Master", *HalfCopied = "HalfCopied";

/// What a label notes of each element that it has a copy of.
std::string GetNoteOfElement(unsigned name) { return "Has" + std::to_string(name); }

/// What a label has from its definition. It knows its element by hash keys; 0 for none.
struct Copy {
    KOVBaseUnknown_var element;
    unsigned name, reference, words;
};

/// Leaves out what was copied in the label, or comes from another one: that is its user's own from now on.
std::vector<Copy> ListCopies(const KOVBaseUnknown_var& label, const KOVAnnLabelNotes& notes)
{
    std::vector<Copy> copies;
    for (const KOVBaseUnknown_var& member : ListMembers(label)) {
        const KOVIAnnPickableInSymbol_var inSymbol = member;
        const KOVUnicodeString reference = inSymbol ? inSymbol->GetAnnReference() : KOVUnicodeString();
        if (reference.IsEmpty()) continue;
        KOVAnnLabelNotes known(member);
        const bool isCopy =
            notes.Has(OwnElements) ? known.AreThere() : !(reference == KOVGetIdentifier(member)); // of older documents
        if (!isCopy) continue;
        // Who says anew whether an element can be picked makes it refer to itself.
        const unsigned name = known.GetKey(KOVNoteOfName), noted = known.GetKey(Reference);
        const bool isFromElsewhere = notes.Has(OwnElements) && !notes.Has(GetNoteOfElement(name));
        const bool isOwn = name && (isFromElsewhere || std::any_of(copies.begin(), copies.end(), [&](const Copy& copy) {
                                        return copy.name == name;
                                    }));
        if (isOwn)
            known.Forget(); // and so the mark
        else
            copies.push_back({member, name, noted ? noted : reference.ComputeHashKey(), known.GetKey(Words)});
    }
    return copies;
}

/// Gives elements the copies that fit, and takes these off the list.
template <class Fits> void Assign(std::vector<Copy>& copies, std::vector<Source>& sources, Fits&& fits)
{
    std::erase_if(copies, [&](const Copy& copy) {
        const auto source = std::find_if(sources.begin(), sources.end(),
                                         [&](const Source& each) { return !each.copy && fits(each, copy); });
        if (source == sources.end()) return false;
        source->copy = copy.element;
        return true;
    });
}

/// A new edition of the definition has other names. There the copies are known by their references and in their order;
/// when fewer elements have a reference now, each finds first the copy whose element said the same.
void AssignByReference(std::vector<Copy>& copies, std::vector<Source>& sources)
{
    std::map<unsigned, int> surplus; // of copies, by reference
    for (const Copy& copy : copies) ++surplus[copy.reference];
    for (const Source& source : sources) --surplus[source.reference.ComputeHashKey()];
    for (const Source& source : sources)
        if (source.copy) surplus.erase(source.reference.ComputeHashKey()); // no new edition
    const auto fits = [&](const Source& source, const Copy& copy) {
        return source.reference.ComputeHashKey() == copy.reference && surplus.count(copy.reference);
    };
    Assign(copies, sources, [&](const Source& source, const Copy& copy) {
        return fits(source, copy) && surplus[copy.reference] > 0 &&
               (copy.words ? KOVGetWordsOfLabelElement(source.element).ComputeHashKey() == copy.words
                           : KOVWasGivenWordsOf(source.element, copy.element)); // in older documents
    });
    Assign(copies, sources, fits);
}

/// Whether one too many is the user's own in a label of an older document, which noted how many elements of the
/// definition had each reference.
bool IsOwnInOlderDocument(const Copy& copy, const std::vector<Source>& sources, const KOVAnnLabelNotes& notes)
{
    if (copy.name) return false;
    const std::string count = "Count" + KOVIAnnPickableInSymbol_var(copy.element)->GetAnnReference().ConvertToUTF8();
    const bool hasElement = std::any_of(sources.begin(), sources.end(), [&](const Source& source) {
        return source.reference.ComputeHashKey() == copy.reference;
    });
    if (!hasElement) return notes.Has(OwnElements) && !notes.Has(count); // it came from another label
    return notes.IsAsNoted(count, "1") || KOVIsLabelElementChanged(copy.element);
}

/// What lost its element goes, and is taken off the list. What was typed into something new waits for it where the
/// label came to an older import.
void DropRest(std::vector<Copy>& copies, const std::vector<Source>& sources, const KOVBaseUnknown_var& import,
              const KOVAnnLabelNotes& notes)
{
    std::erase_if(copies, [&](const Copy& copy) {
        if (KOVIsLabelElementChanged(copy.element) && KOVMayBeInDefinition(import, copy.name)) return false;
        if (IsOwnInOlderDocument(copy, sources, notes))
            KOVAnnLabelNotes(copy.element).Forget();
        else
            KOVAnnModelToolbox::DeleteSpec(copy.element.GetObject());
        return true;
    });
}

/// Brings the copy of an element in line, or makes one.
void Follow(Source& source, const KOVBaseUnknown_var& label)
{
    if (source.copy && KOVRefreshLabelElement(source.element, source.copy)) return;
    const KOVBaseUnknown_var made = KOVMakeLabelElement(source.element, label);
    if (!made) return;
    const KOVBaseUnknown_var old = std::exchange(source.copy, made);
    if (old) KOVReplaceLabelElement(old, made);
}

/// Lets a copy find its element again.
void KeepKnown(const Source& source)
{
    KOVAnnLabelNotes notes(source.copy);
    notes.Note(KOVNoteOfName, source.name);
    notes.Note(Reference, source.reference);
    notes.Note(Words, KOVGetWordsOfLabelElement(source.element));
    const KOVIAnnPickableInSymbol_var copy = source.copy;
    if (!(copy->GetAnnReference() == source.reference)) KOVWriteAttribute(copy, "AnnReference", source.reference);
}

/// What a label notes of its master: the element of which it is a copy, or nothing.
KOVUnicodeString DescribeMaster(const KOVBaseUnknown_var& master, const std::vector<Source>& sources)
{
    for (const Source& source : sources)
        if (master && source.copy == master) return u"of " + source.reference;
    return "";
}

} // namespace

void KOVNoteLabelCopying(const KOVBaseUnknown_var& import) { KOVAnnLabelNotes(import).Note(HalfCopied, ""); }

void KOVMatchLabelMembers(const KOVBaseUnknown_var& import, const KOVBaseUnknown_var& label)
{
    KOVAnnLabelNotes notes(label);
    if (notes.Has(HalfCopied) || KOVAnnLabelNotes(import).Has(HalfCopied)) return;
    std::vector<Source> sources = ListSources(import);
    std::vector<Copy> copies = ListCopies(label, notes);
    Assign(copies, sources,
           [](const Source& source, const Copy& copy) { return copy.name == source.name.ComputeHashKey(); });
    AssignByReference(copies, sources);
    const KOVBaseUnknown_var master = GetMaster(label);
    const KOVUnicodeString ofMaster = DescribeMaster(master, sources);
    const bool hasMaster = bool(master),
               isMasterLeft = notes.IsAsNoted(Master, ofMaster) && (!hasMaster || !ofMaster.IsEmpty());
    DropRest(copies, sources, import, notes);
    notes.Forget();
    notes.Note(OwnElements, "");
    for (const Source& source : sources) notes.Note(GetNoteOfElement(source.name.ComputeHashKey()), "");
    for (const Copy& waiting : copies) notes.Note(GetNoteOfElement(waiting.name), "");

    if (!sources.empty()) TakeEqualScales(import, label);
    KOVListValKOVISpecObject_var elements;
    KOVSteps steps; // an element that a listener interrupts follows later, and all are known again
    for (Source& source : sources) {
        steps.Take([&] { Follow(source, label); });
        if (source.copy) KeepKnown(source);
        elements.Append(source.copy);
    }
    // What comes later is drawn over what was there before, as in the definition.
    if (const KOVIAnnSymbolModel_var symbol = label)
        KOVArrangeEntries(symbol->GetContent().GetObject(), Keys::ViewElements, elements);
    const KOVBaseUnknown_var given = FindMaster(import, sources);
    const bool isMasterGone = hasMaster && !GetMaster(label); // which its user chose
    if (isMasterLeft || isMasterGone) GiveMaster(label, given);
    notes.Note(Master, DescribeMaster(given, sources));
    steps.End();
}
