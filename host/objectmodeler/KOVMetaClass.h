#pragma once
#include "KOVBinding.h"
#include <cstddef>
#include <cstring>
#include <memory>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

/// A class or feature type: its name, its base, and the extensions bound to it. All metaclasses together are the
/// class dictionary; they live as long as the process, bindings as long as the module that brought them.
class KOVMetaClass {
public:
    /// The metaclass of that name, or null.
    static KOVMetaClass* Find(std::string_view name);
    /// The metaclass of that name, made when there is none yet: bindings may name a type before its catalog is read.
    static KOVMetaClass* Get(std::string_view name);
    /// Gives a metaclass its base and kind.
    static KOVMetaClass* Define(std::string_view name, std::string_view baseName, KOVClassKind kind);
    static std::vector<KOVMetaClass*> GetAll();

    const std::string& GetName() const { return name_; }
    KOVClassKind GetKind() const { return kind_; }
    /// False when only bindings name it: no catalog has such a type, and no class is or derives from it.
    bool IsDefined() const { return defined_; }
    bool IsAKindOf(std::string_view name) const;
    bool IsAKindOf(const KOVMetaClass* other) const;

    /// Binds an interface; answers false, and leaves the first binding, when this very type already has one.
    bool Bind(const KOVBinding& binding);
    /// The binding of this type or the nearest type above it, masked ones being none; null when there is none.
    const KOVBinding* FindBinding(const IID& interfaceId) const;
    const std::vector<std::unique_ptr<KOVBinding>>& GetBindings() const { return bindings_; }
    /// Takes away all bindings, on any type, that a module brought; false, and nothing happens, while an extension
    /// made from one of them is alive.
    static bool RemoveBindings(const KOVOMModule* module);

    /// Where an object of this type keeps an interface and the extension that implements it.
    struct Place {
        const KOVBinding* binding = nullptr; ///< null when no extension serves the interface
        std::uint32_t face = 0, extension = 0;
    };
    /// One look-up once the interface was asked for on this type.
    Place Locate(const IID& interfaceId)
    {
        const Place* known = places_.Find(interfaceId);
        return known ? *known : Resolve(interfaceId);
    }

private:
    /// The places by interface. Handles ask for them all the time, so this is a hash table without chains.
    class Places {
    public:
        const Place* Find(const IID& id) const
        {
            if (entries_.empty()) return nullptr;
            const Entry& entry = entries_[Locate(id)];
            return entry.isUsed ? &entry.place : nullptr;
        }
        void Add(const IID& id, const Place& place);
        void Clear() { entries_.clear(), count_ = 0; }

    private:
        struct Entry {
            std::uint64_t key[2];
            Place place;
            bool isUsed = false;
        };
        /// The entry of an interface, or the one where it belongs.
        std::size_t Locate(const IID& id) const
        {
            std::uint64_t key[2];
            std::memcpy(key, &id, sizeof key);
            const std::size_t mask = entries_.size() - 1; // the size is a power of two
            std::size_t at = KOVHashIID()(id) & mask;
            while (entries_[at].isUsed && (entries_[at].key[0] != key[0] || entries_[at].key[1] != key[1]))
                at = (at + 1) & mask;
            return at;
        }
        std::vector<Entry> entries_;
        std::size_t count_ = 0;
    };

    explicit KOVMetaClass(std::string name) : name_(std::move(name)) {}
    Place Resolve(const IID& interfaceId);
    static void ForgetPlaces();
    std::uint32_t GetSlot(const std::string& name) { return slots_.emplace(name, slots_.size()).first->second; }

    const std::string name_;
    KOVMetaClass* base_ = nullptr;
    KOVClassKind kind_ = KOVClassKind::Implementation;
    bool defined_ = false;
    std::vector<std::unique_ptr<KOVBinding>> bindings_;
    Places places_;
    // Slots outlive the places, since objects that exist when a library comes or goes keep what they have.
    std::unordered_map<std::string, std::uint32_t> slots_;
};
