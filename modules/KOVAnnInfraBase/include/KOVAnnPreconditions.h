#pragma once

class KOVBaseUnknown;

// Whether an object qualifies for a behaviour, 1 or 0; the host's libraries look these functions up by name. Types are
// compared exactly: one derived from a listed type does not qualify.
extern "C" {
int AnnDetailPreCond(KOVBaseUnknown* object);
int KOVPreCondForIDftComplexText(KOVBaseUnknown* object);
int KOVPreCondForTextParmLinks(KOVBaseUnknown* object);
/// Texts, and tables with such a text, that show a link; none while "KOV_AnnotVisu_No_UDL" was set when the library was
/// loaded.
int KOVAnnWithLinkUDLVisuPrecond(KOVBaseUnknown* object);
int KOVPreCondNiet(KOVBaseUnknown* object);
}
