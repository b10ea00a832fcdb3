#pragma once
#include "KOVInterface.h"
#include <unordered_map>
#include <vector>

KOV_DECLARE_HANDLE(KOVISpecObject);
KOV_DECLARE_HANDLE(KOVIContainer);
class KOVFeature;

/// Copies features with their components and shared parts. References between copied features lead to the copies;
/// others stay, but none leads into another document.
class KOVOsmCloningService {
public:
    /// Told of each feature and its copy, a component after its owner; S_FALSE goes on, a failure ends the walk.
    class Visitor {
    public:
        virtual ~Visitor() = default;
        virtual HRESULT Visit(const KOVBaseUnknown_var& copied, const KOVBaseUnknown_var& clone) = 0;
    };

    /// For what is copied out of one object and put into another. E_FAIL when one of them lies in no document.
    HRESULT OpenTransaction(const KOVBaseUnknown_var& source, const KOVBaseUnknown_var& target);
    /// With all that it owns; S_FALSE when it is among them already.
    HRESULT AddFeatureToClone(const KOVBaseUnknown_var& feature, const KOVIContainer_var& container);
    HRESULT Clone();
    /// Null for what wasn't copied.
    KOVISpecObject_var GetClone(const KOVBaseUnknown_var& source) const;
    HRESULT VisitAssociations(Visitor& visitor);

    /// One feature with all that it owns, without father; null when it failed. Links that follow parameters do so in
    /// the copy too; what hears of its surroundings is connected by whoever puts the copy there.
    static KOVISpecObject_var SimpleClone(const KOVBaseUnknown_var& source, const KOVIContainer_var& container);

private:
    struct Copy {
        KOVBaseUnknown_var source;
        KOVIContainer_var container;
        KOVBaseUnknown_var clone;
    };
    std::vector<Copy> copies_;
    std::unordered_map<const KOVFeature*, std::size_t> positions_; ///< of each source among the copies
};
