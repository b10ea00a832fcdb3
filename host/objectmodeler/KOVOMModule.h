#pragma once
#include "KOVBinding.h"

/// What a library hands to the object modeler when it is loaded: the table of its registration functions.
struct KOVOMModule {
    const char* name;
    const KOVRegistration* begin;
    const KOVRegistration* end;
};

/// Defines `KOVThisModule`, the registrations of the library or program that it stands in.
/// The section has no bounds where there is no registration at all, hence `weak`.
#define KOV_LOCAL_MODULE(Name)                                                                                         \
    extern "C" {                                                                                                       \
    [[gnu::weak, gnu::visibility("hidden")]] extern const KOVRegistration __start_ozvom[], __stop_ozvom[];             \
    }                                                                                                                  \
    static const KOVOMModule* KOVThisModule()                                                                          \
    {                                                                                                                  \
        static const KOVOMModule module{Name, __start_ozvom, __stop_ozvom};                                            \
        return &module;                                                                                                \
    }

/// Stands once in each library that the host loads: the module object that it asks for.
#define KOV_MODULE(Name)                                                                                               \
    KOV_LOCAL_MODULE(Name)                                                                                             \
    extern "C" [[gnu::visibility("default")]] const KOVOMModule* KOVGetModule() { return KOVThisModule(); }

/// Loads a library and runs its registrations. S_FALSE when it was already loaded; E_FAIL when there is no such
/// library or it has no module object.
HRESULT KOVLoadLibrary(const char* path);
/// Takes the library's registrations back and unloads it. E_FAIL, and nothing is done, while an extension that it
/// made is still alive; S_FALSE when it was not loaded. Documents are closed first: what listens in them may be the
/// library's.
HRESULT KOVUnloadLibrary(const char* path);

/// Registers and unregisters a module that is part of the running program.
void KOVRegisterModule(const KOVOMModule* module);
bool KOVUnregisterModule(const KOVOMModule* module);

/// Makes an object by class name and writes the wanted interface, which carries a reference.
HRESULT KOVInstantiateComponent(const char* className, const IID& id, void** object);
/// The same as a handle; null when there is no such class, or when it doesn't offer the interface.
template <class I> KOVHandle<I> KOVInstantiate(const char* className)
{
    void* made = nullptr;
    KOVInstantiateComponent(className, I::ClassId(), &made);
    const KOVHandle<I> object(static_cast<I*>(made));
    if (object) object->Release(); // the handle has a reference of its own
    return object;
}
/// The identifier of an interface that a loaded library defines, or null.
const IID* KOVFindInterface(const char* name);
