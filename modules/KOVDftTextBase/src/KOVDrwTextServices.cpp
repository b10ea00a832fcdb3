/*
 * Serves drawing texts with independent helpers: they pack colours into one integer, widen a place
 * to the word around it, tell whether two annotations are tied, and propose line breaks. Results
 * come back by reference or as return values, and the texts themselves stay unchanged. The search
 * for ties is recursive and keeps its record of visited annotations for the length of one call.
 * Line breaks come from the longest head to the shortest, so a caller can take the first that
 * fits.
 */
#include "KOVDrwTextServices.h"
#include "KOVAnnLeaders.h"
#include "KOVCheck.h"
#include "KOVDrwFontList.h"
#include "KOVDrwParserGroup.h"
#include "KOVGetEnv.h"
#include "KOVIDrwAnnotation.h"
#include "KOVIDrwAssociativeOrientation.h"
#include "KOVIDrwAssociativePosition.h"
#include "KOVIDrwEltWithLeader.h"
#include "KOVIDrwLeader.h"
#include "KOVIDrwPrivateText.h"
#include "KOVIDrwText.h"
#include "KOVLeaderEndSymbols.h"
#include "KOVUnicodeString.h"
#include <algorithm>
#include <cstring>

HRESULT EncodeRGB(unsigned red, unsigned green, unsigned blue, unsigned& packed)
{
    // Set before the check, so a refused colour leaves black with a full low byte. Red 255, green
    // 128 and blue 0 give 0xFF8000FF.
    packed = 0xFF;
    if (!KOVCheckTrue(red <= 255 && green <= 255 && blue <= 255)) return E_INVALIDARG;
    packed = red << 24 | green << 16 | blue << 8 | 0xFF;
    return S_OK;
}

void EncodeRGB(int red, int green, int blue, int, int& packed)
{
    packed = int(unsigned(red) << 24 | unsigned(green) << 16 | unsigned(blue) << 8 | 0xFF);
}

HRESULT DecodeRGB(unsigned packed, unsigned& red, unsigned& green, unsigned& blue)
{
    red = packed >> 24;
    green = packed >> 16 & 0xFF;
    blue = packed >> 8 & 0xFF;
    return S_OK;
}

void DecodeRGB(int packed, int& red, int& green, int& blue, int& alpha)
{
    unsigned r, g, b;
    DecodeRGB(unsigned(packed), r, g, b);
    red = int(r), green = int(g), blue = int(b), alpha = 255;
}

HRESULT Get2FloatsFromDouble(double value, float& first, float& second)
{
    float floats[2];
    static_assert(sizeof floats == sizeof value);
    // Copies the bits without converting them: first is the half at the lower address, so the byte
    // order decides which half of the double that is.
    std::memcpy(floats, &value, sizeof value);
    first = floats[0];
    second = floats[1];
    return S_OK;
}

bool HasFrameGraphics(int annotationVersion)
{
    // The environment is asked once, at the first call; later changes to it go unseen.
    static const bool everyTextHasThem = KOVGetEnv("KOV_DTLDL_LA");
    return everyTextHasThem || annotationVersion >= 27;
}

KOVUnicodeString GetFamilyFontName(const KOVUnicodeString& font)
{
    const KOVDrwFontList* fonts = KOVDrwFontList::sGetDrwFontList();
    return fonts ? fonts->GetFamilyFontName(font) : font;
}

HRESULT GetSymbolTypeFromStandardEnum(const KOVUnicodeString& name, int& type)
{
    // Stays -1 for an unknown name, still with S_OK, so callers must look at the type.
    type = -1;
    for (const KOVLeaderEndSymbol& symbol : KOVLeaderEndSymbols)
        if (name == symbol.name) type = symbol.type;
    return S_OK;
}

// --- words

void GetWord(const KOVIDrwText_var& text, int& start, int& end)
{
    const KOVIDrwPrivateText_var content = text;
    KOVListPtrKOVDrwTextGroup* groups = nullptr;
    if (!content || Failed(content->GetListOfGroup(groups)) || !groups) return;
    int first, last;
    const int length = KOVDrwParserGroup::LocateGroup(*groups, start, end, first, last);
    if (!length) return;

    // Starts from the whole text and narrows it at the separators. The end is the place of the
    // separator behind the word, thus exclusive: in "one two", 5 to 5 gives 5 and 8, and 2 to 2
    // gives 1 and 4. A blank counts with the word before it.
    int wordStart = 1, wordEnd = length + 1;
    const auto separate = [&](int separator, int next) {
        if (next <= start) wordStart = next;
        if (next > end) wordEnd = std::min(wordEnd, separator);
    };
    for (const KOVDrwTextGroup* group : *groups) {
        const int groupEnd = group->GetEndPosition();
        int position = groupEnd - group->GetLength();
        const KOVUnicodeString characters = group->GetString(1);
        for (const char16_t character : characters.GetView()) {
            ++position;
            if (character == u' ' || character == u'\n') separate(position, position + 1);
        }
        // The line feed behind a link has no position of its own.
        if (group->GetParam(PropertyLineEnd)) separate(groupEnd + group->HasVariable(), groupEnd + 1);
    }
    start = wordStart;
    end = wordEnd;
}

// --- associativity

namespace {

/// Follows what annotations are tied to, and visits none twice.
class AssociativityWalk {
public:
    AssociativityWalk(const KOVIDrwAnnotation_var& target, int mode) : target_(target), mode_(mode) {}

    /// How an annotation is linked with the target, as `IsLinkedWithAssocElt` answers it.
    int Visit(const KOVIDrwAnnotation_var& annotation)
    {
        // Ends cycles: an annotation met again has either led nowhere or is still being followed.
        if (visited_.Locate(annotation)) return 0;
        visited_.Append(annotation);

        KOVIDrwAssociativePosition_var position;
        KOVIDrwAssociativeOrientation_var orientation;
        annotation->GetAssociativePosition(position);
        annotation->GetAssociativeOrientation(orientation);
        int link = Follow(position, orientation);

        if (mode_ == 0)
            for (const KOVIDrwLeader_var& leader : KOVGetLeaders(annotation))
                if (leader && !link)
                    link = Follow(leader->GetAssociativePosition(), leader->GetAssociativeOrientation());

        // Mode 1 also asks the other way round, from the target to an annotation that gave no
        // link. The inner walk takes mode 2, which neither follows leaders nor turns round again.
        if (!link && mode_ == 1 && AssociativityWalk(annotation, 2).Visit(target_)) return 2;
        return link;
    }

private:
    int Follow(const KOVIDrwAssociativePosition_var& position, const KOVIDrwAssociativeOrientation_var& orientation)
    {
        const int link = Follow(position);
        return link ? link : Follow(orientation);
    }
    template <class I> int Follow(const KOVHandle<I>& association)
    {
        KOVBaseUnknown_var element;
        if (!association || Failed(association->GetElement(element))) return 0;
        const KOVIDrwAnnotation_var annotation = element;
        if (!annotation) return 0;
        return annotation == target_ ? 1 : Visit(annotation);
    }

    const KOVIDrwAnnotation_var target_;
    const int mode_;
    KOVListValKOVBaseUnknown_var visited_;
};

} // namespace

// The walk starts at b and looks for a: 1 says that b leads to a, 2 that the tie was found from
// the side of a, and 0 that there is none or that a handle is null.
int IsLinkedWithAssocElt(const KOVIDrwAnnotation_var& a, const KOVIDrwAnnotation_var& b, int mode)
{
    return a && b ? AssociativityWalk(a, mode).Visit(b) : 0;
}

// --- line breaks

KOVListVal<KOVTextBreak> TruncateStg(std::u16string_view text, int mode, KOVUnicodeChar previous)
{
    // A break holds the length of the head, then the place where the blanks behind it end. "ab
    // cd-e" gives {6, 6} and {2, 3}; mode 1 adds {1, 1}.
    constexpr KOVUnicodeChar Blank = u' ', Hyphen = u'-';
    const int length = int(text.size());
    KOVListVal<KOVTextBreak> breaks;

    // Between words: after a hyphen, and around a run of blanks.
    int blanks = 0;
    for (int i = length - 1; i >= 0; --i) {
        const KOVUnicodeChar character = text[std::size_t(i)];
        if (character == Blank) {
            ++blanks;
        } else if (character == Hyphen || blanks) {
            breaks.Append({i + 1, i + 1 + blanks});
            blanks = 0;
        }
    }
    if (!breaks.IsEmpty()) {
        if (mode != 1) return breaks;
    } else if (blanks) {
        // With blanks at the front and no other place to break, one blank stays as the head: two
        // blanks before "ab" give {1, 2}.
        return {{1, blanks}};
    } else if (mode != 1 && (previous == Blank || previous == Hyphen)) {
        return {{length, length}};
    }

    // Between the characters of the shortest head.
    const int first = breaks.IsEmpty() ? length : breaks[breaks.Size()].headEnd;
    for (int n = first - 1; n >= 1; --n) breaks.Append({n, n});
    // Reached with one character at most: mode 0 answers an empty head, the others the whole text.
    if (breaks.IsEmpty()) breaks.Append(mode == 0 ? KOVTextBreak{0, 0} : KOVTextBreak{length, length});
    return breaks;
}
