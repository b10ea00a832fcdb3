#pragma once
#include "KOVDibVisuToolbox.h"
#include "KOVInterface.h"
#include "KOVUnicodeString.h"
#include "KOVVisPropertiesValues.h"

class KOVNotification;
KOV_DECLARE_HANDLE(KOVIAnn2DPresentationContext);
KOV_DECLARE_HANDLE(KOVIAnnAnnotation);
KOV_DECLARE_HANDLE(KOVIAnnAnnotationSet);
KOV_DECLARE_HANDLE(KOVIAnnGeometryConnection);
KOV_DECLARE_HANDLE(KOVIAnnWitnessLine);
KOV_DECLARE_HANDLE(KOVIDftAnnDataFromStd);
KOV_DECLARE_HANDLE(KOVIDrwStandard);

/// How annotations enter and leave the model, tell others of their changes and find their surroundings.
///
/// Each operation takes the annotation's feature or any extension of it. What one step of an operation connected stays
/// connected when a later step fails; failed steps are reported.
class KOVAnnModelToolbox {
public:
    // --- life cycle

    /// Connects the component's subscriber, model events, update impact and update status. E_UNEXPECTED for a removed
    /// component, otherwise S_OK whatever the steps answered.
    static HRESULT ActivateComponent(KOVBaseUnknown* component);
    static HRESULT DeactivateComponent(KOVBaseUnknown* component);
    /// Announces the deletion, deactivates the annotation and removes it with all that it owns. An error that the
    /// removal raises is dropped.
    static HRESULT DeleteSpec(KOVBaseUnknown* annotation);
    /// Lets the update status of an object count for the component that holds it; S_FALSE when it has none.
    static HRESULT ConnectUSGatherer(KOVBaseUnknown* object);

    // --- notifications; S_FALSE when the object has no model events

    static HRESULT DispatchNotification(KOVBaseUnknown* object, const KOVNotification& notification);
    /// Needs a father.
    static HRESULT DispatchCreate(KOVBaseUnknown* object);
    static HRESULT DispatchDelete(KOVBaseUnknown* object);
    static HRESULT DispatchModify(KOVBaseUnknown* object);
    static HRESULT DispatchModifyVisProperties(KOVBaseUnknown* object, int geometryType, KOVVisPropertyType type,
                                               const KOVVisPropertiesValues& values);
    /// Connects the object's model events to its father's; anything but a connection is an error.
    static HRESULT ConnectME(KOVBaseUnknown* object);

    // --- observers among the object and its fathers

    static HRESULT ConnectToSheet(KOVBaseUnknown* object);
    static HRESULT DisconnectToSheet(KOVBaseUnknown* object);
    static HRESULT ConnectViewPositioning(KOVBaseUnknown* object);
    static HRESULT DisconnectViewPositioning(KOVBaseUnknown* object);
    /// Tells the annotation's modification listeners of an event, named like their operation for it.
    static HRESULT ManageAnnModifListeners(KOVBaseUnknown* object, const char* event);

    // --- surroundings

    /// The nearest ancestor that is a context or a set; E_FAIL when there is none.
    static HRESULT Get2DPresentationContext(KOVBaseUnknown* object, KOVIAnn2DPresentationContext_var& context);
    static HRESULT GetAnnotationSet(KOVBaseUnknown* object, KOVIAnnAnnotationSet_var& set);
    static HRESULT GetStandard(KOVBaseUnknown* object, KOVIDrwStandard_var& standard);
    /// What the object's standard says about symbols and frames; null, and reported, when there is none.
    static KOVIDftAnnDataFromStd_var GetStandardData(KOVBaseUnknown* object);
    static HRESULT GetStandardStringFromKey(const KOVIDrwStandard_var& standard, const KOVUnicodeString& key,
                                            KOVUnicodeString& value);
    static HRESULT GetStandardValueFromKey(const KOVIDrwStandard_var& standard, const KOVUnicodeString& key,
                                           double& value);
    /// S_FALSE when the annotation is connected to no geometry.
    static HRESULT GetGeometryConnection(KOVBaseUnknown* object, KOVIAnnGeometryConnection_var& connection);
    /// Null clears it.
    static HRESULT SetGeometryConnection(KOVBaseUnknown* object, const KOVIAnnGeometryConnection_var& connection);
    static HRESULT GetDefinition(KOVBaseUnknown* object, KOVIAnnAnnotation_var& definition);

    // --- graphics

    /// Colour of the annotation's applicative status: black unless the application gave it one with a colour.
    static void GetApplicativeStatusColor(KOVBaseUnknown* object, int& status, int& red, int& green, int& blue);
    /// Turns the annotation's graphic properties into attributes. Mode 1 leaves line type and width at 1.
    static HRESULT GetVPAtt(KOVBaseUnknown* object, KOVGraphicAttributeSet& attributes, KOVDftVisualObjectTypes type,
                            unsigned mode);
    static HRESULT ApplyCurrentStyle(KOVBaseUnknown* object, const KOVUnicodeString& type,
                                     const KOVUnicodeString& name);
    /// Makes the annotation's witness line, in place of the one that it has. Nothing is left behind by a failure.
    static HRESULT CreateWitnessLine(KOVBaseUnknown* annotation, KOVIAnnWitnessLine_var& witnessLine);
    /// Isolates the objects of a table that show a view which shows the table.
    static HRESULT AvoidViewRepresentationCycle(const KOVBaseUnknown_var& table, const KOVBaseUnknown_var& view);
};
