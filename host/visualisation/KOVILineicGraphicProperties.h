#pragma once
#include "KOVInterface.h"
#include "KOVVisPropertiesValues.h"

KOV_DECLARE_HANDLE(KOVILineicGraphicProperties);

/// The look of an object's lines, as far as it has one of its own.
class KOVILineicGraphicProperties : public KOVBaseUnknown {
    KOV_INTERFACE(KOVILineicGraphicProperties, KOVBaseUnknown)
public:
    virtual void SetColor(int red, int green, int blue) = 0;
    /// False when the object has no colour of its own.
    virtual bool GetColor(int& red, int& green, int& blue) = 0;
    virtual void SetThickness(int thickness) = 0;
    /// 0 when the object has none of its own.
    virtual int GetThickness() = 0;
    virtual void SetLineType(int lineType) = 0;
    /// 0 when the object has none of its own.
    virtual int GetLineType() = 0;
};

/// The host's: what was set as a graphic property of the object's lines.
class KOVExtILineicGraphicProperties : public KOVBaseUnknown {
public:
    using KOVBaseUnknown::KOVBaseUnknown;
    virtual void SetColor(int red, int green, int blue);
    virtual bool GetColor(int& red, int& green, int& blue);
    virtual void SetThickness(int thickness);
    virtual int GetThickness();
    virtual void SetLineType(int lineType);
    virtual int GetLineType();

protected:
    /// What was set; and where it is to be kept, beside what else was.
    virtual KOVVisPropertiesValues Read();
    virtual void Write(const KOVVisPropertiesValues& values);
};
