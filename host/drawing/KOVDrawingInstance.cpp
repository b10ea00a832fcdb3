// The drawing, its sheets and its views for the knowledge framework: their names and sizes are attributes that rules
// read and write and that texts show as application keys.
#include "KOVAttributeInfos.h"
#include "KOVBinding.h"
#include "KOVDibModelerUndoRedoServices.h"
#include "KOVDibVisuToolbox.h"
#include "KOVDrawingDocument.h"
#include "KOVIAlias.h"
#include "KOVIDftViewPositioning.h"
#include "KOVIDibAppKey.h"
#include "KOVIDibBuildPathFromView.h"
#include "KOVIDibSheetsContainer.h"
#include "KOVIEventPublisher.h"
#include "KOVILinkableObject.h"
#include "KOVIModelEvents.h"
#include "KOVIPLMModelerEventListener.h"
#include "KOVISpecAttrAccess.h"
#include "KOVISpecObject.h"
#include "KOVIYubParmFactory.h"
#include "KOVKeysView.h"
#include "KOVNotification.h"
#include "KOVUpdateRun.h"
#include "KOVYubInstanceAdapter.h"
#include "TIEKOVIAttributesDescription.h"
#include "TIEKOVIInstance.h"
#include "TIEKOVIInstanceAttributes.h"
#include "TIEKOVIYubObject.h"
#include <cmath>
#include <map>

namespace {

namespace Keys = KOVKeySetDraftCatalog;

constexpr const char* Name = "Name";

// Serves drawings, sheets and views alike by looking attributes up by name, so the feature decides
// which names have a value. Changes are told in two ways. SetValue announces texts and sizes
// itself, while a number of a view's placement goes to KOVIDftViewPositioning, and the callback
// set up in the constructor does the telling. That way a view that is moved by other means is told
// of as well.
class KOVEDrawingInstance : public KOVYubInstanceAdapter {
public:
    explicit KOVEDrawingInstance(KOVBaseUnknown* element) : KOVYubInstanceAdapter(element)
    {
        KOVIModelEvents_var(element)->GetDispatcher()->AddCallback(
            element, KOVModelConnexion, [this](const char*, KOVBaseUnknown*, const KOVNotification* told, int) {
                const auto* modify = dynamic_cast<const KOVModify*>(told);
                // Events of connected objects can come through the same dispatcher, as those of a
                // view do on its sheet. Without the comparison with this object, a sheet would
                // take a change of its view for its own.
                if (!modify || !(modify->GetModelObject() == this) ||
                    !(modify->GetInterfaceId() == KOVIDftViewPositioning::ClassId()))
                    return;
                // Where a view is and its scale are attributes, whoever changes them; sheets tell of the scale alone.
                const double before = std::exchange(scale_, GetScale());
                // The exchange has already stored the new scale. Going from 1 to 2, `before` is 1
                // and the sheets are told; after a mere move both are equal and just the listeners
                // of this view hear of it. An exact comparison will do, as an untouched scale is
                // read back unchanged.
                scale_ == before ? NotifyInstanceChange() : Announce();
            });
    }

    KOVIType_var Type() const override
    {
        KOVIType_var type;
        // IsAKindOf also accepts types derived from these three, which thus share the knowledge
        // type of their base. The result stays null if the dictionary doesn't know the type.
        for (const char* each : {"View", "Sheet", "Drawing"})
            if (IsAKindOf(each)) KOVGlobalFunctions::GetTypeDictionary()->FindType(each, "DrawingPackage", type);
        return type;
    }
    KOVIInstance_var GetOwner() override { return KOVISpecObject_var(this)->GetFather(); }

    KOVIValue_var GetValue(const KOVUnicodeString& name) override
    {
        const KOVISpecAttrAccess_var attributes(this);
        const KOVISpecAttrKey* key = attributes->GetAttrKey(name.ConvertToUTF8().c_str());
        // The value is a new parameter made from the attribute at each call. To change the
        // attribute, callers go through SetValue.
        const KOVIYubParmFactory_var factory = KOVParmDictionary::GetVolatileFactory();
        if (key && key->GetKind() == KOVAttributeKind::String)
            return factory->CreateString(name, attributes->GetString(key));
        if (key && key->GetKind() == KOVAttributeKind::Real)
            return factory->CreateReal(name, attributes->GetDouble(key), name == "Scale" ? KOVYub::Ratio : "");
        // Reached for a name that the feature doesn't have and for attributes that are neither
        // text nor real; ListAttributes relies on this null.
        return nullptr;
    }
    void ListAttributes(KOVListValKOVAttributeInfos& attributes)
    {
        // Names without a value here drop out, so one list does for all three types. The position
        // and angle of a view aren't listed, though SetValue accepts them.
        for (const char* name : {Name, "Width", "Height", "Scale"})
            if (const KOVIYubParm_var parameter = GetValue(name)) attributes.Append({parameter->Type(), name});
    }
    HRESULT SetValue(const KOVUnicodeString& name, const KOVIValue_var& value) override
    {
        const KOVISpecAttrAccess_var attributes(this);
        const KOVISpecAttrKey* key = attributes->GetAttrKey(name.ConvertToUTF8().c_str());
        KOVUnicodeString text;
        double number = 0;
        if (!key || !value) return E_FAIL;
        // The order of the branches matters. A text attribute whose value can't be read as text
        // falls to the next test and ends in E_FAIL, because its kind isn't Real. A real number
        // goes to the placement if the object has one, and otherwise has to be a size: 0, -5 or
        // NaN gives E_INVALIDARG and the attribute stays as it was.
        if (key->GetKind() == KOVAttributeKind::String && Succeeded(value->AsString(text)))
            attributes->SetString(key, text);
        else if (key->GetKind() != KOVAttributeKind::Real || Failed(value->AsReal(number)))
            return E_FAIL;
        else if (KOVIDftViewPositioning_var(this))
            return SetPositioning(key, number);
        else if (number > 0 && std::isfinite(number))
            attributes->SetDouble(key, number); // a size
        else
            return E_INVALIDARG;

        // Just texts and sizes get this far; the numbers of a view have returned above. The
        // attribute is already written, so whoever is told here reads the new value.
        KOVDibModelerUndoRedoServices::DispatchDibModificationEvent(this);
        KOVDibVisuEventsToolbox::DispatchModify(this, KOVIInstanceAttributes::ClassId());
        Announce();
        return S_OK;
    }

private:
    double GetScale()
    {
        // Sheets and drawings have no scale and answer a constant 1, so they never seem to have
        // been rescaled.
        return KOVIDftViewPositioning_var(this) ? KOVISpecAttrAccess_var(this)->GetDouble(Keys::ViewScale) : 1;
    }
    /// Tells who listens to this object, and who shows an attribute of the nearest one that has it.
    void Announce()
    {
        const KOVUpdateRun run;
        NotifyInstanceChange();
        // The search begins with the object itself: a sheet finds itself and a view finds the
        // sheet above it. From the drawing it runs out at null, and then just the listeners of the
        // instance are told.
        KOVISpecObject_var sheet(this);
        while (sheet && !sheet->IsAKindOf("Sheet")) sheet = sheet->GetFather();
        const KOVIDibSheetsContainerObservable_var sheets = sheet ? sheet->GetFather() : nullptr;
        // OnSheetRenamed also stands for a new size, or for a new name or scale of a view on the
        // sheet. Notify raises the counter for title blocks along with it.
        if (sheets) sheets->Notify(&KOVIDibSheetsContainerObserver::OnSheetRenamed, sheet);
    }
    /// Changes one number of a view's placement.
    HRESULT SetPositioning(const KOVISpecAttrKey* changed, double number)
    {
        const KOVISpecAttrAccess_var view(this);
        // SetPositioning takes all four numbers at once, so the three others are read back from
        // the view. With a view at 100, 150, angle 0 and scale 1, setting the scale to 2 calls it
        // with 100, 150, 0, 2. Whether the number is acceptable is decided there, and its result
        // is handed on.
        auto get = [&](const KOVISpecAttrKey* key) { return key == changed ? number : view->GetDouble(key); };
        return KOVIDftViewPositioning_var(this)->SetPositioning(get(Keys::ViewPositionX), get(Keys::ViewPositionY),
                                                                get(Keys::ViewAngle), get(Keys::ViewScale));
    }

    // Initialised before the body of the constructor runs, so the callback has a scale to compare
    // with from its first event on.
    double scale_ = GetScale(); ///< as it was last told
};

/// The name that people give to a sheet or view is its attribute.
class KOVEDrawingAlias : public KOVIAlias {
public:
    using KOVIAlias::KOVIAlias;
    void SetAlias(const KOVUnicodeString& alias) override
    {
        // Goes through SetValue rather than writing the attribute, so that undo, display and the
        // observers of sheets hear of a new name as of any other change.
        KOVIInstanceAttributes_var(this)->SetValue(Name,
                                                   KOVParmDictionary::GetVolatileFactory()->CreateString("", alias));
    }
    KOVUnicodeString GetAlias() override
    {
        const KOVISpecAttrAccess_var attributes(this);
        return attributes->GetString(attributes->GetAttrKey(Name));
    }
};

class KOVEDrawingAppKeys : public KOVIDibAppKeys {
public:
    using KOVIDibAppKeys::KOVIDibAppKeys;
    HRESULT GetValue(const KOVIDibAppKey_var& key, KOVIValue_var& value) override
    {
        KOVAttributeInfos infos;
        if (!key || Failed(key->GetAttributeInfos(infos))) return E_FAIL;
        // The object's own value is the fallback. It stays if the key has no path or nothing on
        // the path has the attribute. It may be null even though the method returns S_OK, so
        // callers have to test it.
        value = KOVIInstanceAttributes_var(this)->GetValue(infos.Name());
        if (const KOVIDibAppSpecialKey_var special = key) {
            const KOVPathElement& path = special->GetPath();
            // Goes from the leaf up, so the nearest element with the attribute wins. If a path
            // leads from drawing to sheet to view and the view has no "Width", the sheet's is
            // taken. Elements without attributes are passed over.
            for (int position = path.GetSize(); position >= 1; --position) {
                const KOVIInstanceAttributes_var element = path.GetElement(position);
                if (const KOVIValue_var found = element ? element->GetValue(infos.Name()) : nullptr) {
                    value = found;
                    break;
                }
            }
        }
        return S_OK;
    }
};

/// Completes a path from the top of the document.
class KOVEDrawingBuildPath : public KOVIDibBuildPathFromView {
public:
    using KOVIDibBuildPathFromView::KOVIDibBuildPathFromView;
    HRESULT BuildPathFromView(KOVPathElement& path) override
    {
        // Stops where the path already ends, so nothing is entered twice. If it ends with the
        // sheet, a view on that sheet adds just itself.
        if (IsEqual(path.GetLeaf().GetObject())) return S_OK;
        const KOVIDibBuildPathFromView_var father = KOVISpecObject_var(this)->GetFather();
        // The father goes first, which puts the path in order from the top: an empty path becomes
        // drawing, sheet, view. The recursion ends at the object without a father.
        if (father) father->BuildPathFromView(path);
        path.AddChildElement(GetImpl());
        return S_OK;
    }
};

/// The attributes of the product that a drawing describes: those of its type, and any other that it is given.
class KOVEDocumentInstance : public KOVYubInstanceAdapter {
public:
    using KOVYubInstanceAdapter::KOVYubInstanceAdapter;
    KOVIType_var Type() const override
    {
        KOVIType_var type;
        KOVGlobalFunctions::GetTypeDictionary()->FindType("Product", type);
        return type;
    }
    KOVIValue_var GetValue(const KOVUnicodeString& name) override
    {
        const auto found = values_.find(name);
        // Hands out the stored handle itself, unlike the attributes of sheets and views, whose
        // values are made anew. Null for a name that was never set.
        return found == values_.end() ? nullptr : found->second;
    }
    HRESULT SetValue(const KOVUnicodeString& name, const KOVIValue_var& value) override
    {
        // Refusing null keeps it out of the map, so a null from GetValue always means that there
        // is no such attribute.
        if (!value) return E_INVALIDARG;
        values_[name] = value;
        NotifyInstanceChange();
        KOVIPLMModelerEventRegister_var events;
        // Without an event register this step is left out, and the attribute is set all the same.
        if (Succeeded(KOVPLMModelerEventProvider::GetEventRegister(events)))
            events->Notify("Product", {{KOVPLMAttributes, KOVPLMModified, {GetImpl()}}});
        // The class is bound to KOVDrawingDocument alone, so the cast finds its object. The
        // counter rises for whatever attribute is set, not just for the title.
        KOVSysDynamicCast<KOVDrawingDocument>(GetImpl())->RenewTitleBlocks();
        return S_OK;
    }
    void ListAttributes(KOVListValKOVAttributeInfos& attributes)
    {
        // The map is sorted by name, so the list comes in that order and not in the order of
        // setting.
        for (const auto& each : values_) attributes.Append(Describe(each));
    }
    HRESULT FindAttribute(const KOVUnicodeString& name, KOVAttributeInfos& infos)
    {
        const auto found = values_.find(name);
        // On failure `infos` is left as the caller passed it.
        if (found == values_.end()) return E_FAIL;
        infos = Describe(*found);
        return S_OK;
    }

private:
    using Values = std::map<KOVUnicodeString, KOVIValue_var>;
    static KOVAttributeInfos Describe(const Values::value_type& attribute)
    {
        const KOVIYubParm_var parameter = attribute.second;
        // A value needn't be a parameter; one that isn't is described without a type.
        return {parameter ? parameter->Type() : nullptr, attribute.first, {}, 255};
    }

    Values values_;
};

/// Others can name the drawing itself.
class KOVELinkableDocument : public KOVILinkableObject {
public:
    using KOVILinkableObject::KOVILinkableObject;
    KOVBaseUnknown_var GetDocument() override { return GetImpl(); }
};

} // namespace

// One class stands behind all three interfaces, so attributes, instance and object agree on the
// same values. The alias is bound to sheets and views alone; the drawing has none here.
KOV_TIE(KOVIInstance, KOVEDrawingInstance, "Drawing", "Sheet", "View")
KOV_TIE(KOVIInstanceAttributes, KOVEDrawingInstance, "Drawing", "Sheet", "View")
KOV_TIE(KOVIYubObject, KOVEDrawingInstance, "Drawing", "Sheet", "View")
KOV_BOA(KOVIAlias, KOVEDrawingAlias, "Sheet", "View")
KOV_BOA(KOVIDibAppKeys, KOVEDrawingAppKeys, "Drawing", "Sheet", "View")
KOV_BOA(KOVIDibBuildPathFromView, KOVEDrawingBuildPath, "Drawing", "Sheet", "View")

KOV_BOA(KOVILinkableObject, KOVELinkableDocument, "KOVDrawingDocument")
KOV_TIE(KOVIAttributesDescription, KOVEDocumentInstance, "KOVDrawingDocument")
KOV_TIE(KOVIInstance, KOVEDocumentInstance, "KOVDrawingDocument")
KOV_TIE(KOVIInstanceAttributes, KOVEDocumentInstance, "KOVDrawingDocument")
KOV_TIE(KOVIYubObject, KOVEDocumentInstance, "KOVDrawingDocument")
