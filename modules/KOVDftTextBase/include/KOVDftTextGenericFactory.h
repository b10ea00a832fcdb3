#pragma once
#include "KOVDrwStartupFactory.h"

/// Base of the factories of texts, dimension texts and balloons: all that have an own kind of DrwText. What fails
/// halfway is deleted again.
class KOVDftTextGenericFactory : public KOVDrwStartupFactory {
protected:
    KOVDftTextGenericFactory(KOVBaseUnknown* target, const char* startupType, const char* catalog)
        : KOVDrwStartupFactory(target, "DrwText", startupType, catalog)
    {
    }

    /// A text of the current annotation version, in its context and with the style of its kind.
    virtual HRESULT CreateTextInstance(bool withLeader, KOVISpecObject_var& text);
    /// A copy that is tied to no element. Its first leader keeps its head alone, the others go; or all do.
    virtual HRESULT CreateInstanceFromReference(const KOVISpecObject_var& reference, KOVISpecObject_var& copy,
                                                bool withoutLeaders);

    /// What the styles of the kind are for, as "Text".
    virtual HRESULT DoGetStyleType(KOVUnicodeString& type) = 0;
    /// An empty name is the current style.
    virtual HRESULT DoGetStyleName(KOVUnicodeString& name) { return name.Clear(), S_OK; }

    /// The answer tells whether the kind has a style; what the style itself answers doesn't count.
    HRESULT ApplyStyle(const KOVISpecObject_var& feature) override;
};
