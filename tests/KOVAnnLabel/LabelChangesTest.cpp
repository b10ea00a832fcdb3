// What people change in labels, while these follow their definition.
#include "KOVAnnModelToolbox.h"
#include "KOVAnnTemplateServices.h"
#include "KOVI2DGeoVisu.h"
#include "KOVIAnnIsolate.h"
#include "KOVIAnnLabelInstanceModel.h"
#include "KOVIAnnLegendTableItem.h"
#include "KOVIDftTextRange.h"
#include "KOVIDrwText.h"
#include "KOVIEventPublisher.h"
#include "KOVIModelEvents.h"
#include "KOVISpecAttrAccess.h"
#include "KOVIVisProperties.h"
#include "KOVIYubParmFactory.h"
#include "KOVKeysDrwAnnSymbol.h"
#include "KOVLayer.h"
#include "KOVNotification.h"
#include "Labels.h"
#include <functional>
#include <map>
#include <sstream>
#include <stdexcept>

namespace {

using Services = KOVAnnLabelServices;
using LabelChanges = Labels;

/// What a label or an element of its own notes of its definition, as it is stored: hash keys by settings.
using Notes = std::map<std::string, unsigned>;

// Splits the stored string at blanks into a name and a number by turns, so a name must not contain
// a blank. An empty string gives an empty map, and a name that occurs twice keeps its last number.
Notes ReadNotes(const KOVISpecAttrAccess_var& keeper)
{
    std::istringstream stored(keeper->GetString(keeper->GetAttrKey("NotesOfDefinition")).ConvertToUTF8());
    Notes notes;
    // The name is read in the condition and its number in the body, so the blank that WriteNotes
    // leaves at the end just makes the next read fail and ends the loop.
    for (std::string setting; stored >> setting;) stored >> notes[setting];
    return notes;
}

// The inverse of ReadNotes: {"Look": 5, "Name": 7} is stored as "Look 5 Name 7 ". It replaces the
// whole string, so a test that wants to alter one note has to read them all, change the map and
// write it back.
void WriteNotes(const KOVISpecAttrAccess_var& keeper, const Notes& notes)
{
    std::string stored;
    for (const auto& [setting, value] : notes) stored += setting + ' ' + std::to_string(value) + ' ';
    EXPECT_EQ(keeper->SetString(keeper->GetAttrKey("NotesOfDefinition"), stored), S_OK);
}

// Covers three ways to change a text: replacing it, inserting behind it and linking a parameter
// into it. The definition then changes twice, because a label could survive the first pass and
// still have noted its own words as if they came from the definition, which would lose them in the
// second.
TEST_F(LabelChanges, KeepTextsThatWereChangedInThem)
{
    const KOVIYubParm_var width = KOVIYubParmFactory_var(container_)->CreateReal("Width", 42);
    const struct {
        std::function<void(const KOVIDftText_var&)> edit;
        const char* text;
    } cases[] = {
        {[](const KOVIDftText_var& text) { text->SetString("Mine"); }, "Mine "},
        {[](const KOVIDftText_var& text) {
             KOVIDftTextRange_var range;
             // The range 0, 0 reaches to the end of the text here, so inserting after it turns
             // "Own" into "Own+".
             text->GetTextRange(range, 0, 0);
             range->InsertAfter("+");
         },
         "Own+ "},
        {[&](const KOVIDrwText_var& text) { text->InsertParameterLink(0, width.GetObject(), ""); }, "Own42 "},
    };
    std::vector<KOVIAnn2DSymbol_var> labels;
    // Lists of texts count from 1, so [1] is the first text of the label. The three labels are
    // made and edited before the definition changes for the first time, so they go through the
    // same two passes together.
    for (const auto& each : cases) each.edit(ListTexts(labels.emplace_back(AddLabel()))[1]);
    for (const char* string : {"New", "Newer"}) {
        library_.text_->SetString(string);
        Follow();
        // The expected strings end in a blank because GetTexts puts one behind each text that it
        // lists.
        for (std::size_t i = 0; i < labels.size(); ++i) EXPECT_EQ(GetTexts(labels[i]), cases[i].text);
    }
}

/// Values go on following in texts that read or look otherwise in the definition now. What a user does with the values
/// of a text is his as well.
TEST_F(LabelChanges, KeepTheValuesInTheirTexts)
{
    // Three labels start from the same "Own42". One is left alone, one has its link cut and one
    // gets a second link; then the words, the look and the value change, and each label must show
    // just the part that still reaches it.
    const KOVIYubParm_var width = KOVIYubParmFactory_var(container_)->CreateReal("Width", 42);
    const KOVIDrwText_var text = library_.text_;
    EXPECT_EQ(text->InsertParameterLink(0, width.GetObject(), ""), S_OK);
    const KOVIDftText_var over = Library::AddText(Library::GetContent(library_.definition_), {3, 13}, "Over");
    KOVIAnnPickableInSymbol_var(over)->SetPickableInSymbol(true);
    const KOVIAnn2DSymbol_var label = AddLabel(), isolated = AddLabel({30, 20}), doubled = AddLabel({60, 20});
    KOVIAnnLabelInstanceModel_var(GetInstance(label))->SetOverloaded(true); // so that the rest stays as it is drawn
    KOVI2DGeoVisu_var(sheet_)->GiveRep();
    // Cuts the link while the value is 42. This text has to go on saying 42 after the parameter
    // becomes 43.
    KOVIDrwText_var(ListTexts(isolated)[1])->Isolate(KOVIsolateFromAll);
    EXPECT_EQ(KOVIDrwText_var(ListTexts(doubled)[1])->InsertParameterLink(0, width.GetObject(), ""), S_OK);
    // Replaces letters 1 to 3 and leaves the linked value behind them, so the definition reads
    // "New42" and still has its link.
    text->SetStringAt("New", 1, 3);
    text->SetParameterOnSubString(PropertyBold, 1, 2, 1);
    Follow();
    // Valuated after the labels have followed, so "New43" proves that the link itself came along
    // and not just the digits that it showed at that time.
    width->Valuate(43.);
    sheet_->Update();
    EXPECT_EQ(GetTexts(label), "New43 Over ");
    EXPECT_EQ(GetTexts(isolated), "Own42 Over ");
    // The second link made this text its user's, so "New" doesn't reach it, yet both of its links
    // are alive: "Own", 43 and 43 again.
    EXPECT_EQ(GetTexts(doubled), "Own4343 Over ");
    EXPECT_EQ(Print(), KOVMakeSVG({KOVI2DGeoVisu_var(sheet_)->GiveRep(), 420, 297})) << "one over the other as before";
    const KOVIDrwText_var own = ListTexts(label)[1];
    KOVListValKOVBaseUnknown_var linked;
    own->GetLinkedObjects(linked);
    // Equality with a list of one also rules out that following added a second link to the same
    // parameter.
    EXPECT_EQ(linked, KOVListValKOVBaseUnknown_var({width}));
    // Letters 1 and 2 were made bold in the definition, so 2 is the last bold letter and 3 the
    // first plain one. Checking both sides of that border shows that the range was taken over as
    // it is and not stretched over the text.
    for (const int letter : {2, 3}) {
        int isBold = 0, isUniform = 0;
        own->GetParameterOnSubString(PropertyBold, letter, letter, isBold, isUniform);
        EXPECT_EQ(isBold, letter == 2) << letter;
    }
    // Marks the instance as out of date though nothing has changed in the definition, which makes
    // the next pass build the label again. The comparison below is one of objects, so an equal
    // text in a new object would fail.
    KOVISpecObject_var(GetInstance(label))->SetUpToDate(false);
    Follow();
    EXPECT_TRUE(ListTexts(label)[1] == own) << "made anew only when it has to be";
}

// The look of a text is kept as a whole: after one property is changed in the label, another one
// that changes in the definition, italic here, must not arrive either. Words and look are kept
// apart, though, so "New" still arrives. The second half checks the reverse, where words are typed
// and the look follows.
TEST_F(LabelChanges, KeepTheLookThatTheirUserGaveTexts)
{
    using Look = KOVIDrwTextProperties_var;
    const std::pair<const char*, std::function<void(const KOVIDrwText_var&)>> cases[] = {
        {"bold", [](const Look& text) { text->SetBold(true); }},
        {"one letter bold", [](const KOVIDrwText_var& text) { text->SetParameterOnSubString(PropertyBold, 1, 1, 1); }},
        {"large", [](const Look& text) { text->SetFontSize(7); }},
        {"coloured", [](const Look& text) { text->SetFontColor(250, 3, 7, 255); }},
        {"framed", [](const Look& text) { text->SetFrameType(KOVFrameRectangle); }},
        {"anchored", [](const Look& text) { text->SetAnchorPoint(KOVDrwAnchorPoint(5)); }},
        {"wrapped", [](const Look& text) { text->SetWrappingWidth(KOVWrapped, 30); }},
    };
    auto isBold = [](const Look& text) {
        bool on = false;
        text->GetBold(on);
        return on;
    };
    for (const auto& [name, change] : cases) {
        const KOVIAnn2DSymbol_var label = AddLabel();
        const KOVIDrwText_var text = ListTexts(label)[1];
        change(text);
        sheet_->Update();
        // Printed before a forced build with an unchanged definition, so any difference afterwards
        // means that the build itself damaged the user's look.
        const std::string before = Print();
        KOVISpecObject_var(GetInstance(label))->SetUpToDate(false);
        Follow();
        EXPECT_EQ(Print(), before) << name;
        Look(library_.text_)->SetItalic(true);
        library_.text_->SetString("New");
        Follow();
        // Starts as true so that a getter that leaves it untouched makes the test fail instead of
        // pass.
        bool isItalic = true;
        Look(text)->GetItalic(isItalic);
        EXPECT_FALSE(isItalic) << name;
        EXPECT_EQ(GetTexts(label), "New ") << name << ": what it says follows all the same";
        // The cases share one definition. It has to be plain and say "Own" again, and the label
        // has to go, before the next case adds and prints its own label.
        Look(library_.text_)->SetItalic(false);
        library_.text_->SetString("Own");
        KOVAnnModelToolbox::DeleteSpec(label.GetObject());
    }
    const KOVIAnn2DSymbol_var label = AddLabel();
    ListTexts(label)[1]->SetString("Typed");
    Look(library_.text_)->SetBold(true);
    Follow();
    EXPECT_TRUE(isBold(ListTexts(label)[1])) << "who types leaves the look to the definition";
    EXPECT_EQ(GetTexts(label), "Typed ");
    ListTexts(label)[1]->SetString("Again");
    // Bold came from the definition and is taken off in the label. The definition then changes its
    // size while it is still bold, so a look that went on following would bring bold back.
    Look(ListTexts(label)[1])->SetBold(false);
    Look(library_.text_)->SetFontSize(7);
    Follow();
    EXPECT_FALSE(isBold(ListTexts(label)[1]));
    EXPECT_EQ(GetTexts(label), "Again ");
}

/// They have no notes of what their labels were given.
TEST_F(LabelChanges, FollowInEverythingOnceInOlderDocuments)
{
    // The label gets one change of each kind, a typed text, an added text and an angle, and then
    // loses its notes, which leaves nothing to tell these changes from what the definition once
    // gave.
    const KOVIAnn2DSymbol_var label = AddLabel();
    const KOVIDftText_var typed = ListTexts(label)[1],
                          added = Library::AddText(Library::GetContent(label), {1, 1}, "Added");
    KOVIAnnPickableInSymbol_var(added)->SetPickableInSymbol(true);
    typed->SetString("Typed");
    label->SetOrientation(50);
    sheet_->Update();
    // Notes lie in three places: with the symbol, with its instance and with the text. The string
    // has to be removed from all three to get a label that knows nothing.
    for (const KOVISpecAttrAccess_var noted :
         {KOVBaseUnknown_var(label), KOVBaseUnknown_var(GetInstance(label)), KOVBaseUnknown_var(typed)})
        EXPECT_EQ(noted->UnsetValue(noted->GetAttrKey("NotesOfDefinition")), S_OK);
    // In the first round 30 replaces the user's 50, as without notes that can't be known for a
    // change. The words stay, though the definition says "New". The second round, with 40, shows
    // that the label goes on following after that.
    for (const double angle : {30., 40.}) {
        library_.definition_->SetOrientation(angle);
        library_.text_->SetString("New");
        Follow();
        EXPECT_EQ(label->GetOrientation(), angle);
        EXPECT_EQ(GetTexts(label), "Typed Added ");
    }
    // The same angle as before, but by now the label has notes again, so 50 counts as the user's
    // and holds against 30.
    label->SetOrientation(50);
    library_.definition_->SetOrientation(30);
    Follow();
    EXPECT_EQ(label->GetOrientation(), 50);
}

/// They noted how many elements of the definition had each reference, but no names.
TEST_F(LabelChanges, KnowCopiedTextsInOlderDocuments)
{
    // Turns present notes into older ones. It drops the names that begin with "Has" and puts one
    // count in their place, stored as the hash of the text "2", because both texts of the
    // definition share one reference. The texts lose their "Name" and "Words", so just the count
    // and the reference are left to go by.
    const auto makeOlder = [](const KOVIAnn2DSymbol_var& label) {
        Notes notes = ReadNotes(label);
        std::erase_if(notes, [](const auto& note) { return note.first.rfind("Has", 0) == 0; });
        const KOVListVal<KOVIDftText_var> texts = ListTexts(label);
        notes["Count" + KOVIAnnPickableInSymbol_var(texts[1])->GetAnnReference().ConvertToUTF8()] =
            KOVUnicodeString("2").ComputeHashKey();
        WriteNotes(label, notes);
        for (const KOVBaseUnknown_var text : texts) {
            Notes ofText = ReadNotes(text);
            for (const char* const setting : {"Name", "Words"}) ofText.erase(setting);
            WriteNotes(text, ofText);
        }
    };
    const Library other;
    other.text_->SetString("Other");
    for (const bool isFirstDeleted : {true, false}) {
        const Library library;
        library.text_->SetString("50");
        KOVBaseUnknown_var second;
        KOVAnnTemplateInstantiationServices::Instantiate(library.definition_.GetObject(), {2, 20}, nullptr,
                                                         library.text_.GetObject(), second);
        KOVIDftText_var(second)->SetString("65");
        std::vector<KOVIAnn2DSymbol_var> labels;
        // Label 0 stays as it is, label 1 has its first text typed over, label 2 its second, and
        // label 3 gets a text from a label of another definition.
        for (int i = 0; i < 4; ++i) labels.push_back(AddLabel(view_, {20. * i, 20}, library.definition_));
        ListTexts(labels[1])[1]->SetString("First");
        ListTexts(labels[2])[2]->SetString("Second");
        const KOVIAnn2DSymbol_var from = AddLabel(view_, {90, 20}, other.definition_);
        EXPECT_EQ(KOVIAnnSet_var(labels[3])->AddAnnotation(ListTexts(from)[1].GetObject()), S_OK);
        for (const KOVIAnn2DSymbol_var& label : labels) makeOlder(label);
        // One of two texts with the same reference goes, and the label has to find out which from
        // what its texts say.
        KOVAnnModelToolbox::DeleteSpec(isFirstDeleted ? library.text_.GetObject() : second.GetObject());
        // The second round builds the labels again with the notes that the first one left. The
        // result must not differ, or a label would change merely by being built once more.
        for (int build = 1; build <= 2; ++build) {
            Follow();
            std::string texts;
            for (const KOVIAnn2DSymbol_var& label : labels) {
                texts += GetTexts(label) + "| ";
                KOVISpecObject_var(GetInstance(label))->SetUpToDate(false);
            }
            // Typed words are not given up in doubt. With the first text deleted, label 1 still
            // has an unchanged "65" for the one that is left, so "First" stays beside it. Label 2
            // has "50" and "Second"; the outdated "50" goes and "Second" takes the place of the
            // remaining text.
            EXPECT_EQ(texts,
                      isFirstDeleted ? "65 | First 65 | Second | 65 Other | " : "50 | First | 50 Second | 50 Other | ");
        }
    }
}

/// They noted the layer with the look of a text, and what an angle counts from in another way.
TEST_F(LabelChanges, FollowByTheNotesOfOlderDocuments)
{
    constexpr unsigned LookOfPlainText = 2634579415;
    // Nothing is changed in this label by a user. If the older notes weren't understood, its
    // settings would look like changes of its own and would stop following.
    const KOVIAnn2DSymbol_var label = AddLabel();
    const KOVBaseUnknown_var text = ListTexts(label)[1], instance = GetInstance(label);
    Notes ofText = ReadNotes(text), ofInstance = ReadNotes(instance);
    // The newer note has to go when the older one is put in, as the label could otherwise be
    // judged by the newer one and the test would prove nothing.
    ofText.erase("LookOnAnyLayer");
    ofText["Look"] = LookOfPlainText;
    WriteNotes(text, ofText);
    ofInstance["OrientationReference"] = KOVUnicodeString("0|").ComputeHashKey();
    WriteNotes(instance, ofInstance);
    // Changes just the two settings whose notes were rewritten, the look of the text and the
    // reference of the angle, so that each has to be recognised by its older note to reach the
    // label.
    KOVIDrwTextProperties_var(library_.text_)->SetFontSize(7);
    KOVIDrwAnnotationComponent_var(library_.definition_)->SetOrientationReference(1);
    Follow();
    double size = 0;
    KOVIDrwTextProperties_var(text)->GetFontSize(size);
    EXPECT_EQ(size, 7);
    int reference = 0;
    KOVIDrwAnnotationComponent_var(label)->GetOrientationReference(reference);
    EXPECT_EQ(reference, 1);
}

/// Each setting follows until somebody changes it in the label, and goes along with copies.
TEST_F(LabelChanges, KeepWhatTheirUserChanged)
{
    // One setting with a way to write and to read it. Reading gives a double for enumerations,
    // colours and names as well, so that one loop can compare them all.
    struct Setting {
        const char* name;
        std::function<void(const KOVIAnn2DSymbol_var&, int)> set; ///< one of the values 0, 1 and 2
        std::function<double(const KOVIAnn2DSymbol_var&)> get;
    };
    using Symbol = KOVIAnn2DSymbol_var;
    using Look = KOVIDrwTextProperties_var;
    // The values 0, 1 and 2 must give three different results in each getter: 0, 30 and 60 for the
    // angle, 1, 2 and 3 for the scale. A new setting whose getter can't tell them apart would pass
    // without being tested.
    const Setting settings[] = {
        {"angle", [](const Symbol& s, int i) { s->SetOrientation(30 * i); },
         [](const Symbol& s) { return s->GetOrientation(); }},
        {"scale", [](const Symbol& s, int i) { s->SetScale(1 + i, 1 + i); },
         [](const Symbol& s) {
             double horizontal = 0, vertical = 0;
             s->GetScale(horizontal, vertical);
             return vertical;
         }},
        {"mirroring", [](const Symbol& s, int i) { Look(s)->SetMirroring(KOVDrwMirroringDefinition(1 + i)); },
         [](const Symbol& s) {
             KOVDrwMirroringDefinition mirroring = KOVMirroringNone;
             Look(s)->GetMirroring(mirroring);
             return double(mirroring);
         }},
        {"frame", [](const Symbol& s, int i) { Look(s)->SetFrameType(KOVDrwFrameType(KOVFrameRectangle + i)); },
         [](const Symbol& s) {
             KOVDrwFrameType frame = KOVFrameNone;
             Look(s)->GetFrameType(frame);
             return double(frame);
         }},
        {"anchor", [](const Symbol& s, int i) { Look(s)->SetAnchorPoint(KOVDrwAnchorPoint(21 + i)); },
         [](const Symbol& s) {
             KOVDrwAnchorPoint anchor = KOVAnchorTopLeft;
             Look(s)->GetAnchorPoint(anchor);
             return double(anchor);
         }},
        {"colour of the frame", [](const Symbol& s, int i) { Look(s)->SetFrameColor(10 + unsigned(i), 3, 7, 255); },
         [](const Symbol& s) {
             unsigned red = 0, green = 0, blue = 0, alpha = 0;
             Look(s)->GetFrameColor(red, green, blue, alpha);
             return double(red);
         }},
        {"name",
         [](const Symbol& s, int i) {
             // Names are compared by their length, so they have 2, 1 and 0 letters for the values
             // 0, 1 and 2. With the empty one the label must follow even when the definition has
             // its name taken away.
             KOVIAnnLegendTableItem_var(s)->SetDesignation(i == 2 ? "" : i ? "M" : "MM");
         },
         [](const Symbol& s) { return double(KOVIAnnLegendTableItem_var(s)->GetDesignation().GetLengthInChar()); }},
    };
    const KOVIAnn2DSymbol_var& definition = library_.definition_;
    for (const Setting& setting : settings) setting.set(definition, 0);
    // In each round the label gets the value 1 in one setting, while the definition takes just 0
    // and 2. The label's own value therefore can't equal the definition's by chance.
    for (const Setting& changed : settings) {
        const KOVIAnn2DSymbol_var label = AddLabel();
        changed.set(label, 1);
        const double own = changed.get(label);
        KOVBaseUnknown_var copy;
        // Copied after the change and before the definition moves on, so the copy has to bring
        // along which setting is its user's and not just the value.
        KOVAnnTemplateInstantiationServices::Instantiate(otherView_.GetObject(), {50, 60}, nullptr, label.GetObject(),
                                                         copy);
        sheet_->Update();
        // Ends with 0, which is also where the definition stood before the loop, so each round
        // starts from the same state.
        for (const int value : {2, 0}) {
            for (const Setting& setting : settings) setting.set(definition, value);
            Follow();
            for (const KOVIAnn2DSymbol_var& each : {label, KOVIAnn2DSymbol_var(copy)})
                for (const Setting& setting : settings)
                    EXPECT_EQ(setting.get(each), &setting == &changed ? own : setting.get(definition))
                        << changed.name << " is its own: " << setting.name << ", copy " << !(each == label);
        }
        // Gives up the label's own changes. The setting that was kept until now must take the
        // definition's value at the next build.
        KOVIAnnLabelInstanceModel_var(GetInstance(label))->SetOverloaded(false);
        KOVISpecObject_var(GetInstance(label))->SetUpToDate(false);
        sheet_->Update();
        EXPECT_EQ(changed.get(label), changed.get(definition)) << changed.name;
        for (const KOVBaseUnknown_var& each : {KOVBaseUnknown_var(label), copy})
            KOVAnnModelToolbox::DeleteSpec(each.GetObject());
    }
}

// Follows two labels side by side: in one the user chooses a master and later takes it away, the
// other is left to its definition. Taking it away is a choice too, so that label must stay without
// one when the definition gets a new master.
TEST_F(LabelChanges, KeepTheMasterThatTheirUserChose)
{
    const KOVIAnn2DSymbol_var &definition = library_.definition_, label = AddLabel(), other = AddLabel({60, 20});
    const KOVBaseUnknown_var own = ListTexts(label)[1];
    EXPECT_EQ(label->SetMaster(own.GetObject()), S_OK);
    // Both instances are marked as out of date first, so each step is checked after a real build,
    // even when the definition has not changed.
    const auto build = [&] {
        for (const KOVIAnn2DSymbol_var& each : {label, other})
            KOVISpecObject_var(GetInstance(each))->SetUpToDate(false);
        Follow();
    };
    build();
    EXPECT_TRUE(label->GetMaster() == own);
    definition->SetMaster(library_.text_.GetObject());
    build();
    // The definition's master is a text of the definition. The label must point to its own
    // counterpart of that text, not to the one in the library.
    EXPECT_TRUE(other->GetMaster() == ListTexts(other)[1]);
    label->ResetMaster();
    // Removes the very text that was the definition's master, then gives it another one. The
    // untouched label has to move on to its counterpart of "Next".
    KOVAnnModelToolbox::DeleteSpec(library_.text_.GetObject());
    const KOVIDftText_var next = Library::AddText(Library::GetContent(definition), {2, 12}, "Next");
    KOVIAnnPickableInSymbol_var(next)->SetPickableInSymbol(true);
    definition->SetMaster(next.GetObject());
    build();
    EXPECT_TRUE(other->GetMaster() == ListTexts(other)[1]);
    EXPECT_FALSE(KOVISpecAttrAccess_var(label)->GetSpecObject(KOVKeySetDraftCatalog::DrwAnnSymbolMaster));
}

// The chosen master is itself a label that the user put into this one. The definition has no
// counterpart for it, and a forced build must still leave the choice alone.
TEST_F(LabelChanges, KeepALabelAsTheirMaster)
{
    const KOVIAnn2DSymbol_var label = AddLabel(),
                              inner = AddLabel(Library::GetContent(label), {1, 2}, Library().definition_);
    EXPECT_EQ(label->SetMaster(inner.GetObject()), S_OK);
    KOVISpecObject_var(GetInstance(label))->SetUpToDate(false);
    Follow();
    EXPECT_TRUE(label->GetMaster() == inner);
}

// A layer is set in the label, but it doesn't count as a change of the look: the font size must go
// on following. Two sizes are tried because the first pass renews the notes, and the second shows
// that these still leave the layer out.
TEST_F(LabelChanges, FollowInTextsOnAnotherLayer)
{
    constexpr unsigned Layer = 7;
    const KOVIDrwTextProperties_var text = ListTexts(AddLabel())[1];
    KOVVisPropertiesValues values;
    values.SetLayer(Layer);
    KOVIVisProperties_var(text)->SetPropertiesAtt(values, KOVVPLayer, KOVGeometryNone);
    for (const double size : {7., 5.}) {
        KOVIDrwTextProperties_var(library_.text_)->SetFontSize(size);
        Follow();
        double present = 0;
        text->GetFontSize(present);
        EXPECT_EQ(present, size);
        unsigned layer = 0;
        KOVIVisProperties_var(text)->GetPropertiesAtt(values, KOVVPLayer, KOVGeometryNone);
        values.GetLayer(layer);
        EXPECT_EQ(layer, Layer);
    }
}

// The added text is also the master of the label, so a copy has to get both: the text as its
// user's own and a master that points to the copied text, not to the one in the original.
TEST_F(LabelChanges, KeepTheirUsersTextsInCopies)
{
    const KOVIAnn2DSymbol_var label = AddLabel();
    const KOVIDftText_var added = Library::AddText(Library::GetContent(label), {1, 1}, "Added");
    KOVIAnnPickableInSymbol_var(added)->SetPickableInSymbol(true);
    EXPECT_EQ(label->SetMaster(added.GetObject()), S_OK);
    KOVBaseUnknown_var copy;
    KOVAnnTemplateInstantiationServices::Instantiate(otherView_.GetObject(), {50, 60}, nullptr, label.GetObject(),
                                                     copy);
    // The first round sets the words that the text has already, so the added text is checked
    // without a change of words before "New" comes.
    for (const char* string : {"Own", "New"}) {
        library_.text_->SetString(string);
        Follow();
        for (const KOVIAnn2DSymbol_var& each : {label, KOVIAnn2DSymbol_var(copy)}) {
            EXPECT_EQ(GetTexts(each), std::string(string) + " Added ");
            EXPECT_TRUE(each->GetMaster() == ListTexts(each)[2]);
            KOVIAnnLabelInstanceModel_var(GetInstance(each))->SetOverloaded(false); // of its look
        }
    }
}

/// Both texts have one reference.
TEST_F(LabelChanges, FollowATextThatWasCopiedInTheirDefinition)
{
    // A copy inside the definition keeps the reference of its original, so the reference alone
    // can't tell which of the two was deleted below.
    KOVBaseUnknown_var copy;
    KOVAnnTemplateInstantiationServices::Instantiate(library_.definition_.GetObject(), {2, 20}, nullptr,
                                                     library_.text_.GetObject(), copy);
    KOVIDftText_var(copy)->SetString("Copy");
    const KOVIAnn2DSymbol_var label = AddLabel();
    EXPECT_EQ(GetTexts(label), "Own Copy ");
    KOVAnnModelToolbox::DeleteSpec(library_.text_.GetObject());
    Follow();
    EXPECT_EQ(GetTexts(label), "Copy ");
    // The same kind of copy, now made in the label: its reference also fits the definition's text,
    // but it has no counterpart there. It must be neither removed nor overwritten.
    KOVAnnTemplateInstantiationServices::Instantiate(label.GetObject(), {2, 20}, nullptr,
                                                     ListTexts(label)[1].GetObject(), copy);
    KOVIDftText_var(copy)->SetString("Mine");
    KOVISpecObject_var(GetInstance(label))->SetUpToDate(false);
    Follow();
    EXPECT_EQ(GetTexts(label), "Copy Mine ") << "one that was copied in the label is its user's";
    KOVMathPoint2D position;
    KOVIDftText_var(copy)->GetPosition(position);
    // The place is checked as well, since following would otherwise move the copy to where the
    // definition has its text.
    EXPECT_EQ(position, KOVMathPoint2D(2, 20));
}

/// Whatever both say, and however the definition changes.
TEST_F(LabelChanges, KeepWhatWasTypedWhereItWasTyped)
{
    // Both texts of the definition say "50" and have one reference, so neither words nor reference
    // tell them apart. The labels are typed into at the first text, at the second and at neither.
    const KOVIDftText_var first = library_.text_;
    first->SetString("50");
    KOVBaseUnknown_var copy;
    KOVAnnTemplateInstantiationServices::Instantiate(library_.definition_.GetObject(), {2, 20}, nullptr,
                                                     first.GetObject(), copy);
    const KOVIDftText_var second = copy;
    const KOVIAnn2DSymbol_var labels[] = {AddLabel(), AddLabel({60, 20}), AddLabel({90, 20})};
    ListTexts(labels[0])[1]->SetString("Typed");
    ListTexts(labels[1])[2]->SetString("Typed");
    // Checks twice, the second time after a forced build. It leaves the instances marked as out of
    // date at the end, so the next step also starts with a build.
    const auto expect = [&](const char* inFirst, const char* inSecond, const char* inNeither) {
        for (int build = 1; build <= 2; ++build) {
            Follow();
            EXPECT_EQ(GetTexts(labels[0]), inFirst);
            EXPECT_EQ(GetTexts(labels[1]), inSecond);
            EXPECT_EQ(GetTexts(labels[2]), inNeither);
            for (const KOVIAnn2DSymbol_var& label : labels) KOVISpecObject_var(GetInstance(label))->SetUpToDate(false);
        }
    };
    first->SetString("65");
    expect("Typed 50 ", "65 Typed ", "65 50 ");
    // The words change places: "65" moves from the first text to the second. Matching by what a
    // text said last would now put "Typed" in the wrong one.
    first->SetString("50");
    second->SetString("65");
    expect("Typed 65 ", "50 Typed ", "50 65 ");
    // The first text takes along what was typed in it, so label 0 is left with "65", while "Typed"
    // in the second text of label 1 stays.
    KOVAnnModelToolbox::DeleteSpec(first.GetObject());
    expect("65 ", "Typed ", "65 ");
}

/// In the definition's order, as nothing else tells them apart there, unless one is missing.
TEST_F(LabelChanges, KeepWhatWasTypedInNewEditionsWithCopiedTexts)
{
    library_.text_->SetString("50");
    KOVBaseUnknown_var second;
    KOVAnnTemplateInstantiationServices::Instantiate(library_.definition_.GetObject(), {2, 20}, nullptr,
                                                     library_.text_.GetObject(), second);
    KOVIDftText_var(second)->SetString("65");
    const KOVIAnn2DSymbol_var label = AddLabel();
    ListTexts(label)[1]->SetString("First");
    ListTexts(label)[2]->SetString("Second");
    const KOVDrawingDocument_var editions(new KOVDrawingDocument);
    const KOVISpecObject_var view = editions->CreateView(editions->CreateSheet("", 100, 100), "", 0, 0);
    // Each call puts another copy of the definition into the other document and makes the label
    // follow that one. The label therefore meets new objects each time and can't recognise the
    // texts by identity.
    const auto replace = [&] {
        KOVBaseUnknown_var definition;
        KOVAnnTemplateInstantiationServices::Instantiate(view.GetObject(), {50, 60}, nullptr,
                                                         library_.definition_.GetObject(), definition);
        EXPECT_EQ(GetInstance(label)->ReplaceLabel(definition.GetObject()), S_OK);
        return GetTexts(label);
    };
    // The first text now says what the second said before. By words "Second" would go to the first
    // text; the order has to decide, which gives "First Second ".
    library_.text_->SetString("65");
    KOVIDftText_var(second)->SetString("80");
    EXPECT_EQ(replace(), "First Second ");
    KOVAnnModelToolbox::DeleteSpec(library_.text_.GetObject());
    // With one text missing the order no longer helps. The one that is left says "80", as the
    // label last saw in its second text, so "Second" stays and "First" goes.
    EXPECT_EQ(replace(), "Second ");
}

/// A definition may be a label itself, be copied out of reach of its library, or be begun with what lies in a label.
TEST_F(LabelChanges, KeepWhatWasTypedHoweverTheyCameByTheirDefinition)
{
    const KOVIDftText_var first = library_.text_;
    KOVBaseUnknown_var copy;
    KOVAnnTemplateInstantiationServices::Instantiate(library_.definition_.GetObject(), {2, 20}, nullptr,
                                                     first.GetObject(), copy);
    const KOVDrawingDocument_var between(new KOVDrawingDocument);
    const KOVISpecObject_var view = between->CreateView(between->CreateSheet("", 100, 100), "", 0, 0);
    // A chain of two steps: the library's definition, a label of it in another document, and a
    // label of that label. Each step has a typed text of its own, and "Between" has to reach the
    // outer label as if it were the definition's.
    const KOVIAnn2DSymbol_var label = AddLabel(view, {10, 20}, library_.definition_),
                              outer = AddLabel(view_, {10, 20}, label);
    ListTexts(label)[2]->SetString("Between");
    ListTexts(outer)[1]->SetString("Typed");
    // Works from the library outwards. The label in between has to be synchronised and updated
    // first, or the outer one would follow its state from before the change.
    const auto follow = [&] {
        EXPECT_EQ(Services::SynchronizeAllLabelsWithLink(view), S_OK);
        view->Update();
        Follow();
    };
    first->SetString("1");
    const KOVIDftText_var more = Library::AddText(Library::GetContent(library_.definition_), {3, 13}, "More");
    KOVIAnnPickableInSymbol_var(more)->SetPickableInSymbol(true);
    follow();
    EXPECT_EQ(GetTexts(outer), "Typed Between More ");
    KOVAnnModelToolbox::DeleteSpec(more.GetObject());
    follow();
    EXPECT_EQ(GetTexts(outer), "Typed Between ");
    // With the document in between unloaded the outer label can't ask its definition while it
    // moves to another view, so what it has must be enough to keep both texts.
    between->SetLoaded(false);
    EXPECT_EQ(KOVIAnnSet_var(otherView_)->AddAnnotation(outer.GetObject()), S_OK);
    sheet_->Update();
    EXPECT_EQ(GetTexts(outer), "Typed Between ");
    between->SetLoaded(true);
    // The deletion has to pass through both steps. "Typed" goes with it, because the text it was
    // typed in no longer exists at the start of the chain.
    KOVAnnModelToolbox::DeleteSpec(first.GetObject());
    follow();
    EXPECT_EQ(GetTexts(label), "Between ");
    EXPECT_EQ(GetTexts(outer), "Between ");
}

/// Their definition may have got it after those labels were synchronised.
TEST_F(LabelChanges, KeepWhatWasTypedWhereOlderLabelsLie)
{
    for (const bool isLoaded : {true, false})
        for (const bool isCarried : {true, false}) {
            const Library library;
            const KOVIDrwTable_var table = library.AddTable({"TAG", "V-101", "SIZE", "DN 50"}, 2);
            // Two labels of one definition in two views. Just the first view is synchronised after
            // the definition grows, so the other one still knows the definition without the new
            // row and text.
            const KOVIAnn2DSymbol_var label = AddLabel(view_, {10, 20}, library.definition_),
                                      older = AddLabel(otherView_, {10, 20}, library.definition_);
            EXPECT_EQ(table->AddRow(1, {"REV", "A"}), S_OK);
            const KOVIDftText_var added = Library::AddText(Library::GetContent(library.definition_), {2, 20}, "New");
            KOVIAnnPickableInSymbol_var(added)->SetPickableInSymbol(true);
            Services::SynchronizeAllLabelsWithLink(view_);
            sheet_->Update();
            // Cell 2 is the value in the row "REV", which was put at the top. The label thus has
            // typed content in two things that the other view has never heard of.
            KOVIDftText_var(ListCells(label)[2])->SetString("C");
            ListTexts(label)[2]->SetString("Typed");

            library.document_->SetLoaded(isLoaded);
            // Stays the label itself when that is carried over, and becomes the copy otherwise, so
            // the checks below serve both ways.
            KOVBaseUnknown_var moved = label;
            if (isCarried)
                EXPECT_EQ(KOVIAnnSet_var(otherView_)->AddAnnotation(label.GetObject()), S_OK);
            else
                KOVAnnTemplateInstantiationServices::Instantiate(otherView_.GetObject(), {50, 60}, nullptr,
                                                                 label.GetObject(), moved);
            const auto expectTyped = [&](const char* when) {
                EXPECT_EQ(GetStrings(ListCells(moved)), "REV C TAG V-101 SIZE DN 50 ") << when;
                EXPECT_EQ(GetTexts(moved), "Own Typed ") << when;
            };
            sheet_->Update();
            expectTyped("at once");
            // The arrival must not bring the older label forward: it gets the new row later, when
            // its own view is synchronised.
            EXPECT_EQ(GetStrings(ListCells(older)), "TAG V-101 SIZE DN 50 ");
            KOVISpecObject_var(GetInstance(moved))->SetUpToDate(false);
            sheet_->Update();
            expectTyped("built again");
            library.document_->SetLoaded(true);
            Follow();
            expectTyped("synchronised");
            EXPECT_EQ(GetStrings(ListCells(older)), "REV A TAG V-101 SIZE DN 50 ");
            // Deleting the row and the text in the definition must take the typed "C" and "Typed"
            // with them. Until then they were kept as changes to the definition's content, not as
            // additions of the user.
            table->DeleteRow(1);
            KOVAnnModelToolbox::DeleteSpec(added.GetObject());
            Follow();
            EXPECT_EQ(GetStrings(ListCells(moved)), "TAG V-101 SIZE DN 50 ");
            EXPECT_EQ(GetTexts(moved), "Own ");
        }
}

/// Their definition may be a label itself, in a library that follows later than they do.
TEST_F(LabelChanges, KeepWhatWasTypedBeforeTheirLibraryFollowed)
{
    for (const bool isRowReplaced : {false, true}) {
        const Library library, between;
        const KOVIDrwTable_var table = library.AddTable({"TAG", "V-101", "SIZE", "DN 50"}, 2);
        // Again a chain of two steps, but this time the outer label is brought forward first,
        // while the label in between still has the table without the new row.
        const KOVIAnn2DSymbol_var definition = AddLabel(between.view_, {10, 20}, library.definition_),
                                  label = AddLabel(view_, {10, 20}, definition);
        // Row 0 appends, so "REV" comes last, unlike row 1 in the test before, which puts it at
        // the top.
        EXPECT_EQ(table->AddRow(0, {"REV", "A"}), S_OK);
        if (isRowReplaced) table->DeleteRow(1);
        for (int i = 0; i < 2; ++i) Follow();
        KOVListVal<KOVIDftText_var> cells = ListCells(label);
        // Counted from the end because the row "TAG" may be gone: the last cell is the value of
        // "REV" and the one two before it the value of "SIZE", with either two or three rows.
        cells[cells.Size()]->SetString("C");
        cells[cells.Size() - 2]->SetString("DN 80");
        // Now the label in between catches up and gets its own cells for the new row. The outer
        // label has to match them with the ones it already has, or "C" would be lost or the row
        // doubled.
        Services::SynchronizeAllLabelsWithLink(between.view_);
        between.document_->GetRoot()->Update();
        Follow();
        const std::string kept = "SIZE DN 80 REV C ";
        EXPECT_EQ(GetStrings(ListCells(label)), isRowReplaced ? kept : "TAG V-101 " + kept);
    }
}

// Whether a text can be picked is switched off and on again in the label. In both states it must
// be recognised as the definition's, or following would add a second text beside it.
TEST_F(LabelChanges, KnowTextsThatCantBePickedInThemAnyMore)
{
    const KOVIAnn2DSymbol_var label = AddLabel();
    for (const bool isPickable : {false, true}) {
        KOVIAnnPickableInSymbol_var(ListTexts(label)[1])->SetPickableInSymbol(isPickable);
        library_.text_->SetString(isPickable ? "Newer" : "New");
        Follow();
        EXPECT_EQ(GetTexts(label), isPickable ? "Newer " : "New ");
    }
}

// A text from a label of another definition counts as this label's own. It stays through changes
// of the definition and even through a change to another one, where it comes first and the new
// text "Own" behind it.
TEST_F(LabelChanges, KeepTextsOfOtherLabels)
{
    const Library other;
    other.text_->SetString("Other");
    const KOVIAnn2DSymbol_var from = AddLabel(view_, {10, 20}, other.definition_), label = AddLabel();
    EXPECT_EQ(KOVIAnnSet_var(label)->AddAnnotation(ListTexts(from)[1].GetObject()), S_OK);
    for (const char* string : {"New", "Newer"}) {
        library_.text_->SetString(string);
        Follow();
        EXPECT_EQ(GetTexts(label), std::string(string) + " Other ");
    }
    EXPECT_EQ(GetInstance(label)->ReplaceLabel(Library().definition_.GetObject()), S_OK);
    EXPECT_EQ(GetTexts(label), "Other Own ");
}

/// A new edition of a library has copies of the same definitions.
TEST_F(LabelChanges, KeepWhatWasTypedWhenTheirLibraryIsReplaced)
{
    const KOVDrawingDocument_var edition(new KOVDrawingDocument);
    const KOVISpecObject_var view = edition->CreateView(edition->CreateSheet("", 100, 100), "", 0, 0);
    KOVBaseUnknown_var definition;
    KOVAnnTemplateInstantiationServices::Instantiate(view.GetObject(), {50, 60}, nullptr,
                                                     library_.definition_.GetObject(), definition);
    const KOVIAnn2DSymbol_var label = AddLabel();
    ListTexts(label)[1]->SetString("Typed");
    EXPECT_EQ(GetInstance(label)->ReplaceLabel(definition.GetObject()), S_OK);
    EXPECT_EQ(GetTexts(label), "Typed ");
}

/// Neither when they follow a new edition of their definition nor when that changes.
TEST_F(LabelChanges, KeepWhatWasTypedWhenAListenerInterruptsThem)
{
    library_.AddTable({"a", "b"});
    const KOVIDftText_var later = Library::AddText(Library::GetContent(library_.definition_), {2, 50}, "Later");
    KOVIAnnPickableInSymbol_var(later)->SetPickableInSymbol(true);
    const KOVDrawingDocument_var editions(new KOVDrawingDocument);
    const KOVISpecObject_var view = editions->CreateView(editions->CreateSheet("", 100, 100), "", 0, 0);
    // The notification at which the listener throws. It rises by one in each round, so the work is
    // broken off at one point after another until a round gets through.
    int last = 0;
    for (bool isInterrupted = true; isInterrupted;) {
        const KOVIAnn2DSymbol_var label = AddLabel();
        KOVIDftText_var(ListCells(label)[2])->SetString("cell");
        ListTexts(label)[2]->SetString("text");
        KOVBaseUnknown_var edition;
        KOVAnnTemplateInstantiationServices::Instantiate(view.GetObject(), {50, 60}, nullptr,
                                                         library_.definition_.GetObject(), edition);
        const KOVIDrwTable_var table = GetTable(edition);
        // Each change is followed by a plain pass that can finish it if it was broken off. Both
        // tables get a new first row, the first before the label is replaced and the second while
        // it follows, hence "new new" at the end.
        const std::function<void()> changes[] = {
            [&] {
                table->AddRow(1, {"new"});
                GetInstance(label)->ReplaceLabel(edition.GetObject());
            },
            [&] { Follow(); },
            [&] {
                table->AddRow(1, {"new"});
                Follow();
            },
            [&] { Follow(); },
        };
        int heard = 0;
        ++last;
        KOVIModelEvents_var(view_)->GetDispatcher()->AddCallback(
            label, KOVModelConnexion, [&](const char*, KOVBaseUnknown*, const KOVNotification*, int) {
                // Compared for equality, so it throws once in a round and the passes after that
                // can finish. The count runs on over all four changes, which lets a failure fall
                // into any of them.
                if (++heard == last) throw std::runtime_error("a listener failed");
            });
        for (const auto& change : changes) {
            try {
                change();
            } catch (const std::runtime_error&) {
                // A build that broke off may have left the instance marked as finished. Without
                // this the next pass could skip it.
                KOVISpecObject_var(GetInstance(label))->SetUpToDate(false);
            }
        }
        EXPECT_EQ(GetTexts(label), "Own text ") << last;
        EXPECT_EQ(GetStrings(ListCells(label)), "new new a cell ") << last;
        // When fewer notifications came than the number aimed at, nothing was thrown and there are
        // no later points left to try, so this was the last round.
        isInterrupted = heard >= last;
        // Deleting the label may notify the listener once more. The next count is then above the
        // number aimed at, so nothing is thrown outside the try block.
        heard = last;
        KOVAnnModelToolbox::DeleteSpec(label.GetObject());
    }
    // Guards against a listener that is never called: the first round would then pass
    // uninterrupted, and the test would have checked nothing.
    EXPECT_GT(last, 1);
}

/// An import that was copied in part says nothing about what its labels have of their own.
TEST_F(LabelChanges, StayAsTheyAreWhenTheirSynchronisationIsInterrupted)
{
    const KOVIDrwTable_var definition = library_.AddTable({"a", "a"});
    KOVIAnnSymbolModel_var(library_.definition_)->SetScale(2, 2);
    const KOVIAnn2DSymbol_var label = AddLabel();
    const KOVBaseUnknown_var table = GetTable(label), text = ListTexts(label)[1];
    KOVIDftText_var(ListCells(label)[2])->SetString("typed");
    std::string cells = "a typed ";
    int last = 0, heard = 0;
    // Listens at the import, not at the view as in the test before, so the failure hits while the
    // definition is being copied and not while the label is built.
    KOVIModelEvents_var(GetImport(label))
        ->GetDispatcher()
        ->AddCallback(label, KOVModelConnexion, [&](const char*, KOVBaseUnknown*, const KOVNotification*, int) {
            if (++heard == last) throw std::runtime_error("a listener failed");
        });
    do {
        // The words are the number of the round, so they differ from those of the round before,
        // and the check can tell an old state from a new one.
        const std::string string = std::to_string(++last), before = GetTexts(label);
        heard = 0;
        library_.text_->SetString(string);
        definition->AddRow(1, {"a"}); // only its name tells it from the others
        try {
            Services::SynchronizeAllLabelsWithLink(view_);
        } catch (const std::runtime_error&) {
            KOVISpecObject_var(GetInstance(label))->SetUpToDate(false);
            sheet_->Update();
            // A label built from a half-copied import may show the old words or the new ones, but
            // nothing else. The scale is 2 before and after, so any other value would come from an
            // import that wasn't filled yet.
            EXPECT_TRUE(GetTexts(label) == before || GetTexts(label) == string + ' ') << last;
            double horizontal = 0, vertical = 0;
            KOVIAnnSymbolModel_var(label)->GetScale(horizontal, vertical);
            EXPECT_TRUE(horizontal == 2 && vertical == 2) << last;
        }
        // Taken before the label follows, as that pass can raise the count further and make an
        // uninterrupted round look interrupted.
        const bool isInterrupted = heard >= last;
        Follow();
        EXPECT_EQ(GetTexts(label), string + ' ');
        // The insertion also changes the string for the rounds to come: "a typed " becomes "a a
        // typed " in the first, as each round adds a row at the top.
        EXPECT_EQ(GetStrings(ListCells(label)), cells.insert(0, "a ")) << last;
        // Compares objects: a table or text that was thrown away and made again could show the
        // same content and would still fail here.
        EXPECT_TRUE(GetTable(label) == table && ListTexts(label)[1] == text) << last;
        if (!isInterrupted) break;
    } while (!HasFailure());
    EXPECT_GT(last, 1);
}

} // namespace
