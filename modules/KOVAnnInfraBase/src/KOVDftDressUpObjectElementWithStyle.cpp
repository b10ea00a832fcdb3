/*
 * Applies a drafting style to an annotation: font, graphics, frame, anchor, blanking, orientation
 * and leaders. Takes tells whether a style suits the object's type, and the Set methods then read
 * the values under a given prefix and write them to the interface they are handed. Font, graphics
 * and frame are left to the style toolboxes, while the others translate the style's words into
 * constants here. Values that are missing from the style mostly fall back to a default, so
 * applying a style can also reset a property.
 */
#include "KOVDftDressUpObjectElementWithStyle.h"
#include "KOVAnnAttributes.h"
#include "KOVAnnStyleToolbox.h"
#include "KOVDftStyleToolbox.h"
#include "KOVIAnn3DLeader.h"
#include "KOVIAnnEltWith3DLeader.h"
#include "KOVIDftElementWithLeader.h"
#include "KOVIDrwAnnotationComponent.h"
#include "KOVIDrwEltWithLeader.h"
#include "KOVIDrwLeader.h"
#include "KOVIDrwTextProperties.h"
#include "KOVKeysDrwAnnotationComponent.h"
#include "KOVSymbolType.h"
#include "KOVTextBasicServices.h"

HRESULT KOVDftDressUpObjectElementWithStyle::GetCompliantStyleTypes(KOVListValKOVUnicodeString& types)
{
    KOVUnicodeString type;
    const HRESULT result = GetObjectType(type);
    // The list is filled even if the type could not be read, so callers must look at the result
    // first, as Takes does.
    types = {type};
    return result;
}

bool KOVDftDressUpObjectElementWithStyle::Takes(const KOVIDftStyle_var& style)
{
    KOVListValKOVUnicodeString types;
    // Locate gives a position that counts from 1, so 0, for a type that is not in the list, reads
    // as false. The handle is tested first because the style is asked for its type name at the
    // end.
    return style && Succeeded(GetCompliantStyleTypes(types)) && types.Locate(style->GetTypeName());
}

HRESULT KOVDftDressUpObjectElementWithStyle::SetFontProperties(const KOVIDftStyle_var& style, const char* prefix,
                                                               const KOVIDrwTextProperties_var& text,
                                                               DftStyleApplyMode mode)
{
    return KOVAnnStyleToolbox::ApplyFontStyle(style, prefix, text, mode);
}

HRESULT KOVDftDressUpObjectElementWithStyle::SetGraphicProperties(const KOVIDftStyle_var& style, const char* prefix,
                                                                  const KOVIVisProperties_var& properties,
                                                                  unsigned part)
{
    return KOVDftStyleToolbox::SetGraphicProperties(style, prefix, properties, part);
}

HRESULT KOVDftDressUpObjectElementWithStyle::SetFrameProperties(const KOVIDftStyle_var& style, const char* prefix,
                                                                const KOVIDrwTextProperties_var& text)
{
    return KOVAnnStyleToolbox::ApplyFrameStyle(style, prefix, text);
}

HRESULT KOVDftDressUpObjectElementWithStyle::SetAnchorProperties(const KOVIDftStyle_var& style, const char* prefix,
                                                                 const KOVIDrwTextProperties_var& text)
{
    static constexpr KOVStyleWord<int> Lines[] = {
        {"Cap or base", KOVAnchorTypeLetters}, {"Global", KOVAnchorTypeFrame}, {"Symbol", KOVAnchorTypeFrameAndOrigin}};
    if (!style || !text) return E_FAIL;
    const KOVStyleGroup values(style, prefix);
    // An anchor is the sum of two constants, one for the line it refers to and one for the point
    // on it. "Symbol" with a top left point thus gives KOVAnchorTopLeft +
    // KOVAnchorTypeFrameAndOrigin. The numbers in the enumeration must keep to this scheme, or the
    // cast below yields another anchor.
    const int line = values.Get("AnchorLine", Lines, int(KOVAnchorTypeContent));
    return text->SetAnchorPoint(
        KOVDrwAnchorPoint(values.Get("AnchorPoint", KOVStyleAnchorPoints, KOVAnchorTopLeft) + line));
}

HRESULT KOVDftDressUpObjectElementWithStyle::SetBlankingProperties(const KOVIDftStyle_var& style, const char* prefix,
                                                                   const KOVIDrwTextProperties_var& text)
{
    // "AreaFill" and "Yes" are two words for the same mode, which is also the fallback.
    static constexpr KOVStyleWord<KOVDrwBlankingMode> Modes[] = {{"No", KOVBlankingOff},
                                                                 {"AreaFill", KOVBlankingDefault},
                                                                 {"Yes", KOVBlankingDefault},
                                                                 {"AreaFillandGeometry", KOVBlankingFull}};
    if (!style || !text) return E_FAIL;
    return text->SetBlankingMode(KOVStyleGroup(style, prefix).Get("Blanking", Modes, KOVBlankingDefault));
}

HRESULT KOVDftDressUpObjectElementWithStyle::SetOrientationProperties(const KOVIDftStyle_var& style, const char* prefix,
                                                                      const KOVIDrwAnnotationComponent_var& component)
{
    if (!style || !component) return E_FAIL;
    const KOVStyleGroup values(style, prefix);
    // The comparison gives a bool that is passed on as a number: 1 for the view or 2D component, 0
    // for other words or none.
    component->SetOrientationReference(values.Is("OrientationReference", "View or 2D component"));
    component->SetOrientation(values.Get("Angle", 0.));
    return S_OK;
}

HRESULT KOVDftDressUpObjectElementWithStyle::SetLeaderProperties(const KOVIDftStyle_var& style, const char* prefix,
                                                                 const KOVIDftElementWithLeader_var& element)
{
    if (!style || !element) return E_FAIL;
    const KOVStyleGroup values(style, prefix);
    const bool extended = values.Is("StandardBehavior", "No");
    element->SetExtendedLeaderAnchorPointsAvailability(extended);
    // A delta cannot be negative, so -1 marks a missing value. A negative number in the style is
    // treated in the same way and replaced by the default.
    double delta = values.Get("Delta", -1.);
    if (delta < 0) delta = GetDefaultLeaderAnchorDelta();
    const int anchorPoints = GetNbAnchorPoints(extended, element);
    // The last one makes room for all. A long table has too many to set them one by one; where it stores more than are
    // available, these are few.
    if (anchorPoints > 0 && Succeeded(element->SetAnchorDelta(anchorPoints, delta))) {
        // Read after the call above, which may have lengthened the stored table.
        const auto stored =
            KOVGetAttribute<KOVRawColldouble>(this, KOVKeySetDraftCatalog::DrwAnnotationComponentAnchorLeaderDelta);
        // Number 0 addresses the whole table in one call. With 4 anchor points and 6 stored
        // deltas, the loop sets 1, 2 and 3 instead; 4 was set above, and 5 and 6 are not
        // addressed.
        if (stored.Size() <= anchorPoints)
            element->SetAnchorDelta(0, delta);
        else
            for (int number = 1; number < anchorPoints; ++number) element->SetAnchorDelta(number, delta);
    }
    // Here a missing value changes nothing, unlike the properties with a default. A value other
    // than "No" turns the blanking on.
    if (KOVUnicodeString blanking; Succeeded(values.Read("BlankingBoundingBox", blanking)))
        element->SetBlankingLeaderOnBBoxMode(blanking != "No");

    int leaders = 0;
    element->GetNbLeader(leaders);
    // The automatic symbol stands for a missing name, for "Automatic" itself and, through
    // GetSymbolTypeFromEnum, for a name that the standard does not know.
    auto symbol = KOVSymbolAutomatic;
    if (KOVUnicodeString name; Succeeded(values.Read("Symbol", name)) && name != "Automatic")
        symbol = GetSymbolTypeFromEnum(name);
    int anchor = values.Get("AnchorPoint", 0);
    // Point numbers run from 1 to anchorPoints, and 0 is the fallback. With 8 points, a style that
    // asks for 9 gets 0.
    if (anchor < 0 || anchor > anchorPoints) anchor = 0;
    // Generic because leaders in the plane and in space are of different types but share these two
    // setters. A number without a leader is skipped.
    auto apply = [&](const auto& leader) {
        if (!leader) return;
        leader->SetAnchorPoint(anchor);
        leader->SetSymbolType(symbol);
    };
    // The object is asked for both kinds of leaders, and a loop is skipped if its interface is
    // absent. Both use the count obtained from element.
    const KOVIDrwEltWithLeader_var inPlane(this);
    const KOVIAnnEltWith3DLeader_var inSpace(this);
    for (int number = 1; inPlane && number <= leaders; ++number) apply(inPlane->GetLeader(number));
    for (int number = 1; inSpace && number <= leaders; ++number) apply(inSpace->Get3DLeader(number));
    return S_OK;
}

// Counts the points that the element lists; the kinds and deltas come along unused, and so does
// the flag. Without an element the list stays empty and the result is 0.
int KOVDftDressUpObjectElementWithStyle::GetNbAnchorPoints(bool, const KOVIDftElementWithLeader_var& element)
{
    KOVListValKOVMathPoint2D points;
    KOVRawCollint kinds;
    KOVRawColldouble deltas;
    if (element) element->GetAnchorPoints(points, kinds, deltas);
    return points.Size();
}

KOVSymbolType KOVDftDressUpObjectElementWithStyle::GetSymbolTypeFromEnum(const KOVUnicodeString& name)
{
    int type = -1;
    return Succeeded(GetSymbolTypeFromStandardEnum(name, type)) ? KOVSymbolType(type) : KOVSymbolAutomatic;
}
