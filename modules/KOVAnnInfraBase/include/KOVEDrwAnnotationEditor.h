#pragma once
#include "KOVIDrwAnnotationEditor.h"

KOV_DECLARE_HANDLE(KOVIDftAnnotationAppExtension);

/// What a user may do with an annotation: what its kind allows, less what the application that extends it refuses. The
/// editors of balloons, arrows and texts derive from it.
class KOVEDrwAnnotationEditor : public KOVIDrwAnnotationEditor {
public:
    using KOVIDrwAnnotationEditor::KOVIDrwAnnotationEditor;
    bool IsAddLeaderAuthorized(KOVBaseUnknown* leader, int index) override;
    bool IsRemoveLeaderAuthorized(KOVBaseUnknown* leader) override;
    HRESULT GetAuthorizedLeaderSymbols(KOVBaseUnknown* leader, KOVRawCollint& symbols) override;
    HRESULT GetAuthorizedApplicationZones(KOVBaseUnknown* leader, KOVRawCollint& zones) override;
    bool IsFrameFillAuthorized() override { return false; }
    bool IsFrameMarginAuthorized() override { return false; }

protected:
    virtual bool DoIsAddLeaderAuthorized(KOVBaseUnknown*, int) { return true; }
    virtual bool DoIsRemoveLeaderAuthorized(KOVBaseUnknown*) { return true; }
    virtual HRESULT DoGetAuthorizedApplicationZones(KOVBaseUnknown* leader, KOVRawCollint& zones);
};
