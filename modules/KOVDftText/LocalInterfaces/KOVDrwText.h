#pragma once
#include "KOVDrwTextAdapter.h"
#include <vector>

KOV_DECLARE_HANDLE(KOVIAnnFrameContent);

/// The text of a drawing. It may show linked values and application keys, and an object in place of its characters.
class KOVDrwText : public KOVDrwTextAdapter {
public:
    using KOVDrwTextAdapter::KOVDrwTextAdapter;

    const char* GetAnnotationTypeName() { return "AnnText"; }
    /// Brings the values that the text shows up to date first.
    int Build() override;
    HRESULT ChangeComponentState(KOVComponentState from, KOVComponentState to, void* context) override;

    // --- linked values
    HRESULT InsertParameterLink(int position, KOVBaseUnknown* object, const KOVUnicodeString& templateText) override;
    HRESULT GetLinkedObjects(KOVListValKOVBaseUnknown_var& objects) override;
    HRESULT GetLinkedObjectPositions(KOVBaseUnknown* object, KOVRawCollint& positions) override;
    HRESULT Isolate(int mode) override;

    // --- leaders
    HRESULT SetExtendedLeaderAnchorPointsAvailability(bool extended) override;
    HRESULT GetExtendedLeaderAnchorPointsAvailability(bool& extended) override;
    HRESULT IsBlankingLeaderOnBBoxActive(bool& active) override;
    bool IsAReferenceForProxy() override;

    // --- frame content
    HRESULT SetTransientFrameContent(const KOVBaseUnknown_var& content);
    HRESULT SetFrameContent(const KOVBaseUnknown_var& content, int mode);
    int GetFrameContentState();
    HRESULT GetFrameContent(KOVIAnnFrameContent_var& content);

protected:
    HRESULT DoPreCheckString(const KOVUnicodeString& text, int start, int end) override;
    HRESULT DoPreCheckWrapping() override;
    HRESULT DoRefreshGunRep() override;
    void DoGetAngleForOrientableImpact(int mode, double& angle) override;

private:
    void Lend(const KOVBaseUnknown_var& content);
    void LeavePicture(const KOVISpecObject_var& picture);
    void DeleteFormerPictures();

    KOVBaseUnknown_WR transientContent_;
    std::vector<KOVBaseUnknown_WR> formerPictures_; ///< that it showed once, and that may be shown again
};
