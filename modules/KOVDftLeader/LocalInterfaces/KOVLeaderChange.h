#pragma once
#include "KOVIDftAnnotationAppExtension.h"
#include "KOVIDftLeader.h"

KOV_DECLARE_HANDLE(KOVIDrwLeader);

/// One change of a leader. The application that extends its annotation may refuse it, and hears of it afterwards:
///
///     const KOVLeaderChange change(leader);
///     if (Failed(change.GetResult())) return change.GetResult();
///     ...
///     change.Tell();
class KOVLeaderChange {
public:
    /// What becomes of the change when the annotation is extended, but by none that can be asked.
    enum Unasked { Refused, Allowed };
    explicit KOVLeaderChange(const KOVIDrwLeader_var& leader, Unasked unasked = Refused);
    /// S_OK, or why the leader must stay as it is.
    HRESULT GetResult() const { return result_; }
    void Tell() const
    {
        if (application_) application_->LeaderModified(leader_);
    }

private:
    HRESULT Ask(const KOVIDrwLeader_var& leader, Unasked unasked);

    const KOVIDftLeader_var leader_;
    KOVIDftAnnotationAppExtension_var application_;
    const HRESULT result_;
};
