/*
 * Implements the style interface directly on the attributes of an AnnStyle feature, with no copy
 * of the values in the object. Nearly all getters and setters pass through Read and Write, which
 * first check that the attribute exists and return E_UNEXPECTED if it doesn't; attributes are
 * never created here. Colour is spread over four attributes and handled as a unit, after a check
 * for all of them. Measures and justification are validated before they are written.
 */
#include "KOVAnnAttributes.h"
#include "KOVBinding.h"
#include "KOVIAnnStyleModel.h"
#include "KOVUnicodeString.h"
#include <cmath>

namespace {

/// A style keeps each setting in an attribute of its own.
class KOVEAnnStyleModel : public KOVIAnnStyleModel {
public:
    using KOVIAnnStyleModel::KOVIAnnStyleModel;

    HRESULT GetName(KOVUnicodeString& name) override { return Read("Name", name); }
    HRESULT SetName(const KOVUnicodeString& name) override { return Write("Name", name); }
    HRESULT GetColor(int& red, int& green, int& blue, int& alpha) override;
    HRESULT SetColor(int red, int green, int blue, int alpha) override;
    HRESULT GetThickness(int& thickness) override { return Read("Thickness", thickness); }
    HRESULT SetThickness(int thickness) override { return Write("Thickness", thickness); }
    HRESULT GetLineType(int& lineType) override { return Read("LineType", lineType); }
    HRESULT SetLineType(int lineType) override { return Write("LineType", lineType); }
    HRESULT GetFontName(KOVUnicodeString& name) override { return Read("FontName", name); }
    HRESULT SetFontName(const KOVUnicodeString& name) override { return Write("FontName", name); }
    HRESULT GetFontSize(double& size) override { return Read("FontSize", size); }
    // Zero and negative sizes are refused with E_INVALIDARG, and the stored size stays.
    HRESULT SetFontSize(double size) override { return WriteMeasure("FontSize", size, size > 0); }
    HRESULT GetBold(bool& bold) override { return ReadFlag("Bold", bold); }
    // Flags are stored as integers, which is the form that ReadFlag expects.
    HRESULT SetBold(bool bold) override { return Write("Bold", int(bold)); }
    HRESULT GetItalic(bool& italic) override { return ReadFlag("Italic", italic); }
    HRESULT SetItalic(bool italic) override { return Write("Italic", int(italic)); }
    HRESULT GetUnderline(bool& underline) override { return ReadFlag("Underline", underline); }
    HRESULT SetUnderline(bool underline) override { return Write("Underline", int(underline)); }
    HRESULT GetOverline(bool& overline) override { return ReadFlag("Overline", overline); }
    HRESULT SetOverline(bool overline) override { return Write("Overline", int(overline)); }
    HRESULT GetStrikeThru(bool& strikeThru) override { return ReadFlag("StrikeThru", strikeThru); }
    HRESULT SetStrikeThru(bool strikeThru) override { return Write("StrikeThru", int(strikeThru)); }
    HRESULT GetFontRatio(double& ratio) override { return Read("FontRatio", ratio); }
    HRESULT SetFontRatio(double ratio) override { return WriteMeasure("FontRatio", ratio, ratio > 0); }
    HRESULT GetCharacterSpacing(double& spacing) override { return Read("CharacterSpacing", spacing); }
    // Negative and zero spacing are accepted; the value only has to be finite.
    HRESULT SetCharacterSpacing(double spacing) override { return WriteMeasure("CharacterSpacing", spacing); }
    HRESULT GetScaleMode(int& mode) override { return Read("ScaleMode", mode); }
    HRESULT SetScaleMode(int mode) override { return Write("ScaleMode", mode); }
    HRESULT GetBlankingMode(int& mode) override { return Read("BlankingMode", mode); }
    HRESULT SetBlankingMode(int mode) override { return Write("BlankingMode", mode); }
    HRESULT GetJustification(int& justification) override
    {
        constexpr int Default = 2;
        const HRESULT result = Read("Justification", justification);
        // A stored value outside 1 to 4 is reported as 2, but the attribute itself isn't
        // corrected. After a failed read the result is passed on without this replacement.
        if (Succeeded(result) && !IsJustification(justification)) justification = Default;
        return result;
    }
    HRESULT SetJustification(int justification) override
    {
        return IsJustification(justification) ? Write("Justification", justification) : E_INVALIDARG;
    }

private:
    // The order has to match the value arrays in GetColor and SetColor, which pair with these
    // names by index.
    static constexpr const char* Components[] = {"Red", "Green", "Blue", "Alpha"};
    static bool IsJustification(int value) { return value >= 1 && value <= 4; }

    /// False, and reported, for a setting that the style lacks.
    bool Has(const char* name)
    {
        const KOVISpecAttrAccess_var attributes(this);
        // The access handle is checked first, because the key is looked up through it.
        return KOVCheckHandle(attributes) && KOVCheckPointer(attributes->GetAttrKey(name));
    }
    template <class T> HRESULT Read(const char* name, T& value)
    {
        return Has(name) ? KOVReadAttribute(this, name, value) : E_UNEXPECTED;
    }
    template <class T> HRESULT Write(const char* name, const T& value)
    {
        return Has(name) ? KOVWriteAttribute(this, name, value) : E_UNEXPECTED;
    }
    HRESULT WriteMeasure(const char* name, double value, bool isTaken = true)
    {
        // The finite check is needed beside the caller's condition, since infinity would pass a
        // test such as size > 0.
        return isTaken && std::isfinite(value) ? Write(name, value) : E_INVALIDARG;
    }
    /// Kept as a number, of which the low byte counts.
    HRESULT ReadFlag(const char* name, bool& flag)
    {
        int value = 0;
        const HRESULT result = Read(name, value);
        // A stored 256 reads as false because its low byte is 0, while 257 reads as true. The flag
        // is left alone when the read fails.
        if (Succeeded(result)) flag = (value & 0xFF) != 0;
        return result;
    }
    // Stops at the first missing component, so only that one is reported.
    bool HasColor()
    {
        for (const char* component : Components)
            if (!Has(component)) return false;
        return true;
    }
};

HRESULT KOVEAnnStyleModel::GetColor(int& red, int& green, int& blue, int& alpha)
{
    // Checked before the first read, so a style that lacks a component leaves all four outputs
    // untouched.
    if (!HasColor()) return E_UNEXPECTED;
    int* const values[] = {&red, &green, &blue, &alpha};
    for (int i = 0; i < 4; ++i) KOVReadAttribute(this, Components[i], *values[i]);
    return S_OK;
}

HRESULT KOVEAnnStyleModel::SetColor(int red, int green, int blue, int alpha)
{
    // Checked before the first write, so a style that lacks a component isn't changed in part.
    if (!HasColor()) return E_UNEXPECTED;
    const int values[] = {red, green, blue, alpha};
    HRESULT result = S_OK;
    // Continues after a failed write, so the remaining components are still attempted. E_FAIL can
    // therefore mean that some of the colour has changed.
    for (int i = 0; i < 4; ++i)
        if (Failed(KOVWriteAttribute(this, Components[i], values[i]))) result = E_FAIL;
    return result;
}

} // namespace

KOV_BOA(KOVIAnnStyleModel, KOVEAnnStyleModel, "AnnStyle")
