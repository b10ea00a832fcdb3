// The texts around the value of a dimension: texts like any other, but without leaders, associations, links to
// parameters and frame content.
#include "KOVAnnAttributes.h"
#include "KOVBinding.h"
#include "KOVCheck.h"
#include "KOVDrwParserGroup.h"
#include "KOVDrwTextAdapter.h"
#include "KOVIAnnFrameContent.h"
#include "KOVIAnnFrameContentManager.h"
#include "KOVIAnnLeadersAnchor.h"
#include "KOVIDftElementWithLeader.h"
#include "KOVIDftLeader.h"
#include "KOVISpecAttrAccess.h"
#include "KOVKeysAnnDimText.h"
#include "TIEKOVIAnnDimText.h"
#include "TIEKOVIAnnPrivateText.h"
#include "TIEKOVIBuild.h"
#include "TIEKOVIDrwAnnotation.h"
#include "TIEKOVIDrwAnnotationComponent.h"
#include "TIEKOVIDrwPrivateText.h"
#include "TIEKOVIDrwText.h"
#include "TIEKOVIDrwUndoRedo.h"
#include <algorithm>
#include <limits>
#include <optional>
#include <utility>

namespace {

// Gives the code back so that a method can report and return in one statement. Methods with
// another return type drop it with the comma operator.
HRESULT Refuse(const std::string& operation)
{
    KOVCheckMessage(("Shouldn't use " + operation).c_str());
    return E_NOTIMPL;
}

/// Whether a bracket that looks so gets a property with the letters beside it. It always has their kind of letters, but
/// marks only where it has one already, which couldn't be taken off otherwise.
bool GoesWithLetters(const KOVDrwCharacterProperties& bracket, KOVDrwTextProperty property)
{
    switch (property) {
    case PropertyBold:
    case PropertyItalic:
    case PropertyFontSize:
    case PropertyColor:
    case PropertyFont:
    case PropertyCharacterScale:
    case PropertyCharacterSpacing:
    case PropertyKerning:
        return true;
    // The two marks count as a pair: a bracket with an overline takes an underline as well, though
    // it has none yet. Subscript and superscript below work the same way.
    case PropertyUnderline:
    case PropertyOverline:
        return bracket.underline || bracket.overline;
    case PropertySubscript:
    case PropertySuperscript:
        return bracket.subscript || bracket.superscript;
    case PropertyStrikeThru:
        return bracket.strikeThru;
    case PropertyFrame:
        return bracket.frame;
    // Properties that aren't listed, PropertyApplicationKey among them, are not passed on to the
    // bracket.
    default:
        return false;
    }
}

/// The dimension may put brackets around its symbol, through `SetStringAtWithoutCheck`: those at the outer ends of the
/// two texts beside it. They are hidden from people, who can neither type them nor write over them.
class KOVEAnnDimText : public KOVDrwTextAdapter {
public:
    using KOVDrwTextAdapter::KOVDrwTextAdapter;

    const char* GetAnnotationTypeName() { return "AnnText"; }
    HRESULT SetTextPosition(KOVDimTextRole role);
    HRESULT GetTextPosition(KOVDimTextRole& role);
    HRESULT GetStringAt(KOVUnicodeString& text, int start, int end) override;
    HRESULT SetStringAt(const KOVUnicodeString& text, int start, int end) override;
    void KeepOffHidden(const KOVListPtrKOVDrwTextGroup& groups, int& start, int& end) override;
    void ChooseCharacters(const KOVListPtrKOVDrwTextGroup& groups, KOVDrwTextProperty property, bool isRead, int& start,
                          int& end) override;
    HRESULT StoreContent(const KOVUnicodeString& richText) override;
    // Names the kind of owner only; the second argument is not filled.
    HRESULT GetOwnerType(int& type, KOVISpecObject_var* = nullptr) override
    {
        return type = KOVTextOwnerDimension, S_OK;
    }

    // --- associations
    HRESULT GetAssociativePosition(KOVIDrwAssociativePosition_var&) override { return E_NOTIMPL; }
    HRESULT GetAssociativePosition(KOVBaseUnknown_var&, KOVAssProjectingMode&) override { return E_NOTIMPL; }
    HRESULT GetAssociativeOrientation(KOVIDrwAssociativeOrientation_var&) override { return E_NOTIMPL; }
    HRESULT GetAssociativeOrientation(KOVBaseUnknown_var&, KOVAssProjectingMode&) override { return E_NOTIMPL; }
    // Asking for an association gets E_NOTIMPL silently, but setting one is reported through
    // Refuse, as are the setters that follow.
    HRESULT SetAssociativePosition(const KOVIDrwAssociativePosition_var&) override
    {
        return Refuse("KOVIDrwAnnotation::SetAssociativePosition");
    }
    HRESULT SetAssociativePosition(KOVBaseUnknown*, double, bool, KOVAssPositioningBehavior,
                                   KOVAssProjectingMode) override
    {
        return Refuse("KOVIDrwAnnotation::SetAssociativePosition");
    }
    HRESULT SetAssociativeOrientation(const KOVIDrwAssociativeOrientation_var&) override
    {
        return Refuse("KOVIDrwAnnotation::SetAssociativeOrientation");
    }
    HRESULT SetAssociativeOrientation(KOVBaseUnknown*, KOVAssProjectingMode) override
    {
        return Refuse("KOVIDrwAnnotation::SetAssociativeOrientation");
    }

    // --- leaders
    KOVIDrwLeader_var GetLeader(int) override { return Refuse("KOVIDrwEltWithLeader::GetLeader"), nullptr; }
    // Answered rather than refused, so a caller that counts first finds no leader to ask for.
    int GetNbLeader() override { return 0; }
    void AddLeader(const KOVIDrwLeader_var&) override { Refuse("KOVIDrwEltWithLeader::AddLeader"); }
    HRESULT AddLeader(int, const KOVMathPoint2D&, KOVSymbolType, KOVIDrwLeader_var&) override
    {
        return Refuse("KOVIDrwEltWithLeader::AddLeader");
    }
    void RemoveLeader(const KOVIDrwLeader_var&) override { Refuse("KOVIDrwEltWithLeader::RemoveLeader"); }
    void RemoveLeader(int) override { Refuse("KOVIDrwText::RemoveLeader"); }
    HRESULT SetExtendedLeaderAnchorPointsAvailability(bool) override { return E_NOTIMPL; }
    HRESULT GetLeaderAnchorPoints(KOVListValKOVMathPoint2D&, KOVRawCollint&) override
    {
        return Refuse("KOVIDrwEltWithLeader::GetLeaderAnchorPoints");
    }
    // A point can't carry an error code, so the report is followed by a default point.
    KOVMathPoint2D GetLeaderAnchorPoint(int) override
    {
        return Refuse("KOVIDrwEltWithLeader::GetLeaderAnchorPoint"), KOVMathPoint2D();
    }
    HRESULT GetAnchorDeltas(KOVRawColldouble&) override { return Refuse("KOVIDrwEltWithLeader::GetAnchorDeltas"); }
    HRESULT GetAnchorDeltasAndVectors(KOVRawColldouble&, KOVListValKOVMathDirection2D&) override
    {
        return Refuse("KOVIDrwEltWithLeader::GetAnchorDeltasAndVectors");
    }

protected:
    HRESULT DoPreCheckString(const KOVUnicodeString& text, int start, int end) override;
    HRESULT DoPreCheckWrapping() override { return S_OK; }

private:
    /// The first and the last character that people see; nothing where these are all.
    struct Seen {
        int first, last;
    };
    std::optional<Seen> FindSeen(const KOVListPtrKOVDrwTextGroup& groups);
    // Reads without the checks, so a hidden bracket is included; 0 and 0 stand for the whole text.
    KOVUnicodeString GetStored()
    {
        KOVUnicodeString stored;
        GetStringAtWithoutCheck(stored, 0, 0);
        return stored;
    }
    // A hidden bracket has no mark of its own: it is known only by the role of the text and by
    // being its very first character. That is why DoPreCheckString has to refuse the same
    // character from people.
    bool HidesFirst(const KOVUnicodeString& text)
    {
        return GetRole() == KOVDimTextBeforeSymbol && !text.IsEmpty() && text[0] == u'(';
    }
    // The same for the closing bracket. A text has one role, so at most one of the two tests can
    // hold for it.
    bool HidesLast(const KOVUnicodeString& text)
    {
        return GetRole() == KOVDimTextAfterSymbol && !text.IsEmpty() && text[text.GetLengthInChar() - 1] == u')';
    }
    KOVDimTextRole GetRole()
    {
        // Starts at zero, which GetStringAt takes for a failure.
        KOVDimTextRole role{};
        GetTextPosition(role);
        return role;
    }
};

HRESULT KOVEAnnDimText::SetTextPosition(KOVDimTextRole role)
{
    // Relies on the order of the roles: a new one has to lie between these bounds, or they have to
    // move.
    if (role < KOVDimTextBeforeValue || role > KOVDimTextComponentList) return E_FAIL;
    const KOVISpecAttrAccess_var attributes(this);
    if (!KOVCheckPointer(attributes.Get())) return E_UNEXPECTED;
    attributes->SetInteger(KOVKeySetDimensionCatalog::AnnDimTextTextPosition, role);
    return S_OK;
}

HRESULT KOVEAnnDimText::GetTextPosition(KOVDimTextRole& role)
{
    return KOVReadAttribute(this, KOVKeySetDimensionCatalog::AnnDimTextTextPosition, role);
}

// Refuses what would vanish from sight once written: before the symbol, "(A" is refused and "A("
// passes. The range isn't looked at, so the answer is the same for the middle of a text.
HRESULT KOVEAnnDimText::DoPreCheckString(const KOVUnicodeString& text, int, int)
{
    return HidesFirst(text) || HidesLast(text) ? E_FAIL : S_OK;
}

HRESULT KOVEAnnDimText::GetStringAt(KOVUnicodeString& text, int start, int end)
{
    if (Failed(KOVDrwTextAdapter::GetStringAt(text, start, end)) || !GetRole()) return E_FAIL;
    // Only the tests below need the order. An `end` of 0 is no reversed range, as it means up to
    // the end of the text.
    if (end && start > end) std::swap(start, end);
    // Lists count from 1, so this is the last group, whose end position is the length of the text.
    const int length = GetGroups()[GetGroups().Size()]->GetEndPosition();
    // Only a range from the outer end can hold the hidden bracket. From "(AB" the range 1 to 3
    // gives "AB", but 2 to 3 of "((A" keeps its bracket, which people do see. Positions count from
    // 1 and the characters of a string from 0, so GetSubString(1) leaves out just one.
    if (start <= 1 && HidesFirst(text)) text = text.GetSubString(1);
    if ((!end || end >= length) && HidesLast(text)) text.Truncate(text.GetLengthInChar() - 1);
    return S_OK;
}

/// Leaves a bracket as it is. What is written over the first letters behind it looks like these.
HRESULT KOVEAnnDimText::SetStringAt(const KOVUnicodeString& text, int start, int end)
{
    // Comes first because FindSeen works on the groups.
    InitListOfGroup();
    const std::optional<Seen> seen = FindSeen(GetGroups());
    if (!seen) return KOVDrwTextAdapter::SetStringAt(text, start, end);
    // A `start` of 0 or a reversed range stands for the whole text, which here means what people
    // see: 2 to 3 in "(AB".
    const bool isWholeText = !start || (end && start > end);
    if (isWholeText) start = seen->first, end = seen->last;
    KeepOffHidden(GetGroups(), start, end);
    // Here the look is taken from the group at `start` itself, so that it can't come from the
    // bracket in front. An `end` of 0 is an insertion, which has no letters to replace, and an
    // empty text is a deletion; both are left to the adapter.
    if (start == seen->first && end && !text.IsEmpty()) {
        int at = start, to = start, group = 0, lastGroup = 0;
        KOVDrwParserGroup::LocateGroup(GetGroups(), at, to, group, lastGroup);
        KOVDrwTextGroup written(GetGroups()[group]->GetCharacterProperties());
        written.SetString(text);
        // A group that shows a value lends its look only when the whole text is replaced; a part
        // of it is left to the adapter.
        if (isWholeText || !GetGroups()[group]->ShowsValue()) return InsertField(written, start, end);
    }
    return KOVDrwTextAdapter::SetStringAt(text, start, end);
}

std::optional<KOVEAnnDimText::Seen> KOVEAnnDimText::FindSeen(const KOVListPtrKOVDrwTextGroup& groups)
{
    const int length = groups.IsEmpty() ? 0 : groups[groups.Size()]->GetEndPosition();
    if (!length) return std::nullopt;
    KOVUnicodeString outermost;
    KOVDrwParserGroup::GetString(groups, 1, 1, nullptr, outermost);
    // The answer counts as 0 or 1, so "(AB" before the symbol gives 2 and 3, and "AB)" after it
    // gives 1 and 2.
    const int first = 1 + HidesFirst(outermost);
    KOVDrwParserGroup::GetString(groups, length, length, nullptr, outermost);
    const int last = length - HidesLast(outermost);
    // If the full length is left, nothing is hidden. A text that is just "(" gives 2 and 1, so
    // callers have to cope with a `first` one above `last`.
    return last - first + 1 == length ? std::nullopt : std::optional(Seen{first, last});
}

void KOVEAnnDimText::KeepOffHidden(const KOVListPtrKOVDrwTextGroup& groups, int& start, int& end)
{
    const std::optional<Seen> seen = FindSeen(groups);
    if (!seen) return;
    // 0 and 0 ask for the end of the text, which for people lies before a closing bracket: "AB)"
    // gives 3.
    if (!start && !end) start = seen->last + 1;
    if (end && start > end) std::swap(start, end);
    // One behind the last visible character is allowed, so that text can be added there. With one
    // hidden bracket at most, the lower bound can't pass the upper one, which std::clamp requires.
    start = std::clamp(start, seen->first, seen->last + 1);
    end = std::min(end, seen->last);
    // Nothing visible is left in the range, so it becomes an insertion: 1 to 1 in "(AB" turns into
    // a `start` of 2 and an `end` of 0, right behind the bracket.
    if (end < start) end = 0;
}

void KOVEAnnDimText::ChooseCharacters(const KOVListPtrKOVDrwTextGroup& groups, KOVDrwTextProperty property, bool isRead,
                                      int& start, int& end)
{
    const std::optional<Seen> seen = FindSeen(groups);
    // A range that leaves out some visible character stays as it is. What follows is for ranges
    // over all of them, 0 and 0 included.
    if (!seen || start > seen->first || (end && end < seen->last)) return;
    if (isRead) {
        // Leaves the bracket out, so that its look has no part in the answer. If there is nothing
        // but the bracket, the range stays.
        if (seen->first <= seen->last) start = seen->first, end = seen->last;
        return;
    }
    // The bracket is either the first character or the one behind the last visible one: 1 in
    // "(AB", 3 in "AB)".
    int bracket = seen->first > 1 ? 1 : seen->last + 1, to = bracket, group = 0, lastGroup = 0;
    KOVDrwParserGroup::LocateGroup(groups, bracket, to, group, lastGroup);
    // 0 and 0 widen the range to the whole text, so that the bracket gets the property with the
    // letters.
    if (GoesWithLetters(groups[group]->GetCharacterProperties(), property)) start = end = 0;
}

/// The brackets that were there stand around the new content, too.
HRESULT KOVEAnnDimText::StoreContent(const KOVUnicodeString& richText)
{
    // Lies past the end of the text whatever its length, so the closing bracket comes last.
    constexpr int Behind = std::numeric_limits<int>::max();
    CleanListOfGroup(); // which may have the new content already
    // Read before the storing, which replaces the brackets along with the rest.
    const KOVUnicodeString before = GetStored();
    const HRESULT result = KOVDrwTextAdapter::StoreContent(richText);
    if (Failed(result)) return result;
    // The second test keeps the bracket from being doubled when the new content brings its own. An
    // `end` of 0 inserts without replacing, and the unchecked call is used because a lone "(" is
    // just what DoPreCheckString refuses.
    if (HidesFirst(before) && !HidesFirst(GetStored())) SetStringAtWithoutCheck("(", 1, 0);
    if (HidesLast(before) && !HidesLast(GetStored())) SetStringAtWithoutCheck(")", Behind, 0);
    return result;
}

/// Leaders as applications see them: refused, the number silently.
class KOVEAnnDimTextElementWithLeader : public KOVIDftElementWithLeader {
public:
    using KOVIDftElementWithLeader::KOVIDftElementWithLeader;

    HRESULT GetNbLeader(int&) override { return E_NOTIMPL; }
    HRESULT GetLeader(int, KOVIDftLeader_var&) override { return Deny("GetLeader"); }
    HRESULT AddLeader(int, const KOVMathPoint2D&, KOVIDftLeader_var&, KOVSymbolType) override
    {
        return Deny("AddLeader");
    }
    HRESULT RemoveLeader(int) override { return Deny("RemoveLeader"); }
    HRESULT GetAnchorPoints(KOVListValKOVMathPoint2D&, KOVRawCollint&, KOVRawColldouble&) override
    {
        return Deny("GetAnchorPoints");
    }
    HRESULT GetAnchorPoint(int, KOVMathPoint2D&) override { return Deny("GetAnchorPoint"); }
    HRESULT SetStandardBehavior(bool) override { return Deny("SetStandardBehavior"); }
    HRESULT GetStandardBehavior(bool&) override { return Deny("GetStandardBehavior"); }
    HRESULT SetExtendedLeaderAnchorPointsAvailability(bool) override
    {
        return Deny("SetExtendedLeaderAnchorPointsAvailability");
    }
    HRESULT GetExtendedLeaderAnchorPointsAvailability(bool&) override
    {
        return Deny("GetExtendedLeaderAnchorPointsAvailability");
    }
    HRESULT SetAnchorDelta(int, double) override { return Deny("SetAnchorDelta"); }
    HRESULT GetAnchorDelta(int, double&) override { return Deny("GetAnchorDelta"); }
    HRESULT SlideAlongLeader(double, double) override { return Deny("SlideAlongLeader"); }
    HRESULT SetAnchorSymbol(DftAnchorSymbol) override { return Deny("SetAnchorSymbol"); }
    HRESULT GetAnchorSymbol(DftAnchorSymbol&) override { return Deny("GetAnchorSymbol"); }
    HRESULT GetLineProperties(KOVBaseUnknown_var&) override { return Deny("GetLineProperties"); }
    HRESULT GetSubSet(const KOVUnicodeString&, const IID&, KOVBaseUnknown_var&) override { return Deny("GetSubSet"); }
    HRESULT IsBlankingLeaderOnBBoxActive(bool&) override { return Deny("IsBlankingLeaderOnBBoxActive"); }
    HRESULT SetBlankingLeaderOnBBoxMode(bool) override { return Deny("SetBlankingLeaderOnBBoxMode"); }

private:
    // Adds the interface name, so that the message can be told from those of KOVEAnnDimText.
    static HRESULT Deny(const char* operation) { return Refuse(std::string("KOVIDftElementWithLeader::") + operation); }
};

/// The frames of dimension texts and balloons hold nothing but characters.
class KOVEAnnOwnFrameContent : public KOVIAnnFrameContentManager {
public:
    using KOVIAnnFrameContentManager::KOVIAnnFrameContentManager;
    HRESULT SetTransientFrameContent(const KOVBaseUnknown_var&) override { return E_NOTIMPL; }
    HRESULT SetFrameContent(const KOVBaseUnknown_var&, int) override { return E_NOTIMPL; }
    // Fixed, in keeping with the two setters above, which take nothing in.
    int GetFrameContentState() override { return KOVFrameContentNone; }
    HRESULT GetFrameContent(KOVIAnnFrameContent_var&) override { return E_FAIL; }
};

} // namespace

// One class stands behind all these ties, while leaders and frame content have classes of their
// own. KOVEAnnOwnFrameContent is bound to "DftBalloon" too, so a change to it reaches balloons as
// well.
KOV_TIE(KOVIBuild, KOVEAnnDimText, "AnnDimText")
KOV_TIE(KOVIDrwAnnotation, KOVEAnnDimText, "AnnDimText")
KOV_TIE(KOVIDrwAnnotationComponent, KOVEAnnDimText, "AnnDimText")
KOV_TIE(KOVIDrwText, KOVEAnnDimText, "AnnDimText")
KOV_TIE(KOVIAnnDimText, KOVEAnnDimText, "AnnDimText")
KOV_TIE(KOVIDrwPrivateText, KOVEAnnDimText, "AnnDimText")
KOV_TIE(KOVIAnnPrivateText, KOVEAnnDimText, "AnnDimText")
KOV_TIE(KOVIDrwUndoRedo, KOVEAnnDimText, "AnnDimText")
KOV_BOA(KOVIDftElementWithLeader, KOVEAnnDimTextElementWithLeader, "AnnDimText")
KOV_BOA(KOVIAnnFrameContentManager, KOVEAnnOwnFrameContent, "AnnDimText", "DftBalloon")
KOV_MASK(KOVIDrwEltWithLeader, "AnnDimText")
KOV_MASK(KOVIAnnEltWith3DLeader, "AnnDimText")
KOV_MASK(KOVIAnnLeadersAnchor, "AnnDimText")
