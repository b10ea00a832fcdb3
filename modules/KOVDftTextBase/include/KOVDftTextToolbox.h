#pragma once
#include "KOVAnnMirroring.h"
#include "KOVInterface.h"

class KOVPathElement;
enum KOVDrwFrameType : int;
enum KOVDrwWrappingMode : int;
KOV_DECLARE_HANDLE(KOVDrwCpxText2DBagRep);
KOV_DECLARE_HANDLE(KOVIDrwText);

/// What the pictures of texts are made from.
class KOVDftTextToolbox {
public:
    /// Draws a text as it is now, and tells its frame. To measure how wide the text runs, `unwrapped` leaves wrapping,
    /// frame and angle out. A text that can't or needn't be drawn gives an empty representation.
    static KOVDrwCpxText2DBagRep_var BuildTextRep(const KOVIDrwText_var& text, KOVDrwFrameType& frameType,
                                                  bool unwrapped = false, int printMode = 0, bool inDitto = false,
                                                  int dittoMode = 0, const KOVPathElement* path = nullptr);

    /// See `KOVComputeMirrorAndAngle`.
    static HRESULT ComputeMirrorAndAngle(const KOVIDrwText_var& text, bool autoFlip, int mirrorMode, float angle,
                                         int reference, int version, int& drawnMirrorMode, float& drawnAngle)
    {
        return KOVComputeMirrorAndAngle(text, autoFlip, mirrorMode, angle, reference, version, drawnMirrorMode,
                                        drawnAngle);
    }

    /// Builds a text anew that stands in a symbol made from a template.
    static HRESULT UpdateTextOfTemplateSymbol(const KOVIDrwText_var& text);
    /// Takes the characters, their frame and any picture away.
    static HRESULT PrepareTextForFrameContent(const KOVIDrwText_var& text);
    /// Stores a width above 0, or takes the stored one away; other modes change nothing.
    static HRESULT SetWrappingWidth(const KOVBaseUnknown_var& text, KOVDrwWrappingMode mode, double width);
    /// Brings a text of an older document to the newest version in which it looks as it does: `KOVIDrwText` takes none
    /// but that of today.
    static HRESULT RenewVersion(const KOVIDrwText_var& text);
};
