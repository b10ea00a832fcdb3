#pragma once
#include "KOVInterface.h"
#include <initializer_list>

// Bindings are data: one line beside an implementation says which interface it serves on which types. Each line is a
// registration function whose address lies in the data section "ozvom"; the linker bounds that section, the library's
// module object hands it to the host, and the host runs what it finds there.

using KOVRegistration = void (*)();
struct KOVOMModule;

/// What a class or a binding declares itself to be.
enum class KOVClassKind {
    Implementation = 1, ///< a plain class without feature type
    DataExtension = 2,  ///< an extension that may keep data, one for each object, reached through forwarders
    CodeExtension = 4,  ///< an extension that derives from the interface it implements and is handed out itself
    FeatureType = 10,   ///< a type of features, from a catalog
};

/// One dictionary entry: an interface, and how an object of some type comes by it. It also serves the interfaces that
/// this one derives from, where the type has no entry for them.
struct KOVBinding {
    IID interfaceId;
    const char* interfaceName;
    const char* className; ///< the extension class; null where the binding masks an inherited one
    KOVClassKind kind;
    KOVBaseUnknown* (*makeExtension)(KOVBaseUnknown* object);
    KOVBaseUnknown* (*makeForwarder)(KOVBaseUnknown* extension); ///< null for a class that derives from its interface
    void* (*asInterface)(KOVBaseUnknown* face);                  ///< the interface on the forwarder or extension
    bool (*derivesFrom)(const IID& interfaceId);
    const KOVOMModule* module = nullptr;
    mutable int alive = 0; ///< extensions and forwarders made from it that still exist
};

/// Enters a binding on each type; called while the host registers a module.
void KOVBind(const KOVBinding& binding, std::initializer_list<const char*> types);
void KOVDefineType(const char* name, const char* baseName);
void KOVRegisterInterface(const char* name, const IID& id);
void KOVRegisterCreation(const char* className, KOVBaseUnknown* (*create)());

template <class C> KOVBaseUnknown* KOVMakeExtension(KOVBaseUnknown* object) { return new C(object); }
template <class I> void* KOVAsInterface(KOVBaseUnknown* face) { return static_cast<I*>(face); }
template <class I> bool KOVDerivesFrom(const IID& interfaceId)
{
    using Parent = typename I::ParentClass;
    if constexpr (std::is_same_v<Parent, KOVBaseUnknown>)
        return false;
    else
        return interfaceId == Parent::ClassId() || KOVDerivesFrom<Parent>(interfaceId);
}

#define KOV_JOIN_(a, b) a##b
#define KOV_JOIN(a, b) KOV_JOIN_(a, b)
#define KOV_REGISTER(...)                                                                                              \
    namespace {                                                                                                        \
    void KOV_JOIN(KOVRegistration, __LINE__)() { __VA_ARGS__; }                                                        \
    [[gnu::used, gnu::section("ozvom")]] const KOVRegistration                                                         \
        KOV_JOIN(KOVRegistrationEntry, __LINE__) = KOV_JOIN(KOVRegistration, __LINE__);                                \
    }

/// Class C, derived from an adapter chain or serving several interfaces, implements I on the types through a forwarder,
/// which stands in the generated header "TIE<I>.h".
#define KOV_TIE(I, C, ...)                                                                                             \
    KOV_REGISTER(KOVBind(                                                                                              \
        {I::ClassId(), #I, #C, KOVClassKind::DataExtension, KOVMakeExtension<C>,                                       \
         [](KOVBaseUnknown* extension) -> KOVBaseUnknown* { return new TIE##I<C>(static_cast<C*>(extension)); },       \
         KOVAsInterface<I>, KOVDerivesFrom<I>},                                                                        \
        {__VA_ARGS__}))

/// Class C derives from I and implements it on the types.
#define KOV_BOA(I, C, ...)                                                                                             \
    KOV_REGISTER(KOVBind({I::ClassId(), #I, #C, KOVClassKind::CodeExtension, KOVMakeExtension<C>, nullptr,             \
                          KOVAsInterface<I>, KOVDerivesFrom<I>},                                                       \
                         {__VA_ARGS__}))

/// The types, and those below them, don't have I though a type above them does.
#define KOV_MASK(I, ...)                                                                                               \
    KOV_REGISTER(KOVBind(                                                                                              \
        {I::ClassId(), #I, nullptr, KOVClassKind::Implementation, nullptr, nullptr, nullptr, nullptr}, {__VA_ARGS__}))

/// A type that bindings may name though no catalog has it and no KOV_CLASS is called so.
#define KOV_DEFINE_TYPE(Name, BaseName) KOV_REGISTER(KOVDefineType(Name, BaseName))

/// An interface that the library defines: the host finds its identifier by name.
#define KOV_DEFINE_INTERFACE(I) KOV_REGISTER(KOVRegisterInterface(#I, I::ClassId()))

/// A class that can be made by its name, without arguments.
#define KOV_CREATE(C) KOV_REGISTER(KOVRegisterCreation(#C, []() -> KOVBaseUnknown* { return new C; }))
