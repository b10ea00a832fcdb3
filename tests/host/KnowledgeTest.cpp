/*
 * Checks how parameters, lists, attributes and types answer through their interfaces: reading by
 * type, text with units, copies, change events, lifetime and type lookup. Parameters from
 * Volatile() live outside any document, while those from a drawing's container belong to it, and
 * several tests turn on that difference. Where many values follow one rule, a table of cases is
 * run through a single loop, and SCOPED_TRACE or the compared text tells which row failed. Output
 * variables start with values that no correct answer would give, so an untouched output can be
 * told from a written one.
 */
#include "KOVDibAnnServices.h"
#include "KOVDrawingDocument.h"
#include "KOVIEventPublisher.h"
#include "KOVIInstanceAttributes.h"
#include "KOVISpecAttrAccess.h"
#include "KOVISpecObject.h"
#include "KOVIYubObject.h"
#include "KOVIYubParmFactory.h"
#include "KOVKeysDrwAnnotationComponent.h"
#include "KOVParmNotification.h"
#include "LifeCycleObject.h"
#include <gtest/gtest.h>

namespace {

namespace Keys = KOVKeySetDraftCatalog;

// The factory is fetched on the first call, not during static initialization, and the one handle
// is then shared by the callers until the program ends.
const KOVIYubParmFactory_var& Volatile()
{
    static const KOVIYubParmFactory_var factory = KOVParmDictionary::GetVolatileFactory();
    return factory;
}

TEST(Knowledge, ValuesAreReadInTheTypesThatTheyCanBeTakenFor)
{
    // What can be read depends on the value as well as on the type: the real 12 is also an
    // integer, while the real 0.1 + 0.2 is not. The string "12" stays a string and is never parsed
    // as a number. An enumeration answers both as integer and as string, and its position counts
    // from 1, so position 2 of left and right gives "right". The texts also fix the number format:
    // 0.1 + 0.2 loses its rounding noise, 12.5e9 is written out in full, and only 1e20 takes an
    // exponent.
    const struct {
        KOVIYubParm_var parameter;
        const char *type, *text;
        bool isBoolean, isInteger, isReal, isString;
    } cases[] = {
        {Volatile()->CreateBoolean("", KOVYub::True), "Boolean", "true", true, false, false, false},
        {Volatile()->CreateInteger("", -7), "Integer", "-7", false, true, true, false},
        {Volatile()->CreateReal("", 0.1 + 0.2), "Real", "0.3", false, false, true, false},
        {Volatile()->CreateReal("", 1e20), "Real", "1e+20", false, false, true, false},
        {Volatile()->CreateReal("", 12.5e9), "Real", "12500000000", false, false, true, false},
        {Volatile()->CreateReal("", -0.00002), "Real", "-0.00002", false, false, true, false},
        {Volatile()->CreateReal("", 12), "Real", "12", false, true, true, false},
        {Volatile()->CreateString("", "12"), "String", "12", false, false, false, true},
        {Volatile()->CreateEnumeration("", {"left", "right"}, 2), "Enumeration", "right", false, true, false, true},
    };
    for (const auto& each : cases) {
        SCOPED_TRACE(each.text);
        const KOVIValue_var value = each.parameter->Value();
        KOVYub::Boolean boolean = KOVYub::False;
        // No case holds 99 or "untouched". The comparisons at the end of the loop therefore prove
        // both that a refused read leaves its output alone and that an accepted one writes to it.
        int integer = 99;
        double real = 99;
        KOVUnicodeString string = "untouched";
        EXPECT_EQ(each.parameter->Type()->Name(), each.type);
        EXPECT_EQ(value->GetText(), each.text);
        EXPECT_EQ(Succeeded(value->AsBoolean(boolean)), each.isBoolean);
        EXPECT_EQ(Succeeded(value->AsInteger(integer)), each.isInteger);
        EXPECT_EQ(Succeeded(value->AsReal(real)), each.isReal);
        EXPECT_EQ(Succeeded(value->AsString(string)), each.isString);
        EXPECT_EQ(integer == 99, !each.isInteger);
        EXPECT_EQ(string == "untouched", !each.isString);
    }
    // A position beyond the last choice makes no parameter at all; the factory returns a null
    // handle.
    EXPECT_FALSE(Volatile()->CreateEnumeration("", {"left"}, 2));
}

TEST(Knowledge, AListKeepsItsItems)
{
    const KOVIYubParm_var colour = Volatile()->CreateList(
        "Color", {Volatile()->CreateInteger("Red", 255), Volatile()->CreateInteger("Green", 128)});
    // A list is itself a parameter, so its items are reached by asking the same object for
    // KOVIList. A plain integer gives a null handle for that interface, as the last check shows.
    const KOVIList_var list = colour;
    ASSERT_TRUE(list);
    EXPECT_EQ(list->GetSize(), 2);
    // Items count from 1: item 2 is Green, and item 3, past the end, is a null handle instead of
    // an error.
    EXPECT_EQ(list->GetItem(2)->GetText(), "128");
    EXPECT_FALSE(list->GetItem(3));
    EXPECT_EQ(colour->Value()->GetText(), "255; 128");
    EXPECT_FALSE(KOVIList_var(Volatile()->CreateInteger("Red", 255)));
}

TEST(Knowledge, ValuesAreShownWithTheirUnits)
{
    const KOVIYubParm_var width = Volatile()->CreateReal("", 12, "mm"),
                          angle = Volatile()->CreateReal("", 45, "\u00B0");
    // A letter unit is set off by a space and the degree sign is not. A ratio is notation, not a
    // unit, so it looks the same either way: values below 1 are turned over, 1/3 becoming "1 : 3",
    // and those from 1 upwards read "n : 1". In a list each item carries its own unit, and the 3
    // without one stays bare.
    const struct {
        KOVIYubParm_var value;
        const char *withUnit, *alone;
    } cases[] = {
        {width, "12 mm", "12"},
        {angle, "45\u00B0", "45"},
        {Volatile()->CreateList("", {width, Volatile()->CreateInteger("", 3), angle}), "12 mm; 3; 45\u00B0",
         "12; 3; 45"},
        {Volatile()->CreateReal("", 1.0 / 3, KOVYub::Ratio), "1 : 3", "1 : 3"},
        {Volatile()->CreateReal("", 10000, KOVYub::Ratio), "10000 : 1", "10000 : 1"},
        {Volatile()->CreateReal("", 1, KOVYub::Ratio), "1 : 1", "1 : 1"},
    };
    for (const auto& each : cases) {
        KOVUnicodeString text;
        EXPECT_EQ(KOVDibAnnYubDisplay::GetDisplay(each.value.GetObject(), nullptr, nullptr, true, text), S_OK);
        EXPECT_EQ(text, each.withUnit);
        // The same string is passed again, so this call must replace its content: "12 mm" becomes
        // "12", not "12 mm12".
        EXPECT_EQ(KOVDibAnnYubDisplay::GetDisplay(each.value.GetObject(), nullptr, nullptr, false, text), S_OK);
        EXPECT_EQ(text, each.alone);
    }
}

TEST(Knowledge, TheCopyOfAListHasItemsOfItsOwn)
{
    const KOVDrawingDocument_var drawing(new KOVDrawingDocument);
    const KOVIYubParmFactory_var factory = drawing->GetContainer();
    const KOVIYubParm_var red = Volatile()->CreateInteger("Red", 255);
    // Creating the list in the document gives it items of its own in place of the volatile ones
    // passed in, so red is no longer connected to item 1.
    const KOVISpecObject_var list = factory->CreateList("Color", {red, Volatile()->CreateInteger("Green", 128)});
    // The copy has to be taken before the values change, since it is expected to keep the original
    // 255 and 128.
    const KOVIList_var copy = list->InstanciateForCopy(drawing->GetContainer(), "");
    // Setting red to 7 does not reach the list, whereas setting the list's own second item does,
    // hence "255; 7" and not "7; 7".
    for (const KOVIYubParm_var& changed : {red, KOVIYubParm_var(KOVIList_var(list)->GetItem(2))}) changed->Valuate(7);
    EXPECT_EQ(KOVIValue_var(list)->GetText(), "255; 7");
    EXPECT_FALSE(KOVYub::IsVolatile(KOVIList_var(list)->GetItem(1))) << "it lives in the document now";
    // Removing the original must not take the copy's items with it, which would happen if both
    // lists shared them.
    LifeCycleObject_var(list)->remove(KOVDeleted);
    EXPECT_EQ(KOVIValue_var(copy)->GetText(), "255; 128");
}

TEST(Knowledge, OnlyANewValueIsAnnounced)
{
    const KOVDrawingDocument_var drawing(new KOVDrawingDocument);
    const KOVIYubParmFactory_var factory = drawing->GetContainer();
    const KOVListValKOVUnicodeString sides = {"left", "middle", "right"};
    // Each row pairs a valid change with a mistake of the wrong type or out of range. Some
    // conversions are allowed and some are not: a real accepts the integer 4 but neither a string
    // nor a boolean, and a boolean refuses the integer 1. An enumeration can be set by text or by
    // position, so 1 selects "left" while 4 fails with three choices.
    const struct {
        KOVIYubParm_var parameter;
        std::function<HRESULT(KOVIYubParm&)> change, mistake;
        const char* heard;
    } cases[] = {
        {factory->CreateBoolean("Activity", KOVYub::True), [](auto& each) { return each.Valuate(KOVYub::False); },
         [](auto& each) { return each.Valuate(1); }, "Activity=false"},
        {factory->CreateInteger("Count", 3), [](auto& each) { return each.Valuate(-4); },
         [](auto& each) { return each.Valuate("4"); }, "Count=-4"},
        {factory->CreateReal("Length", 3), [](auto& each) { return each.Valuate(2.5); },
         [](auto& each) { return each.Valuate("2.5"); }, "Length=2.5"},
        {factory->CreateReal("Whole", 3), [](auto& each) { return each.Valuate(4); },
         [](auto& each) { return each.Valuate(KOVYub::True); }, "Whole=4"},
        {factory->CreateString("Title", "Bush"), [](auto& each) { return each.Valuate("Flange"); },
         [](auto& each) { return each.Valuate(5); }, "Title=Flange"},
        {factory->CreateEnumeration("Side", sides, 2), [](auto& each) { return each.Valuate("right"); },
         [](auto& each) { return each.Valuate("below"); }, "Side=right"},
        {factory->CreateEnumeration("Position", sides, 2), [](auto& each) { return each.Valuate(1); },
         [](auto& each) { return each.Valuate(4); }, "Position=left"},
    };
    for (const auto& each : cases) {
        SCOPED_TRACE(each.heard);
        KOVUnicodeString heard;
        int heardId = 0;
        // The callback holds references to heard and heardId, which belong to this round of the
        // loop, so a parameter may be changed only within its own round. The id returned here must
        // come back as the last argument of the callback.
        const int id = KOVIEventPublisher_var(each.parameter)
                           ->AddCallback(drawing, KOVIParmEvents_var(each.parameter)->ValueChanged(),
                                         [&](const char*, KOVBaseUnknown*, const KOVNotification* told, int callback) {
                                             const auto* change = dynamic_cast<const KOVParmNotification*>(told);
                                             const KOVIYubParm_var changed = change->GetInterfaceObject();
                                             // Text is appended, not assigned, so a second
                                             // announcement would show up as a doubled string such
                                             // as "Count=-4Count=-4".
                                             heard += changed->Name() + "=" + changed->Value()->GetText();
                                             heardId = callback;
                                         });
        // The mistake comes first: a refused value must fail without announcing anything.
        EXPECT_EQ(each.mistake(*each.parameter), E_FAIL);
        EXPECT_EQ(heard, "");
        EXPECT_EQ(each.change(*each.parameter), S_OK);
        // Setting the value that the parameter already has succeeds with S_FALSE and stays silent,
        // so heard still holds one announcement.
        EXPECT_EQ(each.change(*each.parameter), S_FALSE);
        EXPECT_EQ(heard, each.heard);
        EXPECT_EQ(heardId, id);
    }
}

TEST(Knowledge, AParameterThatLivesInNoDocumentLeavesTheAttributesThatNameIt)
{
    const KOVDrawingDocument_var drawing(new KOVDrawingDocument);
    const KOVISpecAttrAccess_var text = drawing->GetContainer()->CreateFeature("DrwText");
    const auto* flag = Keys::DrwAnnotationComponentInactivationFlag;
    KOVIYubParm_var parameter = Volatile()->CreateInteger("Activity", 1);
    EXPECT_TRUE(KOVYub::IsVolatile(parameter));
    EXPECT_FALSE(KOVYub::IsVolatile(KOVIYubParmFactory_var(drawing->GetContainer())->CreateInteger("Activity", 1)));
    // The attribute refers to the volatile parameter without keeping it alive. Once the only
    // handle is dropped below, the attribute reads as null instead of pointing at a dead object.
    EXPECT_EQ(text->SetSpecObject(flag, parameter), S_OK);
    EXPECT_TRUE(text->GetSpecObject(flag));
    parameter = nullptr;
    EXPECT_FALSE(text->GetSpecObject(flag));
}

TEST(Knowledge, TypesAreFoundByPackageAndAreOneObjectEach)
{
    const KOVITypeDictionary_var types = KOVGlobalFunctions::GetTypeDictionary();
    KOVIType_var text, again, none;
    ASSERT_EQ(types->FindType("DrwText", "DrwAnnotPackage", text), S_OK);
    EXPECT_EQ(types->FindType("DrwText", "DrwAnnotPackage", again), S_OK);
    // Both lookups must give the same object, because other tests and callers compare types by
    // handle.
    EXPECT_TRUE(text == again);
    EXPECT_EQ(text->GetNLSName(), "Text");
    // The package is part of the key: the right name in the wrong package fails and leaves the
    // output handle null.
    EXPECT_EQ(types->FindType("DrwText", "Parameters", none), E_FAIL);
    EXPECT_FALSE(none);
}

TEST(Knowledge, TypesDescribeTheAttributesOfTheirObjects)
{
    const KOVDrawingDocument_var drawing(new KOVDrawingDocument);
    const KOVIYubObject_var product = drawing, sheet = drawing->CreateSheet("One", 420, 297);
    // This attribute is added to the one product object, not to its type; the table and the
    // failing lookup on the sheet below depend on that.
    KOVIInstanceAttributes_var(product)->SetValue("Coating", Volatile()->CreateString("Coating", "Zinc"));
    const KOVITypeDictionary_var types = KOVGlobalFunctions::GetTypeDictionary();
    KOVIType_var feature, ofSheet, type;
    ASSERT_EQ(types->FindType("Feature", feature), S_OK);
    ASSERT_EQ(types->FindType("Sheet", ofSheet), S_OK);
    EXPECT_EQ(ofSheet->GetParentType(), feature);
    EXPECT_FALSE(feature->GetParentType());
    // IsSupporting returns the object itself when its type is the given one or derives from it,
    // and null otherwise. A sheet thus supports both Sheet and Feature.
    EXPECT_EQ(KOVYubSharedServices::IsSupporting(sheet, ofSheet), sheet);
    EXPECT_EQ(KOVYubSharedServices::IsSupporting(sheet, feature), sheet);
    EXPECT_FALSE(KOVYubSharedServices::IsSupporting(product, ofSheet));

    const struct {
        KOVIYubObject_var object;
        const char *name, *displayName, *valueType;
        int maxLength;
        bool computed;
    } cases[] = {
        {sheet, "Width", "Width", "Real", 0, false},
        {product, "PartNumber", "Part number", "String", 80, false},
        {product, "Volume", "Volume", "Real", 0, true},
        {product, "Name", "Name", "String", 255, false}, // of a type above
        {product, "Coating", "", "String", 255, false},  // which only this product has
    };
    for (const auto& each : cases) {
        SCOPED_TRACE(each.name);
        KOVAttributeInfos infos;
        ASSERT_EQ(KOVDibAnnYubDisplay::GetPreciseTypeAndAttrInfos(each.object, each.name, type, infos), S_OK);
        // The type returned is that of the object, even for an attribute such as Name that is
        // declared by a type further up.
        EXPECT_EQ(type, KOVYubSharedServices::Type(each.object));
        EXPECT_EQ(infos.Name(), each.name);
        EXPECT_EQ(infos.GetNLSName(), each.displayName);
        EXPECT_EQ(infos.Type()->Name(), each.valueType);
        EXPECT_EQ(infos.GetMaxLength(), each.maxLength);
        EXPECT_EQ(infos.IsComputed(), each.computed);
    }
    KOVAttributeInfos infos;
    EXPECT_EQ(KOVDibAnnYubDisplay::GetPreciseTypeAndAttrInfos(sheet, "Coating", type, infos), E_FAIL);

    KOVUnicodeString name;
    // The logical name belongs to the product's type: it is refused for the general Feature type.
    // The mapping runs one way, from "Designation" to "Title", and asking for "Title" itself
    // fails.
    EXPECT_EQ(KOVYubSharedServices::GetAttributeUsedForLogicalName(feature, name), E_FAIL);
    EXPECT_EQ(KOVYubPLMDefinitions::FindMappedAttribute("Title", name), E_FAIL);
    EXPECT_EQ(KOVYubSharedServices::GetAttributeUsedForLogicalName(KOVYubSharedServices::Type(product), name), S_OK);
    EXPECT_EQ(name, "Title");
    // The variable is assigned anew within the call because the previous lookup already left
    // "Title" in it, which would hide a call that wrote nothing.
    EXPECT_EQ(KOVYubPLMDefinitions::FindMappedAttribute("Designation", name = ""), S_OK);
    EXPECT_EQ(name, "Title");
}

} // namespace
