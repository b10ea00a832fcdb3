#pragma once
#include "KOVSpecLifeCycleObjectExt.h"
#include <initializer_list>

/// The end of an annotation: the recorder of undo, the subscriptions and the templates that use it hear of it, and with
/// the last presentation of a definition goes the connection to its geometry. That of tables derives from it.
class KOVEDrwAnnotationLifeCycleObject : public KOVSpecLifeCycleObjectExt {
public:
    using KOVSpecLifeCycleObjectExt::KOVSpecLifeCycleObjectExt;
    void remove(int mode) override;
};

/// Deletes the geometry connection of a feature that ends, unless others that offer one of the interfaces use it too. The
/// message is reported when the connection can't let go of its geometry.
void KOVRemoveLastConnection(KOVBaseUnknown* feature, std::initializer_list<IID> userInterfaces, const char* message);
