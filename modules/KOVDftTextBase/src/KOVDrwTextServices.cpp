#include "KOVDrwTextServices.h"
#include "KOVCheck.h"
#include "KOVDrwFontList.h"
#include "KOVIDrwAnnotation.h"
#include "KOVIDrwAssociativeOrientation.h"
#include "KOVIDrwAssociativePosition.h"
#include "KOVIDrwEltWithLeader.h"
#include "KOVIDrwLeader.h"
#include "KOVSymbolType.h"
#include "KOVTextBasicServices.h"
#include "KOVUnicodeString.h"
#include <cstring>

HRESULT EncodeRGB(unsigned red, unsigned green, unsigned blue, unsigned& packed)
{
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
    std::memcpy(floats, &value, sizeof value);
    first = floats[0];
    second = floats[1];
    return S_OK;
}

KOVUnicodeString GetFamilyFontName(const KOVUnicodeString& font)
{
    const KOVDrwFontList* fonts = KOVDrwFontList::sGetDrwFontList();
    return fonts ? fonts->GetFamilyFontName(font) : font;
}

HRESULT GetSymbolTypeFromStandardEnum(const KOVUnicodeString& name, int& type)
{
    type = -1;
    for (int known = KOVSymbolNone; known <= KOVSymbolDoubleFilledArrow && type < 0; ++known) {
        KOVUnicodeString knownName;
        KOVTextBasicServices::GetEnumFromSymbolType(KOVSymbolType(known), knownName);
        if (name == knownName && name != "Automatic") type = known;
    }
    return S_OK;
}

// --- associativity

namespace {

/// Follows what annotations are tied to, and visits none twice.
class AssociativityWalk {
public:
    explicit AssociativityWalk(const KOVIDrwAnnotation_var& target) : target_(target) {}

    /// Whether the chains of an annotation lead to the target.
    bool Reaches(const KOVIDrwAnnotation_var& annotation, bool withLeaders)
    {
        if (!annotation || visited_.Locate(annotation)) return false;
        visited_.Append(annotation);

        KOVIDrwAssociativePosition_var position;
        KOVIDrwAssociativeOrientation_var orientation;
        annotation->GetAssociativePosition(position);
        annotation->GetAssociativeOrientation(orientation);
        if (LeadsTo(position, withLeaders) || LeadsTo(orientation, withLeaders)) return true;
        if (!withLeaders) return false;

        KOVIDrwEltWithLeader_var element = annotation;
        const int count = element ? element->GetNbLeader() : 0;
        for (int i = 1; i <= count; ++i) {
            const KOVIDrwLeader_var leader = element->GetLeader(i);
            if (leader &&
                (LeadsTo(leader->GetAssociativePosition(), true) || LeadsTo(leader->GetAssociativeOrientation(), true)))
                return true;
        }
        return false;
    }

    const KOVListValKOVBaseUnknown_var& GetVisited() const { return visited_; }

private:
    template <class I> bool LeadsTo(const KOVHandle<I>& association, bool withLeaders)
    {
        KOVBaseUnknown_var element;
        if (!association || Failed(association->GetElement(element))) return false;
        KOVIDrwAnnotation_var annotation = element;
        return annotation && (annotation == target_ || Reaches(annotation, withLeaders));
    }

    const KOVIDrwAnnotation_var target_;
    KOVListValKOVBaseUnknown_var visited_;
};

} // namespace

int IsLinkedWithAssocElt(const KOVIDrwAnnotation_var& a, const KOVIDrwAnnotation_var& b, int mode)
{
    if (!a || !b) return 0;
    AssociativityWalk walk(a);
    if (walk.Reaches(b, mode == 0)) return 1;
    if (mode != 1) return 0;
    // The other way round, for every annotation that the chains of b reached.
    for (const KOVBaseUnknown_var& reached : walk.GetVisited())
        if (AssociativityWalk(reached).Reaches(a, false)) return 2;
    return 0;
}

// --- line breaks

void TruncateStg(const KOVUnicodeString& text, KOVListValKOVUnicodeString& heads, KOVListValKOVUnicodeString& tails,
                 int mode, const KOVUnicodeString& previous)
{
    constexpr KOVUnicodeChar Blank = u' ', Hyphen = u'-';
    const int length = text.GetLengthInChar();
    const int listed = heads.Size();
    auto append = [&](const KOVUnicodeString& head, const KOVUnicodeString& tail) {
        heads.Append(head);
        tails.Append(tail);
    };
    auto isSeparator = [&](KOVUnicodeChar character) { return character == Blank || character == Hyphen; };

    // Between words: after a hyphen, and around a run of blanks.
    int blanks = 0;
    for (int i = length - 1; i >= 0; --i) {
        if (text[i] == Blank) {
            ++blanks;
        } else if (text[i] == Hyphen || blanks) {
            append(text.GetSubString(0, i + 1), text.GetSubString(i + 1 + blanks));
            blanks = 0;
        }
    }
    if (heads.Size() > listed) {
        if (mode != 1) return;
    } else if (length && text[0] == Blank) {
        append(text.GetSubString(0, 1), text.GetSubString(blanks));
        return;
    } else if (mode != 1 && !previous.IsEmpty() && isSeparator(previous[previous.GetLengthInChar() - 1])) {
        append(text, "");
        return;
    }

    // Between the characters of the shortest head.
    const int first = heads.Size() > listed ? heads[heads.Size()].GetLengthInChar() : length;
    for (int n = first - 1; n >= 1; --n) append(text.GetSubString(0, n), text.GetSubString(n));
    if (heads.Size() > listed) return;
    if (mode == 0)
        append("", text);
    else
        append(text, "");
}
