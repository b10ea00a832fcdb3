#pragma once
#include "KOVIAlias.h"
#include "KOVTrace.h"
#include <cstdint>
#include <string>

/// Name and address of an object's implementation for one line of a trace; costs nothing while the trace is inactive.
class KOVTracedObject {
public:
    KOVTracedObject(const KOVTrace& trace, KOVBaseUnknown* object)
    {
        if (!trace.IsActive() || !object) return;
        name_ = KOVDibAliasName(object->GetImpl()).ConvertToUTF8();
        address_ = unsigned(reinterpret_cast<std::uintptr_t>(object->GetImpl()));
    }
    const char* Name() const { return name_.c_str(); }
    /// The low 32 bits, which the traces print.
    unsigned Address() const { return address_; }

private:
    std::string name_;
    unsigned address_ = 0;
};

/// A scope of a trace that begins with the object that it is about.
class KOVTracedScope {
public:
    KOVTracedScope(const KOVTrace& trace, const char* label, KOVBaseUnknown* object)
        : object_(trace, object), scope_(trace, label, " name=%s @=%X\n", object_.Name(), object_.Address())
    {
    }
    /// With the object on a line of its own, behind some words.
    KOVTracedScope(const KOVTrace& trace, const char* label, const char* words, KOVBaseUnknown* object)
        : object_(trace, object), scope_(trace, label, "\n")
    {
        trace.Print("%s%sname=%s @=%X\n", KOVDibIndentation(), words, object_.Name(), object_.Address());
    }

private:
    const KOVTracedObject object_;
    const KOVDibTraAutoInOutAndIndent scope_;
};
