#pragma once
#include "KOVDrwComplexTextRep.h"
#include "KOVDrwHeaderGroup.h"
#include "KOVDrwStandard.h"
#include "KOVDrwTextRTFParserServices.h"
#include "KOVIDftAnnDataFromStd.h"
#include <functional>

/// A text to lay out. Its characters are of a font with a fixed pitch: each is 0.768 heights wide, reaches 1.27 heights
/// above the baseline and 0.35 below it.
class LaidOutText {
public:
    static constexpr float Pitch = 0.768f, Top = 1.27f, Bottom = -0.35f;

    KOVDrwComplexTextVisuData data;

    LaidOutText()
    {
        KOVDrwTextRTFParserServices::GetHeaderGroup()->Clean();
        data.version = 30;
    }
    /// Characters of height 10, but for what `change` does to them.
    LaidOutText& Add(const char* text, const std::function<void(KOVDrwTextGroup&)>& change = {})
    {
        auto* group = new KOVDrwTextGroup;
        group->SetParam(PropertyFont, KOVUnicodeString("Monospace"));
        group->SetParam(PropertyFontSize, 10.0);
        group->SetParam(PropertyCharacterSpacing, 0.0);
        group->SetString(text);
        if (change) change(*group);
        groups_.Append(group);
        return *this;
    }
    LaidOutText& Add(const char* text, KOVDrwTextProperty property, int value = 1)
    {
        return Add(text, [=](KOVDrwTextGroup& group) { group.SetParam(property, value); });
    }
    LaidOutText& WrapAfter(int characters)
    {
        data.wrappingMode = KOVWrapped;
        data.wrappingWidth = float(characters) * Pitch * 10;
        return *this;
    }
    KOVDrwComplexTextRep_var Make(KOVMathPoint2Df position = {}, const char* standard = "ISO") const
    {
        const KOVDrwHeaderGroup header = *KOVDrwTextRTFParserServices::GetHeaderGroup();
        return KOVDrwComplexTextRep::CreateTextRep(groups_, header, KOVDrwStandard::Create(standard), {}, data,
                                                   position);
    }
    /// What stands on the lines, with a bar between them.
    std::string GetLines() const
    {
        KOVListValKOVUnicodeString lines;
        Make()->GetVisibleLines(lines);
        std::string all;
        for (const KOVUnicodeString& line : lines) all += line.ConvertToUTF8() + "|";
        return all;
    }

    const KOVListPtrKOVDrwTextGroup& GetGroups() const { return groups_; }

private:
    KOVDrwTextGroups groups_;
};
