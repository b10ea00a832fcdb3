#pragma once
#include "KOVInterface.h"
#include "KOVMath2D.h"
#include "KOVMathTransformation2D.h"
#include "KOVSymbolType.h"
#include "KOVUnicodeString.h"

struct KOV3x3Matrix;
KOV_DECLARE_HANDLE(KOV2DRep);
KOV_DECLARE_HANDLE(KOVIDftAnnotationAppExtension);
KOV_DECLARE_HANDLE(KOVIOsmExtendable);

/// What the visualisation and the leaders of several annotation kinds share.
class KOVDftAnnotationToolBox {
public:
    /// What has leaders, or is one, as drafting standards tell their ends apart.
    enum TypeAnnot : int {
        AnnotBalloon = 0,
        AnnotText = 1,
        AnnotDatumFeature = 2,
        AnnotDatumTarget = 3,
        AnnotTolerance = 4,
        AnnotRoughness = 5,
        AnnotWelding = 7,
        AnnotLeaderHead = 8,
        AnnotArrowTail = 9,
        AnnotCoordDimension = 10,
    };

    /// The interface of the one feature that an application extended the object with. S_OK with null when there is none
    /// or the object allows none; S_FALSE when it lacks the interface; E_FAIL when there are several.
    static HRESULT CheckAndGetExtension(const KOVIOsmExtendable_var& object, const IID& id,
                                        KOVBaseUnknown_var& extension);
    /// The same for a feature's `KOVIDftAnnotationAppExtension`, with two answers for its absence: E_UNEXPECTED when
    /// the feature can't be extended, E_FAIL when the extension is not to be had.
    static HRESULT GetAppExtension(KOVBaseUnknown* feature, KOVIDftAnnotationAppExtension_var& extension);

    /// Whether a text at this angle (radians) would be read upside down. The mirror mode moves the limit case.
    static bool AngleIsOutsideMirrorLimit(float angle, int version, int mirror);

    /// The extension line from an annotation or leader at `point` to the geometry that it is tied to, which the
    /// transformation takes to the point's coordinates: `end` is where it stops.
    static HRESULT GetAdditionnalLine(const KOVBaseUnknown_var& annotation, const KOVMathPoint2D& point,
                                      const KOVMathTransformation2D& transformation, bool& hasLine, KOVMathPoint2D& end,
                                      double overrun);
    /// The same for an annotation inside a label; the line runs from `start`, past the geometry, to `end`, past the
    /// point.
    static HRESULT GetAdditionnalLineForAnnotInLabel(const KOVBaseUnknown_var& annotation, const KOVMathPoint2D& point,
                                                     const KOVMathTransformation2D& transformation, bool& hasLine,
                                                     KOVMathPoint2D& end, KOVMathPoint2D& start,
                                                     double overrunAtGeometry, double overrunAtPoint);

    /// The leader-end symbol that a standard gives to an annotation type; E_FAIL for an unknown type.
    static HRESULT GetDefaultSymbolLeader(TypeAnnot type, const KOVUnicodeString& standard, int variant,
                                          KOVSymbolType& symbol);

    /// Has the matrix followed by those of the bags above a representation: the nearest one, or with `climb` all up to
    /// and with the next presentation context. Of several parents, one whose model offers `skipped` is passed over;
    /// E_FAIL when that leaves none.
    static HRESULT GetParentMatrix(const KOV2DRep_var& representation, KOV3x3Matrix& matrix, bool climb,
                                   const IID* skipped);

    /// Scale and angle (radians) of the context that shows a text; the scale is 1 for a text that grows with it.
    static HRESULT GetViewScaleForAnnotVisu(KOVBaseUnknown* annotation, double& scaleX, double& scaleY, double& angle);
};
