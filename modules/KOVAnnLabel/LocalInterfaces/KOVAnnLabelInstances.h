#pragma once
#include "KOVInterface.h"

KOV_DECLARE_HANDLE(KOVIAnnLabelImport);
KOV_DECLARE_HANDLE(KOVIAnnLabelInstance);
KOV_DECLARE_HANDLE(KOVISpecObject);

/// Lets an instance show an import, and lets go of the one that it showed.
HRESULT KOVShowLabelImport(const KOVBaseUnknown_var& instance, const KOVIAnnLabelImport_var& import);

/// Finds the import for an instance among those of the view or template that it lies in, which a copy from elsewhere
/// doesn't show yet. Null, with S_OK, where the label would hold itself.
HRESULT KOVFindImportOfInstance(const KOVBaseUnknown_var& instance, KOVIAnnLabelImport_var& import);

/// The import that an object lies in; null for what lies in a drawing.
KOVIAnnLabelImport_var KOVGetEnclosingLabelImport(const KOVBaseUnknown_var& object);

/// Whether an object is an import, or shows it through the labels in it and their definitions, or will when it has been
/// copied. The same for an instance.
bool KOVShowsLabelImport(const KOVISpecObject_var& object, const KOVISpecObject_var& import);
