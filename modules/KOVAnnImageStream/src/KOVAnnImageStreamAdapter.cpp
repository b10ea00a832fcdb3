/*
 * Keeps a picture and its settings as named properties of the feature it extends. The setters
 * check their input and pass it to Write, which stores a group of properties as a whole or not at
 * all; the getters preset a default and let Read replace it if the property exists. Answer turns
 * the results into one code for the caller. Encoding and the kind of image come from the derived
 * class, and the only state outside the properties is the image read last.
 */
#include "KOVAnnImageStreamAdapter.h"
#include "KOVCheck.h"
#include "KOVImage.h"
#include "KOVIProperty.h"
#include "KOVISpecObject.h"
#include "KOVSteps.h"
#include <cmath>

namespace {

struct Property {
    // Not copied, so it has to outlive the list; the callers pass string literals.
    const char* name;
    CORBAAny value;
};

/// S_FALSE, and `value` as it was, when there is no such property; E_FAIL when it is of another type.
template <class T> HRESULT Read(KOVBaseUnknown* feature, const char* name, T& value)
{
    const KOVIProperty_var properties(feature);
    if (!KOVCheckHandle(properties)) return E_UNEXPECTED;
    // This stays the answer if reading raises an error, the value can't be fetched or its type
    // doesn't fit.
    HRESULT result = E_FAIL;
    KOVGoesWell([&] {
        CORBAAny stored;
        if (!properties->HasProperty(name))
            result = S_FALSE;
        else if (Succeeded(properties->GetValue(name, stored)) && stored.Extract(value))
            result = S_OK;
    });
    return result;
}

/// Writes all properties in their order, or leaves all as they are.
HRESULT Write(KOVBaseUnknown* feature, const std::vector<Property>& written)
{
    const KOVIProperty_var properties(feature);
    if (!KOVCheckHandle(properties)) return E_UNEXPECTED;
    std::vector<Property> before;
    bool isWritten = true;
    const bool isWithoutError = KOVGoesWell([&] {
        for (const Property& property : written) {
            CORBAAny old;
            // The result is ignored on purpose: for a missing property `old` stays empty, which
            // tells the rollback to remove it. The old value is noted before SetValue, so a
            // property that fails halfway is restored too.
            properties->GetValue(property.name, old);
            before.push_back({property.name, old});
            // After the first failure nothing more is set, though the remaining old values are
            // still noted.
            isWritten = isWritten && Succeeded(properties->SetValue(property.name, property.value));
        }
    });
    if (isWritten && isWithoutError) {
        KOVISpecObject_var(feature)->SetUpToDate(false); // which a property doesn't do by itself
        return S_OK;
    }
    KOVGoesWell([&] {
        for (const Property& property : before)
            if (property.value == CORBAAny())
                properties->RemoveProperty(property.name);
            else
                properties->SetValue(property.name, property.value);
    });
    return E_FAIL;
}

/// The code of an operation that read or wrote properties; a failure is reported.
HRESULT Answer(std::initializer_list<HRESULT> results, KOVSourcePlace place = KOVSourcePlace::Here())
{
    // S_FALSE from Read is a success, so a missing property yields S_OK and the preset value. The
    // results are all computed before this loop starts, so one failed read doesn't stop the
    // others.
    for (HRESULT result : results)
        if (!KOVCheckSuccess(result, place)) return E_UNEXPECTED;
    return S_OK;
}

HRESULT ReadSwitch(KOVBaseUnknown* feature, const char* name, bool preset, bool& value)
{
    // Switches are stored as 16-bit numbers, which Read must be given to find the right type.
    // After a failure the caller gets false, not the preset.
    std::int16_t stored = preset;
    value = false;
    const HRESULT result = Answer({Read(feature, name, stored)});
    if (Succeeded(result)) value = stored != 0;
    return result;
}

} // namespace

HRESULT KOVAnnImageStreamAdapter::SetImage(const KOVBaseUnknown_var& picture)
{
    int format = 0;
    if (!KOVCheckSuccess(GetImageFormat(format))) return E_UNEXPECTED;
    Encoded encoded;
    if (!KOVCheckSuccess(EncodeImage(picture, format, encoded))) return E_INVALIDARG;
    // The format is written with the bytes even if it was only the default, so that both stay
    // together should the default change.
    return Answer({Write(this, {{"ImageWidth", encoded.width},
                                {"ImageHeight", encoded.height},
                                {"ImageFormat", std::int32_t(format)},
                                {"ImageStream", std::move(encoded.bytes)}})});
}

HRESULT KOVAnnImageStreamAdapter::GetImage(KOVBaseUnknown_var& picture)
{
    picture = nullptr;
    SEQUENCE_octet bytes;
    if (!KOVCheckSuccess(Read(this, "ImageStream", bytes))) return E_UNEXPECTED;
    // A feature that never got a picture ends here too, since Read leaves `bytes` empty for a
    // missing property.
    if (bytes.empty()) return E_FAIL;
    const KOVImage_var image = MakeImage();
    // The last image goes along, and tested_ is replaced only after success, so a failed read
    // keeps it.
    if (!KOVCheckSuccess(image->UnStream(bytes, tested_.Get()))) return E_UNEXPECTED;
    picture = tested_ = image;
    return S_OK;
}

HRESULT KOVAnnImageStreamAdapter::SetImageFormat(int format)
{
    // Changes the setting alone; the stored bytes stay as they are, and SetImage uses the format
    // at its next call.
    return IsImageFormatSupported(format) ? Answer({Write(this, {{"ImageFormat", std::int32_t(format)}})})
                                          : E_INVALIDARG;
}

HRESULT KOVAnnImageStreamAdapter::GetImageFormat(int& format)
{
    format = 0;
    const HRESULT result = Read(this, "ImageFormat", format);
    if (result == S_FALSE) format = GetDefaultImageFormat();
    return Answer({result});
}

HRESULT KOVAnnImageStreamAdapter::GetImageSize(double& width, double& height)
{
    width = height = 0;
    return Answer({Read(this, "ImageWidth", width), Read(this, "ImageHeight", height)});
}

HRESULT KOVAnnImageStreamAdapter::SetCrop(double left, double right, double top, double bottom)
{
    // All four are checked before anything is written: 0 and 99.9 pass, 100 and NaN don't.
    for (double crop : {left, right, top, bottom})
        if (!KOVCheckTrue(crop >= 0 && crop < 100)) return E_INVALIDARG;
    return Answer({Write(this, {{"LeftCrop", left}, {"RightCrop", right}, {"TopCrop", top}, {"BottomCrop", bottom}})});
}

HRESULT KOVAnnImageStreamAdapter::GetCrop(double& left, double& right, double& top, double& bottom)
{
    left = right = top = bottom = 0;
    return Answer({Read(this, "LeftCrop", left), Read(this, "RightCrop", right), Read(this, "TopCrop", top),
                   Read(this, "BottomCrop", bottom)});
}

HRESULT KOVAnnImageStreamAdapter::SetScale(double horizontal, double vertical)
{
    // The comparison refuses NaN and negative numbers, the second test infinity; 0 is allowed.
    for (double scale : {horizontal, vertical})
        if (!KOVCheckTrue(scale >= 0 && std::isfinite(scale))) return E_INVALIDARG;
    return Answer({Write(this, {{"HorizontalScale", horizontal}, {"VerticalScale", vertical}})});
}

HRESULT KOVAnnImageStreamAdapter::GetScale(double& horizontal, double& vertical)
{
    // Without stored scales the picture has 100 both ways.
    horizontal = vertical = 100;
    return Answer({Read(this, "HorizontalScale", horizontal), Read(this, "VerticalScale", vertical)});
}

HRESULT KOVAnnImageStreamAdapter::SetStretchMode(bool stretch)
{
    return Answer({Write(this, {{"StretchMode", std::int16_t(stretch)}})});
}

HRESULT KOVAnnImageStreamAdapter::GetStretchMode(bool& stretch)
{
    return ReadSwitch(this, "StretchMode", true, stretch);
}

HRESULT KOVAnnImageStreamAdapter::SetLockRatio(bool lock)
{
    return Answer({Write(this, {{"LockRatio", std::int16_t(lock)}})});
}

HRESULT KOVAnnImageStreamAdapter::GetLockRatio(bool& lock) { return ReadSwitch(this, "LockRatio", false, lock); }
