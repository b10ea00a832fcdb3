#include "KOVOMModule.h"
#include "KOVCheck.h"
#include "KOVMetaClass.h"
#include <algorithm>
#include <dlfcn.h>
#include <map>
#include <string>

KOV_LOCAL_MODULE("host")

namespace {

struct Creation {
    KOVBaseUnknown* (*create)();
    const KOVOMModule* module;
};
struct Interface {
    IID id;
    const KOVOMModule* module;
};

/// What modules bring besides their bindings. Never destroyed, like the metaclasses.
struct ModuleRegister {
    std::map<std::string, void*> libraries; ///< by path, as dlopen gave them
    std::map<std::string, Creation, std::less<>> creations;
    std::map<std::string, Interface, std::less<>> interfaces;
    const KOVOMModule* registering = nullptr;
};

ModuleRegister& GetRegister()
{
    static auto& modules = *new ModuleRegister;
    return modules;
}

const KOVOMModule* FindModule(void* library)
{
    auto getModule = reinterpret_cast<const KOVOMModule* (*)()>(dlsym(library, "KOVGetModule"));
    return getModule ? getModule() : nullptr;
}

void RunRegistrations(const KOVOMModule* module)
{
    GetRegister().registering = module;
    for (auto entry = module->begin; entry != module->end; ++entry) (*entry)();
    GetRegister().registering = nullptr;
}

/// Reports the bindings that name a type or class which doesn't exist. The host's own are run before it reads its
/// catalogs.
void CheckBoundTypes(const KOVOMModule* module)
{
    for (const KOVMetaClass* type : KOVMetaClass::GetAll())
        for (auto& binding : type->GetBindings())
            if (!type->IsDefined() && binding->module == module)
                KOVAnnAssert(binding->interfaceName, ("No such type: " + type->GetName()).c_str());
}

[[maybe_unused]] const bool HostRegistered = (RunRegistrations(KOVThisModule()), true);

} // namespace

void KOVBind(const KOVBinding& binding, std::initializer_list<const char*> types)
{
    KOVBinding entry = binding;
    entry.module = GetRegister().registering;
    for (const char* type : types)
        if (!KOVMetaClass::Get(type)->Bind(entry)) KOVAnnAssert(binding.interfaceName, "Bound twice on a type");
}

void KOVDefineType(const char* name, const char* baseName)
{
    KOVMetaClass::Define(name, baseName, KOVClassKind::Implementation);
}

void KOVRegisterInterface(const char* name, const IID& id)
{
    GetRegister().interfaces.insert_or_assign(name, Interface{id, GetRegister().registering});
}

void KOVRegisterCreation(const char* className, KOVBaseUnknown* (*create)())
{
    GetRegister().creations.insert_or_assign(className, Creation{create, GetRegister().registering});
}

void KOVRegisterModule(const KOVOMModule* module)
{
    RunRegistrations(module);
    CheckBoundTypes(module);
}

bool KOVUnregisterModule(const KOVOMModule* module)
{
    if (!KOVMetaClass::RemoveBindings(module)) return false;
    auto isOfModule = [module](auto& entry) { return entry.second.module == module; };
    std::erase_if(GetRegister().creations, isOfModule);
    std::erase_if(GetRegister().interfaces, isOfModule);
    return true;
}

HRESULT KOVLoadLibrary(const char* path)
{
    if (GetRegister().libraries.count(path)) return S_FALSE;
    void* library = dlopen(path, RTLD_NOW | RTLD_LOCAL);
    if (!library) {
        KOVSysLogError(dlerror());
        return E_FAIL;
    }
    const auto& libraries = GetRegister().libraries;
    const bool known =
        std::any_of(libraries.begin(), libraries.end(), [=](auto& each) { return each.second == library; });
    const KOVOMModule* module = FindModule(library);
    if (known || !module) {
        dlclose(library);
        return known ? S_FALSE : E_FAIL;
    }
    KOVRegisterModule(module);
    GetRegister().libraries.emplace(path, library);
    return S_OK;
}

HRESULT KOVUnloadLibrary(const char* path)
{
    auto loaded = GetRegister().libraries.find(path);
    if (loaded == GetRegister().libraries.end()) return S_FALSE;
    if (!KOVUnregisterModule(FindModule(loaded->second))) return E_FAIL;
    dlclose(loaded->second);
    GetRegister().libraries.erase(loaded);
    return S_OK;
}

HRESULT KOVInstantiateComponent(const char* className, const IID& id, void** object)
{
    *object = nullptr;
    auto creation = GetRegister().creations.find(className);
    if (creation == GetRegister().creations.end()) return E_FAIL;
    const KOVBaseUnknown_var made(creation->second.create());
    return made->QueryInterface(id, object);
}

const IID* KOVFindInterface(const char* name)
{
    auto found = GetRegister().interfaces.find(name);
    return found == GetRegister().interfaces.end() ? nullptr : &found->second.id;
}
