#pragma once
#include "KOVInterface.h"

KOV_DECLARE_HANDLE(KOVIAnnLabelImport);
KOV_DECLARE_HANDLE(KOVIAnnLabelImportSet);

// Imports: what a view or template keeps of the definitions of its labels, each once.

/// The set for the labels in a view, a template or anything that lies there; made when there is none yet. Null for what
/// lies in no such place.
KOVIAnnLabelImportSet_var KOVGetLabelImportSet(const KOVBaseUnknown_var& place);

/// Finds the import in a set that follows the same definition as one in another set or document, or makes it.
HRESULT KOVTakeLabelImport(const KOVIAnnLabelImportSet_var& set, const KOVIAnnLabelImport_var& other,
                           KOVIAnnLabelImport_var& import);

/// Copies a definition anew into its import.
HRESULT KOVRefreshLabelImport(const KOVBaseUnknown_var& import, const KOVBaseUnknown_var& definition);

/// Deletes an import that no label shows.
void KOVDropUnusedLabelImport(const KOVIAnnLabelImport_var& import);

/// What an import follows; null, without report, while it is out of reach.
KOVBaseUnknown_var KOVGetLabelDefinition(const KOVIAnnLabelImport_var& import);
