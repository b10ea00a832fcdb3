#pragma once
#include "KOV2DCustomRep.h"
#include "KOVDrwComplexTextVisuData.h"
#include "KOVDrwTextGroup.h"

KOV_DECLARE_HANDLE(KOVDrwComplexTextRep);
KOV_DECLARE_HANDLE(KOVIDftAnnDataFromStd);
class KOVDrwHeaderGroup;

/// One line of a laid-out text.
struct KOVDrwComplexTextLineDef {
    KOVDrwJustification justification = KOVJustifyLeft; ///< of the last run on it
    int gpCount = 0;                                    ///< primitives, which follow those of the lines before
    float width = 0;                                    ///< of what stands on it
    float top = 0, bottom = 0;                          ///< from its baseline
    KOVMathPoint2Df origin;                             ///< where its baseline begins
};

/// A rich text as graphic primitives: one for each run of equal characters, with their frames and lines, in the frame
/// of the text. What lies behind the text can be hidden, and the text may show its box. Positions of characters count
/// from 1 over the whole text, the end of a line among them.
///
/// While a representation is edited, it shows a caret or the selected characters, and a pick anywhere on a line finds a
/// character. A changed text gets a new one, which has to enter edit mode too.
class KOVDrwComplexTextRep : public KOV2DCustomRep {
    KOV_CLASS(KOVDrwComplexTextRep, KOV2DCustomRep)
public:
    /// Without lines.
    static KOVDrwComplexTextRep_var CreateRep() { return new KOVDrwComplexTextRep; }
    /// Lays a text out. The groups and the header belong together: no other text may have been parsed in between,
    /// unless they are copies. Symbols need the standard. A text or scale beyond the limit of a drawing gives an empty
    /// representation. `isSingleSymbol` says that the text stands for one symbol, as in a tolerance frame.
    static KOVDrwComplexTextRep_var
    CreateTextRep(const KOVListPtrKOVDrwTextGroup& groups, const KOVDrwHeaderGroup& header,
                  const KOVIDftAnnDataFromStd_var& standard, const KOVGraphicAttributeSet& attributes,
                  const KOVDrwComplexTextVisuData& data, KOVMathPoint2Df position, bool isSingleSymbol = false);

    const KOV2DBoundingBox& GetTextBox() const { return textBox_; }
    KOVMathPoint2Df GetPosition() const { return position_; }
    int GetNbLines() const { return int(lines_.size()); }
    /// Extent of a line, counted from 1, above and below its baseline.
    HRESULT GetMinMaxOnLine(int line, float& min, float& max) const;
    /// Heights that an anchor of this type lies on, from the first baseline; `top` is that of the highest character.
    void GetAnchorInfos(float& upper, float& top, float& lower, int anchor) const;
    HRESULT GetVisibleLines(KOVListValKOVUnicodeString& lines) const;
    bool IsWrapped() const { return wrapWidth_ > 0; }
    /// The width below which a text that isn't wrapped now would be broken within a word.
    float GetWidestWord() const;
    /// Position of a character in the text, by its primitive and its place there, both from 0.
    int GetCharLocation(int primitive, int offset) const;

    /// Moves the text; its box then goes from the capitals of the first line to the last baseline.
    void SetPosition(KOVMathPoint2Df position);
    /// Places the text once more: moved, or turned by half a turn.
    void SetMatrix(const KOV3x3Matrix& matrix);
    /// The look of the box that the text shows, and another box when one is given.
    void SetVisuBoxData(const KOVGraphicAttributeSet& attributes, const KOV2DBoundingBox* box);

    /// Leaves what stands around the characters.
    void RemoveCharacters();

    /// The same with primitives of the host alone.
    KOV2DCustomRep_var BuildAlternateRep() const;

    // --- editing

    /// Colours are packed; an end of 0 sets the caret before the character `start`.
    void SetEditModeForText(int selectionColour, int caretColour, int start, int end);
    void ResetEditModeForText();
    void SetSubStringSelection(int start, int end);
    /// Outline of the selected characters, or the two ends of the caret; nothing out of edit mode.
    KOVListVal<KOVMathPoint2Df> ValuateGunBoundingBox(int start, int end) const;

private:
    friend class KOVTextLayout;
    KOVDrwComplexTextRep() = default;

    void CreateGunGP(int start, int end);
    void ResetGunGP();
    void SetPickingRectangles();
    KOVGraphicAttributeSet GetLookUnedited(int i) const;
    KOV2DBoundingBox GetBoxOfCharacters(int line, const KOV2DGeometricTextGP& run, int length, int from, int to) const;
    void PlaceAll(const KOV3x3Matrix& matrix);
    void ShowBox(const KOV2DBoundingBox& box);

    bool isEdited_ = false;
    int selectionColour_ = 0, caretColour_ = 0;

    std::vector<KOVDrwComplexTextLineDef> lines_;
    std::vector<int> charEnds_; ///< for each primitive of a line, how many characters end with it
    KOVMathPoint2Df position_;
    KOV2DBoundingBox textBox_{0, 0, 0, 0};
    float wrapWidth_ = 0, maxLineExtent_ = 0;
    // From the first baseline.
    float firstLineTop_ = 0, firstLineCap_ = 0, textBottom_ = 0;
    float lastLineDescent_ = 0;
    int blankingGP_ = -1, boxGP_ = -1, gunGP_ = -1;
    int visuPriority_ = 0, zBufferMode_ = 0;
    bool stackScripts_ = false;
    KOVDftTextBoxDisplay textBoxDisplay_ = KOVShowValue;
};
