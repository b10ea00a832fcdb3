#pragma once
#include "KOVIDibAppKey.h"
#include "KOVUnicodeString.h"

KOV_DECLARE_HANDLE(KOVIInstanceAttributes);
KOV_DECLARE_HANDLE_LIST(KOVIDibAppKey);

/// The key of an attribute of a knowledge type as texts store it: "Sheet.&.Name.&.Normal".
struct KOVStoredAppKey {
    KOVUnicodeString type, attribute;
    KOVUnicodeString kind; ///< "Normal"; anything else makes a special key

    /// False, and nothing is read, when the string is another kind of key.
    bool Read(const KOVUnicodeString& key);
    KOVUnicodeString Write() const;
};

/// What the application keys of a text show where the text stands. A key is a string: "nbSheet" for the number of
/// sheets, "numSheet" for the number of the text's sheet, that of an attribute of a knowledge type, which is looked for
/// among the objects above the text, or the name of an attribute of the product that the text's view shows.
///
/// A context is the path from the top of the document in which a text is shown; without one it is the text's own. What
/// has no value leaves the string as it is.
class KOVAnnAppTextToolbox {
public:
    KOVAnnAppTextToolbox() = delete;

    static bool IsSheetKey(const KOVUnicodeString& key) { return key == "nbSheet" || key == "numSheet"; }
    static HRESULT BuildPath(const KOVBaseUnknown_var& text, KOVPathElement& path);

    /// Appends what each key of the text shows: the key itself where a sheet or product doesn't have it. S_FALSE for a
    /// text without keys of its own.
    static HRESULT GetListOfSolvedKeysWithContext(const KOVPathElement* context, const KOVBaseUnknown_var& text,
                                                  KOVListValKOVUnicodeString& values);
    /// The excluded object is a sheet that is going away, or null.
    static HRESULT SolveKey(const KOVBaseUnknown_var& text, const KOVUnicodeString& key, KOVUnicodeString& value,
                            const KOVBaseUnknown_var& excluded);
    static HRESULT SolveKeyFromContext(const KOVPathElement* context, const KOVUnicodeString& key,
                                       KOVUnicodeString& value);
    /// For keys of sheets and products; also answers the attributes of the product.
    static HRESULT SolveKeyAndRetrievePLMContext(const KOVBaseUnknown_var& text, const KOVUnicodeString& key,
                                                 KOVUnicodeString& value, KOVIInstanceAttributes_var& plmAttributes);

    // --- keys of attributes of a knowledge type, as objects; what gives their value is called their context too

    static HRESULT SolveDibKeyAndRetrieveContext(const KOVBaseUnknown_var& text, const KOVIDibAppKey_var& key,
                                                 KOVUnicodeString& value, KOVIDibAppKeys_var& context);
    static HRESULT SolveDibKeyFromContext(const KOVPathElement* context, const KOVIDibAppKey_var& key,
                                          KOVUnicodeString& value);
    /// Fails for a string that is no such key on this path.
    static HRESULT CreateDibKeyFromStg(const KOVPathElement* path, const KOVUnicodeString& key,
                                       KOVIDibAppKey_var& appKey, KOVIDibAppKeys_var& context,
                                       KOVUnicodeString& attribute);
    static HRESULT RetrieveContextFromDibKey(const KOVPathElement* path, const KOVUnicodeString& key,
                                             KOVIDibAppKeys_var& context);
    /// Appends the keys of the text that are such; reports the others. Answers what making the last one did.
    static HRESULT GetListOfDibAppKey(const KOVBaseUnknown_var& text, KOVListValKOVIDibAppKey_var& keys);
};
