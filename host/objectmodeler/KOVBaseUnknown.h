#pragma once
#include "KOVIID.h"
#include "KOVResult.h"
#include <type_traits>
#include <utility>

class KOVMetaClass;
struct KOVObjectExtensions;
struct KOVWeakAnchor;

/// Where an object stands in its life.
enum KOVComponentState : int {
    KOVComponentAlive = 1,
    KOVComponentRemoved = 2, ///< taken out of its document, or replaced
};

/// Root of every object.
///
/// An object is either the implementation itself (a feature, a representation, a listener) or is built on one and
/// serves it: extensions, and the forwarders that give an extension the face of an interface. What serves an object
/// belongs to it, is made once on first use and lives exactly as long. References on any of them count on the
/// implementation, so a handle to one interface keeps the whole object alive and there are no cycles.
class KOVBaseUnknown {
public:
    explicit KOVBaseUnknown(KOVBaseUnknown* served = nullptr) : impl_(served ? served->impl_ : this) {}
    KOVBaseUnknown(const KOVBaseUnknown&) = delete;
    KOVBaseUnknown& operator=(const KOVBaseUnknown&) = delete;
    virtual ~KOVBaseUnknown();

    void AddRef() { ++impl_->references_; }
    /// The last release destroys the object with everything that serves it.
    void Release()
    {
        if (--impl_->references_ == 0) impl_->Destroy();
    }

    /// Finds an interface of the whole object: first among the extensions bound to its type and the types above it,
    /// then on the object itself. Writes a pointer to the interface that carries a reference, or null.
    HRESULT QueryInterface(const IID& id, void** out);
    bool HasInterface(const IID& id);

    KOVBaseUnknown* GetImpl() const { return impl_; }
    /// Whether both stand for the same object, whatever interface or extension is held.
    bool IsEqual(const KOVBaseUnknown* other) const { return other && other->impl_ == impl_; }
    /// True once the object was removed from its document, though somebody may still hold it.
    bool IsNull() const { return impl_->removed_; }

    /// The object goes from one state to another, and with it everything that serves it: an extension overrides this to
    /// drop what it keeps. `context` is the host's own.
    virtual HRESULT ChangeComponentState(KOVComponentState from, KOVComponentState to, void* context);

    /// Metaclass of the implementation; a feature answers that of its feature type.
    KOVMetaClass* GetMetaObject() const { return impl_->DoGetMetaObject(); }
    const char* IsA() const;
    bool IsAKindOf(const char* className) const;

    static const IID& ClassId();
    static const char* ClassName() { return "KOVBaseUnknown"; }
    static KOVMetaClass* MetaObject();

    /// The part of the implementation with the given identity, without a reference, or null; extensions are not
    /// looked at. `KOVSysDynamicCast` is the way to ask for it.
    void* CastImpl(const IID& id) { return impl_->DoCast(id); }

protected:
    virtual KOVMetaClass* DoGetMetaObject() const { return MetaObject(); }
    virtual void* DoCast(const IID& id);
    /// Marks the object as removed: its weak references are dead from now on.
    void SetRemoved();

private:
    friend class KOVBaseUnknown_WR;
    void Destroy();
    void DropWeakReferences();

    KOVBaseUnknown* const impl_;
    std::uint32_t references_ = 0;
    bool removed_ = false;
    KOVObjectExtensions* extensions_ = nullptr;
    KOVWeakAnchor* anchor_ = nullptr;
};

/// Throws the error of a null handle that was dereferenced, with the interface that was expected.
[[noreturn]] void KOVThrowNullHandle(const char* interfaceName);

/// `KOVIFoo_var`, the handle of every object: casts on assignment by interface query, keeps the object alive,
/// and throws when it is dereferenced while null. Two handles are equal when they hold the same object.
/// Where a handle is only declared, passed or kept, `I` need not be complete.
template <class I> class KOVHandle {
public:
    KOVHandle() = default;
    KOVHandle(std::nullptr_t) {}
    KOVHandle(const KOVHandle& other) : KOVHandle(other.object_, Unchecked{}) {}
    KOVHandle(KOVHandle&& other) noexcept : object_(std::exchange(other.object_, nullptr)) {}
    template <class J> KOVHandle(J* object)
    {
        if constexpr (std::is_base_of_v<I, J>)
            Hold(object);
        else
            Cast(object);
    }
    template <class J> KOVHandle(const KOVHandle<J>& other)
    {
        if constexpr (std::is_same_v<I, KOVBaseUnknown>)
            Hold(other.GetObject());
        else
            Cast(other.GetObject());
    }
    ~KOVHandle()
    {
        if (object_) object_->Release();
    }
    KOVHandle& operator=(KOVHandle other) noexcept
    {
        std::swap(object_, other.object_);
        return *this;
    }

    I* operator->() const
    {
        if (!object_) KOVThrowNullHandle(I::ClassName());
        return static_cast<I*>(object_);
    }
    I& operator*() const { return *operator->(); }
    /// The interface, or null.
    I* Get() const { return static_cast<I*>(object_); }
    KOVBaseUnknown* GetObject() const { return object_; }

    explicit operator bool() const { return object_ != nullptr; }
    /// True for a null handle and for one whose object was removed from its document.
    bool IsNull() const { return !object_ || object_->IsNull(); }

    template <class J> bool operator==(const KOVHandle<J>& other) const { return IsSame(other.GetObject()); }
    bool operator==(const KOVBaseUnknown* other) const { return IsSame(other); }
    bool operator==(std::nullptr_t) const { return !object_; }

private:
    struct Unchecked {};
    KOVHandle(KOVBaseUnknown* object, Unchecked) { Hold(object); }
    void Hold(KOVBaseUnknown* object)
    {
        if ((object_ = object)) object_->AddRef();
    }
    void Cast(KOVBaseUnknown* object)
    {
        void* found = nullptr;
        if (object && Succeeded(object->QueryInterface(I::ClassId(), &found))) object_ = static_cast<I*>(found);
    }
    bool IsSame(const KOVBaseUnknown* other) const { return object_ ? object_->IsEqual(other) : !other; }

    KOVBaseUnknown* object_ = nullptr;
};

using KOVBaseUnknown_var = KOVHandle<KOVBaseUnknown>;

/// Declares a class and its handle, so that a header can name both without including the class.
#define KOV_DECLARE_HANDLE(Class)                                                                                      \
    class Class;                                                                                                       \
    using Class##_var = KOVHandle<Class>

/// Weak reference on an object, whatever interface it was made from: doesn't keep it alive, and is null as soon as
/// the object is gone or removed from its document.
class KOVBaseUnknown_WR {
public:
    KOVBaseUnknown_WR() = default;
    KOVBaseUnknown_WR(const KOVBaseUnknown* object);
    template <class I> KOVBaseUnknown_WR(const KOVHandle<I>& object) : KOVBaseUnknown_WR(object.GetObject()) {}
    KOVBaseUnknown_WR(const KOVBaseUnknown_WR& other);
    KOVBaseUnknown_WR(KOVBaseUnknown_WR&& other) noexcept : anchor_(std::exchange(other.anchor_, nullptr)) {}
    ~KOVBaseUnknown_WR();
    KOVBaseUnknown_WR& operator=(KOVBaseUnknown_WR other) noexcept
    {
        std::swap(anchor_, other.anchor_);
        return *this;
    }

    /// The object, or null.
    KOVBaseUnknown_var Get() const;
    explicit operator bool() const;
    bool operator==(const KOVBaseUnknown_WR& other) const { return anchor_ == other.anchor_; }

private:
    KOVWeakAnchor* anchor_ = nullptr;
};
