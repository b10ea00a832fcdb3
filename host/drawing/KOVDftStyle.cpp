// Drafting styles: files of the host's data, styles/<type>/<name>.txt. Each standard has its own of all of them.
#include "KOVDftStyle.h"
#include "KOVBinding.h"
#include "KOVDftStyleToolbox.h"
#include "KOVHostData.h"
#include "KOVIContainer.h"
#include "KOVIDftElementWithStandard.h"
#include "KOVIDftStandardManager.h"
#include "KOVISpecObject.h"
#include "KOVIVisProperties.h"
#include "KOVPathElement.h"

int KOVDftStyle::GetVersion()
{
    int version = 0;
    // The style's own version wins. The standard is asked only when that read fails, and without a
    // standard the answer is 0.
    if (Failed(values_.Read("version", version)) && standard_) version = standard_->GetVersion();
    return version;
}

KOVUnicodeString KOVGetUsualStyleName(const std::vector<KOVHostFile>& styles)
{
    constexpr const char* Usual = "Default";
    KOVUnicodeString first;
    for (const KOVHostFile& style : styles) {
        const std::string_view file = style.path.substr(style.path.rfind('/') + 1);
        // Cut at the last dot only: "Big.txt" gives "Big", and "A.1.txt" gives "A.1".
        const std::string name(file.substr(0, file.rfind('.')));
        if (name == Usual) return Usual;
        // Remembers the first name in the order of the list, while the search for the usual one
        // goes on.
        if (first.IsEmpty()) first = name;
    }
    return first;
}

namespace {

// Ends in a slash, because FindValues puts the file name directly behind it.
std::string GetFolder(const KOVUnicodeString& type) { return "styles/" + type.ConvertToUTF8() + "/"; }

class KOVEDftStyleManager : public KOVIDftStyleManager {
public:
    using KOVIDftStyleManager::KOVIDftStyleManager;

    HRESULT GetCurrentStyleName(const KOVUnicodeString& type, KOVUnicodeString& name) override
    {
        // A type that wasn't asked for yet gets an empty entry here, and empty means that none is
        // chosen. The usual name is then looked up once and kept. While the type has no styles the
        // entry stays empty, so the next call looks again.
        KOVUnicodeString& current = current_[type];
        if (current.IsEmpty()) current = KOVGetUsualStyleName(KOVListHostFiles(GetFolder(type)));
        if (current.IsEmpty()) return E_FAIL;
        name = current;
        return S_OK;
    }
    HRESULT SetCurrentStyleName(const KOVUnicodeString& type, const KOVUnicodeString& name) override
    {
        // Only a style whose values can be found becomes the current one; an unknown name leaves
        // the former choice as it was.
        if (!FindValues(type, name)) return E_FAIL;
        current_[type] = name;
        return S_OK;
    }
    HRESULT GetStyle(const KOVUnicodeString& type, const KOVUnicodeString& name, KOVIDftStyle_var& style) override
    {
        const KOVDftValues* values = FindValues(type, name);
        if (!values) return E_FAIL;
        // The style holds a reference to the values, not a copy. That works because
        // KOVDftValues::Find keeps what it has read until the process ends. The manager itself
        // goes along as the standard, which the style asks when it has no version of its own.
        style = new KOVDftStyle(type, name, *values, this);
        return S_OK;
    }

private:
    static const KOVDftValues* FindValues(const KOVUnicodeString& type, const KOVUnicodeString& name)
    {
        return KOVDftValues::Find(GetFolder(type) + name.ConvertToUTF8() + ".txt");
    }

    std::map<KOVUnicodeString, KOVUnicodeString> current_;
};

} // namespace

KOV_BOA(KOVIDftStyleManager, KOVEDftStyleManager, "DrwStandard")

namespace {

/// Every feature is drawn by the standard of its document.
class KOVEDftElementWithStandard : public KOVIDftElementWithStandard {
public:
    using KOVIDftElementWithStandard::KOVIDftElementWithStandard;
    HRESULT GetStandard(KOVIDrwStandard_var& standard) override
    {
        // The standard is found through the container of the feature; a container that manages no
        // standards ends in E_FAIL below.
        const KOVIDftStandardManager_var manager = KOVISpecObject_var(this)->GetFeatContainer();
        KOVBaseUnknown_var current;
        if (!manager || Failed(manager->GetCurrentStandard(current))) return E_FAIL;
        standard = current;
        return S_OK;
    }
};

} // namespace

KOV_BOA(KOVIDftElementWithStandard, KOVEDftElementWithStandard, "KOVFeature")

HRESULT KOVDftStyleToolbox::ApplyStyle(KOVBaseUnknown* object, const KOVUnicodeString& type,
                                       const KOVUnicodeString& name, DftStyleApplyMode mode,
                                       DftStyleApplyContext context)
{
    const KOVIDftElementWithStyle_var element(object);
    const KOVIDftElementWithStandard_var drawn(object);
    KOVIDrwStandard_var standard;
    if (!element || !drawn || Failed(drawn->GetStandard(standard))) return E_FAIL;

    // The standard is also the manager of its styles, reached by another interface.
    const KOVIDftStyleManager_var styles = standard;
    KOVUnicodeString styleName = name;
    KOVIDftStyle_var style;
    // Only an empty name is replaced by the current style, and this fails when the type has no
    // styles. A name that was given goes on unchanged, and GetStyle decides whether it exists.
    if (!styles || (name.IsEmpty() && Failed(styles->GetCurrentStyleName(type, styleName)))) return E_FAIL;
    if (Failed(styles->GetStyle(type, styleName, style))) return E_FAIL;
    return element->SetStyle(style, mode, context);
}

HRESULT KOVDftStyleToolbox::SetGraphicProperties(const KOVIDftStyle_var& style, const char* prefix,
                                                 const KOVIVisProperties_var& properties, unsigned part)
{
    if (!style || !properties) return E_FAIL;
    // The prefix "Graphic" leads to keys such as "Graphic.Color", an empty one to plain "Color"
    // without a dot in front. It must not be null, as its first character is read.
    const std::string group = *prefix ? prefix + std::string(".") : "";
    HRESULT result = S_OK;
    // Asks for the geometry type first, because SetPropertiesAtt needs it. A failure is kept in
    // the result, and the remaining properties are still written.
    auto write = [&](KOVVisPropertyType type, const KOVVisPropertiesValues& values) {
        int geometryType = 0;
        unsigned whole = 0;
        if (Failed(properties->GetSubTypeFromPath(KOVPathElement(), type, geometryType, whole)) ||
            Failed(properties->SetPropertiesAtt(values, type, geometryType, part)))
            result = E_FAIL;
    };

    KOVRawCollint colour;
    KOVVisPropertiesValues values;
    // The size is checked because GetColorValue also succeeds for a key that has only another
    // count of numbers: "Color 7" answers a single zero, which is not written. Components are
    // counted from 1.
    if (Succeeded(style->GetColorValue((group + "Color").c_str(), colour)) && colour.Size() == 3) {
        values.SetColor(unsigned(colour[1]), unsigned(colour[2]), unsigned(colour[3]));
        write(KOVVPColor, values);
    }
    int number = 0;
    // A key that the style lacks leaves the property as it is and is no failure.
    if (Succeeded(style->GetIntegerValue((group + "Linetype").c_str(), number))) {
        values.SetLineType(unsigned(number));
        write(KOVVPLineType, values);
    }
    if (Succeeded(style->GetIntegerValue((group + "Thickness").c_str(), number))) {
        values.SetWidth(unsigned(number));
        write(KOVVPWidth, values);
    }
    return result;
}
