#pragma once
#include "KOVCollections.h"
#include "KOVInterface.h"

class KOVBaseUnknown_Associations;
KOV_DECLARE_HANDLE(KOVIDrwParmLinksMediator);

/// Keeps a text and its links to values in step.
class KOVIDrwParmLinksMediator : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIDrwParmLinksMediator, KOVBaseUnknown)
public:
    /// Reads the values of the links of these types anew, a sum of `KOVDrwLinkType`.
    virtual HRESULT UpdateParmLinks(int linkTypes) = 0;
    /// Writes the value of every link into the text.
    virtual HRESULT SynchronizeTextFromParmLinks() = 0;
    /// Drops links that the text shows no more; S_FALSE when there are none.
    virtual HRESULT CleanVariables() = 0;
    // What a removed link showed stays as plain text.
    virtual HRESULT RemoveParmLink(KOVBaseUnknown* link) = 0;
    /// Mode 1 puts the placeholders of templates back.
    virtual HRESULT RemoveAllLinks(int mode) = 0;
    virtual HRESULT RemoveAllExternalLinks() = 0;

    /// For a copied text: links to a copied object lead to its copy.
    virtual HRESULT RerouteParmLinks(const KOVBaseUnknown_Associations& copies) = 0;
    /// One target for each link, in order; S_FALSE when a link didn't take its target.
    virtual HRESULT SetParmLinkTargets(const KOVListValKOVBaseUnknown_var& targets) = 0;
};
