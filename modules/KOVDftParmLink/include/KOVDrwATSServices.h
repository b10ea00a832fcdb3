#pragma once
#include "KOVInterface.h"

class KOVUnicodeString;

/// The attributes of knowledge types that texts show.
class KOVDrwATSServices {
public:
    /// What stands for an attribute that has no value yet: "[Name]" and "[Sheet.Name]", in the names that people see.
    /// Without a type the one of that name is taken.
    static HRESULT BuildStringToDisplay(const KOVBaseUnknown_var& type, const KOVUnicodeString& typeName,
                                        const KOVUnicodeString& attributeName, KOVUnicodeString& attributeDisplay,
                                        KOVUnicodeString& fullDisplay);
};
