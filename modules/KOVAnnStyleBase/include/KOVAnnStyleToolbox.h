#pragma once
#include "KOVResult.h"
#include "KOVStyleGroup.h"

KOV_DECLARE_HANDLE(KOVIDrwTextProperties);
enum DftStyleApplyMode : int;

/// Writes what a drafting style says under a prefix into the properties of a text. A setting that the text refuses is
/// left out. E_FAIL without a style or a text.
class KOVAnnStyleToolbox {
public:
    static HRESULT ApplyFontStyle(const KOVIDftStyle_var& style, const char* prefix,
                                  const KOVIDrwTextProperties_var& text, DftStyleApplyMode mode);
    /// E_FAIL also when the text takes neither the frame's name nor its type.
    static HRESULT ApplyFrameStyle(const KOVIDftStyle_var& style, const char* prefix,
                                   const KOVIDrwTextProperties_var& text);
    /// The back field, and the size and offset of subscripts and superscripts; what is missing becomes its default.
    static HRESULT ApplyScriptStyle(const KOVIDftStyle_var& style, const char* prefix,
                                    const KOVIDrwTextProperties_var& text);
};
