/*
 * Answers questions about drawing annotations: which application extension hangs on one, where its
 * extension line runs, which symbol ends its leader, and where and at what scale it is shown.
 * Results come back through reference parameters, and the HRESULT separates a failure from an
 * ordinary "there is none", so callers have to look at both. The extension line functions gather
 * two reference points, bring them into the target coordinates and leave the geometry to the
 * KOVGetExtensionLine helpers. Both the parent matrix and the view scale take their scale from
 * KOVDrwAnnToolbox::GetScaleForAnnotation.
 */
#include "KOVDftAnnotationToolBox.h"
#include "KOV2DGeometry.h"
#include "KOVAnnExtensionLine.h"
#include "KOVAnnotVersions.h"
#include "KOVCheck.h"
#include "KOVDibTolerances.h"
#include "KOVDrwAnnToolbox.h"
#include "KOVIAnn2DPresentationContext.h"
#include "KOVIAnn2DSymbol.h"
#include "KOVIAnnExtensionBehavior.h"
#include "KOVIDftAnnotationAppExtension.h"
#include "KOVIDrwAnnotation.h"
#include "KOVIDrwAssociativeOrientation.h"
#include "KOVIDrwAssociativePosition.h"
#include "KOVIDrwExtensionLineSupport.h"
#include "KOVIDrwLeader.h"
#include "KOVIDrwTextProperties.h"
#include "KOVIOsmExtendable.h"
#include "KOVISpecObject.h"
#include "KOVMathTransformation2D.h"
#include "KOVRep.h"

// --- application extension

HRESULT KOVDftAnnotationToolBox::CheckAndGetExtension(const KOVIOsmExtendable_var& object, const IID& id,
                                                      KOVBaseUnknown_var& extension)
{
    // S_OK does not promise an extension: when extensions are not allowed, cannot be listed or do
    // not exist, the handle is left as it came in. S_FALSE means that the one extension lacks the
    // interface asked for. A caller therefore passes in a null handle and tests it afterwards.
    if (!KOVCheckPointer(object.Get())) return E_UNEXPECTED;
    KOVIAnnExtensionBehavior_var behavior = object;
    if (!behavior || !behavior->AreExtensionsAllowed()) return S_OK;
    KOVListValKOVBaseUnknown_var extensions;
    if (Failed(object->ListExtensions(KOVISpecObject::ClassId(), extensions)) || extensions.IsEmpty()) return S_OK;
    if (extensions.Size() > 1) return E_FAIL;

    // The list counts from 1, and by now it holds exactly one entry.
    const KOVISpecObject_var found = extensions[1];
    if (!KOVCheckHandle(found)) return E_UNEXPECTED;
    if (!found->HasInterface(id)) return S_FALSE;
    extension = found;
    return S_OK;
}

// An object without an extension yields S_OK and a null handle, so success alone does not permit
// using the extension.
HRESULT KOVDftAnnotationToolBox::GetAppExtension(KOVBaseUnknown* feature, KOVIDftAnnotationAppExtension_var& extension)
{
    extension = nullptr;
    KOVIOsmExtendable_var extendable(feature);
    if (!KOVCheckHandle(extendable)) return E_UNEXPECTED;
    KOVBaseUnknown_var found;
    // The comparison with S_OK instead of Failed is deliberate: S_FALSE, an extension of another
    // kind, has to become an error here.
    if (CheckAndGetExtension(extendable, KOVIDftAnnotationAppExtension::ClassId(), found) != S_OK) return E_FAIL;
    extension = found;
    return S_OK;
}

// --- angles and extension lines

bool KOVDftAnnotationToolBox::AngleIsOutsideMirrorLimit(float angle, int version, int mirror)
{
    // The margin decides which of the two upright directions still counts as inside. With 0.001,
    // an angle of pi/2 gives cos(pi/2 - 0.001) > 0 and is inside, while -pi/2 is outside; a
    // negative margin swaps the two. Mirror 2 swaps them in all versions, mirror 1 only from
    // SignedMirrorLimit on.
    double margin = version < KOVSince::WiderMirrorLimit ? GetDibTolerance(DibAngle) : 0.001;
    if (mirror == 2 || (mirror == 1 && version >= KOVSince::SignedMirrorLimit)) margin = -margin;
    return std::cos(angle - margin) <= 0;
}

namespace {

/// The geometry that an extension line leads to; null when the annotation has none.
KOVIDrwAssociativeOrientation_var GetLineReference(const KOVBaseUnknown_var& object)
{
    // A leader answers for itself, so it has to be tried before the object is treated as an
    // annotation with an associative position.
    if (KOVIDrwLeader_var leader = object) return leader->GetAssociativeOrientation();
    KOVIDrwAnnotation_var annotation = object;
    KOVIDrwAssociativePosition_var position;
    if (!annotation || Failed(annotation->GetAssociativePosition(position)) || !position) return nullptr;
    // An annotation that stands clearly off its position gets a line only if the first object it
    // is connected to supports extension lines. Below ten length tolerances the offset counts as
    // none and the connection is not looked at.
    if (std::abs(position->GetOffset()) > 10 * GetDibTolerance(DibLength)) {
        KOVBaseUnknown_var first, second;
        position->GetConnectionData(first, second);
        if (!KOVIDrwExtensionLineSupport_var(first)) return nullptr;
    }
    KOVIDrwAssociativeOrientation_var orientation;
    annotation->GetAssociativeOrientation(orientation);
    return orientation;
}

} // namespace

// Finds where the extension line from the annotation's geometry to the given point stops. Only the
// reference points go through the transformation, so the point must already be in the target
// coordinates. Without a reference, readable points or a resulting line, the answer is S_OK with
// hasLine false and the end untouched.
HRESULT KOVDftAnnotationToolBox::GetAdditionnalLine(const KOVBaseUnknown_var& annotation, const KOVMathPoint2D& point,
                                                    const KOVMathTransformation2D& transformation, bool& hasLine,
                                                    KOVMathPoint2D& end, double overrun)
{
    hasLine = false;
    if (!annotation) return E_FAIL;
    const KOVIDrwAssociativeOrientation_var reference = GetLineReference(annotation);
    if (!reference) return S_OK;
    KOVMathPoint2D p1, p2;
    const HRESULT read = reference->GetReferencePoints(p1, p2);
    if (Failed(read)) return S_OK;
    // S_FALSE passes the failure test above on purpose, because the helper is told about it in its
    // last argument.
    const auto stop = KOVGetExtensionLineEnd(transformation * p1, transformation * p2, point, overrun, read == S_FALSE);
    hasLine = stop.has_value();
    if (stop) end = *stop;
    return S_OK;
}

// The counterpart for symbols inside a label: it takes its points from the associative position
// instead of the orientation, and returns both ends of the line. Start and end are written
// together or not at all; an object that is no 2D symbol is refused with E_FAIL.
HRESULT KOVDftAnnotationToolBox::GetAdditionnalLineForAnnotInLabel(
    const KOVBaseUnknown_var& annotation, const KOVMathPoint2D& point, const KOVMathTransformation2D& transformation,
    bool& hasLine, KOVMathPoint2D& end, KOVMathPoint2D& start, double overrunAtGeometry, double overrunAtPoint)
{
    hasLine = false;
    if (!KOVIAnn2DSymbol_var(annotation)) return E_FAIL;
    KOVIDrwAnnotation_var drawn = annotation;
    KOVIDrwAssociativePosition_var position;
    if (!drawn || Failed(drawn->GetAssociativePosition(position)) || !position) return S_OK;
    KOVMathPoint2D p1, p2;
    if (Failed(position->GetReferencePoints(p1, p2))) return S_OK;
    const auto line =
        KOVGetExtensionLineInLabel(transformation * p1, transformation * p2, point, overrunAtGeometry, overrunAtPoint);
    hasLine = line.has_value();
    if (!line) return S_OK;
    start = line->start;
    end = line->end;
    return S_OK;
}

// --- symbols

namespace {

// Fits whatever variant is asked for, so within one type such a row has to stand after the rows
// for particular variants, or it would hide them.
constexpr int AnyVariant = -1;

/// What a leader of an annotation type ends in; of several rows for a type the first that fits the variant counts. The
/// types without a name are for applications.
constexpr struct {
    // The type is a plain int because rows such as 6, 11 and 12 have no enumerator.
    int type, variant;
    KOVSymbolType ansi, asme, others;
} DefaultSymbols[] = {
    {KOVDftAnnotationToolBox::AnnotBalloon, 0, KOVSymbolCircle, KOVSymbolCircle, KOVSymbolFilledCircle},
    {KOVDftAnnotationToolBox::AnnotBalloon, AnyVariant, KOVSymbolSymetricArrow, KOVSymbolSymetricArrow,
     KOVSymbolSimpleArrow},
    {KOVDftAnnotationToolBox::AnnotText, AnyVariant, KOVSymbolFilledArrow, KOVSymbolFilledArrow, KOVSymbolSimpleArrow},
    {KOVDftAnnotationToolBox::AnnotDatumFeature, AnyVariant, KOVSymbolNone, KOVSymbolFilledTriangle, KOVSymbolTriangle},
    {KOVDftAnnotationToolBox::AnnotDatumTarget, AnyVariant, KOVSymbolSymetricArrow, KOVSymbolSymetricArrow,
     KOVSymbolSimpleArrow},
    {KOVDftAnnotationToolBox::AnnotTolerance, 1, KOVSymbolFilledArrow, KOVSymbolFilledArrow, KOVSymbolSimpleArrow},
    {KOVDftAnnotationToolBox::AnnotTolerance, 2, KOVSymbolNone, KOVSymbolNone, KOVSymbolNone},
    {KOVDftAnnotationToolBox::AnnotTolerance, AnyVariant, KOVSymbolSymetricCircle, KOVSymbolSymetricCircle,
     KOVSymbolFilledCircle},
    {KOVDftAnnotationToolBox::AnnotRoughness, 0, KOVSymbolSymetricCircle, KOVSymbolSymetricCircle,
     KOVSymbolFilledCircle},
    {KOVDftAnnotationToolBox::AnnotRoughness, AnyVariant, KOVSymbolSymetricArrow, KOVSymbolSymetricArrow,
     KOVSymbolSimpleArrow},
    {6, AnyVariant, KOVSymbolFilledArrow, KOVSymbolFilledArrow, KOVSymbolSimpleArrow},
    {KOVDftAnnotationToolBox::AnnotWelding, AnyVariant, KOVSymbolFilledArrow, KOVSymbolFilledArrow,
     KOVSymbolFilledArrow},
    {KOVDftAnnotationToolBox::AnnotLeaderHead, AnyVariant, KOVSymbolFilledArrow, KOVSymbolFilledArrow,
     KOVSymbolSimpleArrow},
    {KOVDftAnnotationToolBox::AnnotArrowTail, AnyVariant, KOVSymbolNone, KOVSymbolNone, KOVSymbolNone},
    {KOVDftAnnotationToolBox::AnnotCoordDimension, 0, KOVSymbolSymetricCircle, KOVSymbolSymetricCircle,
     KOVSymbolFilledCircle},
    {KOVDftAnnotationToolBox::AnnotCoordDimension, AnyVariant, KOVSymbolSymetricArrow, KOVSymbolSymetricArrow,
     KOVSymbolSimpleArrow},
    {11, AnyVariant, KOVSymbolFilledArrow, KOVSymbolFilledArrow, KOVSymbolFilledArrow},
    {12, AnyVariant, KOVSymbolFilledArrow, KOVSymbolFilledArrow, KOVSymbolFilledArrow},
};

} // namespace

// Looks up the symbol by type, variant and standard. A tolerance of variant 2 stops at its own row
// and gets KOVSymbolNone; variant 3 passes the rows for 1 and 2 and, under a standard other than
// ANSI or ASME, gets KOVSymbolFilledCircle.
HRESULT KOVDftAnnotationToolBox::GetDefaultSymbolLeader(TypeAnnot type, const KOVUnicodeString& standard, int variant,
                                                        KOVSymbolType& symbol)
{
    for (const auto& row : DefaultSymbols)
        if (row.type == type && (row.variant == variant || row.variant == AnyVariant)) {
            symbol = standard == "ANSI" ? row.ansi : standard == "ASME" ? row.asme : row.others;
            return S_OK;
        }
    // A type without a fitting row is reported as a failure, yet the caller still receives a
    // symbol that can be drawn.
    symbol = KOVSymbolSimpleArrow;
    return E_FAIL;
}

// --- placement

namespace {

/// The first of the bags that counts: one whose model offers `skipped` doesn't, unless it is the only one.
const KOV2DBagRep* ChooseParent(const KOVListPtr<KOV2DBagRep>& parents, const IID* skipped)
{
    // A bag without a model cannot offer the skipped interface and so counts. When there are
    // several bags and all are skipped, the result is null, which GetParentMatrix turns into
    // E_FAIL.
    for (const KOV2DBagRep* parent : parents) {
        const KOVBaseUnknown_var model = parent->GetIdentificator().GetId();
        if (parents.Size() == 1 || !skipped || !model || !model->HasInterface(*skipped)) return parent;
    }
    return nullptr;
}

/// How a presentation context places its content.
KOV3x3Matrix GetContextMatrix(const KOVIAnn2DPresentationContext_var& context)
{
    // These are the values of an unscaled, unturned context at the origin. With scale 2, angle 0
    // and position (10, 5) the matrix gets the pairs {2, 0}, {0, 2} and {10, 5}.
    double scaleX = 1, scaleY = 1, angle = 0, x = 0, y = 0;
    KOVDrwAnnToolbox::GetScaleForAnnotation(context.GetObject(), scaleX, scaleY);
    context->GetAngle(angle);
    context->GetPosition(x, y);
    const float cosine = std::cos(float(angle)), sine = std::sin(float(angle));
    const auto sx = float(scaleX), sy = float(scaleY);
    return {{cosine * sx, sine * sy}, {-sine * sy, cosine * sx}, {float(x), float(y)}};
}

} // namespace

// Multiplies the placement of the parents onto the left of the matrix passed in, which therefore
// has to hold a valid start value such as the identity. Without climb it takes one parent; with
// climb it goes up to the root or to the first presentation context. A representation without
// parents leaves the matrix as it is and succeeds.
HRESULT KOVDftAnnotationToolBox::GetParentMatrix(const KOV2DRep_var& representation, KOV3x3Matrix& matrix, bool climb,
                                                 const IID* skipped)
{
    if (!KOVCheckPointer(representation.Get())) return E_INVALIDARG;
    for (const KOV2DRep* node = representation.Get(); !node->GetParents().IsEmpty();) {
        const KOV2DBagRep* parent = ChooseParent(node->GetParents(), skipped);
        // After some steps of a climb, the matrix already contains the parents passed so far when
        // this error is returned.
        if (!parent) return E_FAIL;
        if (climb)
            if (KOVIAnn2DPresentationContext_var context = parent->GetIdentificator().GetId()) {
                // The context's placement stands in for the bag's own matrix and ends the climb,
                // so nothing above the context enters the result.
                matrix = GetContextMatrix(context) * matrix;
                return S_OK;
            }
        matrix = parent->GetMatrix() * matrix;
        if (!climb) return S_OK;
        node = parent;
    }
    return S_OK;
}

// Gives the view scale and angle with which an annotation is to be shown. Outside a context the
// result is S_FALSE with scale 1 and angle 0.
HRESULT KOVDftAnnotationToolBox::GetViewScaleForAnnotVisu(KOVBaseUnknown* annotation, double& scaleX, double& scaleY,
                                                          double& angle)
{
    scaleX = scaleY = 1;
    angle = 0;
    KOVIDrwTextProperties_var properties(annotation);
    KOVIDrwAnnotation_var drawn(annotation);
    if (!KOVCheckHandle(properties) || !KOVCheckHandle(drawn)) return E_UNEXPECTED;
    KOVIAnn2DPresentationContext_var context;
    drawn->Get2DPresentationContext(context);
    if (!context) return S_FALSE;

    double x = 1, y = 1;
    const bool hasScale = KOVDrwAnnToolbox::GetScaleForAnnotation(annotation, x, y) == S_OK;
    KOVDrwScaleMode mode = KOVScaleNotApplied;
    // The scale is passed on if the text has not applied it itself or its mode cannot be read; in
    // other modes the caller keeps 1, so that the scale does not count twice. An S_FALSE from the
    // scale query counts as having no scale, and the angle then stays 0 too.
    if (!hasScale || Failed(properties->GetScaleMode(mode)) || mode == KOVScaleNotApplied) {
        scaleX = x;
        scaleY = y;
    }
    return hasScale ? context->GetAngle(angle) : S_OK;
}
