/*
 * Hands the look of one label on to another: graphics, frame, scales, names, text settings,
 * orientation and lock, and in KOVFollowPlaceInView layer, priority and activity. Each setting
 * passes through LookCopy, which reads it from the source, decides whether the target may have it,
 * writes it and notes the result as text. With notes, a later run recognises by comparison what
 * the target's user has changed and leaves that alone; without notes everything is copied. The
 * names of the settings are the keys of these notes, so renaming one loses what was noted under
 * it.
 */
#include "KOVAnnLabelLook.h"
#include "KOVAnnAttributes.h"
#include "KOVAnnLabelNotes.h"
#include "KOVCheck.h"
#include "KOVDrwTextDefinitions.h"
#include "KOVFeatureValues.h"
#include "KOVIActivate.h"
#include "KOVIAlias.h"
#include "KOVIAnnLegendTableItem.h"
#include "KOVIAnnLockAccess.h"
#include "KOVIAnnSet.h"
#include "KOVIAnnSymbolModel.h"
#include "KOVIAnnVisuPriority.h"
#include "KOVIDrwAnnFrame.h"
#include "KOVIDrwAnnotationComponent.h"
#include "KOVIDrwTextProperties.h"
#include "KOVISpecAttrAccess.h"
#include "KOVISpecObject.h"
#include "KOVIVisProperties.h"
#include "KOVKeysDrwAnnFrame.h"
#include "KOVKeysDrwAnnotationComponent.h"
#include "KOVKeysDrwAnnSymbol.h"
#include "KOVVisManager.h"
#include <algorithm>
#include <tuple>

namespace Keys = KOVKeySetDraftCatalog;

namespace {

// --- values as text, another one for each value

KOVUnicodeString Describe(double value) { return KOVUnicodeString::BuildFromReal(value, 17); }
KOVUnicodeString Describe(const KOVUnicodeString& value) { return value; }
// The mark after each value keeps neighbours apart: 1 and 12 give "1|12|", 11 and 2 give "11|2|",
// where both would otherwise read 112.
template <class... Values> KOVUnicodeString Describe(const std::tuple<Values...>& values)
{
    KOVUnicodeString all;
    std::apply([&](const auto&... value) { (all.Append(Describe(value)).Append(u'|'), ...); }, values);
    return all;
}
// The four values form one setting: changing one of them makes all of them the user's own.
KOVUnicodeString Describe(const KOVAnnLabelScales& scales)
{
    return Describe(std::tuple(scales.isNonUniform, scales.isLocked, scales.horizontal, scales.vertical));
}
KOVUnicodeString Describe(const KOVVisPropertiesValues& values)
{
    // All start at 0, so a getter that doesn't answer adds the same text each time. The inherited
    // types are included, as an inherited colour isn't the same as an equal one that was set.
    unsigned red = 0, green = 0, blue = 0, opacity = 0, lineType = 0, width = 0, inherited = 0;
    values.GetColor(red, green, blue);
    values.GetOpacity(opacity);
    values.GetLineType(lineType);
    values.GetWidth(width);
    values.GetInheritedTypes(inherited);
    return Describe(std::tuple(red, green, blue, opacity, lineType, width, inherited));
}

// --- settings

/// The same interface of two objects.
template <class I> struct Pair {
    KOVHandle<I> from, to;
    // A handle is null when its object lacks the interface, so IsComplete has to be asked before
    // the pair is used.
    Pair(const KOVBaseUnknown_var& source, const KOVBaseUnknown_var& target) : from(source), to(target) {}

    bool IsComplete(KOVSourcePlace place = KOVSourcePlace::Here()) const
    {
        return KOVCheckHandle(from, place) && KOVCheckHandle(to, place);
    }
};

/// Hands on settings one by one: with notes, only those that the target's user left as they were.
class LookCopy {
public:
    // Null notes mean that every setting is copied and nothing is recorded.
    explicit LookCopy(KOVAnnLabelNotes* notes) : notes_(notes) {}

    /// `read` answers a setting of an object, `write` gives it one.
    template <class I, class Read, class Write>
    void operator()(const char* setting, const Pair<I>& objects, Read read, Write write) const
    {
        auto value = read(*objects.from);
        // If "3" was noted, the target still has 3 and the source now has 5, the target gets 5. If
        // its user chose 4 instead, the 4 stays.
        if (!notes_ || notes_->IsAsNoted(setting, Describe(read(*objects.to)))) {
            write(*objects.to, value);
            // The target may keep a value in a slightly different form. Noting the source's value
            // instead would make that difference look like a user's change next time.
            if (notes_) value = read(*objects.to); // as the target keeps it
        }
        // The note is renewed even where the target kept its own value. It then holds what the
        // source has now, so a user who sets the target to just that follows the source again.
        if (notes_) notes_->Note(setting, Describe(value));
    }
    /// A value that can't be read counts as the given one.
    template <class I, class Owner, class... Values, class... Arguments>
    void operator()(const char* setting, const Pair<I>& objects, HRESULT (Owner::*get)(Values&...),
                    HRESULT (Owner::*set)(Arguments...), std::type_identity_t<Values>... values) const
    {
        // Each reading starts from fresh copies of the given values, as the getter's answer isn't
        // checked. Their types are deduced from the getter alone, so a plain 0 can be passed for
        // any number or flag.
        const auto read = [&](I& object) {
            std::tuple<Values...> answer(values...);
            std::apply([&](Values&... each) { (object.*get)(each...); }, answer);
            return answer;
        };
        const auto write = [&](I& object, const std::tuple<Values...>& written) {
            std::apply([&](const Values&... each) { (object.*set)(each...); }, written);
        };
        operator()(setting, objects, read, write);
    }

private:
    KOVAnnLabelNotes* const notes_;
};

void CopyGraphics(const LookCopy& copy, const char* const (&settings)[3], const Pair<KOVIVisProperties>& objects,
                  int geometry)
{
    // The names run in step with the types, so callers must list them in this order: colour, line
    // type, width.
    for (const char* const* setting = settings;
         const KOVVisPropertyType type : {KOVVPColor, KOVVPLineType, KOVVPWidth}) {
        // Each property is read and written by itself, so a user's own colour doesn't keep the
        // line width from following.
        const auto read = [=](KOVIVisProperties& object) {
            KOVVisPropertiesValues values;
            object.GetPropertiesAtt(values, type, geometry);
            return values;
        };
        copy(*setting++, objects, read, [=](KOVIVisProperties& object, const KOVVisPropertiesValues& values) {
            object.SetPropertiesAtt(values, type, geometry);
        });
    }
}

void CopyFrame(const LookCopy& copy, const Pair<KOVIDrwAnnFrame>& frames, const Pair<KOVIVisProperties>& lines)
{
    using Frame = KOVIDrwAnnFrame;
    // Type and name make up one setting, so a user's choice of frame is kept or replaced as a
    // whole.
    const auto readFrame = [](Frame& frame) {
        std::tuple<int, KOVUnicodeString> kind(frame.GetType(), {});
        frame.GetFrameName(std::get<1>(kind));
        return kind;
    };
    copy("Frame", frames, readFrame, [](Frame& frame, const std::tuple<int, KOVUnicodeString>& kind) {
        frame.SetFrameType(KOVDrwFrameType(std::get<0>(kind)));
        frame.SetFrameName(std::get<1>(kind));
    });
    copy("FrameFill", frames, &Frame::GetFill, &Frame::SetFill, 0);
    // A frame without margins of its own has the usual ones of its kind.
    for (const KOVISpecAttrKey* margin : {Keys::DrwAnnFrameMargin1, Keys::DrwAnnFrameMargin2}) {
        const auto readMargin = [&](Frame& frame) {
            const KOVISpecAttrAccess_var attributes(&frame);
            // The empty text stands for no value of its own. It differs from every number, so a
            // margin that is taken away is noticed as well.
            return attributes->HasValue(margin) ? Describe(attributes->GetDouble(margin)) : KOVUnicodeString();
        };
        // The text only serves the comparison and the note; what is written comes straight from
        // the source's attribute.
        copy(("Frame" + margin->GetName()).c_str(), frames, readMargin,
             [&](Frame& frame, const KOVUnicodeString&) { KOVCopyValue(frames.from, &frame, margin->GetName()); });
    }
    CopyGraphics(copy, {"FrameColor", "FrameLineType", "FrameWidth"}, lines, KOVGeometryLine);
}

// The methods belong to KOVITextProperties while the pair holds the derived interface, which is
// why LookCopy takes the owner of a method as a type of its own. The last argument of each call is
// used when the getter gives no answer.
void CopyTextSettings(const LookCopy& copy, const Pair<KOVIDrwTextProperties>& texts)
{
    using Text = KOVITextProperties;
    copy("Anchor", texts, &Text::GetAnchorPoint, &Text::SetAnchorPoint, KOVDrwAnchorPoint(1));
    copy("Mirroring", texts, &Text::GetMirroring, &Text::SetMirroring, KOVDrwMirroringDefinition(5));
    copy("Blanking", texts, &Text::GetBlankingMode, &Text::SetBlankingMode, KOVDrwBlankingMode(1));
    copy("ScaleMode", texts, &Text::GetScaleMode, &Text::SetScaleMode, KOVDrwScaleMode(0));
}

/// Which have one scale.
bool HoldsAnnotations(const KOVIAnnSet_var& label)
{
    KOVListValKOVBaseUnknown_var members;
    // A null label has no members, and the answer is false.
    if (label) label->ListAnnotations(members);
    return std::any_of(members.begin(), members.end(),
                       [](const KOVBaseUnknown_var& member) { return bool(KOVIDrwAnnotation_var(member)); });
}

} // namespace

KOVAnnLabelScales KOVAnnLabelScales::Read(KOVIAnnSymbolModel& symbol)
{
    // What the symbol doesn't answer keeps the initial value of the new object.
    KOVAnnLabelScales scales;
    symbol.GetNonUniformScale(scales.isNonUniform);
    symbol.GetLockRatio(scales.isLocked);
    symbol.GetScale(scales.horizontal, scales.vertical);
    return scales;
}

/// Past the symbol's model, which keeps the ratio of the old scales and gives those with annotations no other.
HRESULT KOVAnnLabelScales::Write(const KOVBaseUnknown_var& symbol) const
{
    const KOVISpecAttrAccess_var attributes = symbol;
    if (!KOVCheckHandle(attributes)) return E_UNEXPECTED;
    // The ratio lock is written last, when both scales are in place, and its result is the one
    // returned.
    attributes->SetInteger(Keys::DrwAnnSymbolNonUniformScale, isNonUniform);
    attributes->SetDouble(Keys::DrwAnnSymbolScaleVer, vertical);
    attributes->SetDouble(Keys::DrwAnnSymbolScaleHor, horizontal);
    const HRESULT result = attributes->SetInteger(Keys::DrwAnnSymbolLockRatio, isLocked);
    // Since the attributes are written directly, the picture has to be told here that it is out of
    // date.
    KOVVisManager::MarkOutdated(symbol);
    return result;
}

// Copies the look from source to target, while colour, line type and width go to graphics, which
// may be another object than the target. All interfaces but those of the frame are checked before
// the first change, so a label that lacks one of them is left as it was.
HRESULT KOVCopyLabelLook(const KOVBaseUnknown_var& source, const KOVBaseUnknown_var& target,
                         const KOVBaseUnknown_var& graphics, KOVAnnLabelNotes* notes)
{
    const Pair<KOVIDrwAnnotationComponent> components(source, target);
    const Pair<KOVIVisProperties> looks(source, graphics);
    const Pair<KOVIAnnSymbolModel> models(source, target);
    const Pair<KOVIAnnLegendTableItem> items(source, target);
    const Pair<KOVIAlias> names(source, target);
    const Pair<KOVIDrwTextProperties> texts(source, target);
    const Pair<KOVIAnnLockAccess> locks(source, target);
    if (!components.IsComplete() || !looks.IsComplete() || !models.IsComplete() || !items.IsComplete() ||
        !names.IsComplete() || !texts.IsComplete() || !locks.IsComplete())
        return E_UNEXPECTED;

    const LookCopy copy(notes);
    // This has to come before CopyFrame, which then gives the frame the colour and lines of its
    // own.
    CopyGraphics(copy, {"Color", "LineType", "Width"}, looks, KOVGeometrySymbol); // which may go to the frame too
    // If the source has no frame, a frame of the target stays as it is.
    if (const KOVIDrwAnnFrame_var frame = components.from->GetGlobalFrame()) {
        const Pair<KOVIDrwAnnFrame> frames(frame, components.to->GetGlobalFrame());
        const Pair<KOVIVisProperties> lines(frames.from, frames.to);
        if (!frames.IsComplete() || !lines.IsComplete()) return E_UNEXPECTED;
        CopyFrame(copy, frames, lines);
    }
    copy("Scales", models, KOVAnnLabelScales::Read, [&](KOVIAnnSymbolModel&, const KOVAnnLabelScales& scales) {
        // With notes, a target that holds annotations isn't given two different scales: 1 and 2
        // are skipped, 2 and 2 are written. LookCopy then notes the scales that the target really
        // has, so the skipped ones don't pass for a user's change.
        if (scales.horizontal == scales.vertical || !notes || !HoldsAnnotations(target)) scales.Write(target);
    });
    copy(
        "Designation", items, [](KOVIAnnLegendTableItem& item) { return item.GetDesignation(); },
        [](KOVIAnnLegendTableItem& item, const KOVUnicodeString& designation) { item.SetDesignation(designation); });
    copy(
        "Alias", names, [](KOVIAlias& object) { return object.GetAlias(); },
        [](KOVIAlias& object, const KOVUnicodeString& alias) {
            // An equal alias isn't set again, which spares the object a change that alters
            // nothing.
            if (!(object.GetAlias() == alias)) object.SetAlias(alias);
        });
    CopyTextSettings(copy, texts);
    using Component = KOVIDrwAnnotationComponent;
    copy(
        "OrientationReference", components,
        // In a symbol the component itself always answers 1, whatever is stored: so a definition is seen there, but a
        // label may be copied elsewhere.
        [notes](Component& component) {
            // With notes, the stored value is read from both objects, so what is noted doesn't
            // depend on where the label lies. Without notes, the component's own answer replaces
            // it.
            int reference = KOVGetAttribute<int>(&component, Keys::DrwAnnotationComponentOrientationReference);
            if (!notes) component.GetOrientationReference(reference);
            return std::tuple(reference); // noted as "0|", as in older documents
        },
        [](Component& component, std::tuple<int> reference) {
            component.SetOrientationReference(std::get<0>(reference));
        });
    copy(
        "Orientation", components, [](Component& component) { return component.GetOrientation(); },
        [](Component& component, double angle) { component.SetOrientation(angle); });
    copy("Lock", locks, &KOVIAnnLockAccess::GetLockEdition, &KOVIAnnLockAccess::SetLockEdition, false);
    return S_OK;
}

// Lets the target follow the source's layer, priority, depth mode and activity as far as its user
// left them alone. If one of the objects lacks an interface, nothing is changed or noted.
void KOVFollowPlaceInView(const KOVBaseUnknown_var& source, const KOVBaseUnknown_var& target, KOVAnnLabelNotes& notes)
{
    const LookCopy copy(&notes);
    const Pair<KOVIVisProperties> looks(source, target);
    const Pair<KOVIAnnVisuPriority> priorities(source, target);
    const Pair<KOVIActivateInternal> activities(source, target);
    if (!looks.IsComplete() || !priorities.IsComplete() || !activities.IsComplete()) return;
    const auto readLayer = [](KOVIVisProperties& object) {
        KOVVisPropertiesValues values;
        // Stays 0 if no layer is given.
        unsigned layer = 0;
        object.GetPropertiesAtt(values, KOVVPLayer, KOVGeometryNone);
        values.GetLayer(layer);
        return layer;
    };
    copy("Layer", looks, readLayer, [&](KOVIVisProperties& object, unsigned layer) {
        KOVVisPropertiesValues values;
        values.SetLayer(layer);
        // LookCopy writes even if the target already has the value, so the comparison is made
        // here, to leave an object with the right layer untouched.
        if (readLayer(object) != layer) object.SetPropertiesAtt(values, KOVVPLayer, KOVGeometryNone);
    });
    copy(
        "Priority", priorities,
        [](KOVIAnnVisuPriority& object) {
            unsigned priority = 0;
            object.GetVisuPriority(priority);
            return priority;
        },
        [&](KOVIAnnVisuPriority& object, unsigned priority) {
            // The same comparison as for the layer, against the priority that the target has now.
            unsigned present = 0;
            object.GetVisuPriority(present);
            if (present != priority) object.SetVisuPriority(priority);
        });
    copy("ZBufferMode", priorities, &KOVIAnnVisuPriority::GetZBufferMode, &KOVIAnnVisuPriority::SetZBufferMode, 0);
    copy(
        "Activity", activities,
        [](KOVIActivateInternal& object) {
            int inactive = 0;
            object.IsInactive(inactive);
            return inactive;
        },
        [](KOVIActivateInternal& object, int inactive) {
            int present = 0;
            object.IsInactive(present);
            // There is no setter for the state, only two actions, and the one needed is called
            // just when the state differs: from 0 to 1 deactivates, from 1 to 0 activates.
            if (present != inactive) inactive ? object.Deactivate() : object.Activate();
        });
}
