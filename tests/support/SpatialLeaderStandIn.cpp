// Leaders in space for the tests of what has them, as long as the library has none: this file goes when it does.
#include "KOVBinding.h"
#include "KOVISpecAttrAccess.h"
#include "KOVKeySetAnnCatalog.h"
#include "StubKOVIAnn3DLeader.h"

namespace {

using Keys = KOVKeySetAnnCatalog;

// Keeps nothing of its own: values go into the attributes of the object that it extends and are
// read back from there.
class SpatialLeader : public StubKOVIAnn3DLeader<> {
public:
    using StubKOVIAnn3DLeader::StubKOVIAnn3DLeader;
    void SetAnchorPoint(int number) override { attributes_->SetInteger(Keys::Ann3DLeaderAnchorPoint, number); }
    int GetStoredAnchorPoint() override { return attributes_->GetInteger(Keys::Ann3DLeaderAnchorPoint); }
    void SetSymbolType(KOVSymbolType type) override { attributes_->SetInteger(Keys::Ann3DLeaderSymbolType, type); }
    KOVSymbolType GetSymbolType() override
    {
        return KOVSymbolType(attributes_->GetInteger(Keys::Ann3DLeaderSymbolType));
    }
    void AddPoint(int, double x, double y, double z) override
    {
        // Each list gets a single element and the number passed is ignored, so a leader here has
        // one point.
        attributes_->SetDoubleList(Keys::Ann3DLeaderXList, {x});
        attributes_->SetDoubleList(Keys::Ann3DLeaderYList, {y});
        attributes_->SetDoubleList(Keys::Ann3DLeaderZList, {z});
    }
    KOVListValKOVMathPoint GetPoints() override
    {
        // Reads the element that AddPoint wrote to each list, at position 1. The result has one
        // point in it, even if AddPoint was never called.
        return {{attributes_->GetDouble(Keys::Ann3DLeaderXList, 1), attributes_->GetDouble(Keys::Ann3DLeaderYList, 1),
                 attributes_->GetDouble(Keys::Ann3DLeaderZList, 1)}};
    }

private:
    // The handle that finds this lasts only for the initializer, so the member holds no reference
    // of its own.
    KOVISpecAttrAccess* const attributes_ = KOVISpecAttrAccess_var(this).Get();
};

} // namespace

KOV_BOA(KOVIAnn3DLeader, SpatialLeader, "Ann3DLeader")
