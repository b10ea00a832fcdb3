#pragma once
#include "KOVInterface.h"

KOV_DECLARE_HANDLE(KOVIDrwObjectToUpdate);

/// An element that belongs to another one, with which it is updated: a leader to its text.
class KOVIDrwObjectToUpdate : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIDrwObjectToUpdate, KOVBaseUnknown)
public:
    virtual KOVBaseUnknown_var GetObjectToUpdate() = 0;
};
