/*
 * Widens a range in a text to whole words. Positions count on through all groups from 1, and the
 * end is the position after the last character. The new bounds are written only after the walk,
 * since every separator is compared with the old ones.
 */
#include "KOVTextWords.h"
#include "KOVDrwParserGroup.h"
#include "KOVIDrwPrivateText.h"
#include "KOVIDrwText.h"
#include <algorithm>

void GetWord(const KOVIDrwText_var& text, int& start, int& end)
{
    const KOVIDrwPrivateText_var content = text;
    KOVListPtrKOVDrwTextGroup* groups = nullptr;
    if (!content || Failed(content->GetListOfGroup(groups)) || !groups) return;
    int first, last;
    const int length = KOVDrwParserGroup::LocateGroup(*groups, start, end, first, last);
    if (!length) return;

    int wordStart = 1, wordEnd = length + 1;
    // In "ab cd" with start and end at 4, the space at 3 moves wordStart to 4 and wordEnd stays 6;
    // with both at 3 the result is 1 to 3.
    const auto separate = [&](int separator, int next) {
        if (next <= start) wordStart = next;
        if (next > end) wordEnd = std::min(wordEnd, separator);
    };
    for (const KOVDrwTextGroup* group : *groups) {
        const int groupEnd = group->GetEndPosition();
        int position = groupEnd - group->GetLength();
        const KOVUnicodeString characters = group->GetString();
        for (const char16_t character : characters.GetView()) {
            ++position;
            if (character == u' ' || character == u'\n') separate(position, position + 1);
        }
        if (group->GetParam(PropertyLineEnd)) separate(groupEnd, groupEnd + 1);
    }
    start = wordStart;
    end = wordEnd;
}
