#pragma once
#include "KOVResult.h"

/// How a table is split: at the row that is selected in it, or into pieces of a greatest height or number of rows.
class KOVAnnSplitOptions {
public:
    /// Where each piece stands, seen from the one before.
    enum PropagationDirection : int {
        PropagateVertically = 0, ///< below it, or above it for a table that is read upwards
        PropagateToTheRight = 1,
    };
    KOVAnnSplitOptions() = default;
    KOVAnnSplitOptions(const KOVAnnSplitOptions&) = default;
    KOVAnnSplitOptions& operator=(const KOVAnnSplitOptions&) = default;
    virtual ~KOVAnnSplitOptions() = default;

    // One of these holds, at first the selection. E_INVALIDARG, and the old one goes on, for a limit that leaves no
    // room.
    HRESULT ActivateCurrentSelectionCriteria();
    HRESULT ActivateMaxHeightCriteria(double height);
    HRESULT ActivateMaxNumberOfRowsCriteria(int rows);

    /// The offset is the free space between two pieces.
    HRESULT SetNewTableOffset(PropagationDirection direction, double offset);

    // The rows at the start and at the end of the table that every piece has; E_INVALIDARG for less than none.
    HRESULT SetNumberOfHeaderRowsToRepeat(int rows);
    int GetNumberOfHeaderRowsToRepeat() const { return headerRows_; }
    HRESULT SetNumberOfFooterRowsToRepeat(int rows);
    int GetNumberOfFooterRowsToRepeat() const { return footerRows_; }

    /// Whether the table is read from the bottom up, with its header below.
    HRESULT SetInvertedMode(bool inverted);
    bool GetInvertedMode() const { return isInverted_; }

private:
    friend class KOVDftTableToolBox;
    enum Criterion { CurrentSelection, MaxHeight, MaxNumberOfRows };

    double offset_ = 10, maxHeight_ = 200;
    int maxRows_ = 10, headerRows_ = 0, footerRows_ = 0;
    Criterion criterion_ = CurrentSelection;
    PropagationDirection direction_ = PropagateVertically;
    bool isInverted_ = false;
};
