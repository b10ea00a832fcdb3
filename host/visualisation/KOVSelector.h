#pragma once
#include "KOVNotification.h"
#include "KOVRep.h"
#include <string>

class KOVPickPath;
KOV_DECLARE_HANDLE(KOVManipulator);

/// What the user does with the pointer in a view; each class below is one step.
class KOVVueNotification : public KOVNotification {
    KOV_CLASS(KOVVueNotification, KOVNotification)
public:
    /// The path to what lies under the pointer is valid while the notification is delivered; null when nothing does.
    explicit KOVVueNotification(const KOVPickPath* picked = nullptr) : picked_(picked) {}
    const KOVPickPath* GetPickPath() const { return picked_; }

private:
    const KOVPickPath* const picked_;
};

class KOVPreactivate : public KOVVueNotification {
    KOV_CLASS(KOVPreactivate, KOVVueNotification)
};
class KOVActivate : public KOVVueNotification {
    KOV_CLASS(KOVActivate, KOVVueNotification)
};
class KOVMove : public KOVVueNotification {
    KOV_CLASS(KOVMove, KOVVueNotification)
};
class KOVBeginManipulate : public KOVVueNotification {
    KOV_CLASS(KOVBeginManipulate, KOVVueNotification)
};
class KOVManipulate : public KOVVueNotification {
    KOV_CLASS(KOVManipulate, KOVVueNotification)
};
class KOVEndManipulate : public KOVVueNotification {
    KOV_CLASS(KOVEndManipulate, KOVVueNotification)
};
/// A double click.
class KOVEdit : public KOVVueNotification {
    KOV_CLASS(KOVEdit, KOVVueNotification)
};

/// Receives what the user does on a representation.
class KOVManipulator : public KOVBaseUnknown {
    KOV_CLASS(KOVManipulator, KOVBaseUnknown)
public:
    explicit KOVManipulator(const char* name) : name_(name) {}
    const std::string& GetName() const { return name_; }

    /// Null detaches it.
    void AssociateToRep(const KOVRep_var& rep) { rep_ = rep; }
    const KOVRep_var& GetRep() const { return rep_; }

    virtual void Send(const KOVNotification*) {}

private:
    const std::string name_;
    KOVRep_var rep_;
};

/// A manipulator that selects.
class KOVSelector : public KOVManipulator {
    KOV_CLASS(KOVSelector, KOVManipulator)
};
