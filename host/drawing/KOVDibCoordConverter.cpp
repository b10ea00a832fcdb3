#include "KOVDibCoordConverter.h"
#include "KOVIDibPosition2D.h"
#include "KOVPathElement.h"

KOVDibCoordConverter::KOVDibCoordConverter(const KOVPathElement& path)
{
    for (int position = 1; position <= path.GetSize(); ++position)
        if (const KOVIDibPosition2D_var placed = path.GetElement(position))
            toTop_ = toTop_ * placed->GetTransformation();
    toTop_.GetInverse(toLeaf_);
}
