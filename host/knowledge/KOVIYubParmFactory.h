#pragma once
#include "KOVIYubParm.h"

KOV_DECLARE_HANDLE(KOVIYubParmFactory);

/// Makes parameters, in the container that answers it or in no document.
class KOVIYubParmFactory : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIYubParmFactory, KOVBaseUnknown)
public:
    virtual KOVIYubParm_var CreateBoolean(const KOVUnicodeString& name, KOVYub::Boolean value) = 0;
    virtual KOVIYubParm_var CreateInteger(const KOVUnicodeString& name, int value) = 0;
    virtual KOVIYubParm_var CreateReal(const KOVUnicodeString& name, double value,
                                       const KOVUnicodeString& unit = {}) = 0;
    virtual KOVIYubParm_var CreateString(const KOVUnicodeString& name, const KOVUnicodeString& value) = 0;
    /// One of some texts; `position` counts from 1. Null when there is no such text.
    virtual KOVIYubParm_var CreateEnumeration(const KOVUnicodeString& name, const KOVListValKOVUnicodeString& texts,
                                              int position) = 0;
    /// A list, which answers `KOVIList`; it keeps its items. Parameters serve as values.
    virtual KOVIYubParm_var CreateList(const KOVUnicodeString& name, const KOVListValKOVIValue_var& items) = 0;
};

class KOVParmDictionary {
public:
    /// Makes parameters that live in no document.
    static KOVIYubParmFactory_var GetVolatileFactory();
};
