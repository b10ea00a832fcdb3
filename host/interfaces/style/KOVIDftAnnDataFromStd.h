#pragma once
#include "KOVCollections.h"
#include "KOVInterface.h"
#include "KOVUnicodeString.h"

KOV_DECLARE_HANDLE(KOVIDftAnnDataFromStd);

/// What a drafting standard says about symbols and frames of annotations.
///
/// Engineering and roughness symbols go by their keyword, as "<DIAMETER>", weld symbols by their plain name, as
/// "VGroove". A definition is the font file that draws the symbol and its character there. About an engineering symbol
/// the answer is S_OK when the standard defines it, KOV_S_NOTHANDLED when it is a built-in one, and S_FALSE when it is
/// unknown. Lists are emptied first unless said otherwise.
class KOVIDftAnnDataFromStd : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIDftAnnDataFromStd, KOVBaseUnknown)
public:
    /// "ISO", "ANSI", "JIS" or "ASME"; "ISO" for any other.
    virtual KOVUnicodeString GetStandardName() = 0;
    virtual int GetStandardVersion() = 0;

    virtual HRESULT CheckEngSymbol(const KOVUnicodeString& keyword) = 0;
    virtual bool IsWeldSymbol(const KOVUnicodeString& name) = 0;
    virtual bool IsRoughSymbol(const KOVUnicodeString& keyword) = 0;
    /// For an unknown symbol or font the symbol that stands in for such, with S_FALSE.
    virtual HRESULT GetEngSymbolDefinition(const KOVUnicodeString& keyword, KOVUnicodeString& font,
                                           KOVUnicodeString& character) = 0;
    virtual HRESULT GetEngSymbolList(KOVListValKOVUnicodeString& keywords) = 0;
    /// Icons of 16 and 22 pixels: the name of a resource, or a bitmap in Base64.
    virtual HRESULT GetEngSymbolIcons(const KOVUnicodeString& keyword, KOVUnicodeString& icon16,
                                      KOVUnicodeString& icon22) = 0;
    /// Forgets what was read; the next question reads the standard again.
    virtual HRESULT ResetHashData() = 0;

    /// S_OK also for an unknown name, which leaves font and character as they were.
    virtual HRESULT GetWeldSymbolDefinition(const KOVUnicodeString& name, KOVUnicodeString& font,
                                            KOVUnicodeString& character) = 0;
    virtual HRESULT GetWeldSymbolList(KOVListValKOVUnicodeString& names) = 0;
    virtual HRESULT GetWeldContourList(KOVListValKOVUnicodeString& names) = 0;
    virtual HRESULT GetWeldLetterList(KOVListValKOVUnicodeString& names) = 0;
    virtual HRESULT GetWeldSymbolIcons(const KOVUnicodeString& name, KOVUnicodeString& icon16,
                                       KOVUnicodeString& icon22) = 0;

    /// As for engineering symbols.
    virtual HRESULT GetRoughSymbolDefinition(const KOVUnicodeString& keyword, KOVUnicodeString& font,
                                             KOVUnicodeString& character) = 0;
    virtual HRESULT GetRoughParameterList(KOVListValKOVUnicodeString& keywords) = 0;
    virtual HRESULT GetRoughLaySymbolList(KOVListValKOVUnicodeString& keywords) = 0;
    virtual HRESULT GetRoughBaseLaySymbolList(KOVListValKOVUnicodeString& keywords) = 0;
    /// Appends to the list.
    virtual HRESULT GetRoughSymbolTypeList(KOVRawCollint& types) = 0;

    // The engineering symbols for the places of a tolerance frame, and for notes.
    virtual HRESULT GetToleranceValueSymbolList(KOVListValKOVUnicodeString& keywords) = 0;
    virtual HRESULT GetDatumReferenceSymbolList(KOVListValKOVUnicodeString& keywords) = 0;
    virtual HRESULT GetNotesSymbolList(KOVListValKOVUnicodeString& keywords) = 0;

    /// Number of a frame, as in `KOVDrwFrameType`; 0 and E_FAIL for an unknown name.
    virtual HRESULT GetFrameTypeFromName(const KOVUnicodeString& name, int& type) = 0;
    virtual HRESULT GetFrameDefType(const KOVUnicodeString& name, int& type) = 0;
    virtual HRESULT GetFrameNameFromType(int type, KOVUnicodeString& name) = 0;
    /// E_FAIL for an unknown name, which leaves everything as it was.
    virtual HRESULT GetFrameDefinition(const KOVUnicodeString& name, int& type, int& behavior, double& length,
                                       double& height, double& radius, double& offset, double& verticalMargin,
                                       double& horizontalMargin) = 0;
    virtual HRESULT GetFrameNameList(KOVListValKOVUnicodeString& names) = 0;
};
