/*
 * Tests texts with fields whose values come from elsewhere: the sheets, attributes of the product
 * or of the view and sheet around the text, and numbered or named values held by
 * KOVDibAnnServices. A test inserts fields at the selection, changes a source, and compares the
 * stored string with the runs of the picture. The two can differ for a while, because the picture
 * may show a new value before the text is built. The fixture's members are interfaces of one and
 * the same text, so a selection made through one decides where another inserts.
 */
#include "GetString.h"
#include "KOV2DCustomRep.h"
#include "KOVAnnAppTextToolbox.h"
#include "KOVAnnModelToolbox.h"
#include "KOVAnnTextFactoryImpl.h"
#include "KOVAttributeInfos.h"
#include "KOVCheck.h"
#include "KOVDibAnnServices.h"
#include "KOVDibOccurenceVisuAdapter.h"
#include "KOVDrwCpxText2DBagRep.h"
#include "KOVDrwTextGroup.h"
#include "KOVGraphicPrimitive.h"
#include "KOVI2DGeoVisu.h"
#include "KOVIAlias.h"
#include "KOVIAnnApplicativeText.h"
#include "KOVIAnnApplicativeTextModel.h"
#include "KOVIAnnFrameContent.h"
#include "KOVIAnnFrameContentManager.h"
#include "KOVIAnnPrivateText.h"
#include "KOVIAnnSet.h"
#include "KOVIAnnSubString.h"
#include "KOVIDftText.h"
#include "KOVIDftTextRange.h"
#include "KOVIDftViewPositioning.h"
#include "KOVIDibPrintGeoVisu.h"
#include "KOVIDrwPrintable.h"
#include "KOVIDrwPrivateText.h"
#include "KOVIDrwSubscriber.h"
#include "KOVIDrwSubString.h"
#include "KOVIDrwText.h"
#include "KOVIInstance.h"
#include "KOVIInstanceAttributes.h"
#include "KOVIType.h"
#include "KOVIYubParmFactory.h"
#include "KOVSceneGraph.h"
#include "KOVVisManager.h"
#include "TestDrawing.h"
#include "TestType.h"

KOV_TEST_TYPE(TellingText, "DrwText")

namespace {

/// A text whose own attributes are values of keys.
class OwnAttributes : public KOVIDibAppKeys {
public:
    using KOVIDibAppKeys::KOVIDibAppKeys;
    // Looks the key's attribute up on the text itself, by name. A name that the text doesn't have
    // gives E_FAIL, so the key stays without a value.
    HRESULT GetValue(const KOVIDibAppKey_var& key, KOVIValue_var& value) override
    {
        KOVAttributeInfos attribute;
        key->GetAttributeInfos(attribute);
        value = KOVIInstanceAttributes_var(this)->GetValue(attribute.Name());
        return value ? S_OK : E_FAIL;
    }
};

// Walks the picture depth first and ends each run of text with a bar, so the borders between runs
// can be compared too. Primitives that aren't text are passed over, and a picture without text
// gives an empty string.
std::string GetRuns(const KOVRep_var& rep)
{
    std::string runs;
    if (auto* bag = KOVSysDynamicCast<KOV2DBagRep>(rep.GetObject()))
        for (const KOVRep_var& child : bag->GetChildren()) runs += GetRuns(child);
    if (auto* custom = KOVSysDynamicCast<KOV2DCustomRep>(rep.GetObject()))
        for (int i = 0; i < custom->GetGPSize(); ++i)
            if (auto* run = KOVSysDynamicCast<KOV2DGeometricTextGP>(custom->GetGP(i).GetObject()))
                runs += run->GetText().ConvertToUTF8() + '|';
    return runs;
}

class ApplicativeTexts : public TestDrawing {
protected:
    std::string GetPicture() const { return GetRuns(KOVI2DGeoVisu_var(text_)->GiveRep()); }
    KOVListValKOVUnicodeString GetKeys() const
    {
        KOVListValKOVUnicodeString keys;
        EXPECT_EQ(fields_->GetListOfAppKeys(keys), S_OK);
        return keys;
    }
    KOVListValKOVUnicodeString GetValues(int mode) const
    {
        // The entry "old" must be gone afterwards, which shows that the call replaces the list. As
        // used below, mode 0 gives the source's present value, mode 1 the one the text held when
        // it was last built, and mode 2 nothing for a product key.
        KOVListValKOVUnicodeString values{"old"};
        EXPECT_EQ(fields_->GetListOfAppKeyValues(values, mode), S_OK);
        return values;
    }
    void SetProductAttribute(const char* name, const char* value) const
    {
        KOVIInstanceAttributes_var(drawing_)->SetValue(
            name, KOVParmDictionary::GetVolatileFactory()->CreateString(name, value));
    }
    static KOVIType_var GetType(const char* name)
    {
        KOVIType_var type;
        EXPECT_EQ(KOVGlobalFunctions::GetTypeDictionary()->FindType(name, "DrawingPackage", type), S_OK);
        return type;
    }

    // Declared before the three members below, which are initialised from it; members are
    // initialised in the order of their declaration, so this one has to stay first.
    const KOVIDrwText_var text_ = KOVAnnTextFactoryImpl(view_.GetObject()).CreateDrwText(10, 20, "");
    const KOVISpecObject_var feature_ = text_;
    const KOVIAnnApplicativeText_var fields_ = text_;
    const KOVIDrwSubString_var selection_ = text_;
};

TEST_F(ApplicativeTexts, FollowTheSheets)
{
    text_->SetStringAt("Sheet  of .", 0, 0);
    // Inserts at 11, before the full stop, and then at 7, between the two blanks. Working from the
    // back keeps the earlier position valid. The keys are listed in the order of insertion, so
    // nbSheet comes first although numSheet stands before it in the text.
    selection_->SetSelection(11, 0, 0);
    EXPECT_EQ(fields_->InsertAppKey("nbSheet"), S_OK);
    selection_->SetSelection(7, 0, 0);
    EXPECT_EQ(fields_->InsertAppKey("numSheet"), S_OK);
    EXPECT_EQ(GetString(text_), "Sheet 1 of 1.");
    EXPECT_EQ(GetPicture(), "Sheet |1| of |1|.|");
    EXPECT_EQ(GetKeys(), (KOVListValKOVUnicodeString{"nbSheet", "numSheet"}));

    const KOVISpecObject_var second = drawing_->CreateSheet("Two", 297, 210);
    EXPECT_EQ(GetString(text_), "Sheet 1 of 2.");
    const KOVISpecObject_var third = drawing_->CreateSheet("Three", 297, 210);
    // From here on the sheet is displayed, and the picture has to follow without an update. Moving
    // the sheet to place 3 gives 3 of 3; removing one before it lowers both numbers to 2.
    const KOV2DViewpoint_var viewpoint(new KOV2DViewpoint);
    EXPECT_EQ(KOVVisManager::GetVisManager()->AttachTo(sheet_.GetObject(), viewpoint), S_OK);
    drawing_->MoveSheet(sheet_, 3);
    EXPECT_EQ(GetString(text_), "Sheet 3 of 3.");
    EXPECT_EQ(GetPicture(), "Sheet |3| of |3|.|");
    drawing_->GetRoot()->RemoveComponent(second);
    EXPECT_EQ(GetString(text_), "Sheet 2 of 2.") << "a sheet before it goes";
    EXPECT_EQ(GetPicture(), "Sheet |2| of |2|.|") << "at once, before somebody's eyes";
    drawing_->MoveSheet(sheet_, 1);
    drawing_->GetRoot()->RemoveComponent(third);
    EXPECT_EQ(GetString(text_), "Sheet 1 of 1.") << "a sheet behind it goes";
}

TEST_F(ApplicativeTexts, FollowTheirProduct)
{
    SetProductAttribute("PartName", "Flange");
    text_->SetStringAt("Part: ", 0, 0);
    EXPECT_EQ(fields_->InsertAppKey("PartName"), S_OK);
    EXPECT_EQ(GetString(text_), "Part: Flange");
    EXPECT_EQ(GetPicture(), "Part: |Flange|");

    // A text in a second view shows the first view as its content. It must become out of date when
    // the product changes, although the key belongs to a text inside the linked view.
    const KOVISpecObject_var showsView = Add("DrwText", drawing_->CreateView(sheet_, "Other", 10, 20));
    KOVIAnnFrameContentManager_var(showsView)->SetFrameContent(view_, KOVFrameContentLink);
    sheet_->Update();
    SetProductAttribute("PartName", "Bush");
    EXPECT_FALSE(showsView->IsUpToDate());
    EXPECT_EQ(GetPicture(), "Part: |Bush|") << "at once";
    // The picture already shows Bush, but the stored string is still Flange until the view is
    // updated. Modes 1 and 0 tell the two apart.
    EXPECT_EQ(GetValues(1), KOVListValKOVUnicodeString{"Flange"});
    EXPECT_EQ(GetValues(0), KOVListValKOVUnicodeString{"Bush"});
    EXPECT_EQ(GetValues(2), KOVListValKOVUnicodeString());
    view_->Update();
    EXPECT_EQ(GetString(text_), "Part: Bush");

    // A value may be empty for a while, and have several lines.
    for (const char* name : {"", "Flanged\nbush\nlong", "", "Lid"}) {
        SetProductAttribute("PartName", name);
        // Building repeatedly must neither repeat the value nor lose the field. The empty names
        // matter most: a field without characters has to keep its place, so that the next name
        // lands behind "Part: " again.
        for (int build = 0; build < 3; ++build) feature_->Build();
        EXPECT_EQ(GetString(text_), std::string("Part: ") + name);
    }
    SetProductAttribute("PartName", "Flanged\nbush");
    EXPECT_EQ(GetPicture(), "Part: |Flanged||bush|");

    const KOVCheckLog log;
    // A key without an attribute is refused, unlike one whose attribute is merely empty, and the
    // list of keys stays as it was.
    EXPECT_EQ(fields_->InsertAppKey("Weight"), E_UNEXPECTED) << "which the product doesn't have";
    EXPECT_EQ(fields_->InsertAppKey(""), E_UNEXPECTED);
    EXPECT_EQ(GetKeys(), KOVListValKOVUnicodeString{"PartName"});
}

TEST_F(ApplicativeTexts, AreEditedBehindAValueThatChanged)
{
    SetProductAttribute("PartName", "Flange");
    text_->SetStringAt("A end", 0, 0);
    selection_->SetSelection(3, 0, 0);
    EXPECT_EQ(fields_->InsertAppKey("PartName"), S_OK);
    ASSERT_EQ(GetString(text_), "A Flangeend");
    for (const char* name : {"Lid", "Flanged bush", "Flanged\nbush", "Lid\n\n", ""}) {
        SetProductAttribute("PartName", name);
        const KOVRep_var rep = KOVI2DGeoVisu_var(text_)->GiveRep();
        const auto* bag = KOVSysDynamicCast<KOVDrwCpxText2DBagRep>(rep.GetObject());
        const auto* text = KOVSysDynamicCast<KOVDrwComplexTextRep>(bag->GetContentRep().GetObject());
        // Looks for the run "end" from the back, since the number of runs before it changes with
        // the lines of the value.
        int last = text->GetGPSize() - 1;
        auto isEnd = [&] {
            const auto* run = KOVSysDynamicCast<KOV2DGeometricTextGP>(text->GetGP(last).GetObject());
            return run && run->GetText() == "end";
        };
        while (last > 0 && !isEnd()) --last;
        // Locations refer to the stored string, "A Flangeend", even while the picture shows
        // another value. The e of end is character 9, after 2 + 6 others, and the d is 11, however
        // long the new value is. A place inside the value must not lie beyond 8, its last stored
        // character.
        EXPECT_EQ(text->GetCharLocation(last, 0), 9) << name;
        EXPECT_EQ(text->GetCharLocation(last, 2), 11) << name;
        EXPECT_LE(text->GetCharLocation(1, 11), 8) << name << ": a character of the value";
    }
    for (const char* name : {"Lid", "", "Flanged\nbush"}) {
        // Selects the last three characters by counting from the end, for example 9 to 11 of 11.
        // After the build the length has changed, and the selection must have moved with the word.
        selection_->SetSelection(int(GetString(text_).size()) - 2, int(GetString(text_).size()), 0);
        SetProductAttribute("PartName", name);
        feature_->Build();
        KOVUnicodeString selected;
        selection_->GetString(selected);
        EXPECT_EQ(selected, "end") << "is still selected behind " << name;
    }
}

TEST_F(ApplicativeTexts, HearOfTheirSourcesAlone)
{
    const KOVDrawingDocument_var other(new KOVDrawingDocument);
    SetProductAttribute("A", "1");
    SetProductAttribute("B", "2");
    EXPECT_EQ(fields_->InsertAppKey("A"), S_OK);
    EXPECT_EQ(fields_->InsertAppKey("B"), S_OK);
    Listen(feature_);
    const auto setOther = [&] {
        KOVIInstanceAttributes_var(other)->SetValue("A",
                                                    KOVParmDictionary::GetVolatileFactory()->CreateString("A", "9"));
    };
    // The other drawing has an attribute of the same name. Changing it must not reach this text,
    // so a name alone is not enough to be notified.
    setOther();
    EXPECT_EQ(TakeLog(), "");
    SetProductAttribute("A", "3");
    EXPECT_EQ(TakeLog(), "KOVModifyCellChanged ") << "once";
    const KOVIDrwSubscriber_var subscriber = text_;
    // Without its connection the text hears nothing of the change to 4; after connecting again,
    // the next change is reported once as before.
    subscriber->RemoveConnection();
    SetProductAttribute("A", "4");
    EXPECT_EQ(TakeLog(), "");
    subscriber->DoConnection();
    SetProductAttribute("A", "5");
    EXPECT_EQ(TakeLog(), "KOVModifyCellChanged ");

    // The copy shows 5 and 2, the present values of A and B. The original is then deleted and the
    // log emptied, so the event that follows the change to 6 can't stem from the deletion.
    const KOVISpecObject_var copy = feature_->InstanciateForCopy(container_, "");
    KOVIAnnSet_var(view_)->AddAnnotation(copy.GetObject());
    copy->Build();
    EXPECT_EQ(GetString(copy), "52") << "a copy has the same keys";
    KOVAnnModelToolbox::DeleteSpec(feature_.GetObject());
    TakeLog();
    SetProductAttribute("A", "6");
    EXPECT_EQ(TakeLog(), "KOVModifyCellChanged ") << "and follows them by itself";
}

TEST_F(ApplicativeTexts, FollowTheAttributesOfWhatLiesAboveThem)
{
    // Both keys ask for Name from the type Sheet, but find different owners. The normal one takes
    // the sheet's name, the special one the name of the view, which lies nearer to the text.
    const KOVIDibAppKey_var name = KOVDibAppKeyFactory::CreateAppKey(GetType("Sheet"), {nullptr, "Name"});
    const KOVIDibAppKey_var nearest = KOVDibAppKeyFactory::CreateAppSpecialKey(GetType("Sheet"), {nullptr, "Name"});
    EXPECT_EQ(fields_->InsertDibAppKey(name), S_OK);
    text_->SetStringAt("/", 6, 0);
    EXPECT_EQ(fields_->InsertDibAppKey(nearest), S_OK);
    EXPECT_EQ(GetString(text_), "Sheet/View");
    EXPECT_EQ(GetKeys(), (KOVListValKOVUnicodeString{"Sheet.&.Name.&.Normal", "Sheet.&.Name.&.Special"}));
    KOVListValKOVIDibAppKey_var keys;
    EXPECT_EQ(fields_->GetListOfDibAppKeys(keys), S_OK);
    ASSERT_EQ(keys.Size(), 2);
    EXPECT_FALSE(KOVIDibAppSpecialKey_var(keys[1]));
    EXPECT_TRUE(KOVIDibAppSpecialKey_var(keys[2]));

    GetPicture();
    KOVIAlias_var(sheet_)->SetAlias("Bush");
    EXPECT_EQ(GetPicture(), "Bush|/|View|");
    EXPECT_EQ(GetString(text_), "Bush/View");

    const KOVISpecObject_var other = drawing_->CreateSheet("Two", 297, 210);
    // While the keys are disconnected the new alias Lid passes unnoticed. Connecting them makes
    // the text follow the next alias again.
    KOVIAnnApplicativeTextModel_var(text_)->DisconnectKeys();
    KOVIAlias_var(sheet_)->SetAlias("Lid");
    EXPECT_EQ(GetString(text_), "Bush/View");
    KOVIAnnApplicativeTextModel_var(text_)->ConnectKeys();
    KOVIAlias_var(sheet_)->SetAlias("Plate");
    EXPECT_EQ(GetString(text_), "Plate/View");

    text_->SetStringAt("", 0, 0);
    // A scale below 1 is shown as a reduction: 0.4 gives 1 : 2.5, as 1 / 0.4 = 2.5. Further down,
    // 5 gives 5 : 1.
    KOVIDftViewPositioning_var(view_)->SetPositioning(0, 0, 0, 0.4);
    EXPECT_EQ(fields_->InsertDibAppKey(KOVDibAppKeyFactory::CreateAppKey(GetType("View"), {nullptr, "Scale"})), S_OK);
    EXPECT_EQ(GetString(text_), "1 : 2.5");

    // A special key finds the nearest that has the attribute, and follows it wherever that is.
    text_->SetStringAt("", 0, 0);
    for (const char* attribute : {"Width", "Scale", "Name"}) {
        const KOVIType_var sheet = GetType("Sheet");
        EXPECT_EQ(fields_->InsertDibAppKey(KOVDibAppKeyFactory::CreateAppSpecialKey(sheet, {nullptr, attribute})),
                  S_OK);
    }
    // Three values without anything between them: 420 from the sheet, as the view has no width,
    // then 1 : 2.5 and View from the view. The changes that follow are made at the owner of each
    // value and must arrive from there.
    EXPECT_EQ(GetString(text_), "4201 : 2.5View");
    KOVIInstanceAttributes_var(sheet_)->SetValue("Width", KOVParmDictionary::GetVolatileFactory()->CreateReal("", 594));
    KOVIDftViewPositioning_var(view_)->SetPositioning(0, 0, 0, 5);
    KOVIAlias_var(view_)->SetAlias("Front");
    EXPECT_EQ(GetString(text_), "5945 : 1Front");
    EXPECT_EQ(GetPicture(), "594|5 : 1|Front|");
    const KOVISpecObject_var moved = drawing_->CreateView(sheet_, "Side", 10, 20);
    EXPECT_TRUE(KOVIInstanceAttributes_var(moved)->GetValue("Scale")) << "which is listened to from here on";
    Listen(feature_);
    KOVIDftViewPositioning_var(moved)->SetPositioning(30, 40, 0, 1);
    EXPECT_EQ(TakeLog().find("KOVModify"), std::string::npos) << "it isn't drawn anew for a place";
}

TEST_F(ApplicativeTexts, ShowTheirOtherValuesThoughOneKeyHasNone)
{
    EXPECT_EQ(fields_->InsertAppKey("nbSheet"), S_OK);
    const KOVIAnnApplicativeTextModel_var model = text_;
    int unused = 0, missing = 0;
    // Both keys are made known to the text, but only Missing gets a group that shows it. That is
    // why numSheet is absent from the list of keys checked below. The group brings its own string,
    // " old", which stands until the attribute has a value.
    model->AddKey("numSheet", unused);
    model->AddKey("Missing", missing);
    KOVDrwTextGroup group;
    group.SetString(" old");
    group.SetParam(PropertyApplicationKey, missing);
    EXPECT_EQ(KOVIAnnPrivateText_var(text_)->InsertField(group, 0, 0), S_OK);
    EXPECT_EQ(GetString(text_), "1 old");
    Listen(feature_);
    drawing_->CreateSheet("Two", 297, 210);
    EXPECT_EQ(GetString(text_), "2 old");
    EXPECT_NE(TakeLog(), "");
    const KOVIDrwPrivateText_var content = text_;
    // The call reports failure because one key has no value, and it sends no event since the
    // string stays the same. The new number of sheets had already arrived despite the missing key.
    // Once the attribute exists, the same call succeeds and replaces " old".
    EXPECT_EQ(content->UpdateValuesAppKey(nullptr), E_FAIL);
    EXPECT_EQ(TakeLog(), "") << "it shows the same";
    EXPECT_EQ(GetKeys(), (KOVListValKOVUnicodeString{"nbSheet", "Missing"}));
    SetProductAttribute("Missing", " new");
    EXPECT_EQ(content->UpdateValuesAppKey(nullptr), S_OK);
    EXPECT_EQ(GetString(text_), "2 new");
}

TEST_F(ApplicativeTexts, ShowTheirKeysWhereTheyAreShown)
{
    SetProductAttribute("A", "alpha");
    const KOVISpecObject_var second = drawing_->CreateSheet("Two", 297, 210);
    const KOVISpecObject_var view = drawing_->CreateView(second, "Detail", 50, 60);
    KOVPathElement elsewhere;
    EXPECT_EQ(KOVAnnAppTextToolbox::BuildPath(view, elsewhere), S_OK);
    const struct {
        const char *key, *value; ///< null where the text can't be told
        const char* elsewhere;   ///< on the other sheet
        const char* without;     ///< that sheet: null where it is the same
    } cases[] = {
        {"nbSheet", "2", "2", "1"},
        {"numSheet", "1", "2", nullptr},
        {"A", "alpha", "alpha", nullptr},
        {"", nullptr, nullptr, nullptr},
        {"B", nullptr, nullptr, nullptr},
        {"Sheet.&.Name", nullptr, nullptr, nullptr},
        {"Sheet.&.Name.&.Normal", "Sheet", "Two", nullptr},
        {"View.&.Name.&.Normal", "View", "Detail", nullptr},
        {"View.&.None.&.Normal", "", "", nullptr},
        {"Bolt.&.nbSheet.&.Normal", "2", nullptr, "1"},
    };
    const KOVIAnnApplicativeTextModel_var model = text_;
    for (const auto& expected : cases) {
        const auto expect = [&](HRESULT result, const KOVUnicodeString& value, const char* wanted) {
            EXPECT_EQ(Succeeded(result), wanted != nullptr) << expected.key;
            EXPECT_EQ(value, wanted ? wanted : "") << expected.key;
        };
        KOVUnicodeString value, other, without;
        expect(KOVAnnAppTextToolbox::SolveKey(text_, expected.key, value, nullptr), value, expected.value);
        expect(KOVAnnAppTextToolbox::SolveKeyFromContext(&elsewhere, expected.key, other), other, expected.elsewhere);
        expect(KOVAnnAppTextToolbox::SolveKey(text_, expected.key, without, second), without,
               expected.without ? expected.without : expected.value);
        int position = 0;
        model->AddKey(expected.key, position);
    }
    KOVListValKOVUnicodeString values, shown;
    EXPECT_EQ(KOVAnnAppTextToolbox::GetListOfSolvedKeysWithContext(&elsewhere, text_, values), S_OK);
    // Builds the expected list from the same cases, in the order in which the loop added the keys.
    // Where the path gives no value the key itself is expected, so B appears as "B" and no entry
    // is skipped.
    for (const auto& expected : cases) shown.Append(expected.elsewhere ? expected.elsewhere : expected.key);
    EXPECT_EQ(values, shown) << "a value for each, that which has none as itself";
}

TEST_F(ApplicativeTexts, KeepTheirValuesInAViewWithoutSheet)
{
    for (const char* key : {"nbSheet", "numSheet"}) EXPECT_EQ(fields_->InsertAppKey(key), S_OK);
    const KOVISpecObject_var showsView = Add("DrwText", drawing_->CreateView(sheet_, "Other", 10, 20));
    KOVIAnnFrameContentManager_var(showsView)->SetFrameContent(view_, KOVFrameContentLink);
    const KOVDrawingDocument_var other(new KOVDrawingDocument);
    const KOVISpecObject_var place = other->CreateView(other->CreateSheet("Sheet", 420, 297), "View", 10, 20);
    const KOVCheckLog log;
    // Copies the text that shows the view, and with it what it shows, into another drawing. The
    // text within must still read 11, one digit for each key, after updating and building, and no
    // check may fail on the way.
    const KOVISpecObject_var copy = showsView->InstanciateForCopy(other->GetContainer(), "");
    EXPECT_EQ(KOVIAnnSet_var(place)->AddAnnotation(copy.GetObject()), S_OK);
    other->GetRoot()->Update();
    KOVIAnnFrameContent_var shown;
    ASSERT_EQ(KOVIAnnFrameContentManager_var(copy)->GetFrameContent(shown), S_OK);
    const KOVListValKOVBaseUnknown_var texts = KOVISpecObject_var(shown)->ListComponents(KOVIDrwText::ClassId());
    ASSERT_EQ(texts.Size(), 1);
    KOVISpecObject_var(texts[1])->Build();
    EXPECT_EQ(GetString(texts[1]), "11");
    EXPECT_TRUE(log.GetFailures().empty());
}

TEST_F(ApplicativeTexts, KeepTheirFieldsApartWhenOneGoes)
{
    SetProductAttribute("A", "alpha");
    SetProductAttribute("B", "beta");
    for (const char* key : {"A", "nbSheet", "B", "numSheet"}) EXPECT_EQ(fields_->InsertAppKey(key), S_OK);
    EXPECT_EQ(GetString(text_), "alpha1beta1");
    // Characters 1 to 6 are "alpha1", the fields of A and nbSheet. The keys behind them must stay
    // tied to their own fields: gamma has to replace beta, and the last digit must still be the
    // number of the sheet.
    text_->SetStringAt("", 1, 6); // the first two
    SetProductAttribute("B", "gamma");
    feature_->Build();
    EXPECT_EQ(GetString(text_), "gamma1");
    EXPECT_EQ(GetKeys(), (KOVListValKOVUnicodeString{"B", "numSheet"}));
    drawing_->CreateSheet("Two", 297, 210);
    drawing_->MoveSheet(sheet_, 2);
    EXPECT_EQ(GetString(text_), "gamma2");
}

TEST_F(ApplicativeTexts, EndTheSubscriptionOfAKeyThatTheyShowNoMore)
{
    SetProductAttribute("A", "1");
    EXPECT_EQ(fields_->InsertAppKey("A"), S_OK);
    const KOVIDibAppKey_var name = KOVDibAppKeyFactory::CreateAppKey(GetType("Sheet"), {nullptr, "Name"});
    EXPECT_EQ(fields_->InsertDibAppKey(name), S_OK);
    EXPECT_EQ(GetString(text_), "1Sheet");
    Listen(feature_);
    const auto isTold = [] { return TakeLog().find("KOVModifyCellChanged") != std::string::npos; };
    // Makes one change per source and reads the log after each. Reading empties it, so the second
    // answer concerns the alias alone. The attribute's values are one character long, which lets
    // the deletion of character 1 remove precisely its field.
    const auto hears = [&](const char* attribute, const char* alias) {
        SetProductAttribute("A", attribute);
        const bool ofProduct = isTold();
        KOVIAlias_var(sheet_)->SetAlias(alias);
        return std::pair(ofProduct, isTold());
    };
    EXPECT_EQ(hears("2", "Lid"), std::pair(true, true));
    text_->SetStringAt("", 1, 1);
    feature_->Build();
    EXPECT_EQ(hears("3", "Bush"), std::pair(false, true));
    text_->SetStringAt("plain", 0, 0);
    feature_->Build();
    EXPECT_EQ(hears("4", "Plate"), std::pair(false, false));
    EXPECT_TRUE(GetKeys().IsEmpty());
}

TEST_F(ApplicativeTexts, LoseTheFieldsThatAreTypedOver)
{
    SetProductAttribute("A", "alpha");
    KOVDibAnnServices::SetEAAttributeValue("ea_Mass", "id-7", "4 kg");
    KOVDibAnnServices::SetGAAttributeValue(3, "Friday");
    // The same steps run for three kinds of field: a key, a numbered text and a named attribute.
    // Each replaces the italic dash between a and b.
    const std::function<HRESULT()> insertions[] = {
        [&] { return fields_->InsertAppKey("A"); },
        [&] { return fields_->InsertAppText(3, "Monday"); },
        [&] { return KOVIAnnSubString_var(text_)->SetEAAttribute("Part", "ea_Mass", "id-7"); },
    };
    for (const auto& insert : insertions) {
        text_->SetStringAt("a-b", 0, 0);
        text_->SetParameterOnSubString(PropertyItalic, 2, 2, 1);
        selection_->SetSelection(2, 2, 0);
        ASSERT_EQ(insert(), S_OK);
        selection_->SetSelection(2, 2, 0); // which takes the whole field
        EXPECT_EQ(selection_->SetString("typed"), S_OK);
        feature_->Build();
        EXPECT_EQ(GetString(text_), "atypedb");
        // The printed picture looks the values up anew, so it would bring a value back if the
        // field had outlived the typing. The typed word fills characters 2 to 6 and is italic like
        // the dash.
        EXPECT_EQ(GetRuns(KOVIDibPrintGeoVisu_var(text_)->BuildRep()), "a|typed|b|");
        int italic = 0, uniform = 0;
        text_->GetParameterOnSubString(PropertyItalic, 2, 6, italic, uniform);
        EXPECT_EQ(std::pair(italic, uniform), std::pair(1, 1)) << "the look of the field";
    }
    // The numbered values are held outside the fixture and other tests use number 3 too, so it is
    // emptied again.
    KOVDibAnnServices::SetGAAttributeValue(3, "");
}

TEST_F(ApplicativeTexts, TakeNoKeysFromOtherTexts)
{
    SetProductAttribute("A", "alpha");
    SetProductAttribute("B", "beta");
    for (const char* key : {"A", "B"}) EXPECT_EQ(fields_->InsertAppKey(key), S_OK);
    KOVUnicodeString richText;
    KOVIDrwPrivateText_var(text_)->GetEncodedString(richText);

    const KOVIDrwText_var other = KOVAnnTextFactoryImpl(view_.GetObject()).CreateDrwText(10, 20, "");
    const auto paste = [&] {
        KOVIDftTextRange_var range;
        KOVIDftText_var(other)->GetTextRange(range, 0, 0);
        EXPECT_EQ(KOVIDrwPrivateText_var(range)->SetEncodedString(richText), S_OK);
    };
    // Pasted into another text, the two values arrive as one plain group. With the sheet number
    // inserted before them that makes two groups, counted from 1, and the second shows no value.
    paste();
    KOVIDrwSubString_var(other)->SetSelection(1, 0, 0);
    EXPECT_EQ(KOVIAnnApplicativeText_var(other)->InsertAppKey("numSheet"), S_OK);
    KOVISpecObject_var(other)->Build();
    EXPECT_EQ(GetString(other), "1alphabeta");
    KOVListPtrKOVDrwTextGroup* groups = nullptr;
    KOVIDrwPrivateText_var(other)->GetListOfGroup(groups);
    ASSERT_EQ(groups->Size(), 2);
    EXPECT_FALSE((*groups)[2]->ShowsValue());
    KOVIDrwPrivateText_var(text_)->SetEncodedString(richText);
    KOVIDrwPrivateText_var(text_)->GetListOfGroup(groups);
    EXPECT_TRUE((*groups)[2]->HasAppKey()) << "its own stay";

    // Copied by value, because the insertions below change the list that the pointer leads to. The
    // list is also fetched again after changes before it is read.
    const KOVDrwTextGroup own = *(*groups)[2];
    KOVDrwTextGroup field = own;
    field.SetValue("two\nlines");
    EXPECT_EQ(KOVIDrwPrivateText_var(other)->InsertTextGroup(field, 0, 0), S_OK);
    KOVIDrwPrivateText_var(other)->GetListOfGroup(groups);
    ASSERT_EQ(groups->Size(), 3);
    EXPECT_FALSE((*groups)[2]->ShowsValue() || (*groups)[3]->ShowsValue());
    // The text takes its own group back with its key, but not the altered one: a group whose value
    // no longer matches what the key shows becomes plain.
    for (const KOVDrwTextGroup& each : {own, field}) KOVIDrwPrivateText_var(text_)->InsertTextGroup(each, 0, 0);
    KOVIDrwPrivateText_var(text_)->GetListOfGroup(groups);
    EXPECT_TRUE((*groups)[3]->HasAppKey());
    EXPECT_FALSE((*groups)[4]->HasAppKey()) << "which shows something else";
}

TEST_F(ApplicativeTexts, ShowWhatTheyTellOfThemselves)
{
    const KOVIDrwText_var text = Add(TellingText);
    const KOVIType_var type = KOVIInstance_var(text)->Type();
    text->SetStringAt("Font: ", 0, 0);
    text->SetParameterOnSubString(PropertyFont, 0, 0, "SSS4");
    const KOVIAnnApplicativeText_var fields = text;
    // Inserts the same key twice at position 7, right behind "Font: ". The value is the text's own
    // font, so setting another font for the whole text has to change both fields, and reading the
    // font afterwards must give the new one.
    for (int i = 0; i < 2; ++i) {
        KOVIDrwSubString_var(text)->SetSelection(7, 0, 0);
        EXPECT_EQ(fields->InsertDibAppKey(KOVDibAppKeyFactory::CreateAppKey(type, {nullptr, "FontName"})), S_OK);
    }
    KOVIDrwSubString_var(text)->ResetSelection();
    text->SetParameterOnSubString(PropertyFont, 0, 0, "Sans");
    KOVISpecObject_var(text)->Build();
    KOVUnicodeString string, font;
    int uniform = 0;
    text->GetStringAt(string, 0, 0);
    EXPECT_EQ(string, "Font: SansSans");
    text->GetParameterOnSubString(PropertyFont, 0, 0, font, uniform);
    EXPECT_EQ(font, "Sans");
}

TEST_F(ApplicativeTexts, BecomePlain)
{
    SetProductAttribute("A", "two\nlines");
    text_->SetStringAt("x", 0, 0);
    selection_->SetSelection(1, 0, 0);
    EXPECT_EQ(fields_->InsertAppKey("A"), S_OK);
    EXPECT_EQ(fields_->InsertAppText(3, "Monday"), S_OK);
    KOVRawCollint numbers{7};
    EXPECT_EQ(fields_->GetListOfAppTexts(numbers), S_OK);
    // The numbers are appended to the 7 that was there, while the list of values just below is
    // replaced.
    EXPECT_EQ(numbers, (KOVRawCollint{7, 3}));
    KOVDibAnnServices::SetGAAttributeValue(3, "Friday");
    KOVListValKOVUnicodeString values{"old"};
    EXPECT_EQ(fields_->GetListOfAppTextValues(values), S_OK);
    EXPECT_EQ(values, KOVListValKOVUnicodeString{"Friday"});
    KOVDibAnnServices::SetGAAttributeValue(3, "");

    const std::string shown = GetString(text_);
    // Cleaning keeps the characters and removes the fields behind them. No group shows a value any
    // longer, and a later change of the attribute followed by a build leaves the string alone.
    EXPECT_EQ(fields_->CleanAppText(), S_OK);
    EXPECT_EQ(GetString(text_), shown);
    EXPECT_TRUE(GetKeys().IsEmpty());
    KOVListPtrKOVDrwTextGroup* groups = nullptr;
    KOVIDrwPrivateText_var(text_)->GetListOfGroup(groups);
    for (const KOVDrwTextGroup* group : *groups) EXPECT_FALSE(group->ShowsValue());
    GetPicture();
    SetProductAttribute("A", "other");
    feature_->Build();
    EXPECT_EQ(GetString(text_), shown);
}

TEST_F(ApplicativeTexts, BecomePlainAsTheyAreShown)
{
    SetProductAttribute("PartName", "Flange");
    text_->SetStringAt("Part: ", 0, 0);
    EXPECT_EQ(fields_->InsertAppKey("PartName"), S_OK);
    SetProductAttribute("PartName", "Lid");
    EXPECT_EQ(GetPicture(), "Part: |Lid|");
    // The text hasn't been built since the name changed to Lid, so cleaning must settle on what
    // the picture shows and not on the stored Flange.
    EXPECT_EQ(fields_->CleanAppText(), S_OK);
    EXPECT_EQ(GetString(text_), "Part: Lid");
}

TEST_F(ApplicativeTexts, ArePrintedWithTheValuesOfToday)
{
    text_->SetStringAt("Printed ", 0, 0);
    selection_->SetSelection(9, 0, 0);
    EXPECT_EQ(fields_->InsertAppText(3, "Monday"), S_OK);
    const KOVRep_var screen = KOVI2DGeoVisu_var(text_)->GiveRep();
    const KOVIDrwPrintable_var picture = text_;
    KOVDibAnnServices::SetGAAttributeValue(3, "Friday");
    // Printing builds a picture of its own with the present value, Friday. The one on the screen
    // must neither change nor be replaced, so it still shows Monday and is the same object as
    // before.
    EXPECT_EQ(GetRuns(KOVIDibPrintGeoVisu_var(text_)->BuildRep()), "Printed |Friday|");
    EXPECT_EQ(GetRuns(picture->BuildPrintableRep()), "Printed |Friday|");
    EXPECT_EQ(GetPicture(), "Printed |Monday|");
    EXPECT_TRUE(KOVI2DGeoVisu_var(text_)->GiveRep() == screen);
    KOVDibAnnServices::SetGAAttributeValue(3, "");
    text_->SetTextBoxDisplay(KOVShowGlobalBox);
    EXPECT_EQ(GetRuns(picture->BuildPrintableRep()), "");
}

TEST_F(ApplicativeTexts, ArePrintedWithEachValueInItsPlace)
{
    SetProductAttribute("PartName", "Flanged\nbush");
    EXPECT_EQ(fields_->InsertAppKey("PartName"), S_OK);
    const KOVIAnnSubString_var attributes = text_;
    // Adds a slash at the end and puts the insertion point behind it. Fields are thus kept apart,
    // and a value that ran into its neighbour would show in the runs.
    const auto goOn = [&] {
        text_->SetStringAt("/", int(GetString(text_).size()) + 1, 0);
        selection_->SetSelection(int(GetString(text_).size()) + 1, 0, 0);
    };
    for (const char* name : {"ea_Mass", "ea_Name", "ea_Size"}) {
        goOn();
        EXPECT_EQ(attributes->SetEAAttribute("Part", name, "id-7"), S_OK);
    }
    goOn();
    EXPECT_EQ(fields_->InsertAppText(3, "Monday\nnoon"), S_OK);

    // The values are set after the fields are in place, so the printed picture has to fetch them.
    // They have one, two or three lines, with either kind of line break. When the last one shrinks
    // from three lines to one, the runs before it must stay as they are.
    KOVDibAnnServices::SetEAAttributeValue("ea_Mass", "id-7", "4 kg\n(net)");
    KOVDibAnnServices::SetEAAttributeValue("ea_Name", "id-7", "B7");
    KOVDibAnnServices::SetEAAttributeValue("ea_Size", "id-7", "M8");
    KOVDibAnnServices::SetGAAttributeValue(3, "Friday\r\nnoon\nsharp");
    EXPECT_EQ(GetRuns(KOVIDibPrintGeoVisu_var(text_)->BuildRep()),
              "Flanged||bush|/|4 kg||(net)|/|B7|/|M8|/|Friday||noon|sharp|");
    KOVDibAnnServices::SetGAAttributeValue(3, "Friday");
    EXPECT_EQ(GetRuns(KOVIDibPrintGeoVisu_var(text_)->BuildRep()), "Flanged||bush|/|4 kg||(net)|/|B7|/|M8|/|Friday|");
    KOVDibAnnServices::SetGAAttributeValue(3, "");
}

TEST_F(ApplicativeTexts, ShowTheKeysOfTheirOccurrence)
{
    EXPECT_EQ(fields_->InsertAppKey("numSheet"), S_OK);
    const KOVISpecObject_var second = drawing_->CreateSheet("Two", 297, 210);
    KOVPathElement path;
    KOVAnnAppTextToolbox::BuildPath(drawing_->CreateView(second, "Detail", 50, 60), path);
    const KOVISpecObject_var occurrence = Make("DrwText_VCX");
    const KOVI2DGeoVisu_var visu = occurrence;
    // The occurrence shows the text as if it lay along the path to the second sheet, so numSheet
    // gives 2 there, although the text itself is on sheet 1. Screen and print must agree on this.
    KOVIDibOccurence_var(occurrence)->SetReference(text_, path);
    EXPECT_EQ(GetRuns(visu->GiveRep()), "2|");
    EXPECT_EQ(GetRuns(KOVIDibPrintGeoVisu_var(occurrence)->BuildRep()), "2|");

    KOVIDibOccurence_var(occurrence)->SetReference(view_, path);
    const KOVCheckLog log;
    EXPECT_TRUE(visu->GiveRep());
    EXPECT_EQ(GetRuns(visu->GiveRep()), "") << "a view is no text";
}

TEST_F(ApplicativeTexts, RefuseWhatIsNoField)
{
    const KOVCheckLog log;
    // Gives the calls a valid place, so the refusals that follow are due to their arguments: a
    // number outside the permitted ones, an empty text or a null key. Without a selection even
    // valid arguments fail, with E_FAIL.
    selection_->SetSelection(1, 0, 0);
    EXPECT_EQ(fields_->InsertAppText(6, "x"), E_UNEXPECTED);
    EXPECT_EQ(fields_->InsertAppText(-1, "x"), E_UNEXPECTED);
    EXPECT_EQ(fields_->InsertAppText(0, ""), E_UNEXPECTED);
    EXPECT_EQ(fields_->InsertDibAppKey(nullptr), E_UNEXPECTED);
    selection_->ResetSelection();
    EXPECT_EQ(fields_->InsertAppText(0, "x"), E_FAIL) << "nowhere";
    EXPECT_EQ(GetString(text_), "");
    EXPECT_TRUE(GetKeys().IsEmpty());
}

} // namespace

// Binds the attributes class to the type TellingText, so that texts of this type answer keys about
// themselves, while ordinary texts are unaffected.
KOV_BOA(KOVIDibAppKeys, OwnAttributes, TellingText)
