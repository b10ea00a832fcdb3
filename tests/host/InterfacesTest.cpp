#include "KOVMetaClass.h"
#include "KOVOMModule.h"
#include <gtest/gtest.h>

namespace {

// An interface copied from another and left with the other's identifier would be cast to the wrong class.
TEST(Interfaces, EachIsKnownByAnIdentifierOfItsOwn)
{
    std::unordered_map<IID, std::string, KOVHashIID> names;
    for (KOVMetaClass* metaClass : KOVMetaClass::GetAll())
        for (const auto& binding : metaClass->GetBindings()) {
            const std::string name = binding->interfaceName;
            EXPECT_EQ(names.emplace(binding->interfaceId, name).first->second, name) << metaClass->GetName();
            const IID* fixed = KOVFindInterface(binding->interfaceName);
            EXPECT_EQ(binding->interfaceId, fixed ? *fixed : KOVMakeIID(name)) << name;
        }
    EXPECT_GT(names.size(), 1u);
}

} // namespace
