/*
 * Compares the run-time dictionary of types and interfaces with what is written down here. The
 * first test takes the rows of a table one by one, finds the metaclass of each type named there
 * and looks through its bindings for the interface, so a binding that was lost, moved or given to
 * another class shows up with its interface and type. The second needs no table: it looks
 * interfaces up by name and compares their identifiers. Both only read the dictionary and share no
 * state, so their order doesn't matter.
 */
#include "KOVMetaClass.h"
#include "KOVOMModule.h"
#include <gtest/gtest.h>
#include <vector>

namespace {

/// Which class serves an interface on which feature types, as applications and stored documents rely on it. Types below
/// these inherit it.
const struct {
    // A row stands for one interface served by one class. An interface with two implementations
    // therefore has two rows, as KOVIDrwAnnotationEditor does: KOVEAnnEditorNoAZ on DrwWelding and
    // KOVEDrwAnnotationEditor on DrwAnnotation. A binding that is moved on purpose has to be moved
    // here too, as the names are compared as text.
    const char *interfaceName, *className;
    std::vector<const char*> types;
} Expected[] = {
    {"KOVIActivate", "KOVDrwAnnotationActivate", {"DrwAnnotationComponent"}},
    {"KOVIActivateInternal", "KOVDrwAnnotationActivate", {"DrwAnnotationComponent"}},
    {"KOVIAlias", "KOVEDrwAnnotationAlias", {"DrwAnnotation"}},
    {"KOVIAnnApplicativeStatus", "KOVEAnnApplicativeStatus", {"DrwAnnotation", "AnnDimension"}},
    {"KOVIAnnEltInContext",
     "KOVEDrwAnnotationEltInContext",
     {"DrwAnnotation", "DrwArrow", "DrwLeader", "DrwDimSystem", "AnnCallout", "DifAbstractCallout", "AnnDimension",
      "AnnDimensionBlockValue"}},
    {"KOVIAnnLinks", "KOVEDrwAnnotationAnnLinks", {"DrwAnnotation"}},
    {"KOVIAnnLockAccess", "KOVEAnnLockAccess", {"DrwAnnotation", "DftArrow", "DrwDimSystem", "AnnDimension"}},
    {"KOVIAnnModif", "KOVEAnnModif", {"DrwAnnotation", "AnnDimension"}},
    {"KOVIAnnPickableInSymbol", "KOVEAnnPickableInSymbol", {"DrwText", "DftArrow", "DrwTable"}},
    {"KOVIAnnPrivateModel", "KOVEAnnPrivateModel", {"DrwAnnotation"}},
    {"KOVIDftAnnDataFromStd",
     "KOVDrwStandardExtIDftAnnDataFromStd",
     {"DrwStandard", "KOVDifTransientStandard", "PCCMemDIFStandardRep", "PCCMemDIFSystemOptionRep", "DibLocalStandard",
      "DifStandard", "DifStandardDefinition"}},
    {"KOVIDftAnnotation", "KOVDftAnnotationAdapter", {"DrwAnnotation", "AnnDimension"}},
    {"KOVIDftMirroringGroupMaster", "KOVEDftMirroringGroupMaster", {"DrwAnnotationComponent"}},
    {"KOVIDftViewPositioningObserver", "KOVEDftAnnViewPosObserver", {"DrwAnnotationComponent", "AnnDimension"}},
    {"KOVIDibApplicativeDelete",
     "KOVEAnnVariousDibApplicativeDelete",
     {"DrwAnnotationComponent", "AnnCallout", "AnnDimension", "DrwAssociativeOrientation", "DrwAssociativePosition",
      "DrwLeader", "AnnVectorImageStream", "AnnRasterImageStream", "KOVDrwDimensionEarly", "DrwParmIntLink",
      "DrwParmExtLink", "DrwParmSelfLink", "DifAbstractCallout"}},
    {"KOVIDibBuildPathFromView",
     "KOVEDibBuildPathFromViewAnnotation",
     {"DrwAnnotation", "AnnDimension", "DrwLeader", "AnnCallout", "DifAbstractCallout"}},
    {"KOVIDibComponentActivation",
     "KOVEAnnVariousDibComponentActivation",
     {"DrwAnnotationComponent", "AnnCallout", "AnnDimension", "DrwAssociativeOrientation", "DrwAssociativePosition",
      "DrwLeader", "AnnVectorImageStream", "AnnRasterImageStream", "KOVDrwDimensionEarly", "DrwParmIntLink",
      "DrwParmExtLink", "DrwParmSelfLink", "DifAbstractCallout"}},
    {"KOVIDibUDLObjectProvider",
     "KOVEAnnUDLObjectProvider",
     {"AnnIndicatorEdge", "DftGDT", "DftRough", "DrwAnnSymbol", "DrwWelding", "AnnTransitionSymbol"}},
    {"KOVIDifGroupable", "KOVEDrwAnnComponentGroupable", {"DrwAnnotationComponent"}},
    {"KOVIDrwAnnotationEditor", "KOVEAnnEditorNoAZ", {"DrwWelding"}},
    {"KOVIDrwAnnotationEditor", "KOVEDrwAnnotationEditor", {"DrwAnnotation"}},
    {"KOVIDrwProperties",
     "KOVEDrwAnnotationProperties",
     {"DrwAnnotation", "AnnDimension", "DrwDimSystem", "DrwAnnBroken"}},
    {"KOVIDrwSubscriber", "KOVDrwActivitySubscription", {"DrwAnnotationComponent"}},
    {"KOVIDrwUpdateListener", "KOVEDrwAnnotationDrwUpdate", {"DrwAnnotationComponent"}},
    {"KOVIDrwUpdateObservable", "KOVEDrwAnnotationDrwUpdate", {"DrwAnnotationComponent"}},
    {"KOVIModelEvents",
     "KOVAnnModelEventsImpl",
     {"DrwAnnotation", "AnnDimension", "AnnVectorImageStream", "AnnRasterImageStream"}},
    {"LifeCycleObject", "KOVEDrwAnnotationLifeCycleObject", {"DrwAnnotation"}},
};

// The types of a row are checked one at a time, so a class missing on one type is reported for
// that type and the others are still compared.
TEST(Bindings, AreInTheDictionaryWithTheirTypes)
{
    for (const auto& [interfaceName, className, types] : Expected)
        for (const char* type : types) {
            // An unknown type has no bindings to look through, so the assertion ends the whole
            // test there, and the rows after it stay unchecked until the type is found again.
            const KOVMetaClass* metaClass = KOVMetaClass::Find(type);
            ASSERT_TRUE(metaClass) << type;
            // Stays in place when no binding matches, so that a missing binding reads as "nothing"
            // in the message. When several bindings name the same interface, the last in the list
            // is the one compared.
            std::string found = "nothing";
            for (const auto& binding : metaClass->GetBindings())
                if (std::string(binding->interfaceName) == interfaceName) found = binding->className;
            // One side is a std::string, so this compares characters and not the addresses of two
            // literals.
            EXPECT_EQ(found, className) << interfaceName << " on " << type;
        }
}

TEST(Bindings, InterfacesOfTheLibraryAreFoundByName)
{
    // The assertion leaves the lambda and not the test, so a name that isn't found doesn't keep
    // the later ones from being checked. It also guards the comparison below from a null pointer.
    const auto expectDefined = [](const char* name, const IID& id) {
        const IID* found = KOVFindInterface(name);
        ASSERT_TRUE(found) << name;
        EXPECT_EQ(*found, id) << name;
    };
    // The identifiers are written out in full, because a comparison with the library's own
    // constants would pass even if both had changed together.
    expectDefined("KOVIAnnArrowExtremity",
                  {0xD10DDB8D, 0x8DF9, 0x45B7, {0x95, 0x4A, 0xB8, 0x22, 0xBD, 0x69, 0xC8, 0x4F}});
    expectDefined("KOVIAnnContentDefinitionProvider",
                  {0x22DA0276, 0x9CD8, 0x4226, {0x97, 0xE6, 0x1C, 0x66, 0x7A, 0x7D, 0xCF, 0x4B}});
    expectDefined("KOVIAnnPrivateModel",
                  {0x837DD0A9, 0xC7E1, 0x46FB, {0x88, 0xE1, 0xFE, 0x1F, 0x44, 0xCC, 0x5C, 0x24}});
    // This interface has no written-out identifier: its own is the one that KOVMakeIID derives
    // from its name, so renaming it would change the identifier too.
    expectDefined("KOVIAnnUpdateImpactable", KOVMakeIID("KOVIAnnUpdateImpactable"));
}

} // namespace
