#pragma once
#include "KOVI2DGeoVisu.h"
#include "KOVNotification.h"

// What the picture of a text hears while the text is edited in place. Editing commands send all but the last, which the
// text sends itself.

/// A text enters edit mode. Colours are packed.
class KOVDrwTextSwitchToEditMode : public KOVModify {
    KOV_CLASS(KOVDrwTextSwitchToEditMode, KOVModify)
public:
    KOVDrwTextSwitchToEditMode(KOVBaseUnknown* text, int selectionColour, int caretColour)
        : KOVModify(text, KOVI2DGeoVisu::ClassId(), 0), selectionColour_(selectionColour), caretColour_(caretColour)
    {
    }
    void GetInfosForGunGP(int& selectionColour, int& caretColour) const
    {
        selectionColour = selectionColour_, caretColour = caretColour_;
    }
    KOVModelNotification_var Clone() const override { return new KOVDrwTextSwitchToEditMode(*this); }

private:
    const int selectionColour_, caretColour_;
};

/// It leaves edit mode.
class KOVDrwTextResetEditMode : public KOVModify {
    KOV_CLASS(KOVDrwTextResetEditMode, KOVModify)
public:
    explicit KOVDrwTextResetEditMode(KOVBaseUnknown* text) : KOVModify(text, KOVI2DGeoVisu::ClassId(), 0) {}
    KOVModelNotification_var Clone() const override { return new KOVDrwTextResetEditMode(*this); }
};

/// Its characters changed.
class KOVDrwTextStringModified : public KOVModify {
    KOV_CLASS(KOVDrwTextStringModified, KOVModify)
public:
    explicit KOVDrwTextStringModified(KOVBaseUnknown* text) : KOVModify(text, KOVI2DGeoVisu::ClassId(), 0) {}
    KOVModelNotification_var Clone() const override { return new KOVDrwTextStringModified(*this); }
};

/// Other characters are selected.
class KOVDrwSubStringSelectionChange : public KOVModify {
    KOV_CLASS(KOVDrwSubStringSelectionChange, KOVModify)
public:
    explicit KOVDrwSubStringSelectionChange(KOVBaseUnknown* text) : KOVModify(text, KOVI2DGeoVisu::ClassId(), 0) {}
    KOVModelNotification_var Clone() const override { return new KOVDrwSubStringSelectionChange(*this); }
};
