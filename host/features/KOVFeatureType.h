#pragma once
#include "KOVCollections.h"
#include "KOVIOmbUniversalLink.h"
#include "KOVISpecAttrKey.h"
#include "KOVReferenceList.h"
#include "KOVUnicodeString.h"
#include <memory>
#include <string_view>
#include <variant>
#include <vector>

class KOVFeature;

/// Value of an attribute of the kind Link.
struct KOVExternalLink {
    KOVIOmbUniversalLink_var link;
    KOVUnicodeString seen = {}; ///< what stood there when the feature was last brought in step with it; empty for never
    bool operator==(const KOVExternalLink& other) const { return link == other.link; }
};

/// Value of an attribute in 16 bytes; what is larger lies beside it.
using KOVAttributeValue =
    std::variant<std::monostate, bool, int, double, KOVFeature*, std::unique_ptr<KOVUnicodeString>,
                 std::unique_ptr<KOVRawCollint>, std::unique_ptr<KOVRawColldouble>,
                 std::unique_ptr<KOVListValKOVUnicodeString>, std::unique_ptr<KOVReferenceList<KOVFeature*>>,
                 std::unique_ptr<KOVExternalLink>>;

/// A feature type of the catalogs: its metaclass, and its attributes with those of its parents, which come first, so
/// that a key has the same place in every type below its own.
///
/// Catalogs are plain text, one file each under host/data/catalogs:
///
///     type DrwAnnotation
///       real AnnPositionX AnnPositionY
///       integer Version = 30
///     type DrwText : DrwAnnotation
///       components ParmLinks
///
/// Kinds are integer, real, boolean, string, object, link, and for lists integers, reals, strings, objects; a feature
/// in a component or among components belongs to the owner of the attribute, and one in a picture or among pictures is
/// shown by the owner, which then follows all that belongs to it. Attributes may be added to a type of
/// another catalog with `extend`. A type may begin with the attributes of another one below its parent, and share their
/// keys: `type Oak : Tree like Beech`. `type Leaf recorded` has each change of its attributes, and its removal, recorded
/// for undo: for what has no services of its own that tell of that.
class KOVFeatureType {
public:
    /// The type of that name in any catalog, or null.
    static const KOVFeatureType* Find(std::string_view name);
    /// Whether a catalog of that file name exists, and whether it has a startup of the type.
    static bool HasCatalog(std::string_view fileName);
    static bool HasStartup(std::string_view fileName, std::string_view type);
    /// Adds the types that a text declares, as a catalog does, to those of a catalog; both stay as long as the process.
    static void AddTypes(std::string_view catalog, std::string_view text);
    /// The key of a type's attribute; ends the process when there is none, for the constants of the key sets.
    static const KOVISpecAttrKey* GetKey(const char* type, const char* attribute);
    /// The key of an attribute added to features at run time.
    static const KOVISpecAttrKey* GetAddedKey(std::string_view name, KOVAttributeKind kind,
                                              KOVAttributeKind elementKind, bool isComponent);

    KOVMetaClass* GetMetaClass() const { return metaClass_; }
    bool IsRecorded() const { return isRecorded_; }
    const std::vector<const KOVISpecAttrKey*>& GetKeys() const { return keys_; }
    const KOVAttributeValue& GetDefault(int slot) const { return defaults_[std::size_t(slot)]; }
    const KOVISpecAttrKey* FindKey(std::string_view name) const;

private:
    friend class KOVCatalogReader;
    void AddAttribute(std::string_view kind, std::string_view name, std::string_view value);

    KOVMetaClass* metaClass_ = nullptr;
    bool isRecorded_ = false;
    std::vector<const KOVISpecAttrKey*> keys_;
    std::vector<KOVAttributeValue> defaults_;
};
