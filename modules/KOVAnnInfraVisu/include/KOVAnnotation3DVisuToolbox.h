#pragma once
#include "KOVInterface.h"

class KOVPathElement;
class KOVRepPath;
KOV_DECLARE_HANDLE(KOV2DBagRep);
KOV_DECLARE_HANDLE(KOVRep);

/// Annotations in space: what they look like in their view, laid into their plane, with their leaders in space and
/// the lines to the geometry that they speak of.
namespace KOVAnnotation3DVisuToolbox {

/// Null for an annotation that isn't drawn or has no place in space.
KOVRep_var BuildRep(const KOVBaseUnknown_var& annotation);
KOVRep_var BuildPrintRep(const KOVBaseUnknown_var& annotation);

/// The look of an annotation that is highlighted, as `KOVIAnnVisuServices` has it, under its representation in space.
/// Any other representation is left alone.
HRESULT BuildAnnHighlightLook(const KOVBaseUnknown_var& annotation, const KOVRep_var& rep, const KOVPathElement& path,
                              KOVRepPath& repPath);
HRESULT BuildAnnHLLookRep(const KOVBaseUnknown_var& annotation, const KOVRep_var& rep, bool addToPath,
                          const KOVPathElement& path, KOVRepPath& repPath, KOV2DBagRep_var& highlight);
/// Empties the bag that the operation above has made.
HRESULT CleanAnnHLLookRep(const KOV2DBagRep_var& highlight);

} // namespace KOVAnnotation3DVisuToolbox
