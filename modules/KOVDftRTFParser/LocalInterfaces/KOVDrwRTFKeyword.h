#pragma once
#include "KOVDrwTextDefinitions.h"
#include <string_view>

/// One control word of the rich text, and what it makes the reader do.
struct KOVDrwRTFKeyword {
    enum Action : int {
        InsertCharacter, ///< `value` is its code
        SetProperty,     ///< of the characters that follow; `subject` is a KOVDrwTextProperty
        SetTemplate,     ///< takes the text behind the word as a name of the template's data
        EndGroup,        ///< by a line end, a tab or a return to the default properties; `subject` is the property
        SetColor,        ///< one component of a colour in the colour table: `subject` 0 red, 1 green, 2 blue
        Enter,           ///< what follows in the brace group is no text; `subject` is a Destination
        DropFieldText,   ///< the value of the field begins here
        MarkIgnorable,   ///< an unknown word after this one makes the reader skip its brace group
        InsertRaw,       ///< the next characters are text, whatever they are; the parameter counts them
        SkipHexadecimal, ///< two digits follow
    };
    enum Destination : int { Text, Skipped, ColorTable, FontTable, Field, Symbol };

    std::u16string_view word; ///< without its backslash
    Action action;
    int subject = 0;
    int value = 0;        ///< where the word has no parameter
    bool isFixed = false; ///< the value holds whatever the parameter

    /// Null for an unknown word.
    static const KOVDrwRTFKeyword* Find(std::u16string_view word);
    /// The word that gives a property this value; empty where there is none.
    static std::u16string_view GetWord(KOVDrwTextProperty property, int value);
};
