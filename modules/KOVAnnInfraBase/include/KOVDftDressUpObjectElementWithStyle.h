#pragma once
#include "KOVIDftElementWithStyle.h"
#include "KOVUnicodeString.h"

KOV_DECLARE_HANDLE(KOVIDftElementWithLeader);
KOV_DECLARE_HANDLE(KOVIDrwAnnotationComponent);
KOV_DECLARE_HANDLE(KOVIDrwTextProperties);
KOV_DECLARE_HANDLE(KOVIVisProperties);
enum KOVSymbolType : int;

/// Base of what applies drafting styles to annotations, tables and arrows. Each step writes what the style says under a
/// prefix, such as "Text" or "Leader", or else its default; E_FAIL when there is nothing to write to.
class KOVDftDressUpObjectElementWithStyle : public KOVIDftElementWithStyle {
public:
    using KOVIDftElementWithStyle::KOVIDftElementWithStyle;
    /// Styles for the object's own type.
    HRESULT GetCompliantStyleTypes(KOVListValKOVUnicodeString& types) override;

protected:
    /// Whether a style is for an object of this kind.
    bool Takes(const KOVIDftStyle_var& style);
    /// What the styles of the object are for, as "Arrow".
    virtual HRESULT GetObjectType(KOVUnicodeString& type) = 0;

    virtual HRESULT SetFontProperties(const KOVIDftStyle_var& style, const char* prefix,
                                      const KOVIDrwTextProperties_var& text, DftStyleApplyMode mode);
    /// Writes the colour, line type and thickness for a part of the object; 0 is the whole.
    virtual HRESULT SetGraphicProperties(const KOVIDftStyle_var& style, const char* prefix,
                                         const KOVIVisProperties_var& properties, unsigned part);
    virtual HRESULT SetFrameProperties(const KOVIDftStyle_var& style, const char* prefix,
                                       const KOVIDrwTextProperties_var& text);
    virtual HRESULT SetAnchorProperties(const KOVIDftStyle_var& style, const char* prefix,
                                        const KOVIDrwTextProperties_var& text);
    virtual HRESULT SetBlankingProperties(const KOVIDftStyle_var& style, const char* prefix,
                                          const KOVIDrwTextProperties_var& text);
    virtual HRESULT SetOrientationProperties(const KOVIDftStyle_var& style, const char* prefix,
                                             const KOVIDrwAnnotationComponent_var& component);
    /// How leaders leave the object and, when it has some, their symbols and anchor points; also those in space.
    virtual HRESULT SetLeaderProperties(const KOVIDftStyle_var& style, const char* prefix,
                                        const KOVIDftElementWithLeader_var& element);

    /// How far leaders run straight where the style doesn't say it.
    virtual double GetDefaultLeaderAnchorDelta() { return 0; }
    virtual int GetNbAnchorPoints(bool extended, const KOVIDftElementWithLeader_var& element);
    /// The symbol that the standards call by that name; -1 when there is none.
    virtual KOVSymbolType GetSymbolTypeFromEnum(const KOVUnicodeString& name);
};
