#include "KOVAnn3DLeaderRep.h"
#include "KOVDibTolerances.h"
#include "KOVDibVisuToolbox.h"
#include "KOVDrwLeaderAndArrowVisuData.h"
#include "KOVDrwLeaderRep.h"
#include "KOVLineLook.h"

using Data = KOVDrwLeaderAndArrowVisuData;

namespace {

/// The side at the annotation has the symbols there, and none at its other end.
Data GetDataAtAnnotation(Data data)
{
    data.HeadSymbol = KOVSymbolNone;
    data.AnchorPointIndex = 1;
    data.AnchorDirection = {};
    data.MovableSize = std::abs(data.MovableSize);
    return data;
}

Data GetDataAtHead(Data data)
{
    data.AnchorSymbol = 0;
    data.AnchorDirection = {};
    return data;
}

/// In which direction the first side runs; one without length runs as leaders leave the annotation.
KOVMathVector GetFirstDirection(const KOVMathPoint& from, const KOVMathPoint& to, const Data& data)
{
    if (from.DistanceTo(to) >= GetDibTolerance(DibLength)) return (to - from).Normalize();
    const KOVMathPlane& plane = data.AnnotationPlane;
    const KOVMathPoint end = plane.EvalPoint(data.ContextOrigin.GetX(), data.ContextOrigin.GetY());
    return (end - plane.GetOrigin()).Normalize();
}

/// The plane that a side is drawn in, along its x axis: it meets that of the annotation in a line across the side. One
/// that stands upright on the annotation spreads along its lines of text.
KOVMathPlane GetSidePlane(const KOVMathPoint& origin, const KOVMathVector& along, const KOVMathPlane& annotation)
{
    const bool isUpright = !KOVMathPlane(origin, along, annotation.GetNormal()).IsValid();
    return {origin, along,
            (along ^ (isUpright ? annotation.GetSecondDirection() : annotation.GetNormal())).Normalize()};
}

} // namespace

KOVAnn3DLeaderRep::KOVAnn3DLeaderRep(const KOVListValKOVMathPoint& points, const Data& data,
                                     const KOVIDftAnnDataFromStd_var& standard,
                                     const std::optional<KOVMathPoint>& extensionEnd)
{
    const int count = points.Size();
    if (count < 2) return;
    auto addSide = [&](const KOVMathPoint& from, const KOVMathPoint& to, const KOVMathVector& along,
                       const Data& symbols) {
        AddFlatSide(GetSidePlane(from, along, data.AnnotationPlane), from.DistanceTo(to), symbols, standard);
    };
    if (count > 2)
        addSide(points[1], points[2], GetFirstDirection(points[1], points[2], data), GetDataAtAnnotation(data));
    const KOVMathPoint& head = points[count];
    int last = count - 1; // which lies elsewhere than the head, so that its symbol has a direction
    while (last > 1 && points[last].DistanceTo(head) < GetDibTolerance(DibLength)) --last;
    if (!(head == points[last])) addSide(points[last], head, (head - points[last]).Normalize(), GetDataAtHead(data));

    const KOV3DCustomRep_var lines(new KOV3DCustomRep);
    for (int i = 2; i < last; ++i) lines->AddGP({points[i], points[i + 1]}, KOVGraphicAttributeSet());
    if (extensionEnd && head.DistanceTo(*extensionEnd) > GetDibTolerance(DibLength)) {
        constexpr double Overrun = 1; // past the head
        const KOVMathVector back = (head - *extensionEnd).Normalize();
        lines->AddGP({head + back * Overrun, *extensionEnd}, KOVGraphicAttributeSet());
    }
    AddChild(lines);
}

void KOVAnn3DLeaderRep::AddFlatSide(const KOVMathPlane& plane, double length, const Data& data,
                                    const KOVIDftAnnDataFromStd_var& standard)
{
    const KOV2DBagRep_var bag(new KOV2DBagRep);
    bag->AddChild(KOVDrwLeaderRep::CreateRep({{length, 0}, {0, 0}}, {}, data, standard));
    AddChild(new KOV2DTo3DRep(bag, plane));
}

void KOVAnn3DLeaderRep::ApplyVisProperties(const KOVVisPropertiesValues& values)
{
    for (const KOVRep_var& child : GetChildren()) {
        if (auto* flat = KOVSysDynamicCast<KOV2DTo3DRep>(child.GetObject())) {
            auto* bag = KOVSysDynamicCast<KOV2DBagRep>(flat->GetChildren()[1].GetObject());
            for (const KOVRep_var& side : bag->GetChildren())
                KOVSysDynamicCast<KOVDrwLeaderRep>(side.GetObject())->ApplyVisProperties(values);
        } else if (auto* lines = KOVSysDynamicCast<KOV3DCustomRep>(child.GetObject())) {
            for (int i = 0; i < lines->GetGPSize(); ++i) {
                KOVGraphicAttributeSet attributes = lines->GetAttribut(i);
                KOVApplyLineLook(values, attributes);
                KOVDibVisuToolbox::SetVisualPriority(DftVisualExtensionLine, attributes);
                lines->SetAttribut(i, attributes);
            }
        }
    }
}
