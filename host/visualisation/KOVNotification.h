#pragma once
#include "KOVInterface.h"
#include "KOVVisPropertiesValues.h"

KOV_DECLARE_HANDLE(KOVModelNotification);

/// Root of what is told about the model; told apart by class name. It may stand on the stack for the time of one
/// dispatch, so nobody takes a handle to what he is told: who wants to keep it keeps a clone.
class KOVNotification : public KOVBaseUnknown {
    KOV_CLASS(KOVNotification, KOVBaseUnknown)
public:
    KOVNotification() = default;
    KOVNotification(const KOVNotification&) : KOVBaseUnknown() {}
};

/// Something happened to one model object.
class KOVModelNotification : public KOVNotification {
    KOV_CLASS(KOVModelNotification, KOVNotification)
public:
    explicit KOVModelNotification(KOVBaseUnknown* object) : object_(object ? object->GetImpl() : nullptr) {}
    const KOVBaseUnknown_var& GetModelObject() const { return object_; }
    /// Whether only something that lies in the object changed.
    virtual bool IsOfPart() const { return false; }
    /// A copy of the same class; null for a class without copies.
    virtual KOVModelNotification_var Clone() const { return nullptr; }

private:
    const KOVBaseUnknown_var object_;
};

class KOVCreate : public KOVModelNotification {
    KOV_CLASS(KOVCreate, KOVModelNotification)
public:
    /// An object, what it belongs to, and 0.
    KOVCreate(KOVBaseUnknown* object, KOVBaseUnknown*, int) : KOVModelNotification(object) {}
    KOVModelNotification_var Clone() const override { return new KOVCreate(*this); }
};

class KOVDelete : public KOVModelNotification {
    KOV_CLASS(KOVDelete, KOVModelNotification)
public:
    explicit KOVDelete(KOVBaseUnknown* object) : KOVModelNotification(object) {}
    KOVModelNotification_var Clone() const override { return new KOVDelete(*this); }
};

/// A modification seen through one interface of the object.
class KOVModify : public KOVModelNotification {
    KOV_CLASS(KOVModify, KOVModelNotification)
public:
    KOVModify(KOVBaseUnknown* object, const IID& interfaceId, int)
        : KOVModelNotification(object), interfaceId_(interfaceId)
    {
    }
    const IID& GetInterfaceId() const { return interfaceId_; }
    KOVModelNotification_var Clone() const override { return new KOVModify(*this); }

private:
    const IID interfaceId_;
};

/// The object only moved or changed its form.
class KOVModifyGeometry : public KOVModify {
    KOV_CLASS(KOVModifyGeometry, KOVModify)
public:
    explicit KOVModifyGeometry(KOVBaseUnknown* object) : KOVModify(object, KOVBaseUnknown::ClassId(), 0) {}
    KOVModelNotification_var Clone() const override { return new KOVModifyGeometry(*this); }
};

/// Graphic properties changed.
class KOVModifyVisProperties : public KOVModify {
    KOV_CLASS(KOVModifyVisProperties, KOVModify)
public:
    KOVModifyVisProperties(KOVBaseUnknown* object, int, KOVVisPropertyType type, const KOVVisPropertiesValues& values)
        : KOVModify(object, KOVBaseUnknown::ClassId(), 0), type_(type), values_(values)
    {
    }
    KOVVisPropertyType GetPropertyType() const { return type_; }
    const KOVVisPropertiesValues& GetValues() const { return values_; }
    KOVModelNotification_var Clone() const override { return new KOVModifyVisProperties(*this); }

private:
    const KOVVisPropertyType type_;
    const KOVVisPropertiesValues values_;
};

/// Other layers are shown.
class KOVModifyLayerFilter : public KOVModify {
    KOV_CLASS(KOVModifyLayerFilter, KOVModify)
public:
    explicit KOVModifyLayerFilter(KOVBaseUnknown* object) : KOVModify(object, KOVBaseUnknown::ClassId(), 0) {}
    KOVModelNotification_var Clone() const override { return new KOVModifyLayerFilter(*this); }
};
