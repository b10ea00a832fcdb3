#pragma once
#include "KOVDrwTextGroup.h"
#include "KOVIDrwPrivateText.h"
#include "KOVIDrwSubString.h"
#include "KOVIDrwText.h"
#include "TestDrawing.h"

constexpr int Red = int(0xFF0000FF), Blue = int(0x0000FFFF);

/// A text in the view of a drawing under ISO.
class Texts : public TestDrawing {
protected:
    KOVUnicodeString GetString(int start = 0, int end = 0) const
    {
        KOVUnicodeString string;
        EXPECT_EQ(text_->GetStringAt(string, start, end), S_OK);
        return string;
    }
    KOVUnicodeString GetRichText() const
    {
        KOVUnicodeString richText;
        EXPECT_EQ(content_->GetEncodedString(richText), S_OK);
        return richText;
    }
    /// A property that is the same over a range.
    template <class Value>
    static Value Get(const KOVIDrwText_var& text, KOVDrwTextProperty property, int start = 0, int end = 0)
    {
        Value value{};
        int uniform = 0;
        EXPECT_EQ(text->GetParameterOnSubString(property, start, end, value, uniform), S_OK);
        EXPECT_EQ(uniform, 1);
        return value;
    }
    /// Makes the text "ab-12-cd", where characters 3 to 6 are a text of an application.
    void ShowApplicationText() const
    {
        EXPECT_EQ(text_->SetStringAt("abcd", 0, 0), S_OK);
        KOVDrwTextGroup value;
        value.SetString("-12-");
        value.SetParam(PropertyApplicationText, 1);
        EXPECT_EQ(content_->InsertTextGroup(value, 3, 0), S_OK);
    }
    /// From here on the text is up to date and listened to.
    void Watch()
    {
        feature_->Update();
        Listen(feature_);
        TakeLog();
    }
    /// Nothing was written, and nobody heard of anything.
    void ExpectUntouched(const char* after) const
    {
        EXPECT_TRUE(feature_->IsUpToDate()) << after;
        EXPECT_EQ(TakeLog(), "") << after;
    }

    const KOVISpecObject_var feature_ = Add("DrwText");
    const KOVIDrwText_var text_ = feature_;
    const KOVIDrwPrivateText_var content_ = feature_;
    const KOVIDrwSubString_var selection_ = feature_;
};
