#pragma once
#include "KOVRep.h"

KOV_DECLARE_HANDLE(KOVDrwCellRep);

/// One cell in the representation of a table. Its only child shows the text or picture; a cell that a merge covers, or
/// in a hidden row, has none.
class KOVDrwCellRep : public KOV2DFinalBagRep {
    KOV_CLASS(KOVDrwCellRep, KOV2DFinalBagRep)
public:
    static KOVDrwCellRep_var CreateRep() { return new KOVDrwCellRep; }

private:
    KOVDrwCellRep() = default;
};
