/*
 * Reads drafting standards from host texts and keeps the current one for each feature container. A
 * standard answers its queries from the parsed values, where a size of 0 counts as a missing
 * entry. The manager loads ISO when somebody first asks and no standard was set. Setting another
 * one announces the removal of the old and marks what the container shows as outdated.
 */
#include "KOVDrwStandard.h"
#include "KOVBinding.h"
#include "KOVHostData.h"
#include "KOVIContainer.h"
#include "KOVIDftStandard.h"
#include "KOVIDftStandardManager.h"
#include "KOVISpecObject.h"
#include "KOVMetaClass.h"
#include "KOVUnicodeString.h"
#include "KOVVisManager.h"

KOVDrwStandard_var KOVDrwStandard::Create(const KOVUnicodeString& name)
{
    const std::string_view text = KOVGetHostText("standards/" + name.ConvertToUTF8() + ".txt");
    // An empty text means that there is no such standard, and the caller gets null.
    return text.empty() ? nullptr : new KOVDrwStandard(text);
}

KOVMetaClass* KOVDrwStandard::DoGetMetaObject() const
{
    static KOVMetaClass* const metaClass = KOVMetaClass::Get("DrwStandard");
    return metaClass;
}

HRESULT KOVDrwStandard::GetName(KOVUnicodeString& name)
{
    if (!values_.GetSize("name")) return E_FAIL;
    // A name that can't be read as one of these four counts as ISO; only a standard without any
    // name entry fails.
    if (Failed(values_.Read("name", {"ISO", "ANSI", "ASME", "JIS"}, name))) name = "ISO";
    return S_OK;
}

int KOVDrwStandard::GetVersion()
{
    // Stays 0 when the standard tells no version.
    int version = 0;
    values_.Read("version", version);
    return version;
}

HRESULT KOVDrwStandard::GetStringListParameter(const char* key, KOVListValKOVUnicodeString& values)
{
    const int size = values_.GetSize(key);
    // The caller's list is replaced only after this test, so it keeps its content when the key is
    // missing.
    if (!size) return E_FAIL;
    values = KOVListValKOVUnicodeString(size);
    // Entries and list positions both count from 1, so entry 1 goes to values[1].
    for (int i = 1; i <= size; ++i) values_.Read(key, values[i], i);
    return S_OK;
}

HRESULT KOVDrwStandard::GetNumberOfEntries(const char* node, int& count)
{
    const int size = values_.GetSize(node);
    if (!size) return E_FAIL;
    count = size;
    return S_OK;
}

HRESULT KOVDrwStandard::GetStringAttribute(const char* path, int entry, KOVUnicodeString& value)
{
    return values_.Read(path, value, entry);
}

HRESULT KOVDrwStandard::GetIntegerAttribute(const char* path, int entry, int& value)
{
    return values_.Read(path, value, entry);
}

HRESULT KOVDrwStandard::GetDoubleAttribute(const char* path, int entry, double& value)
{
    return values_.Read(path, value, entry);
}

namespace {

class KOVEDftStandardManager : public KOVIDftStandardManager {
public:
    using KOVIDftStandardManager::KOVIDftStandardManager;
    HRESULT GetCurrentStandard(KOVBaseUnknown_var& standard) override
    {
        if (!current_) current_ = KOVDrwStandard::Create("ISO");
        standard = current_;
        return S_OK;
    }
    HRESULT SetCurrentStandard(const KOVBaseUnknown_var& standard) override
    {
        const KOVIDrwStandard_var wanted = standard;
        // Refused before anything changes: null, or an object that isn't a drafting standard,
        // leaves the current one in place.
        if (!wanted) return E_INVALIDARG;
        // The new standard is in place before the old one is reported as removed, so whoever
        // reacts and asks gets the new one. Setting the same standard again reports no removal.
        if (const KOVIDrwStandard_var old = std::exchange(current_, wanted); old && !(old == wanted))
            old->GetImpl()->ChangeComponentState(KOVComponentAlive, KOVComponentRemoved, nullptr);
        // Representations may show the standard, as the title block of a sheet does, so the roots
        // are marked even when the same one is set again.
        for (const KOVISpecObject_var& root : KOVIContainer_var(this)->ListRoots()) KOVVisManager::MarkOutdated(root);
        return S_OK;
    }

private:
    KOVIDrwStandard_var current_;
};

} // namespace

KOV_BOA(KOVIDftStandardManager, KOVEDftStandardManager, "KOVFeatureContainer")
KOV_DEFINE_TYPE("DrwStandard", "KOVBaseUnknown")
// Standards that come from elsewhere.
KOV_DEFINE_TYPE("DibLocalStandard", "KOVBaseUnknown")
KOV_DEFINE_TYPE("DifStandard", "KOVBaseUnknown")
KOV_DEFINE_TYPE("DifStandardDefinition", "KOVBaseUnknown")
KOV_DEFINE_TYPE("KOVDifTransientStandard", "KOVBaseUnknown")
KOV_DEFINE_TYPE("PCCMemDIFStandardRep", "KOVBaseUnknown")
KOV_DEFINE_TYPE("PCCMemDIFSystemOptionRep", "KOVBaseUnknown")
KOV_BOA(KOVIDftStandard, KOVIDftStandard, "DrwStandard")
