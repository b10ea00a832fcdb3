/*
 * Answers what an annotation needs to know of its surroundings, and changes some of it. Ancestors
 * are found by climbing from father to father, the standard through the feature's container, and
 * the geometry connection through an attribute; GetStandardData and GetDefinition build on these
 * lookups. For the geometry connection and the definition, S_FALSE means that nothing is linked,
 * while E_UNEXPECTED means that something required is absent. The rest reads graphic properties,
 * replaces an annotation's witness line, for which it relies on DeleteSpec, and detaches table
 * cells from a view.
 */
#include "KOVAnnModelToolbox.h"
#include "KOVCheck.h"
#include "KOVDftStyleToolbox.h"
#include "KOVGraphicAttributeSet.h"
#include "KOVIAnn2DPresentationContext.h"
#include "KOVIAnnAnnotation.h"
#include "KOVIAnnAnnotationSet.h"
#include "KOVIAnnApplicativeStatus.h"
#include "KOVIAnnFrameContent.h"
#include "KOVIAnnFrameContentManager.h"
#include "KOVIAnnGeometryConnection.h"
#include "KOVIAnnIsolate.h"
#include "KOVIAnnVisuPriority.h"
#include "KOVIAnnWitnessLine.h"
#include "KOVIContainer.h"
#include "KOVIDftAnnDataFromStd.h"
#include "KOVIDftStandardManager.h"
#include "KOVIDrwStandard.h"
#include "KOVIDrwTable.h"
#include "KOVIDrwTableModel.h"
#include "KOVIPathObject.h"
#include "KOVISpecAttrAccess.h"
#include "KOVISpecObject.h"
#include "KOVIVisProperties.h"
#include "KOVMath3D.h"
#include "KOVNewFeature.h"
#include "KOVOsmSUHandler.h"
#include "KOVPathElement.h"

namespace {

/// The nearest ancestor that offers an interface; the object itself doesn't count.
template <class I> HRESULT FindAncestor(const KOVISpecObject_var& feature, KOVHandle<I>& found)
{
    for (KOVISpecObject_var father = feature->GetFather(); father; father = father->GetFather())
        if ((found = father)) return S_OK;
    return E_FAIL;
}

/// The attribute that holds the geometry connection; null, and reported, without it.
const KOVISpecAttrKey* GetGeomLink(KOVBaseUnknown* object, KOVISpecAttrAccess_var& attributes)
{
    if (!KOVCheckPointer(object)) return nullptr;
    // The caller needs the attribute access along with the key to read or write the value, so it
    // is handed out too.
    attributes = object;
    if (!KOVCheckHandle(attributes)) return nullptr;
    const KOVISpecAttrKey* key = attributes->GetAttrKey("GeomLink");
    if (!key) KOVAnnAssert("ON POINTER ", "NULL handler");
    return key;
}

} // namespace

HRESULT KOVAnnModelToolbox::Get2DPresentationContext(KOVBaseUnknown* object, KOVIAnn2DPresentationContext_var& context)
{
    // Cleared before the first return, so a failure can't leave the caller with the result of an
    // earlier call.
    context = nullptr;
    if (!object) return E_FAIL;
    KOVISpecObject_var feature(object);
    if (!feature)
        if (KOVIPathObject_var path = object) feature = path->GetPath().GetLeaf();
    // For a path, the leaf stands in for the object. In both cases the search begins above the
    // feature, even if the feature offers a context itself.
    if (!KOVCheckPointer(feature.Get())) return E_UNEXPECTED;
    return FindAncestor(feature, context);
}

HRESULT KOVAnnModelToolbox::GetAnnotationSet(KOVBaseUnknown* object, KOVIAnnAnnotationSet_var& set)
{
    set = nullptr;
    KOVISpecObject_var feature(object);
    if (!KOVCheckPointer(feature.Get())) return E_UNEXPECTED;
    return FindAncestor(feature, set);
}

HRESULT KOVAnnModelToolbox::GetStandard(KOVBaseUnknown* object, KOVIDrwStandard_var& standard)
{
    standard = nullptr;
    KOVISpecObject_var feature(object);
    if (!KOVCheckHandle(feature)) return E_UNEXPECTED;
    const KOVIContainer_var container = feature->GetFeatContainer();
    if (!KOVCheckHandle(container)) return E_UNEXPECTED;

    KOVIDftStandardManager_var manager = container;
    // Some containers are the manager themselves. Any other is asked for its manager object, and
    // from there on each missing piece is reported as unexpected.
    if (!manager) {
        KOVIDrwAccessContainer_var access = container;
        if (!KOVCheckHandle(access)) return E_UNEXPECTED;
        KOVBaseUnknown_var found;
        if (!KOVCheckSuccess(access->GetObject(KOVIDftStandardManager::ClassId(), found))) return E_UNEXPECTED;
        manager = found;
        if (!KOVCheckHandle(manager)) return E_UNEXPECTED;
    }
    KOVBaseUnknown_var current;
    if (!KOVCheckSuccess(manager->GetCurrentStandard(current))) return E_UNEXPECTED;
    // The assignment asks for the interface of the standard; an object that doesn't offer it
    // leaves null, which the next line reports.
    standard = current;
    return KOVCheckHandle(standard) ? S_OK : E_UNEXPECTED;
}

KOVIDftAnnDataFromStd_var KOVAnnModelToolbox::GetStandardData(KOVBaseUnknown* object)
{
    KOVIDrwStandard_var standard;
    // Every failure ends in null here, so the caller can't tell a missing standard from one
    // without this data.
    if (!KOVCheckSuccess(GetStandard(object, standard))) return nullptr;
    const KOVIDftAnnDataFromStd_var data = standard;
    return KOVCheckHandle(data) ? data : nullptr;
}

HRESULT KOVAnnModelToolbox::GetStandardStringFromKey(const KOVIDrwStandard_var& standard, const KOVUnicodeString& key,
                                                     KOVUnicodeString& value)
{
    if (!KOVCheckPointer(standard.Get()) || !KOVCheckTrue(!key.IsEmpty())) return E_UNEXPECTED;
    // The UTF-8 text is a temporary that lives until the end of this statement, which covers the
    // call but no later use of the pointer.
    return standard->GetStringParameter(key.ConvertToUTF8().c_str(), value);
}

HRESULT KOVAnnModelToolbox::GetStandardValueFromKey(const KOVIDrwStandard_var& standard, const KOVUnicodeString& key,
                                                    double& value)
{
    if (!KOVCheckPointer(standard.Get())) return E_UNEXPECTED;
    return standard->GetDoubleParameter(key.ConvertToUTF8().c_str(), value);
}

HRESULT KOVAnnModelToolbox::GetGeometryConnection(KOVBaseUnknown* object, KOVIAnnGeometryConnection_var& connection)
{
    connection = nullptr;
    KOVISpecAttrAccess_var attributes;
    const KOVISpecAttrKey* key = GetGeomLink(object, attributes);
    if (!key) return E_UNEXPECTED;
    const KOVISpecObject_var feature = attributes->GetSpecObject(key);
    // An empty link is a normal state and gives S_FALSE with a null connection. A linked feature
    // that isn't a connection is reported below.
    if (!feature) return S_FALSE;
    connection = feature;
    return KOVCheckHandle(connection) ? S_OK : E_UNEXPECTED;
}

HRESULT KOVAnnModelToolbox::SetGeometryConnection(KOVBaseUnknown* object,
                                                  const KOVIAnnGeometryConnection_var& connection)
{
    KOVISpecAttrAccess_var attributes;
    const KOVISpecAttrKey* key = GetGeomLink(object, attributes);
    if (!key) return E_UNEXPECTED;
    KOVISpecObject_var feature = connection;
    // A null connection is allowed and empties the link. One that is set but is no feature is
    // refused, since it would otherwise be stored as null and wipe out the existing link.
    if (connection && !KOVCheckHandle(feature)) return E_UNEXPECTED;
    return attributes->SetSpecObject(key, feature);
}

HRESULT KOVAnnModelToolbox::GetDefinition(KOVBaseUnknown* object, KOVIAnnAnnotation_var& definition)
{
    definition = nullptr;
    KOVIAnnGeometryConnection_var connection;
    // S_FALSE passes this check, so an annotation without a link goes on to the next line and
    // gives S_FALSE instead of an error.
    if (!KOVCheckSuccess(GetGeometryConnection(object, connection))) return E_UNEXPECTED;
    if (!connection) return S_FALSE;
    KOVBaseUnknown_var found;
    if (!KOVCheckSuccess(connection->GetAnnotationDefinition(found))) return E_UNEXPECTED;
    definition = found;
    return definition ? S_OK : S_FALSE;
}

void KOVAnnModelToolbox::GetApplicativeStatusColor(KOVBaseUnknown* object, int& status, int& red, int& green, int& blue)
{
    KOVIAnnApplicativeStatus_var applicative(object);
    if (!KOVCheckHandle(applicative)) return;
    // Without the interface nothing is touched. From here on the colour is black unless a status
    // sets it, and if the status can't be read, the caller's status keeps its value.
    red = green = blue = 0;
    int found = 0;
    if (Failed(applicative->GetApplicativeStatus(found))) return;
    status = found;
    // Status 2 gives red and green, so yellow; 3 gives green and blue, so cyan; 4 gives plain red.
    // Any other status stays black.
    if (status == 2 || status == 4) red = 255;
    if (status == 2 || status == 3) green = 255;
    if (status == 3) blue = 255;
}

HRESULT KOVAnnModelToolbox::GetVPAtt(KOVBaseUnknown* object, KOVGraphicAttributeSet& attributes,
                                     KOVDftVisualObjectTypes type, unsigned mode)
{
    KOVIVisProperties_var properties(object);
    if (!KOVCheckHandle(properties)) return E_UNEXPECTED;

    KOVVisPropertiesValues values;
    int geometryType = 0;
    unsigned part = 0;
    // The geometry type found for the colour is also used for the line type and the width below.
    properties->GetSubTypeFromPath(KOVPathElement(), KOVVPColor, geometryType, part);

    unsigned red = 0, green = 0, blue = 0;
    properties->GetPropertiesAtt(values, KOVVPColor, geometryType, mode);
    values.GetColor(red, green, blue);
    attributes.SetColour(red, green, blue);

    // These defaults stay in force for mode 1, where the values are still queried but not taken
    // over.
    unsigned lineType = 1, width = 1;
    properties->GetPropertiesAtt(values, KOVVPLineType, geometryType, mode);
    if (mode != 1) values.GetLineType(lineType);
    attributes.SetLineType(lineType);
    // Only the outcome of this last query is returned; the colour and the line type are set
    // whatever their queries answered.
    const HRESULT result = properties->GetPropertiesAtt(values, KOVVPWidth, geometryType, mode);
    if (mode != 1) values.GetWidth(width);
    attributes.SetWidth(width);

    unsigned priority = 12;
    KOVIAnnVisuPriority_var own(object);
    // A priority of the object's own wins. Without one, or if it can't be read, the priority
    // follows from the type that the caller named.
    if (own && Succeeded(own->GetVisuPriority(priority)))
        attributes.SetVisualPriority(priority);
    else
        KOVDibVisuToolbox::SetVisualPriority(type, attributes);
    return result;
}

HRESULT KOVAnnModelToolbox::ApplyCurrentStyle(KOVBaseUnknown* object, const KOVUnicodeString& type,
                                              const KOVUnicodeString& name)
{
    return KOVDftStyleToolbox::ApplyStyle(object, type, name, DftStyleKeepMissing, DftStyleOnCreation);
}

HRESULT KOVAnnModelToolbox::CreateWitnessLine(KOVBaseUnknown* annotation, KOVIAnnWitnessLine_var& witnessLine)
{
    if (!KOVCheckPointer(annotation)) return E_UNEXPECTED;
    KOVISpecObject_var feature(annotation);
    if (!KOVCheckHandle(feature)) return E_UNEXPECTED;
    const KOVIContainer_var container = feature->GetFeatContainer();
    KOVISpecAttrAccess_var attributes(annotation);
    if (!KOVCheckHandle(container) || !KOVCheckHandle(attributes)) return E_UNEXPECTED;
    // Looked up before anything is made, so an annotation without this attribute fails with
    // nothing to clean up.
    const KOVISpecAttrKey* key = attributes->GetAttrKey("witnessLine");
    if (!KOVCheckPointer(key)) return E_UNEXPECTED;

    const KOVOsmSUHandler startup("AnnWitnessLine", "", "DimensionCatalog.feat");
    if (!startup.IsValid()) return E_FAIL;
    KOVISpecObject_var created;
    if (!KOVCheckSuccess(startup.Instanciate(container, "", created)) || !KOVCheckHandle(created)) return E_UNEXPECTED;
    // From here to Keep() each return deletes the new feature, for example when it turns out to be
    // no witness line or the attribute can't be set.
    KOVNewFeature made(created);
    const KOVIAnnWitnessLine_var line = created;
    // Must be read before the attribute is overwritten, or the old line could no longer be found
    // and deleted.
    const KOVISpecObject_var replaced = attributes->GetSpecObject(key);
    if (!KOVCheckHandle(line) || !KOVCheckSuccess(attributes->SetSpecObject(key, created))) return E_UNEXPECTED;
    made.Keep(); // from here on it goes with its annotation
    // The old line goes only after the new one is in place, so the failures above don't cost the
    // annotation the line it had.
    if (replaced) DeleteSpec(replaced.GetObject());
    line->SetPoints({}, {});
    witnessLine = line;
    return S_OK;
}

HRESULT KOVAnnModelToolbox::AvoidViewRepresentationCycle(const KOVBaseUnknown_var& table,
                                                         const KOVBaseUnknown_var& view)
{
    KOVIDrwTableModel_var model = table;
    // Anything but a table has no cells to check, which is no error.
    if (!model) return S_OK;
    KOVListValKOVBaseUnknown_var objects;
    model->GetCells(objects);
    for (const KOVBaseUnknown_var& object : objects) {
        KOVIAnnIsolate_var isolate = object;
        KOVIAnnFrameContentManager_var manager = object;
        // A cell that lacks one of the two interfaces is reported and skipped; the other cells are
        // still checked.
        if (!KOVCheckHandle(isolate) || !KOVCheckHandle(manager)) continue;
        KOVIAnnFrameContent_var content;
        // Only a cell whose content is this very view goes on to be isolated; cells that are
        // empty, unreadable or show something else are left alone.
        if (Failed(manager->GetFrameContent(content)) || !content || !(content == view)) continue;
        (void)KOVCheckTrue(isolate->Isolate(KOVIsolateFromView) == S_OK);
    }
    // A cell that could not be isolated has been reported above but doesn't change the result.
    return S_OK;
}
