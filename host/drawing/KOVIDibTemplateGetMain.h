#pragma once
#include "KOVInterface.h"

KOV_DECLARE_HANDLE(KOVIDibTemplateGetMain);

/// A template of a drawing: an annotation or a detail that copies are made from, in a document that may be another.
class KOVIDibTemplateGetMain : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIDibTemplateGetMain, KOVBaseUnknown)
public:
    /// What it is the template of; null while it has nothing.
    virtual HRESULT GetMain(KOVBaseUnknown_var& object) = 0;
};
