#pragma once
#include "KOVAnnCloningVisitor.h"

/// Runs one instantiation: copies the template, has each copy visited and announces the result.
class InstantiationStrategy {
public:
    InstantiationStrategy(KOVAnnCloningVisitor& visitor, const KOVAnnInstantiation& instantiation)
        : visitor_(visitor), instantiation_(instantiation)
    {
    }
    virtual ~InstantiationStrategy() = default;

    /// Leaves nothing behind when it fails.
    HRESULT Instantiate(KOVBaseUnknown_var& instance);

protected:
    /// Whether the template can be instantiated.
    virtual HRESULT CheckTemplate() = 0;

    const KOVAnnInstantiation& GetInstantiation() const { return instantiation_; }

private:
    HRESULT CloneTemplate(KOVOsmCloningService& cloning);
    HRESULT Complete();

    KOVAnnCloningVisitor& visitor_;
    const KOVAnnInstantiation& instantiation_;
};

class DefaultInstantiationStrategy : public InstantiationStrategy {
public:
    using InstantiationStrategy::InstantiationStrategy;

protected:
    HRESULT CheckTemplate() override { return S_OK; }
};

/// For texts whose templates wait for a value.
class TextTemplateInstantiationStrategy : public InstantiationStrategy {
public:
    TextTemplateInstantiationStrategy(KOVAnnCloningVisitor& visitor, const KOVAnnInstantiation& instantiation,
                                      KOVBaseUnknown* value)
        : InstantiationStrategy(visitor, instantiation), value_(value)
    {
    }

protected:
    HRESULT CheckTemplate() override;

private:
    KOVBaseUnknown* const value_;
};
