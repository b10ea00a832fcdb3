#pragma once
#include "KOVSelector.h"

KOV_DECLARE_HANDLE(KOVAnnTextSubStringSelector);

/// Selects characters of a text that is edited in place, as the user clicks and pulls on its representation.
class KOVAnnTextSubStringSelector : public KOVSelector {
    KOV_CLASS(KOVAnnTextSubStringSelector, KOVSelector)
public:
    KOVAnnTextSubStringSelector() : KOVSelector("SubStringSelector") {}
    void Send(const KOVNotification* notification) override;

private:
    struct Spot {
        int character = 0;     ///< from 1; 0 for none
        bool isBehind = false; ///< the pointer is nearer to the next one
    };
    Spot Locate(const KOVVueNotification& notification) const;
    bool EndsLine(int character) const;
    HRESULT Select(int start, int end) const;
    void Pull(int character);
    int GetFarHalf(int character) const;
    void SelectWord(int character);

    int anchor_ = 0; ///< where the user began to pull
    enum { Started, Forwards, Backwards } pull_ = Started;
};
