#pragma once
#include "KOVIAnnFrameContent.h"
#include "KOVRep.h"
#include <utility>

/// How an annotation wants the content of its frame.
struct KOVFrameContentRequest {
    bool inDitto;
    int visualPriority, backPriority, minimumPriority;
    const float* width; ///< null for the content's own; so is one that isn't above 0
};

/// Says, for as long as it lives, whether what annotations show in their frames is drawn for paper.
class KOVFrameContentMedium {
public:
    explicit KOVFrameContentMedium(bool isPaper) : before_(std::exchange(IsOnPaper, isPaper)) {}
    ~KOVFrameContentMedium() { IsOnPaper = before_; }
    KOVFrameContentMedium(const KOVFrameContentMedium&) = delete;
    static bool IsPaper() { return IsOnPaper; }

private:
    inline static bool IsOnPaper = false;
    const bool before_;
};

/// Base of what annotations show in their frames. It draws itself, and is placed like a text.
class KOVAnnFrameContentAdapter : public KOVIAnnFrameContent {
public:
    using KOVIAnnFrameContent::KOVIAnnFrameContent;
    HRESULT GetContentRep(bool inDitto, int visualPriority, int backPriority, int minimumPriority, const float* width,
                          void*, KOV2DRep_var& rep, KOVAnnFrameContentBehavior_var&) final
    {
        rep = nullptr;
        return Draw({inDitto, visualPriority, backPriority, minimumPriority, width}, rep);
    }
    HRESULT ReleaseContent() override { return S_OK; }

protected:
    virtual HRESULT Draw(const KOVFrameContentRequest& request, KOV2DRep_var& rep) = 0;
};
