#pragma once
#include "KOVCollections.h"
#include "KOVInterface.h"
#include "KOVUnicodeString.h"

KOV_DECLARE_HANDLE(KOVISpecAttrAccess);

/// The values that texts show, and the attributes of knowledge types among them.
///
/// A field of a text names its definition by position, and the definition names the link whose value it shows: it reads
/// "type;key;...;link", mostly without type and key. All count from 1.
class KOVDrwATSServices {
public:
    // --- one definition; what it doesn't have is empty

    static KOVUnicodeString ExtractType(const KOVUnicodeString& definition);
    static KOVUnicodeString ExtractKey(const KOVUnicodeString& definition);
    /// -1 for a definition without link.
    static int ExtractLinkIndex(const KOVUnicodeString& definition);
    /// Whether it has a type and a key.
    static bool IsAnATSDefinition(const KOVUnicodeString& definition);
    /// Without its link: ready to be given another.
    static KOVUnicodeString CleanLinkIndex(const KOVUnicodeString& definition);
    static void AddLinkIndex(int linkIndex, KOVUnicodeString& definition);
    /// Leads a definition to another link, or to none for an index below 1.
    static KOVUnicodeString SetLinkIndex(const KOVUnicodeString& definition, int linkIndex);

    // --- the definitions of a text

    /// The positions of the definitions that show a link.
    static HRESULT GetAssociatedDefs(const KOVListValKOVUnicodeString& definitions, int linkIndex,
                                     KOVRawCollint& positions);
    /// The positions of the definitions that show one of these links.
    static HRESULT GetAssociatedDefs(const KOVListValKOVUnicodeString& definitions, const KOVRawCollint& links,
                                     KOVRawCollint& positions);
    /// The links that some definitions show, each once.
    static HRESULT GetAssociatedParmLinks(const KOVISpecAttrAccess_var& text, const KOVRawCollint& positions,
                                          KOVRawCollint& links);
    static HRESULT GetLinkedVariables(const KOVISpecAttrAccess_var& text, const KOVRawCollint& positions,
                                      KOVRawCollint& links)
    {
        return GetAssociatedParmLinks(text, positions, links);
    }
    /// The first definition that reads so; not positive when there is none.
    static int GetDefinitionLocation(const KOVISpecAttrAccess_var& text, const KOVUnicodeString& definition);
    /// Takes definitions out of a text and numbers anew what is left. `fields` has the number of the definition that
    /// each field shows, 0 for plain text; a field whose definition goes becomes plain text. Answers the positions of
    /// the links that no definition shows any more, in order: they have to go too, and are counted as gone already.
    static KOVRawCollint RemoveDefinitions(const KOVRawCollint& positions, KOVListValKOVUnicodeString& definitions,
                                           KOVRawCollint& fields);

    /// What stands for an attribute that has no value yet: "[Name]" and "[Sheet.Name]", in the names that people see.
    /// Without a type the one of that name is taken.
    static HRESULT BuildStringToDisplay(const KOVBaseUnknown_var& type, const KOVUnicodeString& typeName,
                                        const KOVUnicodeString& attributeName, KOVUnicodeString& attributeDisplay,
                                        KOVUnicodeString& fullDisplay);
};
