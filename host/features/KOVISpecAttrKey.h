#pragma once
#include <string>

class KOVMetaClass;

/// What an attribute holds.
enum class KOVAttributeKind {
    Real = 7,
    Boolean = 8,
    String = 18,
    List = 25, ///< of the key's element kind
    Object = 26,
    Integer = 28,
    Link = 30, ///< to an object of any document, or to an attribute of one
};

/// One attribute of a feature type, valid for every type below it; or one that was added to features at run time.
///
/// The keys of the catalogs are constants named feature type + attribute: `KOVKeySetDraftCatalog::DrwTableCellList` is
/// the attribute "CellList" of DrwTable, in DraftCatalog.feat. They are made from the catalogs under host/data, with a
/// header for each feature type: "KOVKeysDrwTable.h".
class KOVISpecAttrKey {
public:
    const std::string& GetName() const { return name_; }
    KOVAttributeKind GetKind() const { return kind_; }
    /// What a list holds; the attribute's own kind when it is no list.
    KOVAttributeKind GetElementKind() const { return elementKind_; }
    /// Whether features put into the attribute belong to its owner.
    bool IsComponent() const { return component_; }
    /// Whether the owner shows what the attribute names, and so depends on all that belongs to it.
    bool IsShown() const { return shown_; }

private:
    friend class KOVFeatureType;
    KOVISpecAttrKey(std::string name, KOVAttributeKind kind, KOVAttributeKind elementKind, bool component, bool shown,
                    int slot)
        : name_(std::move(name)), kind_(kind), elementKind_(elementKind), component_(component), shown_(shown),
          slot_(slot)
    {
    }

    const std::string name_;
    const KOVAttributeKind kind_, elementKind_;
    const bool component_, shown_;
    const int slot_; ///< where features keep the value; -1 for an attribute added at run time
    friend class KOVFeature;
};
