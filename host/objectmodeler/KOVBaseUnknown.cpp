#include "KOVBaseUnknown.h"
#include "KOVInterface.h"
#include "KOVMetaClass.h"
#include "KOVNullHandleError.h"

/// What serves an object: each extension and forwarder, by the slots that its metaclass gives out, and in the order in
/// which they were made.
struct KOVObjectExtensions {
    struct Made {
        KOVBaseUnknown* object;
        const KOVBinding* binding;
    };
    std::vector<void*> slots;
    std::vector<Made> made;

    KOVBaseUnknown* Keep(KOVBaseUnknown* object, const KOVBinding* binding)
    {
        made.push_back({object, binding});
        ++binding->alive;
        return object;
    }
    ~KOVObjectExtensions()
    {
        while (!made.empty()) {
            Made last = made.back();
            made.pop_back();
            delete last.object;
            --last.binding->alive;
        }
    }
    /// Stands in an object whose extensions are destroyed: it gets no new ones.
    static KOVObjectExtensions* Ended()
    {
        static auto* const ended = new KOVObjectExtensions;
        return ended;
    }
};

/// What all weak references on one object share.
struct KOVWeakAnchor {
    KOVBaseUnknown* object;
    std::uint32_t references;

    void Release()
    {
        if (--references == 0) delete this;
    }
};

namespace {

/// Marks the slot of an extension whose constructor is running: until it returns, the interfaces that this extension
/// implements don't exist yet.
char UnderConstruction;

/// The place is a copy: a constructor may define a class, and then the metaclasses look everything up anew.
void* MakeInterface(KOVBaseUnknown* object, KOVObjectExtensions& extensions, const KOVMetaClass::Place place)
{
    const std::size_t needed = std::max(place.face, place.extension) + 1;
    if (extensions.slots.size() < needed) extensions.slots.resize(needed);

    const KOVBinding* binding = place.binding;
    void* extension = extensions.slots[place.extension];
    if (extension == &UnderConstruction) return nullptr;
    if (!extension) {
        extensions.slots[place.extension] = &UnderConstruction;
        try {
            extension = extensions.Keep(binding->makeExtension(object), binding);
        } catch (...) {
            extensions.slots[place.extension] = nullptr;
            throw;
        }
        extensions.slots[place.extension] = extension;
    }
    auto* face = static_cast<KOVBaseUnknown*>(extension);
    if (binding->makeForwarder) face = extensions.Keep(binding->makeForwarder(face), binding);
    return extensions.slots[place.face] = binding->asInterface(face);
}

} // namespace

KOVBaseUnknown::~KOVBaseUnknown()
{
    DropWeakReferences();
    if (extensions_ != KOVObjectExtensions::Ended()) delete std::exchange(extensions_, KOVObjectExtensions::Ended());
}

void KOVBaseUnknown::Destroy()
{
    references_ = 1; // handles that an extension makes on its way out must not come here again
    DropWeakReferences();
    removed_ = true;
    delete std::exchange(extensions_, KOVObjectExtensions::Ended());
    delete this;
}

HRESULT KOVBaseUnknown::QueryInterface(const IID& id, void** out)
{
    if (impl_ != this) return impl_->QueryInterface(id, out);

    *out = nullptr;
    const KOVMetaClass::Place place = GetMetaObject()->Locate(id);
    if (!place.binding) {
        *out = DoCast(id);
    } else if (extensions_ && place.face < extensions_->slots.size() && extensions_->slots[place.face]) {
        *out = extensions_->slots[place.face];
    } else if (extensions_ != KOVObjectExtensions::Ended()) {
        if (!extensions_) extensions_ = new KOVObjectExtensions; // most objects are never asked for an extension
        // A constructor may make and drop handles on an object that nobody holds yet.
        struct Hold {
            std::uint32_t& references;
            explicit Hold(std::uint32_t& counted) : references(counted) { ++references; }
            ~Hold() { --references; }
        } const hold(references_);
        *out = MakeInterface(this, *extensions_, place);
    }
    if (!*out) return E_NOINTERFACE;
    AddRef();
    return S_OK;
}

bool KOVBaseUnknown::HasInterface(const IID& id)
{
    void* found = nullptr;
    if (Failed(QueryInterface(id, &found))) return false;
    Release();
    return true;
}

HRESULT KOVBaseUnknown::ChangeComponentState(KOVComponentState from, KOVComponentState to, void* context)
{
    if (impl_ != this || !extensions_) return S_OK;
    HRESULT result = S_OK;
    for (std::size_t i = 0; i < extensions_->made.size(); ++i) // one may make others
        if (Failed(extensions_->made[i].object->ChangeComponentState(from, to, context))) result = E_FAIL;
    return result;
}

void* KOVBaseUnknown::DoCast(const IID& id) { return id == ClassId() ? this : nullptr; }

const char* KOVBaseUnknown::IsA() const { return GetMetaObject()->GetName().c_str(); }

bool KOVBaseUnknown::IsAKindOf(const char* className) const { return GetMetaObject()->IsAKindOf(className); }

const IID& KOVBaseUnknown::ClassId()
{
    static constexpr IID id = KOVMakeIID("KOVBaseUnknown");
    return id;
}

KOVMetaClass* KOVBaseUnknown::MetaObject()
{
    static KOVMetaClass* const metaClass = KOVMetaClass::Get("KOVBaseUnknown");
    return metaClass;
}

void KOVBaseUnknown::SetRemoved()
{
    impl_->removed_ = true;
    impl_->DropWeakReferences();
}

void KOVBaseUnknown::DropWeakReferences()
{
    if (!anchor_) return;
    anchor_->object = nullptr;
    std::exchange(anchor_, nullptr)->Release();
}

KOVBaseUnknown_WR::KOVBaseUnknown_WR(const KOVBaseUnknown* object)
{
    if (!object || object->IsNull()) return;
    KOVBaseUnknown* impl = object->GetImpl();
    if (!impl->anchor_) impl->anchor_ = new KOVWeakAnchor{impl, 1};
    anchor_ = impl->anchor_;
    ++anchor_->references;
}

KOVBaseUnknown_WR::KOVBaseUnknown_WR(const KOVBaseUnknown_WR& other) : anchor_(other.anchor_)
{
    if (anchor_) ++anchor_->references;
}

KOVBaseUnknown_WR::~KOVBaseUnknown_WR()
{
    if (anchor_) anchor_->Release();
}

KOVBaseUnknown_var KOVBaseUnknown_WR::Get() const { return anchor_ ? anchor_->object : nullptr; }

KOVBaseUnknown_WR::operator bool() const { return anchor_ && anchor_->object; }

void KOVThrowNullHandle(const char* interfaceName) { throw KOVNullHandleError(interfaceName); }

KOVMetaClass* KOVDefineClass(const char* name, KOVMetaClass* base)
{
    return KOVMetaClass::Define(name, base->GetName(), KOVClassKind::Implementation);
}
