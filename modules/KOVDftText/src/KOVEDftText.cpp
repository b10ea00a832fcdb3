/*
 * Gives applications one interface to a text: its string, wrapping, character ranges, properties
 * and link templates. Each call asks this object anew for the internal interface it needs and
 * passes the work on, so the facade keeps no state of its own. Wide strings are converted at the
 * border and then take the same path as the others. Link templates are read as a list, filled with
 * targets by position and handed back to the text in one update.
 */
#include "KOVAnnLinkTemplate.h"
#include "KOVBinding.h"
#include "KOVCheck.h"
#include "KOVDftAnnotationAdapter.h"
#include "KOVDftTextRange.h"
#include "KOVDrwParmLinksServices.h"
#include "KOVIDftTextProperties.h"
#include "KOVIDftTextRange.h"
#include "KOVIDrwText.h"
#include "KOVIDrwTextTemplate.h"
#include "KOVISpecAttrAccess.h"
#include "KOVKeysDrwText.h"
#include "TIEKOVIDftText.h"

namespace {

// --- wide characters: one for each character, where a KOVUnicodeString may have a pair of surrogates

KOVUnicodeString FromWide(const wchar_t* text)
{
    KOVUnicodeString string;
    for (; *text; ++text) {
        const auto character = std::uint32_t(*text);
        // Above 0xFFFF a character becomes two units. 0xD7C0 is 0xD800 less 0x40, which takes off
        // the 0x10000 that surrogates leave out: 0x1F600 gives 0xD7C0 + 0x7D = 0xD83D, then 0xDC00
        // + 0x200 = 0xDE00.
        if (character > 0xFFFF) string += KOVUnicodeChar(0xD7C0 + (character >> 10));
        string += KOVUnicodeChar(character > 0xFFFF ? 0xDC00 + (character & 0x3FF) : character);
    }
    return string;
}

std::wstring ToWide(const KOVUnicodeString& string)
{
    std::wstring text;
    for (KOVUnicodeChar unit : string.GetView()) {
        // A low surrogate is joined to the unit before it if that is a high one; a surrogate
        // without its partner stays as a character by itself.
        const bool endsPair =
            unit >= 0xDC00 && unit <= 0xDFFF && !text.empty() && text.back() >= 0xD800 && text.back() <= 0xDBFF;
        if (endsPair)
            text.back() = ((text.back() - 0xD7C0) << 10) + (unit - 0xDC00);
        else
            text += wchar_t(unit);
    }
    return text;
}

/// The facade of texts for applications, which hands each operation on to the text.
class KOVEDftText : public KOVDftAnnotationAdapter {
public:
    using KOVDftAnnotationAdapter::KOVDftAnnotationAdapter;

    HRESULT SetWideString(const wchar_t* text)
    {
        return KOVCheckPointer(text) ? SetString(FromWide(text)) : E_UNEXPECTED;
    }
    HRESULT SetString(const KOVUnicodeString& string)
    {
        const KOVIDrwText_var text(this);
        return KOVCheckHandle(text) ? text->SetStringAt(string, 0, 1) : E_UNEXPECTED;
    }
    HRESULT GetWideString(std::wstring& text)
    {
        KOVUnicodeString string;
        // An empty string is reported and fails here, while GetString passes it on. The caller's
        // text is then unchanged.
        if (Failed(GetString(string)) || !KOVCheckTrue(!string.IsEmpty())) return E_UNEXPECTED;
        text = ToWide(string);
        return S_OK;
    }
    HRESULT GetString(KOVUnicodeString& string)
    {
        const KOVIDrwText_var text(this);
        return KOVCheckHandle(text) ? text->GetStringAt(string, 0, 0) : E_UNEXPECTED;
    }

    HRESULT SetWrappingMode(KOVDrwWrappingMode mode) { return Wrap(mode, 0); }
    // Setting a width also switches the mode to wrapped; setting a mode passes a width of 0.
    HRESULT SetWrappingWidth(double width) { return Wrap(KOVWrapped, width); }
    HRESULT GetWrappingMode(KOVDrwWrappingMode& mode)
    {
        const KOVIDrwText_var text(this);
        return text ? text->IsWrapped(mode) : E_FAIL;
    }
    HRESULT GetWrappingWidth(double& width)
    {
        const KOVIDrwText_var text(this);
        return text ? text->GetWrappingWidth(width) : E_FAIL;
    }

    HRESULT GetTextRange(KOVIDftTextRange_var& range, int start, int end)
    {
        // The caller must pass an empty handle. An end of 0 is accepted with any start from 0 on,
        // so 5 to 0 passes while 5 to 3 is refused.
        if (range || start < 0 || (end && end < start)) return E_FAIL;
        range = new KOVDftTextRange(this, KOVKeySetDraftCatalog::DrwTextRTFString, 0, start, end);
        return S_OK;
    }
    HRESULT GetTextProperties(KOVIDftTextProperties_var& properties)
    {
        // The assignment asks this object for the interface, and the handle stays null if it has
        // none.
        properties = this;
        return properties ? S_OK : E_NOINTERFACE;
    }

    HRESULT GetLinkTemplateTypeNames(KOVListValKOVUnicodeString& names);
    HRESULT ResolveLinkTemplates(const KOVListValKOVBaseUnknown_var& targets);

private:
    HRESULT Wrap(KOVDrwWrappingMode mode, double width)
    {
        const KOVIDrwText_var text(this);
        return text ? text->SetWrappingWidth(mode, width) : E_FAIL;
    }
    /// Null, and reported, for a text without.
    KOVIDrwTextTemplate_var GetTemplates(KOVListValKOVAnnLinkTemplate_var& templates)
    {
        const KOVIDrwTextTemplate_var text(this);
        const bool isRead = KOVCheckPointer(text.Get()) && KOVCheckSuccess(text->GetListOfLinkTemplates(templates));
        return isRead ? text : nullptr;
    }
};

HRESULT KOVEDftText::GetLinkTemplateTypeNames(KOVListValKOVUnicodeString& names)
{
    names.RemoveAll();
    KOVListValKOVAnnLinkTemplate_var templates;
    if (!GetTemplates(templates)) return E_UNEXPECTED;
    for (const KOVAnnLinkTemplate_var& each : templates) {
        KOVUnicodeString name;
        // A template whose name can't be read is left out, so a name's position in the list need
        // not be that of its template.
        if (KOVCheckSuccess(each->GetTypeName(name))) names.Append(name);
    }
    return S_OK;
}

HRESULT KOVEDftText::ResolveLinkTemplates(const KOVListValKOVBaseUnknown_var& targets)
{
    KOVListValKOVAnnLinkTemplate_var templates;
    const KOVIDrwTextTemplate_var text = GetTemplates(templates);
    if (!text) return E_UNEXPECTED;
    // Lists count from 1, and target i goes to template i. Surplus targets are reported and
    // skipped; templates beyond the last target get none here.
    for (int i = 1; i <= targets.Size(); ++i) {
        PLMIOmbVirtualObjectDescriptor_var target = targets[i];
        // A target that is not itself a descriptor is wrapped in a new one that points to it.
        if (!target) {
            if (!KOVCheckSuccess(KOVDrwParmLinksServices::CreateEmptyDescriptor(target))) return E_UNEXPECTED;
            target->SetTarget(targets[i]);
        }
        if (KOVCheckTrue(i <= templates.Size())) (void)KOVCheckSuccess(templates[i]->PutTarget(target.GetObject()));
    }
    // The templates are changed one by one above, but the text is told once, after the last. An
    // early return leaves it untold.
    return KOVCheckSuccess(text->UpdateResolution(templates)) ? S_OK : E_UNEXPECTED;
}

} // namespace

KOV_TIE(KOVIDftText, KOVEDftText, "DrwText")
