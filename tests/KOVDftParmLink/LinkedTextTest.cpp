/*
 * Checks that a text stays consistent with the links that it shows when links are cleaned, deleted
 * or changed. A text holds three lists that refer to one another by number: fields name a
 * definition, the end of a definition names a link, and links hold the values. Removing something
 * from one list therefore means renumbering the others. The fixture writes the three lists
 * together and reads them back as one string, so an expected state fits on one line. The later
 * tests use real parameters and count how often listeners hear of a change.
 */
#include "KOVAnnModelToolbox.h"
#include "KOVCheck.h"
#include "KOVDrwParmLinkFactory.h"
#include "KOVDrwTextGroup.h"
#include "KOVDrwTextModelListenerAdapter.h"
#include "KOVIAnnPrivateText.h"
#include "KOVIDibApplicativeDelete.h"
#include "KOVIDifPLMInformationAccess.h"
#include "KOVIDrwAnnotationUpdate.h"
#include "KOVIDrwParmLink.h"
#include "KOVIDrwParmLinks.h"
#include "KOVIDrwParmLinksMediator.h"
#include "KOVIDrwPrivateText.h"
#include "KOVIDrwText.h"
#include "KOVIDrwTextModelObservable.h"
#include "KOVIPLMComponent.h"
#include "KOVISpecAttrAccess.h"
#include "KOVIYubParmFactory.h"
#include "KOVKeysDrwParmLink.h"
#include "KOVKeysDrwText.h"
#include "LifeCycleObject.h"
#include "TestDrawing.h"

namespace {

namespace Keys = KOVKeySetDraftCatalog;
using Strings = KOVListValKOVUnicodeString;

/// A text whose fields, definitions and links are given and read together.
class LinkedTexts : public TestDrawing {
protected:
    /// A field for each number of a definition, plain text for 0. A link shows its letter; a capital stands for one to
    /// a document that isn't loaded.
    KOVISpecObject_var Write(const KOVRawCollint& fields, const Strings& definitions, const std::string& links)
    {
        const KOVISpecObject_var text = Add("DrwText");
        const KOVIAnnPrivateText_var content = text;
        const KOVISpecAttrAccess_var attributes = text;
        attributes->SetStringList(Keys::DrwTextDefinitionList, definitions);
        // The fields are put in one after the other at the same position, yet Read finds them in
        // the order of this list.
        for (int definition : fields) {
            KOVDrwTextGroup group;
            // Linked fields start as "?", which no link holds. Where it is still there afterwards,
            // the change renumbered the field without filling in a value.
            group.SetString(definition ? "?" : " and ");
            group.SetVariableIndex(definition);
            content->InsertField(group, 0, 0);
        }
        for (char name : links) {
            KOVISpecObject_var link;
            const KOVUnicodeString value(std::string(1, name));
            if (std::isupper(name))
                factory_.CreateExternalLink(mass_.GetObject(), "", true, link);
            else
                factory_.CreateNoLinkFromKUS(value, true, link);
            // Overwrites the value that the link took from its target, so that an external link
            // too can be told by its letter instead of "2.5 kg".
            KOVISpecAttrAccess_var(link)->SetString(Keys::DrwParmLinkValue, value);
            // Setting this attribute adds to the list instead of replacing it: "ab" ends up as two
            // links, numbered 1 and 2 from the left.
            attributes->SetSpecObject(Keys::DrwTextParmLinks, link);
        }
        // Keeps the external links from reaching the mass, so their letters stay. Tests that need
        // the part again have to load it themselves.
        part_->SetLoaded(false);
        return text;
    }
    // Puts the fields, the definitions and the values of the links between bars. Field text of
    // definition 1 is written as {1:b} and plain text as it is; without definitions and links,
    // what follows the fields is " | | ".
    static std::string Read(const KOVISpecObject_var& text)
    {
        std::string state;
        KOVListPtrKOVDrwTextGroup* groups = nullptr;
        KOVIDrwPrivateText_var(text)->GetListOfGroup(groups);
        for (const KOVDrwTextGroup* group : *groups) {
            const std::string string = group->GetString(KOVDrwTextGroup::WithEnd).ConvertToUTF8();
            // 0 marks plain text, so definitions are numbered from 1.
            const int definition = group->GetVariableIndex();
            state += definition ? "{" + std::to_string(definition) + ":" + string + "}" : string;
        }
        state += " |";
        for (const KOVUnicodeString& definition :
             KOVISpecAttrAccess_var(text)->GetStringList(Keys::DrwTextDefinitionList))
            state += " " + definition.ConvertToUTF8();
        state += " | ";
        for (const KOVIDrwParmLink_var& link : KOVIDrwParmLinks_var(text)->GetParmLinks()) {
            KOVUnicodeString value;
            link->GetStoredValue(value);
            state += value.ConvertToUTF8();
        }
        return state;
    }

    // Has to stay above mass_, which is created in its container.
    const KOVDrawingDocument_var part_{new KOVDrawingDocument};
    const KOVIYubParm_var mass_ = KOVIYubParmFactory_var(part_->GetContainer())->CreateReal("Mass", 2.5, "kg");
    KOVDrwParmLinkFactory factory_{container_};
};

TEST_F(LinkedTexts, StayInStepWithTheirLinks)
{
    // The changes share one signature so that they fit the table below, though only the removal of
    // a single link uses the second argument. They capture nothing, which lets them turn into
    // plain function pointers.
    const auto synchronise = [](KOVIDrwParmLinksMediator& text, const KOVIDrwParmLink_var&) {
        return text.SynchronizeTextFromParmLinks();
    };
    const auto clean = [](KOVIDrwParmLinksMediator& text, const KOVIDrwParmLink_var&) { return text.CleanVariables(); };
    const auto removeSecond = [](KOVIDrwParmLinksMediator& text, const KOVIDrwParmLink_var& second) {
        return text.RemoveParmLink(second.GetObject());
    };
    const auto removeExternal = [](KOVIDrwParmLinksMediator& text, const KOVIDrwParmLink_var&) {
        return text.RemoveAllExternalLinks();
    };
    const auto removeAll = [](KOVIDrwParmLinksMediator& text, const KOVIDrwParmLink_var&) {
        return text.RemoveAllLinks(0);
    };
    // In the first case definition 1 is ";;2", so field 1 shows link 2, "b", and field 2 shows
    // link 1, "a". In the third no field uses definition 1: it goes with link "a", definition 2
    // becomes 1, its ";;2" becomes ";;1" and both fields are renumbered. When link "b" of "abc" is
    // removed, its field stays as plain "?" and the third definition moves up to 2.
    const struct {
        KOVRawCollint fields;
        Strings definitions;
        const char* links;
        HRESULT (*change)(KOVIDrwParmLinksMediator& text, const KOVIDrwParmLink_var& second);
        HRESULT result;
        const char* state;
    } cases[] = {
        {{1, 0, 2}, {";;2", "A;B;1", ";;2"}, "ab", synchronise, S_OK, "{1:b} and {2:a} | ;;2 A;B;1 ;;2 | ab"},
        {{1, 0, 2}, {";;1", ";;2", ";;1"}, "ab", clean, S_OK, "{1:?} and {2:?} | ;;1 ;;2 | ab"},
        {{2, 0, 2}, {";;1", ";;2"}, "ab", clean, S_OK, "{1:?} and {1:?} | ;;1 | b"},
        {{1, 0, 2}, {";;1", ";;"}, "a", clean, S_FALSE, "{1:?} and {2:?} | ;;1 ;; | a"},
        {{0}, {";;1", ";;2"}, "abc", clean, S_OK, " and  | | "},
        {{1, 0, 2, 3}, {";;1", ";;2", ";;3"}, "abc", removeSecond, S_OK, "{1:?} and ?{2:?} | ;;1 ;;2 | ac"},
        {{3, 2, 0, 1}, {";;1", ";;2", ";;3"}, "AbC", removeExternal, S_OK, "?{1:?} and ? | ;;1 | b"},
        {{2, 0, 1}, {";;1", ";;2"}, "Ab", removeAll, S_OK, "? and ? | | "},
    };
    for (const auto& each : cases) {
        const KOVISpecObject_var text = Write(each.fields, each.definitions, each.links);
        // Taken before the change, while the numbering is still the one that Write gave.
        const KOVIDrwParmLink_var second = KOVIDrwParmLinks_var(text)->GetParmLinks().GetAt(2);
        // S_FALSE is expected where cleaning finds nothing to remove. A definition without a link
        // number, ";;", is then left in place if a field uses it.
        EXPECT_EQ(each.change(*KOVIDrwParmLinksMediator_var(text), second), each.result) << each.state;
        EXPECT_EQ(Read(text), each.state);
        // Write leaves the part unloaded, so it is loaded again for the next round.
        part_->SetLoaded(true);
    }

    // Two links but a single definition, so the numbers don't match up. The synchronisation
    // answers S_OK and changes nothing: the field still says "?" and not "a".
    const KOVISpecObject_var corrupt = Write({1}, {";;1"}, "ab");
    const KOVCheckLog log;
    EXPECT_EQ(KOVIDrwParmLinksMediator_var(corrupt)->SynchronizeTextFromParmLinks(), S_OK);
    EXPECT_EQ(Read(corrupt), "{1:?} | ;;1 | ab");
}

TEST_F(LinkedTexts, KeepTheValueOfALinkThatIsDeleted)
{
    using Delete = void (*)(const KOVISpecObject_var& link);
    // Four ways to delete a link that must leave the text in the same state. They take different
    // interfaces, so the text can't rely on being asked first.
    const Delete roads[] = {
        [](const KOVISpecObject_var& link) { KOVAnnModelToolbox::DeleteSpec(link.GetObject()); },
        [](const KOVISpecObject_var& link) { link->GetFather()->RemoveComponent(link); },
        [](const KOVISpecObject_var& link) { LifeCycleObject_var(link)->remove(KOVDeleted); },
        [](const KOVISpecObject_var& link) {
            // Not every link offers this interface; the others go by the toolbox, so the road
            // works for the three sets of links below.
            if (const KOVIDibApplicativeDelete_var user = link)
                user->Delete();
            else
                KOVAnnModelToolbox::DeleteSpec(link.GetObject()); // a copied value isn't seen by users
        },
    };
    for (const Delete& remove : roads) {
        // Links without a target, a mixture, and links to a part that isn't loaded have to behave
        // alike.
        for (const std::string links : {"abc", "Abc", "ABC"}) {
            // Definition 1 is used by the first and the last field, so deleting its link has to
            // turn two fields into plain text.
            const KOVISpecObject_var text = Write({1, 2, 0, 3, 1}, {";;1", ";;2", ";;3"}, links);
            // Fetched before anything is removed. The handles keep their places, so all[3] is
            // still the third link when the first is gone, and a handle turns null when its link
            // is deleted.
            const KOVListValKOVISpecObject_var all =
                KOVISpecAttrAccess_var(text)->GetSpecObjectList(Keys::DrwTextParmLinks);
            remove(all[1]);
            EXPECT_TRUE(all[1].IsNull());
            // Both fields of link 1 are plain "?" now, and definitions 2 and 3 have become 1 and
            // 2. The values are those of the links that are left.
            EXPECT_EQ(Read(text), "?{1:?} and {2:?}? | ;;1 ;;2 | " + links.substr(1));
            remove(all[3]);
            EXPECT_EQ(Read(text), "?{1:?} and ?? | ;;1 | " + links.substr(1, 1));
            // The second link is still there and has to go together with its text.
            KOVAnnModelToolbox::DeleteSpec(text.GetObject());
            EXPECT_TRUE(all[2].IsNull());
            part_->SetLoaded(true);
        }
    }
}

TEST_F(LinkedTexts, TellWhereTheirValuesComeFrom)
{
    const KOVIDifPLMInformationAccess_var none = Write({0}, {}, ""), text = Write({1, 2}, {";;1", ";;2"}, "AB");
    KOVUnicodeString id, type, relation, other;
    // A text without links isn't an error. The relation is answered with S_FALSE and the physical
    // id with S_OK, and both stay empty.
    EXPECT_EQ(none->GetLinkRelationId(relation), S_FALSE);
    EXPECT_EQ(none->GetLinkedComponentPhysicalId(id), S_OK);
    EXPECT_TRUE(relation.IsEmpty() && id.IsEmpty());

    KOVCheckLog log;
    // While the part is unloaded the two questions differ: the id fails with E_FAIL, but the type
    // name answers S_OK with an empty string, so callers have to look at the string too.
    EXPECT_EQ(text->GetLinkedComponentPhysicalId(id), E_FAIL) << "it isn't loaded";
    EXPECT_EQ(text->GetLinkedComponentTypeName(type), S_OK);
    EXPECT_TRUE(id.IsEmpty() && type.IsEmpty());
    part_->SetLoaded(true);
    KOVIAdpPLMIdentificator_var part;
    KOVIPLMComponent_var(part_)->GetIdentificator(part);
    EXPECT_EQ(text->GetLinkedComponentPhysicalId(id), S_OK);
    EXPECT_EQ(text->GetLinkedComponentTypeName(type), S_OK);
    EXPECT_EQ(id, part->GetPhysicalId());
    EXPECT_EQ(type, part->GetTypeName());

    EXPECT_EQ(text->GetLinkRelationId(relation), S_OK);
    // Both links lead to the same mass, so the relation belongs to the link and not to its target.
    // Without the second link the answer is that of the first.
    KOVIDrwParmLinksMediator_var(text)->RemoveParmLink(KOVIDrwParmLinks_var(text)->GetParmLinks()[2].GetObject());
    EXPECT_EQ(text->GetLinkRelationId(other), S_OK);
    EXPECT_NE(relation, other) << "that of the last link";
}

TEST_F(LinkedTexts, AreOutOfDateWhenOtherDocumentsChanged)
{
    enum { Undecided = -1, UpToDate = 1, OutOfDate = 2 };
    // The small letter has no target, so what can be said of the text depends on the second link,
    // whose part isn't loaded.
    const KOVIDrwAnnotationUpdate_var text = Write({1, 2}, {";;1", ";;2"}, "aB");
    const auto getStatus = [&] {
        // 0 is none of the three states, so a call that forgets to set the status is noticed.
        int status = 0;
        EXPECT_EQ(text->IsAnnotationUpToDate(status), S_OK);
        return status;
    };
    // As long as the part can't be reached, nothing can be compared: the state is undecided and
    // the update answers S_FALSE.
    EXPECT_EQ(getStatus(), Undecided);
    EXPECT_EQ(text->AnnotationUpdate(), S_FALSE);
    part_->SetLoaded(true);
    // The link stores "B" while the mass reads "2.5 kg", so with the part loaded the update has
    // something to do.
    EXPECT_EQ(text->AnnotationUpdate(), S_OK) << "only the text knows that its value isn't that of the part";
}
// --- a parameter that many texts show

/// Counts how often its text has heard of a new value, and removes a text when it hears.
class ChangeCounter : public KOVDrwTextModelListenerAdapter {
public:
    HRESULT OnAfterParmIntLinkModified() override
    {
        // Counted before follow runs, because follow looks at the count and may cause further
        // changes that come back to this method before it has returned.
        ++count;
        if (follow) follow();
        // The handle is emptied before the text is deleted, so a further call can't delete it
        // again.
        if (leaving) KOVAnnModelToolbox::DeleteSpec(std::exchange(leaving, nullptr).GetObject());
        return S_OK;
    }
    HRESULT OnAfterPointedParmDeleted() override { return ++deletions, S_OK; }

    int count = 0, deletions = 0;
    std::function<void()> follow;
    KOVISpecObject_var leaving;
};

TEST_F(LinkedTexts, FollowAParameterTogether)
{
    // Created in the container of the drawing, so the links of the texts are internal ones.
    const KOVIYubParm_var width = KOVIYubParmFactory_var(container_)->CreateReal("Width", 12, "mm");
    struct Follower {
        KOVISpecObject_var text;
        // Held here as well, so the count can still be read when the text has been deleted.
        KOVHandle<ChangeCounter> counter;
    };
    std::vector<Follower> texts;
    for (int i = 0; i < 1000; ++i) {
        texts.push_back({Add("DrwText"), new ChangeCounter});
        EXPECT_EQ(KOVIDrwText_var(texts[i].text)->InsertParameterLink(0, width.GetObject(), ""), S_OK);
        KOVIDrwTextModelObservable_var(texts[i].text)->AddListener(texts[i].counter.GetObject());
    }
    EXPECT_EQ(Read(texts[17].text), "{1:12 mm} | ;;1 | 12 mm");

    // Text 3 removes text 500, whose turn hasn't come, and text 700 removes itself while it is
    // being told.
    texts[3].counter->leaving = texts[500].text;
    texts[700].counter->leaving = texts[700].text;
    width->Valuate(15.5);
    for (int i = 0; i < 1000; ++i) {
        // The comparison gives 1 for every text but number 500. Text 700 counts as told, since it
        // counted before it went.
        EXPECT_EQ(texts[i].counter->count, i != 500) << i;
        if (i == 500 || i == 700) continue; // they have gone
        // The new value has reached the fields and the links without an update being asked for.
        EXPECT_EQ(Read(texts[i].text), "{1:15.5 mm} | ;;1 | 15.5 mm") << i;
    }
}

TEST_F(LinkedTexts, FollowTheItemsOfAList)
{
    // Once with the list in the drawing and once in the other document, so that internal and
    // external links are both covered.
    for (const KOVDrawingDocument_var& document : {drawing_, part_}) {
        const KOVIYubParmFactory_var factory = document->GetContainer();
        const KOVIYubParm_var list =
            factory->CreateList("Size", {factory->CreateReal("", 3, "mm"), factory->CreateReal("", 4, "mm")});
        const KOVISpecObject_var text = Add("DrwText");
        EXPECT_EQ(KOVIDrwText_var(text)->InsertParameterLink(0, list.GetObject(), ""), S_OK);
        EXPECT_EQ(Read(text), "{1:3 mm; 4 mm} | ;;1 | 3 mm; 4 mm");
        // Only the item changes and not the list that the link leads to. Items count from 1, so
        // the second one goes from 4 mm to 5.5 mm.
        KOVIYubParm_var(KOVIList_var(list)->GetItem(2))->Valuate(5.5);
        EXPECT_EQ(Read(text), "{1:3 mm; 5.5 mm} | ;;1 | 3 mm; 5.5 mm");
    }
}

TEST_F(LinkedTexts, HearOfAParameterOnceHoweverOftenTheyShowIt)
{
    const KOVIYubParmFactory_var own = container_, others = part_->GetContainer();
    const KOVIYubParm_var width = own->CreateReal("Width", 12, "mm"), depth = own->CreateReal("Depth", 5, "mm"),
                          mass = others->CreateReal("Mass", 2, "kg");
    const KOVISpecObject_var text = Add("DrwText"), other = Add("DrwText");
    // The width is shown three times and the mass twice, so the first text has six links to three
    // parameters.
    for (const KOVIYubParm_var& shown : {width, depth, width, mass, width, mass})
        KOVIDrwText_var(text)->InsertParameterLink(0, shown.GetObject(), "");
    KOVIDrwText_var(other)->InsertParameterLink(0, width.GetObject(), "");
    // Brings the view up to date before listening starts, so that the log later holds the changes
    // under test alone.
    view_->Update();
    Listen(text);
    const KOVHandle<ChangeCounter> counter(new ChangeCounter), otherCounter(new ChangeCounter);
    KOVIDrwTextModelObservable_var(text)->AddListener(counter.GetObject());
    KOVIDrwTextModelObservable_var(other)->AddListener(otherCounter.GetObject());
    const auto getString = [&text] {
        KOVUnicodeString string;
        KOVIDrwText_var(text)->GetStringAt(string, 0, 0);
        return string.ConvertToUTF8();
    };

    TakeLog();
    // Three fields of the first text change at once, but the view and the listener hear of it one
    // time. The second text adds its own entry.
    width->Valuate(13.0);
    EXPECT_EQ(TakeLog(), "recorded KOVModify recorded KOVModify ") << "once for each text in the view";
    EXPECT_EQ(getString(), "13 mm5 mm13 mm2 kg13 mm2 kg");
    EXPECT_EQ(counter->count, 1);
    EXPECT_EQ(otherCounter->count, 1);
    for (const KOVIDrwParmLink_var& link : KOVIDrwParmLinks_var(text)->GetParmLinks())
        EXPECT_TRUE(KOVISpecObject_var(link)->IsUpToDate());
    // The second text doesn't show the mass, so this time there is one entry in the log. It is the
    // second change for the first counter.
    mass->Valuate(3.0);
    EXPECT_EQ(TakeLog(), "recorded KOVModify ");
    EXPECT_EQ(getString(), "13 mm5 mm13 mm3 kg13 mm3 kg");

    // Who hears of one change may make another, of the same parameter too.
    counter->follow = [&] {
        if (counter->count == 3) depth->Valuate(6.0);
        if (counter->count == 4) width->Valuate(15.0);
    };
    // This is change 3 for the first text. Its listener sets the depth, which is change 4; that
    // one sets the width again, which is change 5, and there it ends.
    width->Valuate(14.0);
    EXPECT_EQ(getString(), "15 mm6 mm15 mm3 kg15 mm3 kg");
    // The second text shows the width alone, so it has heard of 13, 14 and 15 and not of the mass
    // or the depth.
    EXPECT_EQ(counter->count, 5);
    EXPECT_EQ(otherCounter->count, 3);

    // The removal too is told once to each text, although the first one has three links to the
    // width.
    KOVISpecObject_var(width)->RemoveComponent(width);
    EXPECT_EQ(counter->deletions, 1);
    EXPECT_EQ(otherCounter->deletions, 1);
}

} // namespace
