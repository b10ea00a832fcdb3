#include "KOVAnnInstanceAdapter.h"
#include "KOVAnnLeaders.h"
#include "KOVCheck.h"
#include "KOVIAnnAnnotation.h"
#include "KOVIAnnAnnotationSet.h"
#include "KOVIDrwAnnotation.h"
#include "KOVIDrwEltWithLeader.h"
#include "KOVIDrwLeader.h"
#include "KOVIDrwTextProperties.h"
#include "KOVIEventPublisher.h"
#include "KOVIModelEvents.h"
#include "KOVISpecAttrAccess.h"
#include "KOVIType.h"
#include "KOVIVisitor.h"
#include "KOVIYubParmFactory.h"
#include "KOVRevision.h"
#include "KOVSteps.h"
#include <array>

namespace {

using Colour = std::array<unsigned, 4>;

/// Whether the annotation, or one of its leaders, follows an element.
bool IsTied(const KOVIDrwAnnotation_var& annotation)
{
    KOVIDrwAssociativePosition_var position;
    KOVIDrwAssociativeOrientation_var orientation;
    annotation->GetAssociativePosition(position);
    annotation->GetAssociativeOrientation(orientation);
    if (position || orientation) return true;
    for (const KOVIDrwLeader_var& leader : KOVGetLeaders(annotation))
        if (leader && (leader->GetAssociativePosition() || leader->GetAssociativeOrientation())) return true;
    return false;
}

KOVYub::Boolean ToYub(bool value) { return value ? KOVYub::True : KOVYub::False; }

/// A property of a text as a parameter of that name; null for any other name.
KOVIYubParm_var ReadProperty(const KOVIDrwTextProperties_var& text, const KOVUnicodeString& name)
{
    const KOVIYubParmFactory_var factory = KOVParmDictionary::GetVolatileFactory();
    double size = 0;
    KOVUnicodeString font;
    bool flag = false;
    Colour colour{};
    if (name == "FontSize" && Succeeded(text->GetFontSize(size))) return factory->CreateReal(name, size);
    if (name == "FontName" && Succeeded(text->GetFontName(font))) return factory->CreateString(name, font);
    if ((name == "Bold" && Succeeded(text->GetBold(flag))) || (name == "Italic" && Succeeded(text->GetItalic(flag))))
        return factory->CreateBoolean(name, ToYub(flag));
    if (name != "FontColor" || Failed(text->GetFontColor(colour[0], colour[1], colour[2], colour[3]))) return nullptr;
    constexpr const char* names[] = {"Red", "Green", "Blue", "Alpha"};
    KOVListValKOVIValue_var items;
    for (std::size_t i = 0; i < colour.size(); ++i)
        items.Append(factory->CreateInteger(names[i], int(colour[i]))->Value());
    return factory->CreateList(name, items);
}

/// E_UNEXPECTED for anything but a list of four.
HRESULT ReadColour(const KOVIValue_var& value, Colour& colour)
{
    const KOVIList_var list = value;
    if (!KOVCheckHandle(list)) return E_UNEXPECTED;
    for (std::size_t i = 0; i < colour.size(); ++i) {
        const KOVIValue_var item = list->GetItem(int(i) + 1);
        if (!KOVCheckHandle(item)) return E_UNEXPECTED;
        int component = 0;
        if (Failed(item->AsInteger(component))) return E_FAIL;
        colour[i] = unsigned(component);
    }
    return S_OK;
}

/// E_FAIL for a name that is none of these, or a value of another type.
HRESULT WriteProperty(const KOVIDrwTextProperties_var& text, const KOVUnicodeString& name, const KOVIValue_var& value)
{
    double size = 0;
    KOVUnicodeString font;
    KOVYub::Boolean flag = KOVYub::False;
    if (!value) return E_FAIL;
    if (name == "FontSize" && Succeeded(value->AsReal(size))) return text->SetFontSize(size);
    if (name == "FontName" && Succeeded(value->AsString(font))) return text->SetFontName(font);
    if (name == "Bold" && Succeeded(value->AsBoolean(flag))) return text->SetBold(flag == KOVYub::True);
    if (name == "Italic" && Succeeded(value->AsBoolean(flag))) return text->SetItalic(flag == KOVYub::True);
    return E_FAIL;
}

} // namespace

KOVIType_var KOVAnnInstanceAdapter::Type() const
{
    const KOVUnicodeString name = DoGetTypeName();
    if (!KOVCheckTrue(!name.IsEmpty())) return nullptr;
    const KOVITypeDictionary_var dictionary = KOVGlobalFunctions::GetTypeDictionary();
    KOVIType_var type;
    if (!KOVCheckHandle(dictionary) || !KOVCheckSuccess(dictionary->FindType(name, "DrwAnnotPackage", type)) ||
        !KOVCheckHandle(type))
        return nullptr;
    return type;
}

KOVIInstance_var KOVAnnInstanceAdapter::GetOwner()
{
    const KOVIAnnAnnotation_var annotation(this);
    KOVIAnnAnnotationSet_var set;
    if (!KOVCheckPointer(annotation.Get()) || !KOVCheckSuccess(annotation->GetAnnotationSet(set)) ||
        !KOVCheckHandle(set))
        return nullptr;
    const KOVIInstance_var owner = set;
    return KOVCheckPointer(owner.Get()) ? owner : nullptr;
}

HRESULT KOVAnnInstanceAdapter::AddInstanceListener(const KOVIInstanceListener_var& listener)
{
    const KOVIModelEvents_var events = follows_ ? nullptr : this;
    if (const KOVIEventPublisher_var dispatcher = events ? events->GetDispatcher() : nullptr) {
        follows_ = true;
        told_ = KOVGetRevision(this);
        dispatcher->AddCallback(this, KOVModelConnexion, [this](auto...) { Announce(); });
    }
    return KOVYubInstanceAdapter::AddInstanceListener(listener);
}

/// What hears of the annotation may be shown by it: that ends here.
void KOVAnnInstanceAdapter::Announce()
{
    const std::uint64_t revision = KOVGetRevision(this);
    if (isTelling_ || std::exchange(told_, revision) == revision) return;
    isTelling_ = true;
    KOVSteps steps;
    steps.Take([this] { NotifyInstanceChange(); });
    isTelling_ = false;
    steps.End();
}

KOVIValue_var KOVAnnInstanceAdapter::GetValue(const KOVUnicodeString& name)
{
    if (const KOVIValue_var value = DoGetSpecificValue(name)) return value;
    KOVIYubParm_var parameter;
    if (const KOVIDrwAnnotation_var annotation = this) {
        if (name == "HavingAssocElem")
            parameter = KOVParmDictionary::GetVolatileFactory()->CreateBoolean(name, ToYub(IsTied(annotation)));
        else if (const KOVIDrwTextProperties_var text = this)
            parameter = ReadProperty(text, name);
        const KOVIDrwTextProperties_var first = parameter ? DoGetFirstText() : nullptr;
        if (const KOVIYubParm_var ofFirst = first ? ReadProperty(first, name) : nullptr) parameter = ofFirst;
    }
    return parameter ? parameter->Value() : KOVYubInstanceAdapter::GetValue(name);
}

HRESULT KOVAnnInstanceAdapter::SetValue(const KOVUnicodeString& name, const KOVIValue_var& value)
{
    HRESULT result = DoSetSpecificValue(name, value);
    if (Succeeded(result)) return result;
    const KOVIDrwTextProperties_var text(this);
    if (!text || !HasInterface(KOVIDrwAnnotation::ClassId())) return KOVYubInstanceAdapter::SetValue(name, value);

    if (name == "FontColor") {
        Colour colour;
        result = ReadColour(value, colour);
        if (result == E_UNEXPECTED) return result;
        if (Succeeded(result)) result = text->SetFontColor(colour[0], colour[1], colour[2], colour[3]);
    } else {
        result = WriteProperty(text, name, value);
    }
    if (Failed(result)) result = KOVYubInstanceAdapter::SetValue(name, value);
    if (Succeeded(result)) text->Refresh(KOVRefreshProperties);
    return result;
}

void KOVAnnInstanceAdapter::VisitChildren(KOVIVisitor* visitor, int recursive)
{
    if (!visitor) return;
    const KOVISpecAttrAccess_var attributes(this);
    if (!KOVCheckHandle(attributes)) return;
    DoVisitSpecific(visitor, recursive);
    if (const KOVISpecObject_var activity = attributes->GetSpecObject(attributes->GetAttrKey("InactivationFlag")))
        visitor->Visit(activity);
}

KOVIValue_var KOVAnnInstanceAdapter::DoGetSpecificValue(const KOVUnicodeString&) { return nullptr; }
HRESULT KOVAnnInstanceAdapter::DoSetSpecificValue(const KOVUnicodeString&, const KOVIValue_var&) { return E_NOTIMPL; }
