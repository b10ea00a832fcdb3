#pragma once
#include "KOVCollections.h"
#include "KOVInterface.h"

class KOV2DBagRep;
class KOVRep;
class KOVVisPropertiesValues;
KOV_DECLARE_HANDLE(KOVIAnnElementWithShapes);
enum KOVVisPropertyType : int;

/// An annotation with shapes of its own beside its text: lines and symbols that follow it.
class KOVIAnnElementWithShapes : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIAnnElementWithShapes, KOVBaseUnknown)
public:
    /// Attaches shapes to elements and answers what carries them.
    virtual HRESULT AttachShapes(const KOVListValKOVBaseUnknown_var& elements, KOVBaseUnknown_var& shapes) = 0;
    /// Brings the shapes in line with the annotation: event 10 after a build, 15 after a text moved.
    virtual HRESULT UpdateShapes(int event) = 0;
    /// What carries the shapes, or null.
    virtual KOVBaseUnknown_var GetShapes() = 0;
    virtual void AddShapesToRep(KOV2DBagRep* bag) = 0;
    /// Applies line properties to a representation, if it is one of a shape; false when it isn't.
    virtual bool SetShapeLineGraphicAttribute(KOVRep* rep, KOVVisPropertyType type,
                                              const KOVVisPropertiesValues& values) = 0;
};
