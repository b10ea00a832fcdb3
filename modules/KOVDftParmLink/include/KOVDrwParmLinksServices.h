#pragma once
#include "KOVUnicodeString.h"
#include "PLMIOmbVirtualObjectDescriptor.h"

KOV_DECLARE_HANDLE(KOVIAnnLinkDescriptor);
KOV_DECLARE_HANDLE(KOVIYubObject);
KOV_DECLARE_HANDLE(KOVOmbObjectInContext);

/// What links from texts to values ask of the product.
class KOVDrwParmLinksServices {
public:
    KOVDrwParmLinksServices() = delete;
    /// Takes features, containers and components. E_UNEXPECTED when one lies in no component; while the host is being
    /// developed, their documents are compared instead.
    static HRESULT AreInSameComponent(const KOVBaseUnknown_var& first, const KOVBaseUnknown_var& second, bool& same);

    /// Whether links can lead to an object from other components.
    static bool IsLinkableInAplmComponent(KOVBaseUnknown* object);

    // --- descriptors of objects

    /// Whether objects must be given by descriptors, which can be asked for while the host is being developed.
    static bool TakesDescriptorsOnly();
    /// Makes a descriptor that names nothing yet.
    static HRESULT CreateEmptyDescriptor(PLMIOmbVirtualObjectDescriptor_var& descriptor);
    /// Takes over from where an object is seen, but not the object.
    static HRESULT CopyDescriptorContext(const PLMIOmbVirtualObjectDescriptor_var& source,
                                         const PLMIOmbVirtualObjectDescriptor_var& target);
    static HRESULT CopyDescriptorTarget(const PLMIOmbVirtualObjectDescriptor_var& source,
                                        const PLMIOmbVirtualObjectDescriptor_var& target);
    /// Describes what the source names as links of an object need it: alone when it lies in the object's component
    /// (S_FALSE), else with where it is seen from.
    static HRESULT BuildSuitableVirtualObjectDescriptor(const KOVBaseUnknown_var& object,
                                                        const PLMIOmbVirtualObjectDescriptor_var& source,
                                                        PLMIOmbVirtualObjectDescriptor_var& result);
    /// What a descriptor stands for: its target, or else the object in whose context that is seen, or the last
    /// component on the way to it. E_UNEXPECTED, unreported, for none.
    static HRESULT ResolveDescriptorObject(const PLMIOmbVirtualObjectDescriptor_var& descriptor,
                                           KOVBaseUnknown_var& object);

    // --- attributes of objects; an object may be given by a descriptor or a `KOVIPLOInfo`

    /// The object that has the attributes; null for none.
    static KOVIYubObject_var GetKnowledgeObject(const KOVBaseUnknown_var& object);
    /// E_INVALIDARG for an object without attributes, or of another type.
    static HRESULT RetrieveAttribute(const KOVBaseUnknown_var& object, const KOVUnicodeString& typeName,
                                     const KOVUnicodeString& attributeName, KOVBaseUnknown_var& value);
    /// The value as texts show it. A parameter is the value itself, but its attribute is asked for all the same.
    static HRESULT RetrieveAttributeValue(const KOVBaseUnknown_var& object, const KOVUnicodeString& typeName,
                                          const KOVUnicodeString& attributeName, bool showUnit,
                                          KOVUnicodeString& display);

    // --- links of texts

    /// Describes a link to an object, which may be a link descriptor already. S_FALSE, and no descriptor, when they are
    /// switched off while the host is being developed.
    static HRESULT CreateLinkDescriptor(KOVBaseUnknown* object, KOVIAnnLinkDescriptor_var& descriptor);
    /// The same to an attribute of the object. E_FAIL for an unknown type.
    static HRESULT CreateLinkDescriptor(KOVBaseUnknown* object, const KOVUnicodeString& typeName,
                                        const KOVUnicodeString& attributeName, KOVIAnnLinkDescriptor_var& descriptor);

    // A new link shows its value in place of the text's selection, or at the end of the text without one; in a text
    // with templates it fills the selected template, or else the first. When it can't be made, nothing of it is left.

    /// Whether values show their units: unless the text says otherwise. E_INVALIDARG for what is no text.
    static HRESULT GetDisplayUnitMode(KOVBaseUnknown* text, bool& showUnit);
    /// Whether a text takes links to an object, or its attributes: not every text follows those of other components.
    static bool CanFollow(KOVBaseUnknown* text, KOVBaseUnknown* object);
    /// To what a link descriptor describes; in a text with templates, it fills that of a group, unless that is 0.
    /// S_FALSE for a link that only copies the value, E_INVALIDARG for a selection outside the text and for a value of
    /// another component where the text takes none.
    static HRESULT AddParameterLinkTo(KOVBaseUnknown* text, const KOVIAnnLinkDescriptor_var& descriptor,
                                      int groupIndex);
    /// Only writes the value.
    static HRESULT AddParameterValueTo(KOVBaseUnknown* text, const KOVIAnnLinkDescriptor_var& descriptor);

    /// To a parameter of any component.
    static HRESULT AddDirectLinkTo(KOVBaseUnknown* text, const KOVBaseUnknown_var& target);
    /// To the target of a descriptor, wherever it lies. The target must be in reach. E_UNEXPECTED also when the text
    /// shows the link but can't be connected to it.
    static HRESULT AddParmLinkTo(KOVBaseUnknown* text, const PLMIOmbVirtualObjectDescriptor_var& descriptor);
    /// The same to a target that is seen from elsewhere.
    static HRESULT AddVirtualObjectDescriptorTo(KOVBaseUnknown* text,
                                                const PLMIOmbVirtualObjectDescriptor_var& descriptor);
    /// To an object as it is seen in its product; E_INVALIDARG for one that isn't in reach.
    static HRESULT AddCuteUniversalLinkTo(KOVBaseUnknown* text, const KOVOmbObjectInContext_var& object);
    /// To a parameter, or to an attribute of an object that is kept in one; either may be given by a `KOVIPLOInfo`.
    /// E_INVALIDARG when there is none, and for a selection outside the text.
    static HRESULT AddLinkTo(KOVBaseUnknown* text, const KOVBaseUnknown_var& target,
                             const KOVUnicodeString& attributeName);

private:
    /// Writes true for features of different containers.
    static HRESULT AreInSameContainer(const KOVBaseUnknown_var& first, const KOVBaseUnknown_var& second,
                                      bool& different);
};
