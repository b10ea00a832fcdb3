// What annotations are built from and tied to: their leaders and associations as the drawing's updates, the upgrade of
// older documents and the host's own links see them.
#include "KOVAnnModelToolbox.h"
#include "KOVCheck.h"
#include "KOVDibModelerUndoRedoServices.h"
#include "KOVDrwUpdateDependenciesServices.h"
#include "KOVEDrwAnnotationDibUpgrade.h"
#include "KOVEDrwAnnotationDrwUpdate.h"
#include "KOVIAnnApplicativeConnectorBase.h"
#include "KOVIAnnLinks.h"
#include "KOVIDrwAnnotation.h"
#include "KOVIDrwEltWithLeader.h"
#include "KOVISpecAttrAccess.h"
#include "StubKOVIDrwLeaderModel.h"
#include "TestDrawing.h"

// LeaderType and BareLeaderType share the DrwLeader base and differ in what the end of the file
// ties to them: the first gets a model that notes its upgrade, the second loses an interface that
// leaders of leaders need.
KOV_TEST_TYPE(LeaderType, "DrwLeader")
KOV_TEST_TYPE(BareLeaderType, "DrwLeader")
KOV_TEST_TYPE(ConnectorType, "DrwDimSystem")

namespace {

using Services = KOVDrwUpdateDependenciesServices;
using Features = KOVListValKOVISpecObject_var;

// Setting LeaderList again adds to the list and doesn't replace what it holds, so tests build a
// list of leaders by repeated calls, in list order.
HRESULT Set(const KOVISpecObject_var& feature, const char* attribute, const KOVBaseUnknown_var& value)
{
    // AddAttribute hands back the key that SetSpecObject needs, also when the attribute is there
    // already, as with the second leader of an annotation.
    return KOVISpecAttrAccess_var(feature)->SetSpecObject(
        feature->AddAttribute(attribute, KOVAttributeKind::Object, KOVAttributeKind::Object), value);
}

// Shared by LeaderModel and AnnotationUpgrade, so that one list shows the order of upgrades across
// leaders and annotation. It outlives a test and holds its features, so it is emptied before a new
// run and in TearDown.
Features Upgraded;

/// Notes that it is upgraded.
class LeaderModel : public StubKOVIDrwLeaderModel<> {
public:
    using StubKOVIDrwLeaderModel::StubKOVIDrwLeaderModel;
    HRESULT SetCurrentAssocVersion() override { return Upgraded.Append(GetImpl()), S_OK; }
};

constexpr const char *PositionType = "DrwAssociativePosition", *OrientationType = "DrwAssociativeOrientation";

class Associations : public TestDrawing {
protected:
    // Without this the features of one test's drawing would stay held, and be counted, in the
    // next.
    void TearDown() override { Upgraded.RemoveAll(); }
    // A failed Set is reported but doesn't stop the test, and the new feature is returned all the
    // same.
    KOVISpecObject_var MakeIn(const KOVISpecObject_var& owner, const char* attribute, const char* type)
    {
        const KOVISpecObject_var feature = Make(type);
        EXPECT_EQ(Set(owner, attribute, feature), S_OK);
        return feature;
    }

    const KOVISpecObject_var annotation_ = Make("DrwText");
};

// --- updates

TEST(UpdateProtocol, DependsOnTheContainer)
{
    // Protocol 0 marks the container that is refused: there the result is E_FAIL, protocol is
    // overwritten with 0 and one check fails.
    const struct {
        const char* container;
        int protocol;
        HRESULT result;
    } cases[] = {
        {"KOVDrwCont", 1, S_OK},     {"KOV2DLCont", 2, S_OK},          {"KOVDifMecFeatCont", 2, S_OK},
        {"KOVDifFeatCont", 4, S_OK}, {"KOVDifShapeFeatCont", 4, S_OK}, {"KOVDifSymbolRefFeatCont", 4, S_OK},
        {"KOVPrtCont", 4, S_OK},     {"KOVUnknownCont", 0, E_FAIL},
    };
    for (const auto& each : cases) {
        const KOVDrawingDocument_var drawing(new KOVDrawingDocument(each.container));
        Services::DrwProtocol protocol = Services::ProtocolFeature;
        // Declared inside the loop, so that failures are counted for one container at a time.
        const KOVCheckLog log;
        EXPECT_EQ(Services::GetDrwProtocol(drawing->GetRoot(), protocol), each.result) << each.container;
        EXPECT_EQ(protocol, each.protocol) << each.container;
        EXPECT_EQ(log.GetFailures().size(), each.protocol ? 0u : 1u);
    }
    Services::DrwProtocol protocol = Services::ProtocolFeature;
    const KOVCheckLog log;
    // Unlike an unknown container, a null feature leaves protocol as the caller had it.
    EXPECT_EQ(Services::GetDrwProtocol(nullptr, protocol), E_INVALIDARG);
    EXPECT_EQ(protocol, Services::ProtocolFeature);
}

TEST_F(Associations, AreWhatAnAnnotationIsBuiltFrom)
{
    const KOVIDrwUpdateObservable_var observable = annotation_;
    EXPECT_TRUE(observable->GetListDependencies().IsEmpty());

    const KOVISpecObject_var first = MakeIn(annotation_, "LeaderList", LeaderType),
                             second = MakeIn(annotation_, "LeaderList", LeaderType),
                             third = MakeIn(annotation_, "LeaderList", LeaderType),
                             position = MakeIn(annotation_, "AssocPos", PositionType),
                             orientation = MakeIn(annotation_, "AssocOri", OrientationType);
    // Leaders come from the end of the list to its start, then the position, then the orientation.
    EXPECT_EQ(observable->GetListDependencies(), (Features{third, second, first, position, orientation}));

    // What isn't a leader ends the list, but the update goes on with what was found.
    KOVISpecAttrAccess_var attributes = annotation_;
    // Positions count from 1, so the list becomes first, connector, second, third. Read from the
    // end it gives third and second, then meets the connector and stops before first.
    attributes->InsertSpecObject(attributes->GetAttrKey("LeaderList"), Make(ConnectorType), 2);
    const KOVCheckLog log;
    // The position and the orientation are still set on the annotation, but a broken leader list
    // keeps them out as well.
    EXPECT_EQ(observable->GetListDependencies(), (Features{third, second}));
    EXPECT_EQ(log.GetFailures().size(), 2u);
}

TEST_F(Associations, AreAppendedToWhatAListHolds)
{
    // The list starts with an entry, so that a call that cleared it would show. S_FALSE means that
    // nothing was there to append.
    Features list = {annotation_};
    EXPECT_EQ(Services::GetListAssocsDependencies(annotation_, list), S_FALSE);
    EXPECT_EQ(Services::GetListLeaderDependencies(annotation_, list), S_FALSE);
    const KOVISpecObject_var orientation = MakeIn(annotation_, "AssocOri", OrientationType);
    // One of the two associations is enough for S_OK; the position is still unset.
    EXPECT_EQ(Services::GetListAssocsDependencies(annotation_, list), S_OK);
    EXPECT_EQ(list, (Features{annotation_, orientation}));
    const KOVCheckLog log;
    EXPECT_EQ(Services::GetListAssocsDependencies(nullptr, list), E_INVALIDARG);
    EXPECT_EQ(Services::GetListLeaderDependencies(nullptr, list), E_INVALIDARG);
}

TEST(UpdateDependencies, AreKeptInALayoutOnly)
{
    // A plain drawing container answers S_OK although it keeps nothing, so a caller can't tell
    // from the result whether a dependency was recorded.
    const struct {
        const char* container;
        HRESULT result;
        bool kept;
    } cases[] = {{"KOVDrwCont", S_OK, false}, {"KOV2DLCont", S_OK, true}, {"KOVUnknownCont", E_UNEXPECTED, false}};
    for (const auto& each : cases) {
        const KOVDrawingDocument_var drawing(new KOVDrawingDocument(each.container));
        const KOVISpecObject_var annotation = drawing->GetContainer()->CreateFeature("DrwText");
        const KOVISpecObject_var view = drawing->CreateView(drawing->CreateSheet("", 420, 297), "", 0, 0);
        {
            // The log lives in a block of its own, so it covers the call that adds the dependency
            // and not the event below.
            const KOVCheckLog log;
            EXPECT_EQ(KOVIDrwUpdateListener_var(annotation)->AddUpdateDependencies({view}), each.result);
        }
        // This has to come after the dependency is added and before the event, so that an
        // annotation found out of date can only have become so through the event. For KOV2DLCont
        // the view's event reaches it and IsUpToDate is false.
        annotation->SetUpToDate(true);
        KOVDibModelerUndoRedoServices::DispatchDibModificationEvent(view.GetObject());
        EXPECT_EQ(annotation->IsUpToDate(), !each.kept) << each.container;
    }
}

// --- upgrade

class AnnotationUpgrade : public KOVEDrwAnnotationDibUpgrade {
public:
    using KOVEDrwAnnotationDibUpgrade::KOVEDrwAnnotationDibUpgrade;

protected:
    // The failure is deliberate: the tests expect S_OK from Upgrade, which shows that the specific
    // part doesn't decide the result.
    HRESULT DoSpecificUpgrade() override { return Upgraded.Append(GetImpl()), E_FAIL; }
};

TEST_F(Associations, AreUpgradedWithTheLeadersOfLeaders)
{
    // Without leaders or associations there is still the annotation's own specific part to run.
    AnnotationUpgrade upgrade(annotation_.GetObject());
    Upgraded.RemoveAll();
    EXPECT_EQ(upgrade.Upgrade(5), S_OK);
    EXPECT_EQ(Upgraded, (Features{annotation_}));

    // The annotation holds leader and last, leader holds inner, and the associations are spread
    // over three levels: point on inner, direction on leader, position and orientation on the
    // annotation.
    const KOVISpecObject_var leader = MakeIn(annotation_, "LeaderList", LeaderType),
                             inner = MakeIn(leader, "LeaderList", LeaderType),
                             point = MakeIn(inner, "PointAssoc", PositionType),
                             direction = MakeIn(leader, "OrientAssoc", OrientationType),
                             last = MakeIn(annotation_, "LeaderList", LeaderType),
                             position = MakeIn(annotation_, "AssocPos", PositionType),
                             orientation = MakeIn(annotation_, "AssocOri", OrientationType);
    // This closes a loop, leader to inner to leader, which a walk without a stop would follow
    // endlessly.
    Set(inner, "LeaderList", leader); // a damaged document
    // In older documents associations know their element, but not the place on it.
    const KOVISpecObject_var line = geometry_.AddLine({0, 0}, {10, 0});
    // The element is set and neither Tie nor Edge, so a value found there afterwards must come
    // from the upgrade.
    for (const KOVISpecObject_var& association : {point, direction, position, orientation})
        Set(association, "Element", line);
    Upgraded.RemoveAll();
    EXPECT_EQ(upgrade.Upgrade(30), S_OK);
    // Here the list is walked from its start, and a leader comes before those that hang on it. The
    // loop brings leader up a second time, but inner isn't entered again; then follow last and, at
    // the end, the annotation itself.
    EXPECT_EQ(Upgraded, (Features{leader, inner, leader, last, annotation_}));
    // Either attribute will do as the place. That point has one shows that the walk also upgrades
    // associations two leaders deep.
    for (const KOVISpecAttrAccess_var association : {point, direction, position, orientation})
        EXPECT_TRUE(association->HasValue(association->GetAttrKey("Tie")) ||
                    association->HasValue(association->GetAttrKey("Edge")));

    // A leader that no leaders can hang on ends the walk, not the upgrade.
    KOVISpecAttrAccess_var attributes = annotation_;
    // At position 1 it stands before leader and last, so neither is reached, while the
    // annotation's specific part still runs.
    attributes->InsertSpecObject(attributes->GetAttrKey("LeaderList"), Make(BareLeaderType), 1);
    Upgraded.RemoveAll();
    const KOVCheckLog log;
    EXPECT_EQ(upgrade.Upgrade(30), S_OK);
    EXPECT_EQ(Upgraded, (Features{annotation_}));
    EXPECT_EQ(log.GetFailures().size(), 1u);
}

// --- links

TEST_F(Associations, AreLinksThatCanBeHandedOn)
{
    using Links = KOVListValKOVBaseUnknown_var;
    // The list has three places in a fixed order: the element, what the position is tied to, and
    // what the orientation is tied to.
    const KOVIAnnLinks_var links = annotation_;
    EXPECT_EQ(links->GetLinks(), (Links{nullptr, nullptr, nullptr}));
    EXPECT_EQ(links->SetLinks({nullptr, nullptr, nullptr}), E_FAIL) << "there is nothing to tie";

    const KOVISpecObject_var position = MakeIn(annotation_, "AssocPos", PositionType),
                             orientation = MakeIn(annotation_, "AssocOri", OrientationType),
                             line = geometry_.AddLine({0, 0}, {10, 0}), connector = Make(ConnectorType),
                             turning = Make(ConnectorType);
    // A list that is too short is refused as a whole; an unused place has to be passed as null.
    EXPECT_EQ(links->SetLinks({line, connector}), E_FAIL);
    EXPECT_EQ(links->SetLinks({line, connector, turning}), S_OK);
    EXPECT_EQ(links->GetLinks(), (Links{line, connector, turning}));

    // The result is what was tied before the call, so it can be passed to another annotation's
    // SetLinks unchanged.
    const Links detached = links->DetachLinks();
    EXPECT_EQ(detached, (Links{line, connector, turning}));
    EXPECT_EQ(links->GetLinks(), (Links{line, nullptr, nullptr})) << "connectors go, the element stays";

    const KOVISpecObject_var other = Make("DrwText");
    MakeIn(other, "AssocPos", PositionType);
    MakeIn(other, "AssocOri", OrientationType);
    EXPECT_EQ(KOVIAnnLinks_var(other)->SetLinks(detached), S_OK);
    // Had the connectors not been detached, they would go with this annotation; the next line
    // shows that they live on under the other one.
    KOVAnnModelToolbox::DeleteSpec(annotation_.GetObject());
    EXPECT_EQ(KOVIAnnLinks_var(other)->GetLinks(), (Links{line, connector, turning}));

    // A line isn't a connector. DetachLinks reports it in the position's place but gives null in
    // the orientation's, and as there is no connector to take away, GetLinks still returns both
    // afterwards.
    EXPECT_EQ(KOVIAnnLinks_var(other)->SetLinks({nullptr, line, line}), S_OK);
    EXPECT_EQ(KOVIAnnLinks_var(other)->DetachLinks(), (Links{nullptr, line, nullptr}))
        << "of the orientation only connectors";
    EXPECT_EQ(KOVIAnnLinks_var(other)->GetLinks(), (Links{nullptr, line, line}));
    KOVAnnModelToolbox::DeleteSpec(other.GetObject());
    // Nothing assigns to these two handles: they read as null because the features behind them are
    // deleted.
    EXPECT_TRUE(connector.IsNull() && turning.IsNull()) << "they belong to who got them last";
}

} // namespace

// LeaderModel must be bound for leaders to appear in Upgraded. The mask takes away an interface
// that BareLeaderType would inherit from DrwLeader, which ends the upgrade's walk. The last
// binding makes features of ConnectorType count as connectors, which DetachLinks tells apart from
// plain elements.
KOV_BOA(KOVIDrwLeaderModel, LeaderModel, LeaderType)
KOV_MASK(KOVIDrwEltWithLeader, BareLeaderType)
KOV_BOA(KOVIAnnApplicativeConnectorBase, KOVIAnnApplicativeConnectorBase, ConnectorType)
