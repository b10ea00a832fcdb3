#pragma once
#include "KOVDrwComplexTextVisuData.h"
#include "KOVDrwHeaderGroup.h"
#include "KOVFont.h"

KOV_DECLARE_HANDLE(KOVIDftAnnDataFromStd);

/// What the characters of a group are drawn as.
struct KOVTextRunContent {
    KOVUnicodeString text, fontFile;
    bool bold = false, italic = false, isSymbol = false;
};

/// The group is the `number`th of its text.
KOVTextRunContent KOVGetRunContent(const KOVDrwTextGroup& group, int number, const KOVDrwHeaderGroup& header,
                                   const KOVIDftAnnDataFromStd_var& standard, const KOVDrwComplexTextVisuData& data);

/// The font of each run in turn, with the flag that it is a font of symbols; looked up when it changes.
class KOVTextRunFont {
public:
    KOVTextRunFont(const KOVDrwComplexTextVisuData& data, bool isSingleSymbol)
        : data_(data), isSingleSymbol_(isSingleSymbol), symbolFlag_(data.symbolFontMode)
    {
    }
    void Set(const KOVTextRunContent& content);
    const KOVFont_var& Get() const { return font_; }
    int GetSymbolFlag() const { return symbolFlag_; }

private:
    const KOVDrwComplexTextVisuData& data_;
    const bool isSingleSymbol_;
    KOVUnicodeString file_;
    KOVFont_var font_;
    int symbolFlag_;
};
