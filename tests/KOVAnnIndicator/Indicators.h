#pragma once
#include "KOVIAnnAdjacentIndicator.h"
#include "KOVIAnnIndicatorSet.h"
#include "KOVIAnnInlineIndication.h"
#include "TestDrawing.h"

/// Tolerances and dimensions with a bold text, 3 high, and indicators for them.
class Indicators : public TestDrawing {
protected:
    static KOVIAnnAdjacentIndicator_var MakeIndicator(KOVAnnIndicatorType type, const char* symbol = "<PARALLEL>",
                                                      const char* caption = "");
    static KOVIAnnInlineIndication_var MakeIndication(const char* caption);

    KOVISpecObject_var AddTolerance(int rows) const;
    static void SetRows(const KOVISpecObject_var& tolerance, int rows);
    KOVISpecObject_var AddDimension() const;
    /// A new indicator at the end of a row, as a feature.
    static KOVBaseUnknown_var AddTo(const KOVISpecObject_var& annotation, int row, const char* caption,
                                    KOVAnnIndicatorType type = KOVCollectionPlane, const char* symbol = "<PARALLEL>");
    /// The captions of a row, one behind the other.
    static std::string GetRow(const KOVIAnnIndicatorSet_var& set, int row = 1);
};

/// The plain text of either kind.
std::string GetCaption(const KOVBaseUnknown_var& indicator);
