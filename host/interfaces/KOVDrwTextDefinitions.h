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

/// Where a text's position lies on its box: 1 to 9 column by column from the top left; 11 to 19 and 21 to 29 the same
/// on the other anchor types.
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
enum KOVDrwAnchorType : int { KOVAnchorTypeBox = 0, KOVAnchorTypeFirstLine = 10, KOVAnchorTypeLastLine = 20 };

enum KOVDrwJustification : int {
    KOVJustifyLeft = 1,
    KOVJustifyCenter = 2,
    KOVJustifyRight = 3,
    KOVJustifyBoth = 4,
};

/// Property of a run of characters.
enum KOVDrwTextProperty : int {
    PropertyBold = 0,
    PropertyItalic = 1,
    PropertyUnderline = 2,
    PropertyOverline = 3,
    PropertyStrikeThru = 4,
    PropertySubscript = 5,
    PropertySuperscript = 6,
    PropertyFontSize = 7,
    PropertyLineEnd = 8,
    PropertyPlain = 9,
    PropertyColor = 10,
    PropertyFont = 11,
    PropertyFrame = 12,
    PropertyJustification = 13,
    PropertyVariable = 14,
    PropertyCharacterScale = 15,
    PropertyTab = 16,
    PropertyCharacterSpacing = 17,
    PropertyKerning = 18,
    PropertySymbol = 19,
    PropertyApplicationText = 20,
    PropertyApplicationKey = 21,
    PropertyExtendedAttribute = 22,
};

/// Setting of a whole text; each is an integer or a real.
enum KOVDrwTextSetting : int {
    SettingSubTextFrame = 0,
    SettingAutoFlip = 1,
    SettingLineSpacing = 2,      ///< real
    SettingCharSlant = 3,        ///< real
    SettingCharacterSpacing = 4, ///< real
    SettingLineSpacingMode = 5,
    SettingMirroring = 6,
    SettingFontPitch = 7,
    SettingUnitDisplayMode = 8,
    SettingScaleMode = 9,
    SettingTextBackField = 10,
    SettingSuperscriptOffset = 11, ///< real
    SettingSuperscriptSize = 12,   ///< real
    SettingSubscriptOffset = 13,   ///< real
    SettingSubscriptSize = 14,     ///< real
    SettingBlankingMode = 15,
    SettingTextBoxDisplay = 16,
    SettingAnnotationVersion = 17,
};

enum KOVDrwWrappingMode : int { KOVNotWrapped = 0, KOVWrapped = 1, KOVWrappedAsItIs = 2 };
enum KOVDrwLineSpacingDefinition : int { KOVLineSpacing1 = 1, KOVLineSpacing2 = 2, KOVLineSpacing3 = 3 };
enum KOVDrwMirroringDefinition : int {
    KOVMirroringNone = 1,
    KOVMirroring1 = 2,
    KOVMirroring2 = 3,
    KOVMirroring3 = 4,
    KOVMirroringAutoFlip = 5,
};
enum KOVDrwPitchDefinition : int { KOVPitchFixed = 0, KOVPitchVariable = 1 };
enum KOVDrwUnitDisplayMode : int { KOVUnitHidden = 0, KOVUnitShown = 1 };
enum KOVDrwScaleMode : int { KOVScaleWithView = 0, KOVScaleOwn = 1 };
enum KOVDrwBlankingMode : int { KOVBlankingOff = 0, KOVBlankingDefault = 1, KOVBlankingFull = 2 };
enum KOVDftTextBoxDisplay : int { KOVShowValue = 1, KOVShowGlobalBox = 3, KOVShowNothing = 4 };
/// Whether a refresh of a text's properties is told to those who watch its selection, even when it is a caret.
enum KOVDrwRefreshContext : int { KOVRefreshProperties = 0, KOVRefreshSelection = 1 };
