/*
 * Checks the record that an annotation leaves in its UDL object: identity, reference, place,
 * picture and text properties. Small adapters, bound to the test types at the end, answer with
 * fixed values that the tests find again in the record. The fixture puts an annotation into a
 * view, lets its provider create the object and reads the record through the factory services.
 * What is recorded depends on the adapters a type has, so the types differ in their bindings.
 */
#include "KOV2DCustomRep.h"
#include "KOVCheck.h"
#include "KOVDibUDLObjectsFactoryServices.h"
#include "KOVIDibPrintGeoVisu.h"
#include "KOVIDibUDLObject.h"
#include "KOVIDibUDLObjectProvider.h"
#include "KOVIDifContextAccess.h"
#include "KOVIDifGroupable.h"
#include "KOVISpecAttrAccess.h"
#include "KOVKeysDrwAnnSymbol.h"
#include "KOVKeysView.h"
#include "KOVRep.h"
#include "StubKOVIAnn3DPosition.h"
#include "StubKOVIAnnUDLPrint.h"
#include "StubKOVIDrwTextProperties.h"
#include "TestDrawing.h"

// The adapters are bound to these names, not to the types in quotes.
KOV_TEST_TYPE(WeldingType, "DrwWelding")
KOV_TEST_TYPE(RoughnessType, "DftRough")
KOV_TEST_TYPE(SymbolType, "AnnCalloutSymbol")

namespace {

namespace Keys = KOVKeySetDraftCatalog;

/// Refers to the feature's master, if it has one.
class Position : public StubKOVIAnn3DPosition<> {
public:
    using StubKOVIAnn3DPosition::StubKOVIAnn3DPosition;
    HRESULT GetReferenceObject(KOVBaseUnknown_var& reference) override
    {
        // Without a master the reference is null but the result is still S_OK, and the record then
        // holds an empty reference.
        return reference = KOVISpecAttrAccess_var(this)->GetSpecObject(Keys::DrwAnnSymbolMaster), S_OK;
    }
};

/// Knows its colour and font, not whether it is bold.
class Properties : public StubKOVIDrwTextProperties<> {
public:
    using StubKOVIDrwTextProperties::StubKOVIDrwTextProperties;
    HRESULT GetFontColor(unsigned& red, unsigned& green, unsigned& blue, unsigned& alpha) override
    {
        return red = 1, green = 2, blue = 3, alpha = 4, S_OK;
    }
    HRESULT GetFontSize(double& size) override { return size = 3.5, S_OK; }
    HRESULT GetFontName(KOVUnicodeString& name) override { return name = "My font", S_OK; }
    // Sets the value and fails nevertheless. The record must stay not bold, so a reader has to
    // heed the result and not just the output.
    HRESULT GetBold(bool& on) override { return on = true, E_NOTIMPL; }
    HRESULT GetItalic(bool& on) override { return on = true, S_OK; }
};

/// A picture that lies somewhere; its colour tells who made it.
KOVRep_var MakePicture(std::uint32_t colour)
{
    const KOVHandle<KOV2DBagRep> picture(new KOV2DBagRep);
    // The shift shows up in two checks: a type without a context takes its place from it, and the
    // recorded picture must have lost it.
    picture->SetMatrix(KOV3x3Matrix::Translation(5, 5));
    picture->SetGraphicAttributeSet({0, colour});
    return picture;
}

class PrintVisu : public KOVIDibPrintGeoVisu {
public:
    using KOVIDibPrintGeoVisu::KOVIDibPrintGeoVisu;
    KOVRep_var BuildRep() override { return MakePicture(1); }
};

class UDLPrint : public StubKOVIAnnUDLPrint<> {
public:
    using StubKOVIAnnUDLPrint::StubKOVIAnnUDLPrint;
    KOVRep_var BuildPrintRep() override { return MakePicture(2); }
};

class Context : public KOVIDifContextAccess {
public:
    using KOVIDifContextAccess::KOVIDifContextAccess;
    // This place wins over the picture's shift of (5, 5) for the types that have a context.
    KOVMathTransformation2D GetTransformation() override { return KOVMathTransformation2D(KOVMathVector2D(30, 40)); }
};

class UDLObject : public TestDrawing {
protected:
    KOVISpecObject_var MakeIn(const char* viewType, const char* type)
    {
        const KOVISpecObject_var element = Make(type);
        // With a null view type the element belongs to no view and so has no father. The scale of
        // 2 is what halves the places expected in a view.
        if (viewType)
            KOVISpecAttrAccess_var(drawing_->CreateView(sheet_, "", 100, 100, 2, viewType))
                ->SetSpecObject(Keys::ViewElements, element);
        return element;
    }
    /// The record of the UDL object that an annotation makes.
    const KOVDibUDLRecord& Record(const KOVISpecObject_var& annotation)
    {
        EXPECT_EQ(KOVIDibUDLObjectProvider_var(annotation)->CreateUDLObject(object_), S_OK);
        // The record is reached through object_, which is a member so that the object outlives
        // this call. Don't keep the returned reference across another call, which fills object_
        // again.
        return *KOVDibUDLObjectsFactoryServices::GetRecord(object_);
    }
    static KOVUnicodeString GetUUID(const KOVISpecObject_var& feature)
    {
        KOVUnicodeString uuid;
        KOVDibFeatPropertiesServices::GetFeatureUUID(feature.GetObject(), uuid);
        return uuid;
    }

    KOVIDibUDLObject_var object_;
};

TEST_F(UDLObject, RecordsWhatAnAnnotationIsAndWhereAndHowItLooks)
{
    // In a view the context's (30, 40) is divided by the scale 2 to (15, 20), while in the detail
    // it is kept. RoughnessType has no context, so its picture's shift of (5, 5) counts and
    // becomes (2.5, 2.5). Picture 2 appears only for SymbolType, the one type with a print adapter
    // of its own.
    const struct {
        const char *view, *type;
        std::uint32_t picture;
        KOVMathVector2D place;
    } cases[] = {{"View", WeldingType, 1, {15, 20}},      // in a view of scale 2
                 {"DrwDetail", WeldingType, 1, {30, 40}}, // in a group, which is scaled as a whole
                 {"View", SymbolType, 2, {15, 20}},
                 {"View", RoughnessType, 1, {2.5, 2.5}}}; // where its picture lies
    for (const auto& each : cases) {
        const KOVISpecObject_var annotation = MakeIn(each.view, each.type);
        const KOVDibUDLRecord& record = Record(annotation);
        EXPECT_EQ(record.identifier, GetUUID(annotation));
        EXPECT_EQ(record.reference, "");
        EXPECT_EQ(record.typeName, "Annotation");
        EXPECT_EQ(record.transformation.GetVector(), each.place) << each.view << " " << each.type;

        const auto* picture = KOVSysDynamicCast<KOV2DBagRep>(record.representation.GetObject());
        ASSERT_TRUE(picture);
        EXPECT_EQ(picture->GetGraphicAttributeSet().GetColourWord(), each.picture);
        EXPECT_EQ(picture->GetMatrix(), KOV3x3Matrix()) << "the place is recorded by itself";

        // Packs the four bytes with red lowest, so 1, 2, 3, 4 read as 0x04030201 and a swapped
        // channel would show.
        EXPECT_EQ(record.red | record.green << 8 | record.blue << 16 | record.alpha << 24, 0x04030201);
        EXPECT_EQ(record.fontSize, 3.5);
        EXPECT_EQ(record.fontName, "My font");
        EXPECT_EQ(record.fontFamily, "My font");
        EXPECT_FALSE(record.bold) << "not read";
        EXPECT_TRUE(record.italic);
    }

    // The master needs no view, as only its identifier is recorded.
    const KOVISpecObject_var symbol = MakeIn("View", SymbolType), master = MakeIn(nullptr, "DrwAnnSymbol");
    KOVISpecAttrAccess_var(symbol)->SetSpecObject(Keys::DrwAnnSymbolMaster, master);
    EXPECT_EQ(Record(symbol).reference, GetUUID(master));
}

TEST_F(UDLObject, KeepsWhatWasRecordedBeforeAFailure)
{
    const KOVISpecObject_var annotation = MakeIn(nullptr, WeldingType);
    const KOVCheckLog log;
    // Record also expects S_OK here: the failed check doesn't reach the caller as an error. The
    // type name is set before the place is asked for, the picture and the font after it.
    const KOVDibUDLRecord& record = Record(annotation);
    EXPECT_FALSE(log.GetFailures().empty()) << "an annotation without father has no place";
    EXPECT_EQ(record.typeName, "Annotation");
    EXPECT_FALSE(record.representation);
    EXPECT_EQ(record.fontSize, 0);
}

} // namespace

// SymbolType has both print adapters, and its picture 2 shows that KOVIAnnUDLPrint goes first. The
// last binding makes the detail a group, on which its unscaled place depends.
KOV_BOA(KOVIAnn3DPosition, Position, WeldingType, SymbolType, RoughnessType)
KOV_BOA(KOVIDrwTextProperties, Properties, WeldingType, SymbolType, RoughnessType)
KOV_BOA(KOVIDifContextAccess, Context, WeldingType, SymbolType)
KOV_BOA(KOVIDibPrintGeoVisu, PrintVisu, WeldingType, SymbolType, RoughnessType)
KOV_BOA(KOVIAnnUDLPrint, UDLPrint, SymbolType)
KOV_BOA(KOVIDifGroup, KOVIDifGroup, "DrwDetail")
