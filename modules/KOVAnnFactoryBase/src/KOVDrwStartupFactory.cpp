/*
 * Holds the names of one startup for two uses: GetStartup looks it up, and the inherited
 * CreateNewFeatInstance instantiates it. Both read the names through GetInitSUH, so SetStartup
 * changes them together.
 */
#include "KOVDrwStartupFactory.h"
#include "KOVAnnStartup.h"

KOVISpecObject_var KOVDrwStartupFactory::GetStartup()
{
    KOVUnicodeString type, clientId, catalog;
    GetInitSUH(type, clientId, catalog);
    // The kind is fixed at construction; SetStartup can't widen it.
    return KOVFindStartup(type.ConvertToUTF8().c_str(), clientId.ConvertToUTF8().c_str(),
                          catalog.ConvertToUTF8().c_str(), kind_);
}

void KOVDrwStartupFactory::SetStartup(const KOVUnicodeString& type, const KOVUnicodeString& clientId,
                                      const KOVUnicodeString& catalog)
{
    startupType_ = type;
    clientId_ = clientId;
    catalog_ = catalog;
}

void KOVDrwStartupFactory::GetInitSUH(KOVUnicodeString& startupType, KOVUnicodeString& clientId,
                                      KOVUnicodeString& catalogName)
{
    startupType = startupType_;
    clientId = clientId_;
    catalogName = catalog_;
}
