/*
 * Reads the knowledge types and their attributes from the host's files and answers questions about
 * them. The dictionary is built on first use and holds the types by name and package. A type keeps
 * its parent and the types of its values only as text, which is looked up when asked for, so it
 * may be read before its parent. Searches for an attribute or for the name attribute climb from a
 * type through its parents, and the nearest match wins.
 */
#include "KOVIType.h"
#include "KOVAttributeInfos.h"
#include "KOVBinding.h"
#include "KOVHostData.h"
#include "KOVIAttributesDescription.h"
#include "KOVILinkableObject.h"
#include "KOVIYubObject.h"
#include <cstdlib>
#include <map>

namespace {

KOVIType_var FindType(const KOVUnicodeString& name)
{
    KOVIType_var type;
    KOVGlobalFunctions::GetTypeDictionary()->FindType(name, type);
    return type;
}

struct Attribute {
    KOVUnicodeString displayName, valueType;
    int maxLength = 0;
    bool computed = false;
};

class KOVType : public KOVIType {
    KOV_CLASS(KOVType, KOVIType)
public:
    KOVType(const KOVUnicodeString& name, const KOVUnicodeString& displayName, const KOVUnicodeString& parent)
        : name_(name), displayName_(displayName), parent_(parent)
    {
    }
    KOVUnicodeString Name() override { return name_; }
    KOVUnicodeString GetNLSName() override { return displayName_; }
    KOVIType_var GetParentType() override { return parent_.IsEmpty() ? nullptr : FindType(parent_); }

    std::map<KOVUnicodeString, Attribute> attributes; ///< by name
    KOVUnicodeString nameAttribute;                   ///< the one that holds an object's name

private:
    const KOVUnicodeString name_, displayName_, parent_;
};

// The climbing loops end when this gives null, so no type may be its own ancestor.
KOVType* GetAbove(KOVType* type) { return KOVSysDynamicCast<KOVType>(type->GetParentType().GetObject()); }

class KOVETypeAttributes : public KOVIAttributesDescription {
public:
    using KOVIAttributesDescription::KOVIAttributesDescription;
    HRESULT FindAttribute(const KOVUnicodeString& name, KOVAttributeInfos& infos) override
    {
        for (KOVType* type = KOVSysDynamicCast<KOVType>(GetImpl()); type; type = GetAbove(type)) {
            const auto found = type->attributes.find(name);
            if (found == type->attributes.end()) continue;
            const Attribute& attribute = found->second;
            infos = KOVAttributeInfos(FindType(attribute.valueType), name, attribute.displayName, attribute.maxLength,
                                      attribute.computed);
            return S_OK;
        }
        return E_FAIL;
    }
};

class KOVTypeDictionary : public KOVITypeDictionary {
public:
    KOVTypeDictionary()
    {
        const std::string_view folder = "knowledge/";
        for (const KOVHostFile& file : KOVListHostFiles(folder)) {
            // Cuts off folder and extension: "knowledge/Part.txt" has its last dot at 14, so the 4
            // characters from 10 on give "Part".
            const std::string package(file.path.substr(folder.size(), file.path.rfind('.') - folder.size()));
            std::string_view text = file.text;
            for (std::string_view line; KOVReadHostLine(text, line);) {
                const std::string name(KOVReadHostWord(line)), displayName(KOVReadHostWord(line));
                const std::size_t dot = name.find('.');
                // A reference, so that the assignment below fills the map's entry. "Part.Mass" is
                // split at 4 into the type "Part" and the attribute "Mass"; the line of "Part"
                // must come first in the same file, as it makes the object that takes the
                // attribute.
                KOVIType_var& type = types_[{name.substr(0, dot), package}];
                if (dot == std::string::npos)
                    type = new KOVType(name, displayName, std::string(KOVReadHostWord(line)));
                else
                    AddAttribute(*KOVSysDynamicCast<KOVType>(type->GetImpl()), name.substr(dot + 1), displayName, line);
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
        // An empty package sorts before the others, so this finds the first package that has the
        // name. If none has it, the bound is a later name or the end, hence both checks.
        const auto found = types_.lower_bound({name, {}});
        if (found == types_.end() || found->first.first != name) return E_FAIL;
        type = found->second;
        return S_OK;
    }

    // Keyed without type or package, so an entry counts for all types and the last line read wins.
    std::map<KOVUnicodeString, KOVUnicodeString> olderNames; ///< what attributes are called now

private:
    void AddAttribute(KOVType& type, const std::string& name, const std::string& displayName, std::string_view line)
    {
        Attribute& attribute = type.attributes[name];
        // Starts from the defaults, so a repeated line keeps no length or computed mark of the
        // earlier one.
        attribute = {displayName, std::string(KOVReadHostWord(line))};
        // The marks may come in any order. "40 name is Title" sets the length to 40, makes this
        // the name attribute and maps it to "Title"; any other word that is no number gives length
        // 0.
        for (std::string word; !(word = KOVReadHostWord(line)).empty();) {
            if (word == "computed")
                attribute.computed = true;
            else if (word == "name")
                type.nameAttribute = name;
            else if (word == "is")
                olderNames[name] = std::string(KOVReadHostWord(line));
            else
                attribute.maxLength = std::atoi(word.c_str());
        }
    }

    std::map<std::pair<KOVUnicodeString, KOVUnicodeString>, KOVIType_var> types_; ///< by name and package
};

KOVTypeDictionary& GetDictionary()
{
    // The constructor runs inside this initialisation and must not come back here; it stores
    // parents as text and looks none up.
    static auto& dictionary = *new KOVHandle<KOVTypeDictionary>(new KOVTypeDictionary); // types outlive all statics
    return *dictionary;
}

} // namespace

KOV_BOA(KOVIAttributesDescription, KOVETypeAttributes, "KOVType")

KOVITypeDictionary_var KOVGlobalFunctions::GetTypeDictionary() { return &GetDictionary(); }

KOVIYubObject_var KOVYubSharedServices::IsSupporting(const KOVIYubObject_var& object, const KOVIType_var& type)
{
    for (KOVIType_var each = Type(object); each; each = each->GetParentType())
        if (each == type) return object;
    return nullptr;
}

HRESULT KOVYubSharedServices::GetAttributeUsedForLogicalName(const KOVIType_var& type, KOVUnicodeString& attribute)
{
    for (KOVType* each = KOVSysDynamicCast<KOVType>(type.GetObject()); each; each = GetAbove(each)) {
        if (each->nameAttribute.IsEmpty()) continue;
        attribute = each->nameAttribute;
        return S_OK;
    }
    return E_FAIL;
}

KOVIYubObject_var KOVYubObjectAttrReadServices::RetrieveInstanceUsedForFederation(const KOVIYubObject_var& object,
                                                                                  const KOVIType_var& type)
{
    // Only the document is tried here, not the object's own type.
    const KOVILinkableObject_var placed = object;
    const KOVIYubObject_var document = placed ? placed->GetDocument() : nullptr;
    return document ? KOVYubSharedServices::IsSupporting(document, type) : nullptr;
}

HRESULT KOVYubPLMDefinitions::FindMappedAttribute(const KOVUnicodeString& name, KOVUnicodeString& attribute)
{
    // Goes one step only: the name found is not looked up again.
    const auto found = GetDictionary().olderNames.find(name);
    if (found == GetDictionary().olderNames.end()) return E_FAIL;
    attribute = found->second;
    return S_OK;
}
