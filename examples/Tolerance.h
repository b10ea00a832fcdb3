#pragma once
#include "KOVCollections.h"
#include "KOVISpecObject.h"
#include "KOVMath2D.h"
#include "KOVUnicodeString.h"

/// A geometric tolerance in a view, with its upper left corner at a point. Each row has the texts of its compartments,
/// separated by |, where a symbol goes by its keyword: "<POSITION>|0.1|A".
KOVISpecObject_var PlaceTolerance(const KOVISpecObject_var& view, const KOVMathPoint2D& place,
                                  const KOVListValKOVUnicodeString& rows);

/// The tolerances of the bush's end face, with the datum that they refer to: the axis of the bore, whose dimension
/// stands so far from the end.
void AddTolerances(const KOVISpecObject_var& section, double boreDimension);
