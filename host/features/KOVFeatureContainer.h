#pragma once
#include "KOVFeature.h"
#include "KOVIContainer.h"
#include <set>

/// The containers of the host's documents; they own their features.
class KOVFeatureContainer final : public KOVIContainer {
public:
    /// The class name tells the kind of container, as "KOVDrwCont".
    KOVFeatureContainer(const char* className, KOVBaseUnknown* document);
    /// Removes what is left, as a document that is closed.
    ~KOVFeatureContainer() override;

    KOVBaseUnknown_var GetDocument() override { return document_.Get(); }
    KOVISpecObject_var CreateFeature(const char* type) override;
    KOVListValKOVISpecObject_var ListRoots() override;
    int GetNumberOfFeatures() override { return int(features_.size()); }

    KOVFeature* Create(const KOVFeatureType& type);
    void Release(KOVFeature* feature);
    /// From the container that it lies in.
    void TakeOver(KOVFeature* feature);

private:
    KOVMetaClass* DoGetMetaObject() const override { return metaClass_; }

    KOVMetaClass* const metaClass_;
    const KOVBaseUnknown_WR document_; ///< somebody may hold the container longer
    std::list<KOVHandle<KOVFeature>> features_;
};
