/*
 * Tests how the kind of a link is derived from its descriptor, relative to the document of the
 * text that holds it. Descriptors are built for targets in the text's own drawing and in another
 * one, then one is changed step by step to show which of its parts decides.
 */
#include "KOVAnnApplicativeTextToolbox.h"
#include "KOVCheck.h"
#include "KOVIYubParmFactory.h"
#include "KOVOMModule.h"
#include "LinkTargets.h"
#include "TestDrawing.h"

namespace {

class LinkTypes : public TestDrawing {
protected:
    KOVAnnLinkType GetType(const PLMIOmbVirtualObjectDescriptor_var& descriptor) const
    {
        // No valid type, so a call that leaves it unset can't pass for KOVAnnNoLink.
        auto type = KOVAnnLinkType(-1);
        EXPECT_EQ(KOVAnnApplicativeTextToolbox::GetLinkTypeForAnn(text_, descriptor, type), S_OK);
        return type;
    }

    const KOVISpecObject_var text_ = Add("DrwText");
};

TEST_F(LinkTypes, FollowTheTargetAndItsComponent)
{
    const KOVDrawingDocument_var other(new KOVDrawingDocument);
    const auto makeParameter = [](const KOVIYubParmFactory_var& factory) { return factory->CreateInteger("a", 3); };
    const KOVBaseUnknown_var own = makeParameter(container_), foreign = makeParameter(other->GetContainer());
    EXPECT_EQ(GetType(Describe(own)), KOVAnnLinkToParameter);
    EXPECT_EQ(GetType(Describe(foreign)), KOVAnnLinkToOther);
    EXPECT_EQ(GetType(Describe(drawing_)), KOVAnnLinkToAttribute);
    EXPECT_EQ(GetType(Describe(other)), KOVAnnLinkToOther);
    EXPECT_EQ(GetType(Describe(view_)), KOVAnnNoLink);

    const PLMIOmbVirtualObjectDescriptor_var descriptor = Describe(nullptr);
    EXPECT_EQ(GetType(descriptor), KOVAnnNoLink);
    descriptor->SetComponents({drawing_, other});
    EXPECT_EQ(GetType(descriptor), KOVAnnLinkToOther) << "the last component on the way";
    // The target outranks the components: the last one still lies in the other document, yet the
    // parameter decides.
    descriptor->SetContextObject(own);
    EXPECT_EQ(GetType(descriptor), KOVAnnLinkToParameter);

    const KOVCheckLog log;
    KOVAnnLinkType type{};
    // A view is no descriptor, and a missing text leaves nothing to compare with.
    EXPECT_EQ(KOVAnnApplicativeTextToolbox::GetLinkTypeForAnn(text_, view_, type), E_UNEXPECTED);
    EXPECT_EQ(KOVAnnApplicativeTextToolbox::GetLinkTypeForAnn(nullptr, descriptor, type), E_UNEXPECTED);
}

} // namespace
