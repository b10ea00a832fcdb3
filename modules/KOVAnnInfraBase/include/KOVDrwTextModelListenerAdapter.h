/*
 * Answers text model events with stateless defaults that do no work and don't call one another, so
 * a derived listener's override changes the answer to that one event alone.
 */
#pragma once
#include "KOVIDrwTextModelListener.h"

/// Hears nothing; a listener overrides what it needs.
class KOVDrwTextModelListenerAdapter : public KOVIDrwTextModelListener {
public:
    using KOVIDrwTextModelListener::KOVIDrwTextModelListener;
    // E_NOTIMPL is a failure code, not S_OK or S_FALSE: an event left to its default looks failed
    // to a caller that tests the result.
    HRESULT OnAfterRefresh() override { return E_NOTIMPL; }
    HRESULT OnAfterUndoRedo() override { return E_NOTIMPL; }
    HRESULT OnAfterSymbolInsertion() override { return E_NOTIMPL; }
    HRESULT OnAfterFrameModification() override { return E_NOTIMPL; }
    HRESULT OnAfterSelectionChange() override { return E_NOTIMPL; }
    HRESULT OnAfterParmLinkInsertion() override { return E_NOTIMPL; }
    HRESULT OnAfterParmLinkSelection() override { return E_NOTIMPL; }
    HRESULT OnAfterPointedParmDeleted() override { return E_NOTIMPL; }
    // Doesn't forward to the next method, so a listener that treats both changes alike must
    // override both.
    HRESULT OnAfterParmIntLinkModified() override { return E_NOTIMPL; }
    HRESULT OnAfterParmExtLinkModified() override { return E_NOTIMPL; }
};
