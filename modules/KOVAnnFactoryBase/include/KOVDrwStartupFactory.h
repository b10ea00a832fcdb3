#pragma once
#include "KOVDrwGenericFactory.h"
#include "KOVUnicodeString.h"

/// Base of the factories that make features of one kind from any startup for it.
class KOVDrwStartupFactory : public KOVDrwGenericFactory {
public:
    /// Null, and reported, when the startup is not of the kind.
    KOVISpecObject_var GetStartup() override;

protected:
    KOVDrwStartupFactory(KOVBaseUnknown* target, const char* kind, const char* startupType, const char* catalog)
        : KOVDrwGenericFactory(target), kind_(kind), startupType_(startupType), catalog_(catalog)
    {
    }

    void SetStartup(const KOVUnicodeString& type, const KOVUnicodeString& clientId, const KOVUnicodeString& catalog);
    void GetInitSUH(KOVUnicodeString& startupType, KOVUnicodeString& clientId, KOVUnicodeString& catalogName) override;

private:
    const char* const kind_;
    KOVUnicodeString startupType_, clientId_, catalog_;
};
