/*
 * Unloads and reloads KOV_LIBRARY in the running test program and checks that its bindings, memory
 * and living extensions are handled properly. The library is expected to be loaded when a test
 * starts, so a test that unloads it loads it again before it ends.
 */
#include "KOVDrawingDocument.h"
#include "KOVFeatureContainer.h"
#include "KOVIAnnBaseFactory.h"
#include "KOVIAnnModif.h"
#include "KOVIDrwText.h"
#include "KOVISpecObject.h"
#include "KOVIYubParmFactory.h"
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
    // Loading a loaded library, like unloading an unloaded one, changes nothing and gives S_FALSE.
    EXPECT_EQ(KOVLoadLibrary(KOV_LIBRARY), S_FALSE);
    ASSERT_EQ(KOVUnloadLibrary(KOV_LIBRARY), S_OK);
    // RTLD_NOLOAD only asks whether the library is mapped; without it, dlopen would load the
    // library again and the check would fail.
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

/// The leak sanitizer tells at the end what the library left behind.
TEST(Library, TakesItsMemoryAlong)
{
    {
        // The inner block releases these handles before the unload, which is refused while an
        // extension lives.
        const KOVDrawingDocument_var drawing(new KOVDrawingDocument);
        const KOVISpecObject_var view = drawing->CreateView(drawing->CreateSheet("", 420, 297), "", 0, 0);
        const KOVIYubParm_var length = KOVIYubParmFactory_var(drawing->GetContainer())->CreateReal("Length", 42);
        const KOVIDrwText_var text = KOVIAnnBaseFactory_var(view)->CreateDrwText(0, 0, "");
        ASSERT_EQ(text->InsertParameterLink(0, length.GetObject(), ""), S_OK);
        length->Valuate(43);
        // The linked text follows the parameter on Update, so 42 changed to 43 shows as "43".
        KOVISpecObject_var(text)->Update();
        KOVUnicodeString shown;
        text->GetStringAt(shown, 0, 0);
        EXPECT_EQ(shown, "43");
    }
    ASSERT_EQ(KOVUnloadLibrary(KOV_LIBRARY), S_OK);
    ASSERT_EQ(KOVLoadLibrary(KOV_LIBRARY), S_OK);
}

TEST(Library, StaysWhileAnExtensionOfItIsAlive)
{
    KOVIContainer_var container(new KOVFeatureContainer("KOVDrwCont", nullptr));
    KOVIAnnModif_var modif = container->CreateFeature("DrwText");
    ASSERT_TRUE(modif) << "bound by the library";
    const std::size_t bindings = CountBindings();
    EXPECT_EQ(KOVUnloadLibrary(KOV_LIBRARY), E_FAIL);
    // A refused unload must leave the bindings whole, not half removed.
    EXPECT_EQ(CountBindings(), bindings);

    modif = nullptr;
    EXPECT_EQ(KOVUnloadLibrary(KOV_LIBRARY), E_FAIL) << "an extension lives as long as its feature";
    container = nullptr;
    ASSERT_EQ(KOVUnloadLibrary(KOV_LIBRARY), S_OK);
    ASSERT_EQ(KOVLoadLibrary(KOV_LIBRARY), S_OK);
}

} // namespace
