#pragma once
#include "KOVDrwComplexTextRep.h"
#include "KOVSubStringFrame.h"
#include "KOVTextRunContent.h"

/// Lays one text out into its representation: the groups become runs, which are placed on lines one after the other.
/// Each line is measured and placed below the one before when it is full; what stands on it is moved there at the end.
class KOVTextLayout {
public:
    KOVTextLayout(KOVDrwComplexTextRep& rep, const KOVListPtrKOVDrwTextGroup& groups, const KOVDrwHeaderGroup& header,
                  const KOVIDftAnnDataFromStd_var& standard, const KOVGraphicAttributeSet& attributes,
                  const KOVDrwComplexTextVisuData& data, bool isSingleSymbol);
    void Build();

private:
    using Text = KOVHandle<KOV2DGeometricTextGP>;
    using Line = KOVDrwComplexTextLineDef;

    /// A group on its way to the lines.
    struct Run {
        const KOVDrwTextGroup& group;
        KOVTextRunContent content;
        bool isEmpty = false; ///< without characters of its own; a blank may be drawn for it
        bool isLast = false;  ///< of several
        bool endsLine = false;
        int frame = 0; ///< as its group has it, negative where the framed characters end
        KOVSubStringMargins margins{};
        KOV2DGeometricTextGP::Style style{};
        KOVDrwJustification justification = KOVJustifyLeft;
        int start = 0, length = 0; ///< characters before it, and its own, as they are stored
        int total = 0;             ///< with what ends the group
    };
    /// What the next run must know of the one before.
    struct Previous {
        const KOVDrwTextGroup* group = nullptr;
        KOV2DGeometricTextGP::Style style;
        int frame = 0;
        KOVDrwJustification justification = KOVJustifyLeft;
    };
    /// Something on a line, placed from the beginning of its baseline.
    struct Placed {
        KOVGraphicPrimitive_var primitive;
        KOVGraphicAttributeSet attributes;
        int characters; ///< of the text that end with it
        bool isEmptyValue = false;
    };
    /// Characters of one line that a frame goes around.
    struct FrameRun {
        bool isOpen = false;
        KOV2DBoundingBox box;
    };
    enum class Script { None, Sub, Super };
    /// Of a line, from its baseline.
    struct Extent {
        float top = 0, cap = 0, bottom = 0, superscriptTop = 0, subscriptBottom = 0;
    };

    // Groups.
    void AddGroup(const KOVDrwTextGroup& group, int number);
    bool IsEmptyText() const;
    int CountStored(const KOVDrwTextGroup& group, int number);
    void SetColour(const KOVDrwTextGroup& group);
    void AddSpaceAfterPrevious(const Run& run);
    void ReadStyle(Run& run);
    void PlaceScript(Run& run);
    void StackScript(Script script);
    void BeginFrame(Run& run, int number);
    float GetFramedHeight(int number, int shape);

    // Runs on lines.
    void Add(const Run& run);
    void Wrap(const Run& run, const KOV2DGeometricTextGP& whole);
    Text MakeText(const Run& run, int from, int to) const;
    void AddText(const Run& run, const Text& text, int characters);
    void Advance(const Run& run, float width);
    void AddTabs(const Run& run, int count);
    void CountBehindLastText(int characters);
    void AddToLine(const KOVGraphicPrimitive_var& primitive, const KOVGraphicAttributeSet& attributes, int characters);
    void Decorate(const KOVDrwTextGroup& group, const KOV2DGeometricTextGP::Style& style, float x, float width);
    void ExtendFrame(const Run& run, const KOV2DGeometricTextGP& text);
    void CloseFrame(const Run& run);

    // Lines.
    void NewLine(float x);
    void FinishLine(bool isLastOfText);
    void PlaceLine(const Extent& extent);
    void ComputeTextBox(float margin);
    void MovePlaced();
    void AddBoxes(float margin);

    KOVDrwComplexTextRep& rep_;
    const KOVListPtrKOVDrwTextGroup& groups_;
    const KOVDrwHeaderGroup& header_;
    const KOVIDftAnnDataFromStd_var standard_;
    const KOVDrwComplexTextVisuData& data_;
    const bool isSingleSymbol_, isWrapped_;
    KOVGraphicAttributeSet textLook_, decorationLook_, frameLook_;

    KOVTextRunFont font_;
    float slant_;
    int lineMetricMode_;
    int colour_ = -1;
    int characters_ = 0; ///< of all runs so far
    std::size_t nextStored_ = 0;
    int leftOfStored_ = 0; ///< of the stored group whose value is laid out
    Previous previous_;
    bool isNarrow_ = false;

    float x_ = 0; ///< the pen
    std::vector<Placed> placed_;
    std::size_t lineStart_ = 0; ///< of the current line among them
    bool isLineEmpty_ = true;   ///< but for what shows nothing
    Text lastText_;
    std::size_t lastTextIndex_ = 0;
    KOVUnicodeChar lastCharacter_ = 0; ///< that was placed; a blank for a tab
    float baseline_ = 0;               ///< of the current line, from the first
    float highestPoint_ = 0, lowestPoint_ = 0;
    int expected_ = 0; ///< primitives of a text that stands on one line

    // Where super- and subscripts that stand above each other end, since `scriptLine_`.
    float subscriptEnd_ = 0, superscriptEnd_ = 0;
    Script script_ = Script::None;
    std::size_t scriptLine_ = 0;

    int frame_ = 0; ///< value carried from group to group
    float framedHeight_ = 0;
    bool isFramedHeightKnown_ = false;
    FrameRun frameRun_;
};
