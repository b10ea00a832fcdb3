#pragma once
#include "KOVInterface.h"

/// Keeps texts, and their parameter links if asked to, informed of the changes that concern them.
class KOVAnnSubscriptionToolbox {
public:
    /// E_UNEXPECTED when the text or one of its links can't be connected. Without the text no link is; a link that
    /// fails keeps none of the others from it.
    static HRESULT ConnectText(KOVBaseUnknown* text, bool withLinks);
    static HRESULT DisconnectText(KOVBaseUnknown* text, bool withLinks);
};
