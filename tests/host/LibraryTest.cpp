#include "KOVFeatureContainer.h"
#include "KOVIAnnModif.h"
#include "KOVMetaClass.h"
#include "KOVOMModule.h"
#include <dlfcn.h>
#include <gtest/gtest.h>

namespace {

std::size_t CountBindings()
{
    std::size_t count = 0;
    for (KOVMetaClass* metaClass : KOVMetaClass::GetAll()) count += metaClass->GetBindings().size();
    return count;
}

TEST(Library, ComesWithItsBindingsAndLeavesWithoutATrace)
{
    const std::size_t loaded = CountBindings();
    EXPECT_EQ(KOVLoadLibrary(KOV_LIBRARY), S_FALSE);
    ASSERT_EQ(KOVUnloadLibrary(KOV_LIBRARY), S_OK);
    EXPECT_FALSE(dlopen(KOV_LIBRARY, RTLD_NOW | RTLD_NOLOAD)) << "still mapped";
    EXPECT_EQ(KOVUnloadLibrary(KOV_LIBRARY), S_FALSE);
    const std::size_t unloaded = CountBindings();
    ASSERT_EQ(KOVLoadLibrary(KOV_LIBRARY), S_OK);
    EXPECT_EQ(CountBindings(), loaded);
    EXPECT_LT(unloaded, loaded);
    EXPECT_EQ(KOVLoadLibrary("libnosuchlibrary.so"), E_FAIL);
}

TEST(Library, AndHostBindOnlyTypesThatExist)
{
    for (const KOVMetaClass* type : KOVMetaClass::GetAll())
        EXPECT_TRUE(type->IsDefined() || type->GetBindings().empty()) << type->GetName();
}

TEST(Library, StaysWhileAnExtensionOfItIsAlive)
{
    KOVIContainer_var container(new KOVFeatureContainer("KOVDrwCont", nullptr));
    KOVIAnnModif_var modif = container->CreateFeature("DrwText");
    ASSERT_TRUE(modif) << "bound by the library";
    const std::size_t bindings = CountBindings();
    EXPECT_EQ(KOVUnloadLibrary(KOV_LIBRARY), E_FAIL);
    EXPECT_EQ(CountBindings(), bindings);

    modif = nullptr;
    EXPECT_EQ(KOVUnloadLibrary(KOV_LIBRARY), E_FAIL) << "an extension lives as long as its feature";
    container = nullptr;
    ASSERT_EQ(KOVUnloadLibrary(KOV_LIBRARY), S_OK);
    ASSERT_EQ(KOVLoadLibrary(KOV_LIBRARY), S_OK);
}

} // namespace
