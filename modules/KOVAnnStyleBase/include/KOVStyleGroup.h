#pragma once
#include "KOVDrwTextDefinitions.h"
#include "KOVIDftStyle.h"
#include "KOVUnicodeString.h"
#include <string>

/// A word that drafting styles use, and what it stands for.
template <class Value> struct KOVStyleWord {
    const char* word;
    Value value;
};

inline constexpr KOVStyleWord<KOVDrwAnchorPoint> KOVStyleAnchorPoints[] = {
    {"Top left", KOVAnchorTopLeft},           {"Middle left", KOVAnchorMiddleLeft},
    {"Bottom left", KOVAnchorBottomLeft},     {"Top center", KOVAnchorTopCenter},
    {"Middle center", KOVAnchorMiddleCenter}, {"Bottom center", KOVAnchorBottomCenter},
    {"Top right", KOVAnchorTopRight},         {"Middle right", KOVAnchorMiddleRight},
    {"Bottom right", KOVAnchorBottomRight}};
inline constexpr KOVStyleWord<KOVDrwJustification> KOVStyleJustifications[] = {
    {"Left", KOVJustifyLeft}, {"Center", KOVJustifyCenter}, {"Right", KOVJustifyRight}};
inline constexpr KOVStyleWord<KOVDrwLineSpacingDefinition> KOVStyleLineSpacings[] = {
    {"Bottom to top", KOVLineSpacingByContent},
    {"Base to cap", KOVLineSpacingByLetters},
    {"Base to base", KOVLineSpacingFixed}};

/// What a style calls a frame: "Circle", or "Circle (fixed)". False, and the type as it was, for another word.
bool KOVFindStyleFrame(const KOVUnicodeString& word, KOVDrwFrameType& type);

/// Whether texts without a font of their own are written in the lettering of the ISO standards.
bool KOVUsesIsoFont(const KOVIDftStyle_var& style);

/// The values of a drafting style under a prefix: "Bold" is "Text.Bold" under "Text". A read that fails leaves the
/// value as it was.
class KOVStyleGroup {
public:
    KOVStyleGroup(const KOVIDftStyle_var& style, const std::string& prefix)
        : style_(style), prefix_(prefix.empty() ? prefix : prefix + '.')
    {
    }

    HRESULT Read(const char* key, KOVUnicodeString& value) const
    {
        return style_->GetStringValue((prefix_ + key).c_str(), value);
    }
    HRESULT Read(const char* key, int& value) const { return style_->GetIntegerValue((prefix_ + key).c_str(), value); }
    HRESULT Read(const char* key, double& value) const
    {
        return style_->GetDoubleValue((prefix_ + key).c_str(), value);
    }
    HRESULT Read(const char* key, KOVRawCollint& colour) const
    {
        return style_->GetColorValue((prefix_ + key).c_str(), colour);
    }
    /// E_FAIL also for a word that isn't among them.
    template <class Value, std::size_t N>
    HRESULT Read(const char* key, const KOVStyleWord<Value> (&words)[N], Value& value) const
    {
        KOVUnicodeString word;
        if (const HRESULT read = Read(key, word); Failed(read)) return read;
        for (const KOVStyleWord<Value>& each : words)
            if (word == each.word) return value = each.value, S_OK;
        return E_FAIL;
    }

    /// The value, or another one when there is none.
    template <class Value> Value Get(const char* key, Value other) const
    {
        Read(key, other);
        return other;
    }
    template <class Value, std::size_t N>
    Value Get(const char* key, const KOVStyleWord<Value> (&words)[N], Value other) const
    {
        Read(key, words, other);
        return other;
    }
    bool Is(const char* key, const char* word) const { return Get(key, KOVUnicodeString()) == word; }

private:
    const KOVIDftStyle_var style_;
    const std::string prefix_;
};
