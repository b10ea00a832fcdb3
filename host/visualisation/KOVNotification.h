#pragma once
#include "KOVInterface.h"
#include "KOVVisPropertiesValues.h"

/// Root of what is told about the model; told apart by class name.
class KOVNotification : public KOVBaseUnknown {
    KOV_CLASS(KOVNotification, KOVBaseUnknown)
};

/// Something happened to one model object.
class KOVModelNotification : public KOVNotification {
    KOV_CLASS(KOVModelNotification, KOVNotification)
public:
    explicit KOVModelNotification(KOVBaseUnknown* object) : object_(object ? object->GetImpl() : nullptr) {}
    const KOVBaseUnknown_var& GetModelObject() const { return object_; }

private:
    const KOVBaseUnknown_var object_;
};

class KOVCreate : public KOVModelNotification {
    KOV_CLASS(KOVCreate, KOVModelNotification)
public:
    KOVCreate(KOVBaseUnknown* object, KOVBaseUnknown* father, int mode)
        : KOVModelNotification(object), father_(father), mode_(mode)
    {
    }
    const KOVBaseUnknown_var& GetFather() const { return father_; }
    int GetMode() const { return mode_; }

private:
    const KOVBaseUnknown_var father_;
    const int mode_;
};

class KOVDelete : public KOVModelNotification {
    KOV_CLASS(KOVDelete, KOVModelNotification)
public:
    explicit KOVDelete(KOVBaseUnknown* object) : KOVModelNotification(object) {}
};

/// A modification seen through one interface of the object.
class KOVModify : public KOVModelNotification {
    KOV_CLASS(KOVModify, KOVModelNotification)
public:
    KOVModify(KOVBaseUnknown* object, const IID& interfaceId, int mode)
        : KOVModelNotification(object), interfaceId_(interfaceId), mode_(mode)
    {
    }
    const IID& GetInterfaceId() const { return interfaceId_; }
    int GetMode() const { return mode_; }

private:
    const IID interfaceId_;
    const int mode_;
};

class KOVModifyGeometry : public KOVModelNotification {
    KOV_CLASS(KOVModifyGeometry, KOVModelNotification)
public:
    explicit KOVModifyGeometry(KOVBaseUnknown* object) : KOVModelNotification(object) {}
};

/// Graphic properties changed.
class KOVModifyVisProperties : public KOVModelNotification {
    KOV_CLASS(KOVModifyVisProperties, KOVModelNotification)
public:
    KOVModifyVisProperties(KOVBaseUnknown* object, int geometryType, KOVVisPropertyType type,
                           const KOVVisPropertiesValues& values)
        : KOVModelNotification(object), geometryType_(geometryType), type_(type), values_(values)
    {
    }
    int GetGeometryType() const { return geometryType_; }
    KOVVisPropertyType GetPropertyType() const { return type_; }
    const KOVVisPropertiesValues& GetValues() const { return values_; }

private:
    const int geometryType_;
    const KOVVisPropertyType type_;
    const KOVVisPropertiesValues values_;
};
