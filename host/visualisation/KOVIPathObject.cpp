/*
 * Wraps a path in an object, with a factory that makes the path from a list running outwards from
 * the innermost object.
 */
#include "KOVIPathObject.h"
#include "KOVBinding.h"

namespace {

class PathObject : public KOVIPathObject {
public:
    explicit PathObject(const KOVPathElement& path) : path_(path) {}
    KOVPathElement GetPath() override { return path_; }

private:
    const KOVPathElement path_;
};

class KOVEPathObjectFactory : public KOVIPathObjectFactory {
public:
    using KOVIPathObjectFactory::KOVIPathObjectFactory;
    KOVIPathObject_var CreatePathObject(const KOVListValKOVBaseUnknown_var& objects) override
    {
        KOVPathElement path;
        // Lists count from 1 and a path begins outermost, so the order is reversed: C, B, A
        // becomes the path A, B, C.
        for (int i = objects.Size(); i >= 1; --i) path.AddChildElement(objects[i]);
        return path.GetSize() ? new PathObject(path) : nullptr;
    }
};

} // namespace

KOV_BOA(KOVIPathObjectFactory, KOVEPathObjectFactory, "KOVFeature")
