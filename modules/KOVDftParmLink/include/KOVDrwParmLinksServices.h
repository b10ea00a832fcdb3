#pragma once
#include "PLMIOmbVirtualObjectDescriptor.h"

class KOVUnicodeString;
KOV_DECLARE_HANDLE(KOVIAnnLinkDescriptor);
KOV_DECLARE_HANDLE(KOVIYubObject);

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
    /// component on the way to it. E_UNEXPECTED for none.
    static HRESULT ResolveDescriptorObject(const PLMIOmbVirtualObjectDescriptor_var& descriptor,
                                           KOVBaseUnknown_var& object);

    // --- attributes of objects; an object may be given by a descriptor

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
    /// Makes the link that a descriptor describes and shows its value in place of the selection, or in a text with
    /// templates in one of these: that of a group, or for 0 the one that is selected. S_FALSE for a link that only
    /// copies the value, E_INVALIDARG for a selection outside the text.
    static HRESULT AddParameterLinkTo(KOVBaseUnknown* text, const KOVIAnnLinkDescriptor_var& descriptor,
                                      int groupIndex);

private:
    /// Writes true for features of different containers.
    static HRESULT AreInSameContainer(const KOVBaseUnknown_var& first, const KOVBaseUnknown_var& second,
                                      bool& different);
};
