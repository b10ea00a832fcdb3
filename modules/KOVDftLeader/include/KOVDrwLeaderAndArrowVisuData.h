#pragma once
#include "KOVInterface.h"
#include "KOVMath2D.h"
#include "KOVMath3D.h"
#include "KOVSymbolType.h"

KOV_DECLARE_HANDLE(KOVIDrwStandard);

/// How one leader or arrow is drawn. Who knows the annotation, its standard and its place fills what it knows; a plain
/// record draws a line without symbols.
///
/// Lengths are in the units of the leader's points, angles of symbols in degrees.
struct KOVDrwLeaderAndArrowVisuData {
    /// The points are given in the sheet's frame, not in that of the presentation context.
    bool GlobalPoints = true;
    enum Parts : int { Everything = 0, HeadOnly = 1, WithoutHead = 2 };
    int DrawMode = Everything; ///< any other number draws nothing

    /// At the first point. -1 stands for a simple arrow, -2 for a triangle that the line stops at in all versions.
    KOVSymbolType HeadSymbol = KOVSymbolNone;
    float HeadSymbolAngle = 0;
    float HeadSymbolSize = 1;

    // What the head hides behind itself.
    float BlankingMargin = 0;    ///< around the symbol
    float BlankingRefMargin = 0; ///< beside the line, where mode 2 hides nothing
    bool BlankingActivated = false;
    /// 1: the symbol's area at the lowest priority; 2: also what lies of it on either side of the line, just behind the
    /// leader.
    int BlankingMode = 0;

    unsigned VisuPriority = 12;     ///< of lines and symbols
    unsigned BackVisuPriority = 11; ///< just behind them
    unsigned MinVisuPriority = 3;   ///< of the areas that only hide

    /// On a point of the line: 0 (none) to 10.
    int AnchorSymbol = 0;
    float AnchorSymbolSize = 3;
    int AnchorPointIndex = 0; ///< from 1
    KOVMathDirection2D AnchorDirection;

    /// At the last point, for a leader whose start slides.
    bool MovableActivated = false;
    double MovableSize = 0;
    bool MovableBlanking = false;
    float MovableBlankingMargin = 0;

    /// From its origin, on the geometry, past the first point.
    bool ExtensionLineActivated = false;
    KOVMathPoint2D ExtensionLineOrigin;
    double ExtensionLineOvershoot = 2;

    int Version = 0; ///< of the leader; decides between old and new rules of drawing
    int ZBufferMode = 0;

    // Where the presentation context lies: points are scaled, mirrored at the x axis, turned (radians) and moved.
    KOVMathPoint2D ContextOrigin; ///< of a leader in space, the direction in which it leaves its annotation
    float ContextAngle = 0;
    float ContextScaleX = 1;
    float ContextScaleY = 1;
    bool ContextMirror = false;
    KOVMathPlane AnnotationPlane; ///< of leaders in space

    /// At the last point of an arrow.
    KOVSymbolType TailSymbol = KOVSymbolNone;
    float TailSymbolAngle = 0;
    float TailSymbolSize = 1;
};

/// What the priority of a leader says about its drawing.
void KOVReadVisuPriority(const KOVBaseUnknown_var& leader, KOVDrwLeaderAndArrowVisuData& data);
/// What leaders hide by a standard, which may be null, and by the blanking mode of their annotation.
void KOVReadLeaderBlanking(const KOVIDrwStandard_var& standard, const KOVBaseUnknown_var& annotation,
                           KOVDrwLeaderAndArrowVisuData& data);
