#include "KOVMetaClass.h"
#include <algorithm>
#include <map>
#include <utility>

namespace {

/// All metaclasses by name. Never destroyed: objects may outlive the statics of any library.
auto& GetRegister()
{
    static auto& all = *new std::map<std::string, std::unique_ptr<KOVMetaClass>, std::less<>>;
    return all;
}

} // namespace

KOVMetaClass* KOVMetaClass::Find(std::string_view name)
{
    auto found = GetRegister().find(name);
    return found == GetRegister().end() ? nullptr : found->second.get();
}

KOVMetaClass* KOVMetaClass::Get(std::string_view name)
{
    if (KOVMetaClass* known = Find(name)) return known;
    std::unique_ptr<KOVMetaClass> made(new KOVMetaClass(std::string(name)));
    return GetRegister().emplace(name, std::move(made)).first->second.get();
}

KOVMetaClass* KOVMetaClass::Define(std::string_view name, std::string_view baseName, KOVClassKind kind)
{
    KOVMetaClass* const metaClass = Get(name);
    KOVMetaClass* const base = baseName.empty() || baseName == name ? nullptr : Get(baseName);
    metaClass->kind_ = kind;
    metaClass->defined_ = true;
    if (base) base->defined_ = true;
    if (std::exchange(metaClass->base_, base) != base) ForgetPlaces();
    return metaClass;
}

std::vector<KOVMetaClass*> KOVMetaClass::GetAll()
{
    std::vector<KOVMetaClass*> all;
    for (auto& [name, metaClass] : GetRegister()) all.push_back(metaClass.get());
    return all;
}

bool KOVMetaClass::IsAKindOf(std::string_view name) const
{
    for (auto* type = this; type; type = type->base_)
        if (type->name_ == name) return true;
    return false;
}

bool KOVMetaClass::IsAKindOf(const KOVMetaClass* other) const
{
    for (auto* type = this; type; type = type->base_)
        if (type == other) return true;
    return false;
}

bool KOVMetaClass::Bind(const KOVBinding& binding)
{
    for (auto& known : bindings_)
        if (known->interfaceId == binding.interfaceId) return false;
    bindings_.push_back(std::make_unique<KOVBinding>(binding));
    ForgetPlaces();
    return true;
}

const KOVBinding* KOVMetaClass::FindBinding(const IID& interfaceId) const
{
    for (auto* type = this; type; type = type->base_) {
        for (auto& binding : type->bindings_)
            if (binding->interfaceId == interfaceId) return binding->className ? binding.get() : nullptr;
        for (auto& binding : type->bindings_)
            if (binding->derivesFrom && binding->derivesFrom(interfaceId)) return binding.get();
    }
    return nullptr;
}

bool KOVMetaClass::RemoveBindings(const KOVOMModule* module)
{
    auto isOfModule = [module](auto& binding) { return binding->module == module; };
    for (auto& [name, metaClass] : GetRegister())
        for (auto& binding : metaClass->bindings_)
            if (isOfModule(binding) && binding->alive) return false;

    for (auto& [name, metaClass] : GetRegister()) std::erase_if(metaClass->bindings_, isOfModule);
    ForgetPlaces();
    return true;
}

void KOVMetaClass::Places::Add(const IID& id, const Place& place)
{
    if (2 * ++count_ > entries_.size()) {
        const std::vector<Entry> old =
            std::exchange(entries_, std::vector<Entry>(std::max<std::size_t>(16, 2 * entries_.size())));
        for (const Entry& entry : old) {
            IID known;
            std::memcpy(&known, entry.key, sizeof known);
            if (entry.isUsed) entries_[Locate(known)] = entry;
        }
    }
    Entry& entry = entries_[Locate(id)];
    std::memcpy(entry.key, &id, sizeof id);
    entry.place = place;
    entry.isUsed = true;
}

KOVMetaClass::Place KOVMetaClass::Resolve(const IID& interfaceId)
{
    Place place;
    if (const KOVBinding* binding = FindBinding(interfaceId)) {
        const std::string className = binding->className;
        place = {binding, GetSlot(className + "/" + binding->interfaceName), GetSlot(className)};
    }
    places_.Add(interfaceId, place);
    return place;
}

void KOVMetaClass::ForgetPlaces()
{
    for (auto& [name, metaClass] : GetRegister()) metaClass->places_.Clear();
}
