#include "KOVIType.h"
#include "KOVHostData.h"
#include "KOVUnicodeString.h"
#include <map>

namespace {

class KOVType : public KOVIType {
public:
    KOVType(const KOVUnicodeString& name, const KOVUnicodeString& displayName) : name_(name), displayName_(displayName)
    {
    }
    KOVUnicodeString Name() override { return name_; }
    KOVUnicodeString GetNLSName() override { return displayName_; }

private:
    const KOVUnicodeString name_, displayName_;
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
                types_[{package, name}] = new KOVType(name, displayName);
            }
        }
    }
    HRESULT FindType(const KOVUnicodeString& name, const KOVUnicodeString& package, KOVIType_var& type) override
    {
        const auto found = types_.find({package, name});
        if (found == types_.end()) return E_FAIL;
        type = found->second;
        return S_OK;
    }

private:
    std::map<std::pair<KOVUnicodeString, KOVUnicodeString>, KOVIType_var> types_;
};

} // namespace

KOVITypeDictionary_var KOVGlobalFunctions::GetTypeDictionary()
{
    static const auto& dictionary = *new KOVITypeDictionary_var(new KOVTypeDictionary); // types outlive all statics
    return dictionary;
}
