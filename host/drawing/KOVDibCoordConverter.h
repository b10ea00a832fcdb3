#pragma once
#include "KOVMathTransformation2D.h"

class KOVPathElement;

/// Converts between the coordinates inside the last element of a path and those that the first one is placed in: for
/// the path of a view alone, between the view and its sheet.
class KOVDibCoordConverter {
public:
    explicit KOVDibCoordConverter(const KOVPathElement& path);
    KOVMathPoint2D LeafToTop(const KOVMathPoint2D& point) const { return toTop_ * point; }
    KOVMathPoint2D TopToLeaf(const KOVMathPoint2D& point) const { return toLeaf_ * point; }

private:
    KOVMathTransformation2D toTop_, toLeaf_;
};
