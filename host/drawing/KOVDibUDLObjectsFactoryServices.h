#pragma once
#include "KOVCollections.h"
#include "KOVIDibUDLObject.h"

/// What a UDL object records.
struct KOVDibUDLRecord {
    KOVUnicodeString identifier, firstName, secondName, typeName;
    KOVUnicodeString reference; ///< what the placement refers to
    KOVMathTransformation2D transformation;
    KOVRep_var representation;

    int red = 0, green = 0, blue = 0, alpha = 255;
    double fontSize = 0;
    KOVUnicodeString fontName, fontFamily;
    bool bold = false, italic = false;

    KOVUnicodeString text, linkName; ///< of an annotation with link
    int cellIndex = 0;               ///< 0 for what is no cell
    KOVMathPoint2D position;
    KOVListValKOVBaseUnknown_var cells; ///< of a table with links
};

class KOVDibUDLObjectsFactoryServices {
public:
    static KOVBaseUnknown_var CreateDibUDLAnnotation();
    /// The same, and a `KOVIDibUDLAnnWithLink`.
    static KOVBaseUnknown_var CreateDibUDLTextWithLink();
    /// A `KOVIDibUDLAnnotation` that takes cells.
    static KOVBaseUnknown_var CreateDibUDLTableWithLink();
    /// Null for an object that is no UDL object.
    static const KOVDibUDLRecord* GetRecord(const KOVBaseUnknown_var& object);
};
