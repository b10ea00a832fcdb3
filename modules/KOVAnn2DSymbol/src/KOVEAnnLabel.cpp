// Labels are 2D symbols with a designation, under which legend tables list them.
#include "KOVAnn2DSymbolToolbox.h"
#include "KOVAnnAttributes.h"
#include "KOVAnnInstanceAdapter.h"
#include "KOVBinding.h"
#include "KOVDftAnnElementWithStyleAdapt.h"
#include "KOVI2DGeoVisu.h"
#include "KOVIAnnAnnotationSet.h"
#include "KOVIAnnLabelInstance.h"
#include "KOVIAnnLegendTableItem.h"
#include "KOVIAnnSymbolModel.h"
#include "KOVIDibComponentLightVisu.h"
#include "KOVIDrwTextProperties.h"
#include "KOVIEventPublisher.h"
#include "KOVIInstanceAttributes.h"
#include "KOVIParmPublisher.h"
#include "KOVIVisitor.h"
#include "KOVIYubParmFactory.h"
#include "KOVKeysDrwAnnLabel.h"
#include "TIEKOVIDibComponentLightVisu.h"
#include "TIEKOVIInstance.h"
#include "TIEKOVIInstanceAttributes.h"
#include "TIEKOVIParmPublisher.h"

namespace {

namespace Keys = KOVKeySetDraftCatalog;

/// An attribute of labels, and the event that tells of its new values.
constexpr const char* Designation = "designation";

// Writes first and publishes afterwards, because listeners such as the parameter made by
// GetDesignation read the attribute again when they hear the event and must find the new text. The
// result is that of the write.
HRESULT WriteDesignation(KOVBaseUnknown* label, const KOVUnicodeString& designation)
{
    const HRESULT result = KOVWriteAttribute(label, Keys::DrwAnnLabeldesignation, designation);
    KOVIEventPublisher_var(label)->Publish(Designation);
    return result;
}

// --- knowledge

/// Besides what all annotations have, a label has the attributes "designation" and "FrameName".
class KOVEAnn2DSymbolInstance : public KOVAnnInstanceAdapter {
public:
    using KOVAnnInstanceAdapter::KOVAnnInstanceAdapter;

protected:
    // The same name as in the bindings at the end, though the class itself is named after 2D
    // symbols.
    KOVUnicodeString DoGetTypeName() const override { return "DrwAnnLabel"; }

    // Takes the value out of a newly made parameter. For a name other than the two, or when the
    // attribute can't be read, the parameter stays null and so does the answer.
    KOVIValue_var DoGetSpecificValue(const KOVUnicodeString& name) override
    {
        KOVIYubParm_var parameter;
        if (name == Designation)
            parameter = GetDesignation();
        else if (name == "FrameName")
            parameter = GetFrameName();
        return parameter ? parameter->Value() : nullptr;
    }

    HRESULT DoSetSpecificValue(const KOVUnicodeString& name, const KOVIValue_var& value) override
    {
        // A missing value gives E_UNEXPECTED, while an unknown name or a value that can't be read
        // as text gives E_FAIL, and in both cases nothing is written.
        if (!KOVCheckHandle(value)) return E_UNEXPECTED;
        KOVUnicodeString text;
        if ((name != Designation && name != "FrameName") || Failed(value->AsString(text))) return E_FAIL;
        // Goes through WriteDesignation so that parameters already handed out learn of the new
        // text. Past this line the name can only be "FrameName".
        if (name == Designation) return WriteDesignation(this, text);
        const KOVIDrwTextProperties_var properties(this);
        if (!KOVCheckHandle(properties)) return E_UNEXPECTED;
        const HRESULT result = properties->SetFrameName(text);
        // Refreshes only when the name was accepted. The caller gets the result of SetFrameName,
        // not that of the refresh.
        if (Succeeded(result)) properties->Refresh(KOVRefreshProperties);
        return result;
    }

    /// At all levels, the annotations in the label are visited too.
    HRESULT DoVisitSpecific(KOVIVisitor* visitor, int recursive) override
    {
        if (!KOVCheckPointer(visitor)) return E_INVALIDARG;
        const KOVIYubParm_var designation = GetDesignation();
        if (!designation) return E_UNEXPECTED;
        // Of the label's two attributes only the designation is shown to the visitor; the frame
        // name has to be asked for by name.
        const HRESULT result = visitor->Visit(designation);
        if (!recursive) return result;
        const KOVIAnnAnnotationSet_var set(this);
        KOVListValKOVBaseUnknown_var annotations;
        // The designation has been visited by now, so E_UNEXPECTED here doesn't mean that the
        // visitor saw nothing.
        if (!KOVCheckHandle(set) || !KOVCheckSuccess(set->ListAnnotations(annotations))) return E_UNEXPECTED;
        for (const KOVBaseUnknown_var& annotation : annotations) {
            if (KOVIAnnLabelInstance_var(annotation)) continue; // has no attributes
            const KOVIParmPublisher_var publisher = annotation;
            // Annotations that don't publish parameters are passed over without an error. The
            // recursive argument goes on unchanged, so the annotations go as deep as the label
            // does.
            if (KOVCheckHandle(publisher)) publisher->VisitChildren(visitor, recursive);
        }
        return S_OK;
    }

private:
    /// A parameter whose new values become the label's, and the other way round.
    KOVIYubParm_var GetDesignation()
    {
        KOVUnicodeString designation;
        // Without a readable attribute there is no parameter, which the callers above take as a
        // missing value or an error.
        if (Failed(KOVReadAttribute(this, Keys::DrwAnnLabeldesignation, designation))) return nullptr;
        const KOVIYubParm_var parameter =
            KOVParmDictionary::GetVolatileFactory()->CreateString(Designation, designation);
        // From parameter to label: a new value goes through the label's attribute interface, not
        // straight into the stored attribute.
        KOVIEventPublisher_var(parameter)->AddCallback(
            GetImpl(), KOVIParmEvents_var(parameter)->ValueChanged(),
            [label = KOVBaseUnknown_WR(GetImpl())](const char*, KOVBaseUnknown* changed, const KOVNotification*, int) {
                KOVIInstanceAttributes_var(label.Get())->SetValue(Designation, KOVIYubParm_var(changed)->Value());
            });
        // From label to parameter: it listens both to the event that WriteDesignation publishes
        // and to KOVUpdateEvent, and so doesn't depend on WriteDesignation alone.
        for (const char* const event : {Designation, KOVUpdateEvent})
            KOVIEventPublisher_var(this)->AddCallback(
                parameter, event, [held = KOVBaseUnknown_WR(parameter)](const char*, KOVBaseUnknown* label, auto...) {
                    // Reads the text from the label, since WriteDesignation publishes the event's
                    // name without the text.
                    KOVIYubParm_var(held.Get())
                        ->Valuate(KOVGetAttribute<KOVUnicodeString>(label, Keys::DrwAnnLabeldesignation));
                });
        return parameter;
    }
    // Gives a copy of the name as it is now. Unlike the designation's parameter it gets no
    // callbacks, so a later change on either side doesn't reach the other through it.
    KOVIYubParm_var GetFrameName()
    {
        const KOVIDrwTextProperties_var properties(this);
        KOVUnicodeString name;
        if (!KOVCheckHandle(properties) || Failed(properties->GetFrameName(name))) return nullptr;
        return KOVParmDictionary::GetVolatileFactory()->CreateString("FrameName", name);
    }
};

// --- style

class KOVEAnnLabelElementWithStyle : public KOVDftAnnElementWithStyleAdapt {
public:
    using KOVDftAnnElementWithStyleAdapt::KOVDftAnnElementWithStyleAdapt;

protected:
    // The comma expression assigns the type first and then returns S_OK.
    HRESULT GetObjectType(KOVUnicodeString& type) override { return type = "Text", S_OK; }
    double GetDefaultLeaderAnchorDelta() override { return 3; }
};

// --- legend tables

class KOVEAnnLabelLegendTableItem : public KOVIAnnLegendTableItem {
public:
    using KOVIAnnLegendTableItem::KOVIAnnLegendTableItem;

    // Designation is a type here, inherited from the interface, and hides the constant of that
    // name above. The entry is filled in either case; S_FALSE tells that the label is not to be
    // listed.
    HRESULT GetLegendEntry(Designation& entry) override
    {
        constexpr const char* Excluded = "$$EXCLUDE$$";
        const KOVUnicodeString designation = GetDesignation();
        entry = {designation, designation};
        // The marker counts wherever it stands: "Valve$$EXCLUDE$$" is left out, and so is a text
        // that begins with it, as position 0 passes the test too.
        return designation.IsEmpty() || designation.SearchSubString(Excluded) >= 0 ? S_FALSE : S_OK;
    }
    // Setting the text the label already has does nothing: no write, no event and no update.
    HRESULT SetDesignation(const KOVUnicodeString& designation) override
    {
        KOVUnicodeString present;
        if (Failed(KOVReadAttribute(this, Keys::DrwAnnLabeldesignation, present))) return E_UNEXPECTED;
        if (designation == present) return S_OK;
        WriteDesignation(this, designation);
        // Has to come after the write, so that the label is updated with its new designation. The
        // model does nothing here unless its environment switch is on.
        if (const KOVIAnnSymbolModel_var model = this) model->UpdateForLabelImport();
        return S_OK;
    }
    KOVUnicodeString GetDesignation() override
    {
        return KOVGetAttribute<KOVUnicodeString>(this, Keys::DrwAnnLabeldesignation);
    }
};

// Leaves the light representation to the toolbox, which gets the label's implementation object and
// not this extension.
class KOVEAnnLabelLightVisu : public KOVExtIVisu {
public:
    using KOVExtIVisu::KOVExtIVisu;
    KOVRep_var BuildRep() override { return KOVAnn2DSymbolToolbox::BuildLightSymbolRep(GetImpl()); }
};

} // namespace

// One class serves three interfaces, so a change in it shows in all three bindings.
KOV_TIE(KOVIInstance, KOVEAnn2DSymbolInstance, "DrwAnnLabel")
KOV_TIE(KOVIInstanceAttributes, KOVEAnn2DSymbolInstance, "DrwAnnLabel")
KOV_TIE(KOVIParmPublisher, KOVEAnn2DSymbolInstance, "DrwAnnLabel")
KOV_BOA(KOVIDftElementWithStyle, KOVEAnnLabelElementWithStyle, "DrwAnnLabel")
KOV_BOA(KOVIAnnLegendTableItem, KOVEAnnLabelLegendTableItem, "DrwAnnLabel")
KOV_TIE(KOVIDibComponentLightVisu, KOVEAnnLabelLightVisu, "DrwAnnLabel")
