#include "Sheet.h"
#include "Bush.h"
#include "KOVIAnn2DProxy.h"
#include "KOVIAnn3DProxy.h"
#include "KOVIAnnProxyFactory.h"
#include "KOVIAnnSheetFrame.h"
#include "KOVIAnnSheetFrameFactory.h"
#include "KOVIDftText.h"
#include "KOVIDftTextProperties.h"
#include "KOVIDrwAnnotation.h"
#include "KOVIMBDView.h"
#include "Signs.h"
#include <algorithm>
#include <cstring>

namespace {

constexpr KOVLineLook Thin{1, 1}, Thick{1, 4};
constexpr double Left = 15, Bottom = 5, Right = 5, Top = 5; ///< margins, one strip wider within
constexpr double Strip = 5;

/// Two sides that face each other, in coordinates of the frame: along them, and across from one to the other.
struct Sides {
    double length, across;
    double middle; ///< that of the sheet
    bool areUpright;

    KOVMathPoint2D GetPoint(double along, double from) const
    {
        return areUpright ? KOVMathPoint2D(from, along) : KOVMathPoint2D(along, from);
    }
};

/// Divides the strip into fields of 50 mm from the middle on; the outermost take what is left.
void NameFields(const KOVISpecObject_var& content, const Sides& sides, const char* names)
{
    constexpr double Field = 50;
    const KOVDrawingGeometry geometry(content);
    const int count = int(std::strlen(names));
    for (int i = 0; i < count; ++i) {
        const double start = sides.middle + Field * (i - count / 2),
                     middle = (std::max(start, Strip) + std::min(start + Field, sides.length - Strip)) / 2;
        const char name[] = {names[i], '\0'};
        const bool isCentringMark = i == count / 2;
        for (const auto& [side, inwards] : {std::pair{0., 1}, {sides.across, -1}}) {
            WriteInSymbol(content, sides.GetPoint(middle, side + inwards * Strip / 2), name)
                ->SetAnchorPoint(KOVAnchorMiddleCenter);
            if (i == 0) continue;
            const double end = side + inwards * Strip * (isCentringMark ? 2 : 1);
            geometry.AddLine(sides.GetPoint(start, side), sides.GetPoint(start, end), isCentringMark ? Thick : Thin);
        }
    }
}

} // namespace

void AddSheetFrame(const KOVDrawingDocument_var& drawing, const KOVISpecObject_var& sheet, double sheetWidth,
                   double sheetHeight)
{
    const KOVISpecObject_var background = drawing->CreateView(sheet, "Background", 0, 0, 1, "DifBackgroundView");
    KOVIAnnSheetFrame_var made;
    KOVIAnnSheetFrameFactory_var(background)->CreateSheetFrame(made);
    const KOVIAnn2DSymbol_var frame = made;
    frame->SetPosition(Left, Bottom); // of its lower left corner

    const KOVISpecObject_var content = frame->GetContent();
    const double width = sheetWidth - Left - Right, height = sheetHeight - Bottom - Top;
    for (const auto& [inset, look] : {std::pair{0., Thin}, {Strip, Thick}})
        KOVDrawingGeometry(content).AddPolyline(
            {{inset, inset}, {width - inset, inset}, {width - inset, height - inset}, {inset, height - inset}}, true,
            look);
    NameFields(content, {width, height, sheetWidth / 2 - Left, false}, "12345678");
    NameFields(content, {height, width, sheetHeight / 2 - Bottom, true}, "FEDCBA");
}

void ShowModelNote(const KOVDrawingDocument_var& drawing, const KOVISpecObject_var& sheet, const KOVMathPoint2D& place)
{
    const KOVISpecObject_var model = drawing->GetContainer()->CreateFeature("DifMBDApplicativeView"),
                             capture = drawing->CreateView(sheet, "Model", place.GetX(), place.GetY(), 1,
                                                           "DifCaptureApplicativeView");
    const KOVIAnnProxyFactory_var proxies = capture;
    KOVIAnn3DProxy_var inSpace;
    proxies->CreateAnn3DProxyText(0.05, 0.95, model, inSpace);
    KOVIDrwAnnotation_var annotation;
    inSpace->GetProxyOf(annotation);
    const KOVIDftText_var note = annotation;
    note->SetString("MODEL FB-100, REVISION A");
    KOVIDftTextProperties_var(note)->SetFrameType(KOVFrameRectangle);
    KOVIDftTextProperties_var(note)->SetAnchorPoint(KOVAnchorBottomLeft);

    KOVIAnn2DProxy_var onPaper;
    proxies->CreateAnn2DProxyText(0, 0, inSpace, onPaper);
    note->SetString("MODEL FB-100, REVISION B\nDIMENSIONS NOT SHOWN: SEE MODEL"); // the drawing follows
}
