#include "KOVFeatureType.h"
#include "KOVCheck.h"
#include "KOVHostData.h"
#include "KOVMetaClass.h"
#include <algorithm>
#include <charconv>
#include <map>
#include <set>

namespace {

struct Kind {
    std::string_view word;
    KOVAttributeKind kind, elementKind;
    bool component = false, shown = false;
};
constexpr Kind Kinds[] = {
    {"integer", KOVAttributeKind::Integer, KOVAttributeKind::Integer},
    {"real", KOVAttributeKind::Real, KOVAttributeKind::Real},
    {"boolean", KOVAttributeKind::Boolean, KOVAttributeKind::Boolean},
    {"string", KOVAttributeKind::String, KOVAttributeKind::String},
    {"object", KOVAttributeKind::Object, KOVAttributeKind::Object},
    {"component", KOVAttributeKind::Object, KOVAttributeKind::Object, true},
    {"picture", KOVAttributeKind::Object, KOVAttributeKind::Object, false, true},
    {"link", KOVAttributeKind::Link, KOVAttributeKind::Link},
    {"integers", KOVAttributeKind::List, KOVAttributeKind::Integer},
    {"reals", KOVAttributeKind::List, KOVAttributeKind::Real},
    {"strings", KOVAttributeKind::List, KOVAttributeKind::String},
    {"objects", KOVAttributeKind::List, KOVAttributeKind::Object},
    {"components", KOVAttributeKind::List, KOVAttributeKind::Object, true},
    {"pictures", KOVAttributeKind::List, KOVAttributeKind::Object, false, true},
};

/// A catalog that can't be read is a fault of the host's build, found by its first start.
[[noreturn]] void Fail(std::string_view where, std::string_view what)
{
    KOVFatalErrorSimple(("Catalog, " + std::string(where) + ": " + std::string(what)).c_str());
}

template <class T> T ReadNumber(std::string_view text)
{
    T number{};
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    if (error != std::errc() || end != text.data() + text.size()) Fail("no number", text);
    return number;
}

KOVAttributeValue ReadValue(KOVAttributeKind kind, std::string_view text)
{
    switch (kind) {
    case KOVAttributeKind::Integer:
        return ReadNumber<int>(text);
    case KOVAttributeKind::Real:
        return ReadNumber<double>(text);
    case KOVAttributeKind::Boolean:
        if (text != "true" && text != "false") Fail("neither true nor false", text);
        return text == "true";
    case KOVAttributeKind::String:
        return std::make_unique<KOVUnicodeString>(std::string(text));
    default:
        Fail("no default for this kind", text);
    }
}

} // namespace

/// Reads all catalogs, once.
class KOVCatalogReader {
public:
    static KOVCatalogReader& Get()
    {
        static auto& reader = *new KOVCatalogReader; // features may outlive the statics of any library
        return reader;
    }

    std::map<std::string, std::unique_ptr<KOVFeatureType>, std::less<>> types;
    std::map<std::string, std::set<std::string, std::less<>>, std::less<>> catalogs;

    void Read(std::string_view catalog, std::string_view text)
    {
        ReadDeclarations(catalog, text);
        BuildAll();
    }

private:
    struct Declaration {
        std::string_view catalog, parent, model;
        std::vector<std::string_view> attributes;
        bool isRecorded = false, building = false;
    };

    KOVCatalogReader()
    {
        constexpr std::string_view Folder = "catalogs/";
        for (const KOVHostFile& file : KOVListHostFiles(Folder))
            ReadDeclarations(file.path.substr(Folder.size()), file.text);
        BuildAll();
    }
    void BuildAll()
    {
        for (const auto& [name, declaration] : declarations_) Build(name);
    }

    /// Types and their attributes may be declared in any order; they are built when all are known.
    void ReadDeclarations(std::string_view catalog, std::string_view text)
    {
        auto& startups = catalogs[std::string(catalog)];
        Declaration* current = nullptr;
        for (std::string_view line; KOVReadHostLine(text, line);) {
            const std::string_view whole = line, word = KOVReadHostWord(line);
            if (word == "type" || word == "extend") {
                const std::string name(KOVReadHostWord(line));
                current = &declarations_[name];
                if (word == "type") {
                    if (!current->catalog.empty()) Fail(catalog, whole);
                    current->catalog = catalog;
                    startups.insert(name);
                    for (std::string_view next; !(next = KOVReadHostWord(line)).empty();) {
                        if (next == ":") current->parent = current->model = KOVReadHostWord(line);
                        if (next == "like") current->model = KOVReadHostWord(line);
                        if (next == "recorded") current->isRecorded = true;
                    }
                }
            } else if (current) {
                current->attributes.push_back(whole);
            } else {
                Fail(catalog, whole);
            }
        }
    }

    KOVFeatureType* Build(const std::string& name)
    {
        if (auto known = types.find(name); known != types.end()) return known->second.get();
        const auto found = declarations_.find(name);
        if (found == declarations_.end() || found->second.catalog.empty()) Fail(name, "no such type");
        Declaration& declaration = found->second;
        if (std::exchange(declaration.building, true)) Fail(name, "a type above itself");

        auto type = std::make_unique<KOVFeatureType>();
        type->isRecorded_ = declaration.isRecorded;
        std::string_view parentName = "KOVFeature";
        if (!declaration.parent.empty()) {
            const KOVFeatureType* model = Build(std::string(declaration.model));
            parentName = declaration.parent;
            type->isRecorded_ |= Build(std::string(parentName))->isRecorded_;
            type->keys_ = model->keys_;
            for (const KOVISpecAttrKey* key : model->keys_) {
                const KOVAttributeValue& value = model->GetDefault(int(type->defaults_.size()));
                type->defaults_.push_back(CopyDefault(key->GetKind(), value));
            }
        }
        type->metaClass_ = KOVMetaClass::Define(name, parentName, KOVClassKind::FeatureType);
        for (std::string_view line : declaration.attributes) {
            const std::string_view kind = KOVReadHostWord(line);
            for (std::string_view attribute; !(attribute = KOVReadHostWord(line)).empty();) {
                std::string_view rest = line, value;
                if (KOVReadHostWord(rest) == "=") {
                    value = KOVReadHostWord(rest);
                    line = rest;
                }
                type->AddAttribute(kind, attribute, value);
            }
        }
        return types.emplace(name, std::move(type)).first->second.get();
    }

    static KOVAttributeValue CopyDefault(KOVAttributeKind kind, const KOVAttributeValue& value)
    {
        if (auto text = std::get_if<std::unique_ptr<KOVUnicodeString>>(&value))
            return std::make_unique<KOVUnicodeString>(**text);
        if (kind == KOVAttributeKind::Integer && value.index()) return std::get<int>(value);
        if (kind == KOVAttributeKind::Real && value.index()) return std::get<double>(value);
        if (kind == KOVAttributeKind::Boolean && value.index()) return std::get<bool>(value);
        return {};
    }

    std::map<std::string, Declaration> declarations_;
};

void KOVFeatureType::AddAttribute(std::string_view kind, std::string_view name, std::string_view value)
{
    const auto found =
        std::find_if(std::begin(Kinds), std::end(Kinds), [kind](auto& each) { return each.word == kind; });
    if (found == std::end(Kinds) || FindKey(name)) Fail(metaClass_->GetName(), name);
    keys_.push_back(new KOVISpecAttrKey(std::string(name), found->kind, found->elementKind, found->component,
                                        found->shown, int(keys_.size()))); // as long as the type, which lives for ever
    defaults_.push_back(value.empty() ? KOVAttributeValue() : ReadValue(found->kind, value));
}

const KOVFeatureType* KOVFeatureType::Find(std::string_view name)
{
    const auto& types = KOVCatalogReader::Get().types;
    const auto found = types.find(name);
    return found == types.end() ? nullptr : found->second.get();
}

bool KOVFeatureType::HasCatalog(std::string_view fileName)
{
    const auto& catalogs = KOVCatalogReader::Get().catalogs;
    return catalogs.find(fileName) != catalogs.end();
}

bool KOVFeatureType::HasStartup(std::string_view fileName, std::string_view type)
{
    const auto& catalogs = KOVCatalogReader::Get().catalogs;
    const auto found = catalogs.find(fileName);
    return found != catalogs.end() && found->second.count(type);
}

void KOVFeatureType::AddTypes(std::string_view catalog, std::string_view text)
{
    KOVCatalogReader::Get().Read(catalog, text);
}

const KOVISpecAttrKey* KOVFeatureType::GetKey(const char* type, const char* attribute)
{
    const KOVFeatureType* found = Find(type);
    const KOVISpecAttrKey* key = found ? found->FindKey(attribute) : nullptr;
    if (!key) Fail(type, attribute);
    return key;
}

const KOVISpecAttrKey* KOVFeatureType::GetAddedKey(std::string_view name, KOVAttributeKind kind,
                                                   KOVAttributeKind elementKind, bool isComponent)
{
    static auto& keys = *new std::vector<const KOVISpecAttrKey*>;
    if (kind != KOVAttributeKind::List) elementKind = kind;
    for (const KOVISpecAttrKey* key : keys)
        if (key->GetName() == name && key->GetKind() == kind && key->GetElementKind() == elementKind &&
            key->IsComponent() == isComponent)
            return key;
    keys.push_back(new KOVISpecAttrKey(std::string(name), kind, elementKind, isComponent, false, -1));
    return keys.back();
}

const KOVISpecAttrKey* KOVFeatureType::FindKey(std::string_view name) const
{
    for (const KOVISpecAttrKey* key : keys_)
        if (key->GetName() == name) return key;
    return nullptr;
}
