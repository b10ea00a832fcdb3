#pragma once
#include "KOV2DGeometry.h"
#include "KOVNotification.h"

/// An annotation only moved: its representation needs a new matrix, not a new build.
class KOVDrwTextModify : public KOVModifyGeometry {
    KOV_CLASS(KOVDrwTextModify, KOVModifyGeometry)
public:
    /// Rows: the images of the x and y axis, and the new position of the annotation.
    KOVDrwTextModify(KOVBaseUnknown* object, const float (&matrix)[4][4]);
    KOV3x3Matrix Get3x3Matrix() const;
    KOVModelNotification_var Clone() const override { return new KOVDrwTextModify(*this); }

private:
    float matrix_[4][4];
};
