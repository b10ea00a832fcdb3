#pragma once
#include "KOVDrwTextGroup.h"
#include "KOVIDrwPrivateText.h"
#include <gtest/gtest.h>

/// Puts a template behind a text; it shows its attribute's name in bold, or else what is given.
inline void InsertTemplate(const KOVIDrwPrivateText_var& text, const char* type, const char* attribute,
                           const char* shown = nullptr)
{
    KOVDrwTextGroup group;
    if (*type) group.SetTextTemplateTypeName(type);
    group.SetTextTemplateAttributeName(attribute);
    group.SetString(shown ? KOVUnicodeString(shown) : u"[" + KOVUnicodeString(attribute) + u"]");
    group.SetParam(PropertyBold, 1);
    EXPECT_EQ(text->InsertTextGroup(group, 0, 0), S_OK);
}
