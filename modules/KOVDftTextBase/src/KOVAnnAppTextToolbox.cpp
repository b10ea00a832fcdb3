/*
 * Turns the keys of applicative texts into the characters that they show. A key is either the
 * stored form of an attribute of a knowledge type, or a plain name that stands for a sheet count,
 * a sheet number or an attribute of the product in the view. Its value depends on the path to the
 * text, which the caller hands over or `BuildPath` gets from the text. `CreateDibKeyFromStg` tells
 * the two forms apart: where it makes a key object, `SolveAppKey` asks an instance on the path for
 * the value, otherwise `SolveOtherKey` asks the sheets or the product.
 */
#include "KOVAnnAppTextToolbox.h"
#include "KOVAnnYubDisplay.h"
#include "KOVAttributeInfos.h"
#include "KOVCheck.h"
#include "KOVIAnn2DPresentationContext.h"
#include "KOVIAnnApplicativeTextModel.h"
#include "KOVIDibBuildPathFromView.h"
#include "KOVIDibSheetsContainer.h"
#include "KOVIInstance.h"
#include "KOVIInstanceAttributes.h"
#include "KOVIPLMComponent.h"
#include "KOVIValue.h"
#include "KOVIYubObject.h"
#include "KOVMsgCatalog.h"

namespace {

constexpr const char* Separator = ".&.";
// Must stay the length of `Separator`, because `KOVStoredAppKey::Read` steps over each separator
// by this count.
constexpr int SeparatorLength = 3;

// Prefers the display that belongs to the attribute and its type, and falls back on the value's
// own text when there is none. `value` must not be null; the callers test it first.
void Show(const KOVIValue_var& value, const KOVAttributeInfos& attribute, KOVUnicodeString& text)
{
    if (Failed(KOVAnnYubDisplay::GetDisplay(value.GetObject(), attribute.Type().GetObject(), &attribute, true, text)))
        text = value->GetText();
}

// --- keys of attributes of a knowledge type

/// The topmost object of a type, which gives the values of its keys.
HRESULT FindContext(const KOVPathElement& path, const KOVUnicodeString& typeName, KOVIDibAppKeys_var& context,
                    KOVIType_var& type)
{
    // Elements count from 1, and those that are no instance are passed over. The search ends at
    // the first type of that name: when its instance has no `KOVIDibAppKeys`, `type` is set but
    // later elements are not tried.
    for (int i = 1; i <= path.GetSize(); ++i) {
        const KOVIInstance_var instance = path.GetElement(i);
        const KOVIType_var found = instance ? instance->Type() : nullptr;
        if (!found || found->Name() != typeName) continue;
        type = found;
        context = instance;
        break;
    }
    return context ? S_OK : E_FAIL;
}

// The same for a key object, which knows its type itself.
HRESULT FindContext(const KOVPathElement& path, const KOVIDibAppKey_var& key, KOVIDibAppKeys_var& context)
{
    KOVIType_var type;
    return Succeeded(key->GetType(type)) && type ? FindContext(path, type->Name(), context, type) : E_FAIL;
}

// `context` may be null and is then looked for on the path. It is taken by value, so a context
// found here does not reach the caller; who wants it calls `FindContext` first.
HRESULT SolveAppKey(const KOVPathElement& path, const KOVIDibAppKey_var& key, KOVIDibAppKeys_var context,
                    KOVUnicodeString& text)
{
    if (!context) FindContext(path, key, context);
    // A special key needs the path as well as the context, so it must get it before `GetValue` is
    // called.
    if (const KOVIDibAppSpecialKey_var special = key) special->SetPath(path);
    if (!KOVCheckHandle(context)) return E_UNEXPECTED;

    KOVIValue_var value;
    const HRESULT result = context->GetValue(key, value);
    // Without a value `text` stays as it was, and the answer is that of `GetValue`, which need not
    // be a failure.
    if (!value) return result;
    KOVIType_var type;
    if (!KOVCheckSuccess(key->GetType(type))) return E_UNEXPECTED;
    KOVAttributeInfos attribute(type, "");
    if (!KOVCheckSuccess(key->GetAttributeInfos(attribute))) return E_UNEXPECTED;
    Show(value, attribute, text);
    return result;
}

// --- keys of sheets and products

HRESULT SolveSheetKey(const KOVPathElement& path, const KOVUnicodeString& key, const KOVBaseUnknown_var& excluded,
                      KOVUnicodeString& text)
{
    const auto sheets = path.FindElement<KOVIDibSheetsContainer>();
    if (!sheets) return E_FAIL; // in a view that somebody who shows it took along, and that lies on no sheet
    int number = 0, excludedNumber = 0;
    if (key == "nbSheet") {
        sheets->GetNumberOfSheets(number);
        // The sheet that goes away is still in the container, so it is taken off the count: 5
        // sheets show 4.
        if (excluded) --number;
    } else {
        const auto sheet = path.FindElement<KOVIDibViewsContainer>();
        if (!KOVCheckPointer(sheet.Get())) return E_UNEXPECTED;
        sheets->GetSheetNumber(sheet, number);
        // Only a sheet that lies before this one shifts its number. While sheet 2 goes away, sheet
        // 4 shows 3 and sheet 1 still shows 1.
        const bool isCounted = excluded && Succeeded(sheets->GetSheetNumber(excluded, excludedNumber));
        if (isCounted && excludedNumber < number) --number;
    }
    text = KOVUnicodeString::BuildFromNum(number);
    return S_OK;
}

HRESULT SolvePLMKey(const KOVPathElement& path, const KOVUnicodeString& key, KOVUnicodeString& text,
                    KOVIInstanceAttributes_var& plmAttributes)
{
    const auto view = path.FindElement<KOVIAnn2DPresentationContext>();
    if (!KOVCheckPointer(view.Get())) return E_UNEXPECTED;
    const KOVIYubObject_var product = KOVDibPLMComponentsToolbox::GetPLMRepresentation(view.GetObject());
    // Handed out before the value is looked for, so that the caller has the product's attributes
    // even when this key has no value.
    plmAttributes = product;
    const KOVIValue_var value = plmAttributes ? plmAttributes->GetValue(key) : nullptr;
    if (!value) return E_FAIL;
    KOVListValKOVAttributeInfos attributes;
    // The value alone doesn't tell how to display it; that takes the description of the attribute,
    // found by its name. A value whose attribute is not listed counts as a failure.
    KOVYubSharedServices::ListAttributes(product, attributes);
    for (const KOVAttributeInfos& attribute : attributes) {
        if (attribute.Name() != key) continue;
        Show(value, attribute, text);
        return S_OK;
    }
    return E_FAIL;
}

// `excluded` matters only to sheet keys, and `plmAttributes` is set only for the others.
HRESULT SolveOtherKey(const KOVPathElement& path, const KOVUnicodeString& key, const KOVBaseUnknown_var& excluded,
                      KOVUnicodeString& text, KOVIInstanceAttributes_var& plmAttributes)
{
    if (key.IsEmpty()) return E_FAIL;
    return KOVAnnAppTextToolbox::IsSheetKey(key) ? SolveSheetKey(path, key, excluded, text)
                                                 : SolvePLMKey(path, key, text, plmAttributes);
}

} // namespace

// --- stored keys

bool KOVStoredAppKey::Read(const KOVUnicodeString& key)
{
    // "Part.&.Mass.&.Normal" has its separators at 4 and 11: the type is the 4 characters from 0,
    // the attribute the 4 from 7, and the kind all that follows from 14. A further separator would
    // therefore belong to the kind. With fewer than two separators the answer is false and the
    // fields keep what they had, which is how plain keys are recognised.
    const int first = key.SearchSubString(Separator), start = first + SeparatorLength;
    const int second = first < 0 ? -1 : key.SearchSubString(Separator, start);
    if (second < 0) return false;
    type = key.GetSubString(0, first);
    attribute = key.GetSubString(start, second - start);
    kind = key.GetSubString(second + SeparatorLength);
    return true;
}

// The reverse of `Read`, as long as neither type nor attribute contains the separator.
KOVUnicodeString KOVStoredAppKey::Write() const { return type + Separator + attribute + Separator + kind; }

HRESULT KOVAnnAppTextToolbox::BuildPath(const KOVBaseUnknown_var& text, KOVPathElement& path)
{
    const KOVIDibBuildPathFromView_var builder = text;
    if (!KOVCheckHandle(builder)) return E_UNEXPECTED;
    return builder->BuildPathFromView(path);
}

// Fails for a plain key and for a type that no instance on the path has; `appKey` then stays null,
// which is what the solvers test instead of the result.
HRESULT KOVAnnAppTextToolbox::CreateDibKeyFromStg(const KOVPathElement* path, const KOVUnicodeString& key,
                                                  KOVIDibAppKey_var& appKey, KOVIDibAppKeys_var& context,
                                                  KOVUnicodeString& attribute)
{
    KOVStoredAppKey stored;
    KOVIType_var type;
    if (!path || !stored.Read(key)) return E_FAIL;
    // Set before the context is searched, so that `SolveKey` can go on with the bare attribute
    // name when no instance has the type.
    attribute = stored.attribute;
    if (Failed(FindContext(*path, stored.type, context, type))) return E_FAIL;
    // The name that people read comes from the message catalogue, looked up by the attribute's own
    // name.
    const KOVUnicodeString name =
        KOVMsgCatalog::BuildMessage("DraftCatalogNLS", stored.attribute.ConvertToUTF8().c_str());
    const KOVAttributeInfos infos(type, stored.attribute, name);
    // Any other kind gives a special key, which is bound to the path at once.
    if (stored.kind == "Normal") {
        appKey = KOVDibAppKeyFactory::CreateAppKey(type, infos);
        return S_OK;
    }
    appKey = KOVDibAppKeyFactory::CreateAppSpecialKey(type, infos);
    KOVIDibAppSpecialKey_var(appKey)->SetPath(*path);
    return S_OK;
}

HRESULT KOVAnnAppTextToolbox::RetrieveContextFromDibKey(const KOVPathElement* path, const KOVUnicodeString& key,
                                                        KOVIDibAppKeys_var& context)
{
    KOVStoredAppKey stored;
    KOVIType_var type;
    return path && stored.Read(key) ? FindContext(*path, stored.type, context, type) : E_FAIL;
}

// S_FALSE for a text that is not applicative. Keys that can't be built are left out, so positions
// in `keys` need not match those in the text's stored list.
HRESULT KOVAnnAppTextToolbox::GetListOfDibAppKey(const KOVBaseUnknown_var& text, KOVListValKOVIDibAppKey_var& keys)
{
    const KOVIAnnApplicativeTextModel_var model = text;
    if (!model) return S_FALSE;
    KOVListValKOVUnicodeString stored;
    model->GetListOfKeys(stored);
    KOVPathElement path;
    // The path is built only when there are keys to resolve, so a text without any succeeds even
    // where no path can be had.
    if (!stored.IsEmpty() && Failed(BuildPath(text, path))) return E_UNEXPECTED;
    HRESULT result = S_OK;
    for (const KOVUnicodeString& key : stored) {
        KOVIDibAppKey_var appKey;
        KOVIDibAppKeys_var context;
        KOVUnicodeString attribute;
        result = CreateDibKeyFromStg(&path, key, appKey, context, attribute);
        if (KOVCheckHandle(appKey)) keys.Append(appKey);
    }
    return result;
}

// --- values

HRESULT KOVAnnAppTextToolbox::GetListOfSolvedKeysWithContext(const KOVPathElement* context,
                                                             const KOVBaseUnknown_var& text,
                                                             KOVListValKOVUnicodeString& values)
{
    const KOVIAnnApplicativeTextModel_var model = text;
    if (!model) return S_FALSE;
    KOVListValKOVUnicodeString keys;
    model->GetListOfKeys(keys);
    if (keys.IsEmpty()) return S_OK;
    KOVPathElement path;
    if (context)
        path = *context;
    else if (Failed(BuildPath(text, path)))
        return E_UNEXPECTED;

    // Each key appends exactly one value, in the order of the stored keys, so that callers can
    // pair them by position.
    for (const KOVUnicodeString& key : keys) {
        KOVUnicodeString value;
        KOVIDibAppKeys_var source;
        // A key whose type is not on the path shows itself, and so does a plain key that can't be
        // solved. Where the context exists but gives no value, the value stays empty.
        if (Failed(SolveKeyFromContext(&path, key, value)) && Failed(RetrieveContextFromDibKey(&path, key, source)))
            value = key;
        values.Append(value);
    }
    return S_OK;
}

HRESULT KOVAnnAppTextToolbox::SolveKey(const KOVBaseUnknown_var& text, const KOVUnicodeString& key,
                                       KOVUnicodeString& value, const KOVBaseUnknown_var& excluded)
{
    KOVPathElement path;
    if (Failed(BuildPath(text, path))) return E_UNEXPECTED;
    KOVIDibAppKey_var appKey;
    KOVIDibAppKeys_var context;
    // A plain key leaves this untouched and is solved under its own name; a stored one replaces it
    // by its attribute.
    KOVUnicodeString attribute = key;
    CreateDibKeyFromStg(&path, key, appKey, context, attribute);
    // An attribute that is named like a sheet key is counted as one while a sheet goes away.
    if (appKey) {
        // Without a sheet going away, the answer of the key object is final, even a failure.
        // Otherwise an attribute named like a sheet key goes on to `SolveOtherKey`, which can
        // leave `excluded` out of the count.
        const HRESULT result = SolveAppKey(path, appKey, context, value);
        if (!excluded || !IsSheetKey(attribute)) return result;
    }
    KOVIInstanceAttributes_var plmAttributes;
    return SolveOtherKey(path, attribute, excluded, value, plmAttributes);
}

// Unlike `SolveKey`, passes the whole key on when no key object can be made, not just its
// attribute, and counts all sheets.
HRESULT KOVAnnAppTextToolbox::SolveKeyFromContext(const KOVPathElement* context, const KOVUnicodeString& key,
                                                  KOVUnicodeString& value)
{
    if (!context) return E_FAIL;
    KOVIDibAppKey_var appKey;
    KOVIDibAppKeys_var source;
    KOVUnicodeString attribute;
    KOVIInstanceAttributes_var plmAttributes;
    CreateDibKeyFromStg(context, key, appKey, source, attribute);
    return appKey ? SolveAppKey(*context, appKey, source, value)
                  : SolveOtherKey(*context, key, nullptr, value, plmAttributes);
}

// For plain keys only: a stored key is not taken apart here, but looked up whole.
HRESULT KOVAnnAppTextToolbox::SolveKeyAndRetrievePLMContext(const KOVBaseUnknown_var& text, const KOVUnicodeString& key,
                                                            KOVUnicodeString& value,
                                                            KOVIInstanceAttributes_var& plmAttributes)
{
    KOVPathElement path;
    if (Failed(BuildPath(text, path))) return E_UNEXPECTED;
    return SolveOtherKey(path, key, nullptr, value, plmAttributes);
}

HRESULT KOVAnnAppTextToolbox::SolveDibKeyAndRetrieveContext(const KOVBaseUnknown_var& text,
                                                            const KOVIDibAppKey_var& key, KOVUnicodeString& value,
                                                            KOVIDibAppKeys_var& context)
{
    KOVPathElement path;
    if (Failed(BuildPath(text, path)) || !KOVCheckHandle(key)) return E_UNEXPECTED;
    // Searched here so that the caller gets the context too. When there is none, `SolveAppKey`
    // answers E_UNEXPECTED.
    FindContext(path, key, context);
    return SolveAppKey(path, key, context, value);
}

HRESULT KOVAnnAppTextToolbox::SolveDibKeyFromContext(const KOVPathElement* context, const KOVIDibAppKey_var& key,
                                                     KOVUnicodeString& value)
{
    if (!context) return E_FAIL;
    return KOVCheckHandle(key) ? SolveAppKey(*context, key, nullptr, value) : E_UNEXPECTED;
}
