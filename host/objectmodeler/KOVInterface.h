#pragma once
#include "KOVBaseUnknown.h"

/// Opens the body of an interface: its identity, its name and its constructors.
#define KOV_INTERFACE(Class, Parent) KOV_INTERFACE_WITH_ID(Class, Parent, KOVMakeIID(#Class))

/// The same for an interface with a fixed identifier.
#define KOV_INTERFACE_WITH_ID(Class, Parent, ...)                                                                      \
public:                                                                                                                \
    using Parent::Parent;                                                                                              \
    using ParentClass = Parent;                                                                                        \
    static const IID& ClassId()                                                                                        \
    {                                                                                                                  \
        static constexpr IID id = __VA_ARGS__;                                                                         \
        return id;                                                                                                     \
    }                                                                                                                  \
    static const char* ClassName() { return #Class; }                                                                  \
                                                                                                                       \
protected:                                                                                                             \
    void* DoCast(const IID& id) override { return id == ClassId() ? this : Parent::DoCast(id); }                       \
                                                                                                                       \
private:

/// Opens the body of a class with identity that is no interface: a notification, a representation, a value.
#define KOV_CLASS(Class, Parent)                                                                                       \
    KOV_INTERFACE(Class, Parent)                                                                                       \
public:                                                                                                                \
    static KOVMetaClass* MetaObject()                                                                                  \
    {                                                                                                                  \
        static KOVMetaClass* const metaClass = KOVDefineClass(#Class, Parent::MetaObject());                           \
        return metaClass;                                                                                              \
    }                                                                                                                  \
                                                                                                                       \
protected:                                                                                                             \
    KOVMetaClass* DoGetMetaObject() const override { return MetaObject(); }                                            \
                                                                                                                       \
private:                                                                                                               \
    static inline KOVMetaClass* const known_ = MetaObject(); /* bindings may name the class before it has an object */

KOVMetaClass* KOVDefineClass(const char* name, KOVMetaClass* base);

/// Base of every forwarder. The forwarder of an interface is one template, TIE<Interface>, derived from that of the
/// parent interface; it passes each call to the extension that implements it. It is generated from the interface, in a
/// header of its own: see Forwarders.cmake.
template <class C, class I> class KOVTie : public I {
public:
    explicit KOVTie(C* implementation) : I(implementation), implementation_(implementation) {}

protected:
    C* const implementation_;
};

/// The object as a T, or null when it is of another class; carries no reference.
template <class T> T* KOVSysDynamicCast(KOVBaseUnknown* object)
{
    return object ? static_cast<T*>(object->CastImpl(T::ClassId())) : nullptr;
}
