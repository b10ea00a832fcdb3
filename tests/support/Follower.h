#pragma once
#include "KOVISpecAttrAccess.h"
#include "StubKOVIDbiSynchronizableAccess.h"
#include "StubKOVIDrwAnnotationUpdate.h"
#include "TestDrawing.h"

// A text that shows something from elsewhere, for one file of a test program.

KOV_TEST_TYPE(Follower, "DrwText\n  integer Status")

namespace {

/// A text with the status that it is given, until it is brought in step; 0 can't be told.
class FollowerUpdate : public StubKOVIDrwAnnotationUpdate<> {
public:
    using StubKOVIDrwAnnotationUpdate::StubKOVIDrwAnnotationUpdate;
    HRESULT IsAnnotationUpToDate(int& status) override
    {
        const KOVISpecAttrAccess_var attributes(this);
        status = attributes->GetInteger(attributes->GetAttrKey("Status"));
        Note(std::to_string(status));
        return status ? S_OK : E_FAIL;
    }
};

class FollowerAccess : public StubKOVIDbiSynchronizableAccess<> {
public:
    using StubKOVIDbiSynchronizableAccess::StubKOVIDbiSynchronizableAccess;
    HRESULT GetAllSynchronizable(KOVListValKOVISpecObject_var&) override
    {
        const KOVISpecAttrAccess_var attributes(this);
        return attributes->SetInteger(attributes->GetAttrKey("Status"), KOVAnnUpToDate);
    }
};

[[maybe_unused]] void KOVSetFollowerStatus(const KOVISpecAttrAccess_var& follower, int status)
{
    follower->SetInteger(follower->GetAttrKey("Status"), status);
}

} // namespace

KOV_BOA(KOVIDrwAnnotationUpdate, FollowerUpdate, Follower)
KOV_BOA(KOVIDbiSynchronizableAccess, FollowerAccess, Follower)
