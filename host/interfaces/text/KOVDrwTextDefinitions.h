#pragma once

// The numbers that texts are stored and spoken of with.

/// Shape of a frame; a fixed-size frame is the shape's number + 50.
enum KOVDrwFrameType : int {
    KOVFrameNone = 0,
    KOVFrameRectangle = 1,
    KOVFrameSquare = 2,
    KOVFrameCircle = 3,
    KOVFrameScoredCircle = 4,
    KOVFrameDiamond = 5,
    KOVFrameTriangle = 6,
    KOVFrameRightFlag = 7,
    KOVFrameLeftFlag = 8,
    KOVFrameBothFlag = 9,
    KOVFrameOblong = 10,
    KOVFrameEllipse = 11,
    KOVFrameRightOblong = 12,
    KOVFrameLeftOblong = 13,
    KOVFrameSticking = 14,
    KOVFrameSet = 15,
    KOVFrameFixedSupport = 16,
    KOVFrameNota = 17,
    KOVFrameSymPart = 18,
    KOVFrameSymSet = 19,
    KOVFrameScoredRectangle = 20,
    KOVFrameParallelogram = 21,
    KOVFrameFixed = 50,
};

/// Where a text's position lies on a box: 1 to 9 column by column from the top left. The number of another anchor type
/// is added to it.
enum KOVDrwAnchorPoint : int {
    KOVAnchorTopLeft = 1,
    KOVAnchorMiddleLeft = 2,
    KOVAnchorBottomLeft = 3,
    KOVAnchorTopCenter = 4,
    KOVAnchorMiddleCenter = 5,
    KOVAnchorBottomCenter = 6,
    KOVAnchorTopRight = 7,
    KOVAnchorMiddleRight = 8,
    KOVAnchorBottomRight = 9,
};
/// The box that the anchor point lies on. Texts have the first three, 2D symbols the last two.
enum KOVDrwAnchorType : int {
    KOVAnchorTypeContent = 0,
    KOVAnchorTypeLetters = 10,       ///< from the capitals of the first line to the baseline of the last
    KOVAnchorTypeFrame = 20,         ///< the frame, or the content where there is none
    KOVAnchorTypeFrameAndOrigin = 30 ///< the frame's sides, but the origin of the content for its middle
};

enum KOVDrwJustification : int {
    KOVJustifyLeft = 1,
    KOVJustifyCenter = 2,
    KOVJustifyRight = 3,
    KOVJustifyBoth = 4,
};

/// Property of a run of characters. A flag is 1 or 0.
enum KOVDrwTextProperty : int {
    PropertyBold = 0,
    PropertyItalic = 1,
    PropertyUnderline = 2,
    PropertyOverline = 3,
    PropertyStrikeThru = 4,
    PropertySubscript = 5,
    PropertySuperscript = 6,
    PropertyFontSize = 7, ///< height of the capitals, in millimetres
    PropertyLineEnd = 8,
    PropertyPlain = 9,
    PropertyColor = 10, ///< 0xRRGGBBAA
    PropertyFont = 11,
    PropertyFrame = 12, ///< around the characters alone: a `KOVDrwFrameType` without a fixed size
    PropertyJustification = 13,
    PropertyVariable = 14,
    PropertyCharacterScale = 15, ///< width of the letters, as a factor
    PropertyTab = 16,
    PropertyCharacterSpacing = 17, ///< added between two characters, as a factor of the font size
    PropertyKerning = 18,
    PropertySymbol = 19,
    PropertyApplicationText = 20,
    PropertyApplicationKey = 21,
    PropertyExtendedAttribute = 22,
};

/// Setting of a whole text; each is an integer or a real. Some integers are not the numbers that the properties of a
/// text use for the same.
enum KOVDrwTextSetting : int {
    SettingSubTextFrame = 0, ///< 1: frames around characters leave room around them; 0: they fit tightly
    SettingAutoFlip = 1,
    SettingLineSpacing = 2,      ///< real, in millimetres; `KOVDrwLineSpacingDefinition` says from where to where
    SettingCharSlant = 3,        ///< real, in degrees
    SettingCharacterSpacing = 4, ///< real, as `PropertyCharacterSpacing`, for all characters
    SettingLineSpacingMode = 5,  ///< 0 by content, 1 by letters, 3 fixed
    SettingMirroring = 6,        ///< one less than the `KOVDrwMirroringDefinition`; 0 while the text flips by itself
    SettingFontPitch = 7,
    SettingUnitDisplayMode = 8,
    SettingScaleMode = 9,
    SettingTextBackField = 10,     ///< 1: a subscript behind a superscript stands below it, as tolerances do
    SettingSuperscriptOffset = 11, ///< real; offsets and sizes are factors of the font size
    SettingSuperscriptSize = 12,   ///< real
    SettingSubscriptOffset = 13,   ///< real
    SettingSubscriptSize = 14,     ///< real
    SettingBlankingMode = 15,
    SettingTextBoxDisplay = 16, ///< one less than the `KOVDftTextBoxDisplay`
    SettingAnnotationVersion = 17,
};

/// What a text belongs to, where that changes how it is drawn.
enum KOVDrwAnnotationKind : int {
    KOVKindText = 0,
    KOVKindBalloon = 1,
    KOVKindDatumFeature = 2,
    KOVKindDatumTarget = 3,
    KOVKindCoordDimension = 4,
};

enum KOVDrwWrappingMode : int {
    KOVNotWrapped = 0,
    KOVWrapped = 1,
    KOVWrappedAsItIs = 2, ///< at the width that the text has without wrapping; a width that is given doesn't count
};
enum KOVDrwLineSpacingDefinition : int {
    KOVLineSpacingByContent = 1, ///< free space between the lines, each as high as what it holds
    KOVLineSpacingByLetters = 2, ///< free space between a baseline and the capitals of the next line
    KOVLineSpacingFixed = 3,     ///< from baseline to baseline
};
enum KOVDrwMirroringDefinition : int {
    KOVMirroringNone = 1,
    KOVMirroringVertical = 2,   ///< upside down
    KOVMirroringHorizontal = 3, ///< from right to left
    KOVMirroringBoth = 4,
    KOVMirroringAutoFlip = 5, ///< whatever keeps the text legible in its view
};
enum KOVDrwPitchDefinition : int { KOVPitchFixed = 0, KOVPitchVariable = 1 };
enum KOVDrwUnitDisplayMode : int { KOVUnitHidden = 0, KOVUnitShown = 1 };
/// Whether an annotation grows with the view or symbol that shows it, or keeps its size on the sheet.
enum KOVDrwScaleMode : int { KOVScaleNotApplied = 0, KOVScaleApplied = 1 };
/// What an annotation hides of what lies behind it.
enum KOVDrwBlankingMode : int {
    KOVBlankingOff = 0,
    KOVBlankingDefault = 1, ///< areas that are filled, and whatever else has priority 3 or less
    KOVBlankingFull = 2,    ///< all below the annotation's own priority, also geometry
};
enum KOVDftTextBoxDisplay : int { KOVShowValue = 1, KOVShowGlobalBox = 3, KOVShowNothing = 4 };
/// Whether a refresh of a text's properties is told to those who watch its selection, even when it is a caret.
enum KOVDrwRefreshContext : int { KOVRefreshProperties = 0, KOVRefreshSelection = 1 };
