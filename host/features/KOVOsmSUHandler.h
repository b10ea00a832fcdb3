#pragma once
#include "KOVInterface.h"
#include "KOVUnicodeString.h"
#include <string>

KOV_DECLARE_HANDLE(KOVISpecObject);
KOV_DECLARE_HANDLE(KOVIContainer);

/// Handle on a startup: the model of the features of one type in a catalog.
class KOVOsmSUHandler {
public:
    /// The client identifier is empty for the catalogs of the host. A catalog is found by its file name, whether it was
    /// opened before or not.
    KOVOsmSUHandler(const char* type, const char* clientId, const char* catalog);

    bool IsValid() const;
    /// Makes a feature with the startup's values in a container, without father. E_FAIL for an invalid handler.
    HRESULT Instanciate(const KOVIContainer_var& container, const KOVUnicodeString& name,
                        KOVISpecObject_var& feature) const;
    /// The startup itself, a feature whose type can be asked.
    HRESULT RetrieveStartup(KOVISpecObject_var& startup) const;

private:
    const std::string type_, catalog_;
};

/// S_OK for a startup; E_FAIL for a feature of a document, and for none.
HRESULT KOVSpecIsAStartUp(const KOVISpecObject_var& feature);
