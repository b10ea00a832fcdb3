#pragma once
#include "KOVCollections.h"
#include "KOVInterface.h"

/// Path of model objects, from the top down to a leaf.
class KOVPathElement {
public:
    explicit KOVPathElement(KOVBaseUnknown* object = nullptr)
    {
        if (object) AddChildElement(object);
    }

    int GetSize() const { return elements_.Size(); }
    /// Counted from 1 at the top; null outside the path.
    KOVBaseUnknown_var GetElement(int position) const { return elements_.GetAt(position); }
    /// Position of an object; 0 when it isn't there.
    int Locate(const KOVBaseUnknown* object) const
    {
        int position = GetSize();
        while (position > 0 && !elements_[position]->IsEqual(object)) --position;
        return position;
    }
    KOVBaseUnknown_var GetLeaf() const { return GetElement(GetSize()); }
    void AddChildElement(const KOVBaseUnknown_var& object) { elements_.Append(object->GetImpl()); }
    void RemoveElements() { elements_.RemoveAll(); }
    /// The lowest element that offers an interface, as that interface.
    template <class I> KOVHandle<I> FindElement() const
    {
        for (int position = GetSize(); position >= 1; --position)
            if (KOVHandle<I> found = GetElement(position)) return found;
        return nullptr;
    }

private:
    KOVListValKOVBaseUnknown_var elements_;
};
