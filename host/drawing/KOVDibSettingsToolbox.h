#pragma once
#include "KOVInterface.h"

KOV_DECLARE_HANDLE(KOVDibSettingsProvider);

/// The drawing settings of a document, found on its container.
class KOVDibSettingsProvider : public KOVBaseUnknown {
    KOV_INTERFACE(KOVDibSettingsProvider, KOVBaseUnknown)
public:
    /// Whether the drafting standard decides how leaders are blanked.
    bool IsStandardDriven() const { return standardDriven_; }
    void SetStandardDriven(bool driven) { standardDriven_ = driven; }
    /// Whether texts blank what lies behind them, as each of them says.
    bool IsBlankingActive() const { return blankingActive_; }
    void SetBlankingActive(bool active) { blankingActive_ = active; }
    /// 0: a text shows the values of links to other documents as they were when it was last synchronised with them.
    int GetExternalLinkSetting() const { return externalLinks_; }
    void SetExternalLinkSetting(int setting) { externalLinks_ = setting; }

private:
    bool standardDriven_ = true, blankingActive_ = true;
    int externalLinks_ = 1;
};

class KOVDibSettingsToolbox {
public:
    /// The settings that hold for a feature; null for an object that lies in no document.
    static KOVDibSettingsProvider_var GetDibSettingsProvider(KOVBaseUnknown* feature);
};
