#include "KOVIType.h"
#include "KOVAttributeInfos.h"
#include "KOVBinding.h"
#include "KOVHostData.h"
#include "KOVIAttributesDescription.h"
#include <map>

namespace {

class KOVType : public KOVIType {
    KOV_CLASS(KOVType, KOVIType)
public:
    KOVType(const KOVUnicodeString& name, const KOVUnicodeString& displayName) : name_(name), displayName_(displayName)
    {
    }
    KOVUnicodeString Name() override { return name_; }
    KOVUnicodeString GetNLSName() override { return displayName_; }

    std::map<KOVUnicodeString, KOVUnicodeString> attributes; ///< what people see, by name

private:
    const KOVUnicodeString name_, displayName_;
};

class KOVETypeAttributes : public KOVIAttributesDescription {
public:
    using KOVIAttributesDescription::KOVIAttributesDescription;
    HRESULT FindAttribute(const KOVUnicodeString& name, KOVAttributeInfos& infos) override
    {
        const auto& attributes = KOVSysDynamicCast<KOVType>(GetImpl())->attributes;
        const auto found = attributes.find(name);
        if (found == attributes.end()) return E_FAIL;
        infos = KOVAttributeInfos(nullptr, name, found->second);
        return S_OK;
    }
};

class KOVTypeDictionary : public KOVITypeDictionary {
public:
    KOVTypeDictionary()
    {
        const std::string_view folder = "knowledge/";
        for (const KOVHostFile& file : KOVListHostFiles(folder)) {
            const std::string package(file.path.substr(folder.size(), file.path.rfind('.') - folder.size()));
            std::string_view text = file.text;
            for (std::string_view line; KOVReadHostLine(text, line);) {
                const std::string name(KOVReadHostWord(line)), displayName(KOVReadHostWord(line));
                const std::size_t dot = name.find('.');
                KOVIType_var& type = types_[{name.substr(0, dot), package}];
                if (dot == std::string::npos)
                    type = new KOVType(name, displayName);
                else
                    KOVSysDynamicCast<KOVType>(type->GetImpl())->attributes[name.substr(dot + 1)] = displayName;
            }
        }
    }
    HRESULT FindType(const KOVUnicodeString& name, const KOVUnicodeString& package, KOVIType_var& type) override
    {
        const auto found = types_.find({name, package});
        if (found == types_.end()) return E_FAIL;
        type = found->second;
        return S_OK;
    }
    HRESULT FindType(const KOVUnicodeString& name, KOVIType_var& type) override
    {
        const auto found = types_.lower_bound({name, {}});
        if (found == types_.end() || found->first.first != name) return E_FAIL;
        type = found->second;
        return S_OK;
    }

private:
    std::map<std::pair<KOVUnicodeString, KOVUnicodeString>, KOVIType_var> types_; ///< by name and package
};

} // namespace

KOV_BOA(KOVIAttributesDescription, KOVETypeAttributes, "KOVType")

KOVITypeDictionary_var KOVGlobalFunctions::GetTypeDictionary()
{
    static const auto& dictionary = *new KOVITypeDictionary_var(new KOVTypeDictionary); // types outlive all statics
    return dictionary;
}
