/*
 * Converts between indices counted from 1 and their labels, which are numbers or letters. Past the
 * end of the alphabet a letter is repeated and not combined with others, so 26 is Z, 27 is AA and
 * 28 is BB. LabelToIndex turns this round for texts that IsValidLabel accepts.
 */
#include "KOVAnnLabelIndexToolbox.h"
#include "KOVCheck.h"
#include <algorithm>

namespace {

constexpr int NbLetters = 26;

bool IsOfLetters(KOVReferenceType type) { return type == KOVReferenceUpperCase || type == KOVReferenceLowerCase; }

} // namespace

int KOVAnnLabelIndexToolbox::GetAlphabetIndex(KOVUnicodeChar character)
{
    // The last two are the full-width forms of A and a.
    for (const char16_t first : {u'A', u'a', u'\uFF21', u'\uFF41'})
        if (character >= first && character < first + NbLetters) return character - first;
    return -1;
}

KOVUnicodeString KOVAnnLabelIndexToolbox::IndexToLabel(int index, KOVReferenceType type)
{
    index = std::max(index, 1);
    if (type == KOVReferenceNumber) return KOVUnicodeString::BuildFromNum(index);
    if (!IsOfLetters(type)) {
        KOVCheckMessage("unknown enum");
        return {};
    }
    // Index 28 gives 27 % 26 = 1, the letter B, and then 27 / 26 + 1 = 2 of them.
    const auto letter = char16_t((type == KOVReferenceUpperCase ? u'A' : u'a') + (index - 1) % NbLetters);
    return KOVUnicodeString(std::u16string(std::size_t((index - 1) / NbLetters + 1), letter));
}

bool KOVAnnLabelIndexToolbox::IsValidLabel(const KOVUnicodeString& label, KOVReferenceType type)
{
    const KOVUnicodeString stripped = label.Strip();
    if (stripped.IsEmpty()) return true;
    if (type == KOVReferenceNumber) {
        int number = 0;
        return stripped.ConvertToNum(number) && number > 0;
    }
    if (!IsOfLetters(type)) return KOVCheckMessage("unknown enum");
    // The case isn't compared with the type, so aA passes for both kinds of letters.
    const int letter = GetAlphabetIndex(stripped[0]);
    return letter != -1 && std::ranges::all_of(stripped.GetView(), [letter](KOVUnicodeChar character) {
               return GetAlphabetIndex(character) == letter;
           });
}

int KOVAnnLabelIndexToolbox::LabelToIndex(const KOVUnicodeString& label, KOVReferenceType type)
{
    const KOVUnicodeString stripped = label.Strip();
    // An empty label is valid but has no index of its own, so it gives 1 like an invalid one.
    if (!IsValidLabel(stripped, type) || stripped.IsEmpty()) return 1;
    int number = 1;
    if (type == KOVReferenceNumber) return stripped.ConvertToNum(number), number;
    // BB gives (2 - 1) * 26 + 1 + 1 = 28.
    return (stripped.GetLengthInChar() - 1) * NbLetters + GetAlphabetIndex(stripped[0]) + 1;
}
