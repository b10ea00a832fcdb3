#pragma once

/// What each version of annotations changed. An annotation keeps the version that it was made with, so that it goes on
/// looking as it did:
///
///     if (version >= KOVSince::MergedRowsCount) ...
///
/// Who changes how annotations look or behave raises `Current`, adds a line here and asks for it where the rule
/// changes, which leaves stored drawings as they are. An upgrade of a kind (`KOVIDibUpgrade`) brings old ones to
/// the newest version in which they look the same: for texts, `KOVDftTextToolbox::RenewVersion` finds it.
namespace KOVSince {

constexpr int Current = 30;

constexpr int ColumnsCountMargins = 1;   ///< the widths of a table's columns have the margins in them
constexpr int CellsCountMargins = 2;     ///< and so the texts are wrapped beside their margins
constexpr int CellPicturesFit = 2;       ///< pictures in a table are measured as they are drawn there
constexpr int MergedCellsCount = 2;      ///< cells merged in one direction count for the sizes in the other
constexpr int OnlySymbolsAreSymbols = 2; ///< letters in the font of symbols stay letters
constexpr int ContinuousUnderlines = 2;  ///< lines at characters don't take the line type
constexpr int RoomInRectangles = 4;      ///< around characters
constexpr int ContentMetrics = 4;        ///< and up to version 5, a whole text on one line is as high as its letters
constexpr int NearestAnchorIsZero = 5;   ///< a negative anchor point of a leader is the nearest, not that number
constexpr int NothingTakesNoRoom = 5;    ///< characters that there aren't have no underline and no space before them
constexpr int DeltasWithoutScale = 6;    ///< the straight pieces of leaders are lengths on the sheet
constexpr int OuterLinesKeepEnds = 6;    ///< the first line keeps its ascent, and the last one its descent
constexpr int RoomInNextFrame = 6;       ///< a frame around characters has room also beside another one
constexpr int WiderMirrorLimit = 7;      ///< texts turn round 0.001 beyond upright, whatever the tolerance is
constexpr int SignedMirrorLimit = 8;     ///< in views that are upside down, as much before it
constexpr int MirroredAtBox = 8;         ///< texts anchored at their letters are mirrored at the middle of their box
constexpr int EmptyRunsUnframed = 8;     ///< where a run without characters ends a frame, this ends before it
constexpr int BlankingMargin = 9;        ///< what is hidden behind a text reaches beyond its letters
constexpr int TightFrames = 10;          ///< symbols on a line count with their height alone, as letters do
constexpr int MergedRowsCount = 10;      ///< rows hold what is merged over them
constexpr int TablesInDittos = 10;       ///< are placed for the ditto; and tables have a scale mode
constexpr int BoxWithoutBlanking = 16;   ///< the box of a text is that of its letters
constexpr int MergedColumnsCount = 17;   ///< columns hold what is merged over them, and its pictures fit the whole
constexpr int TableBlocks = 18;          ///< merged cells have borders of their own
constexpr int TableAnglesInDittos = 18;  ///< turned tables stay so
constexpr int FixedTolerances = 18;      ///< a tolerance that is tied to an element stays when its leader moves
constexpr int SymbolFrameBox = 20;       ///< the box of a symbol's frame isn't that of its content
constexpr int TableScaleMode = 21;       ///< tables follow the scale of their view if they are told to
constexpr int SymbolMasterFrame = 22;    ///< leaders of a symbol end at its master's frame; its own is around all
constexpr int AnchorOnExplicitBox = 22;  ///< a box that is given counts for the anchor, not the frame around it
constexpr int TextsKnowSheet = 23;       ///< texts in symbols can follow the sheet
constexpr int RoomPerFrame = 23;         ///< characters in one frame have room around them once
constexpr int CentredDatumSquare = 24;   ///< the square of a wide datum stands at its middle
constexpr int OneFrameForMany = 25;      ///< a frame goes on over groups that look different
constexpr int TextsBlankLeaders = 26;    ///< a leader can end at the box of a text
constexpr int LeadersApart = 27;         ///< leaders, frame and shapes have a colour and lines of their own
constexpr int UnderlineByHeight = 28;    ///< how far an underline lies below the letters
constexpr int PointsWithMargins = 29;    ///< points and round ends of a frame stand around its margins
constexpr int SymbolsBlankLeaders = 30;  ///< a leader can end at the box of a symbol

constexpr int UnversionedSymbol = 16; ///< what counts for symbols without a version

} // namespace KOVSince

/// The same for leaders and arrows, which have versions of their own.
namespace KOVLeaderSince {

constexpr int Current = 21;

constexpr int ProjectsLengths = 2;     ///< the size of an arrowhead lies on its side, not on its axis
constexpr int StopsAtSymbols = 3;      ///< the line ends at an open symbol, which hides nothing in its inside
constexpr int LooksForItself = 3;      ///< what hides and what is hidden have priorities of their own
constexpr int FollowsOwner = 3;        ///< a leader on a leader is placed with the annotation
constexpr int StopsAtFilledArrow = 5;  ///< as at open ones
constexpr int CountsAnchorSymbol = 6;  ///< in the box
constexpr int KnowsMirrors = 9;        ///< symbols of arrows in mirrored views
constexpr int KeepsHeadWave = 10;      ///< but that of a wave at the head lies on the axis
constexpr int ActivatesScale = 10;     ///< arrows of this version alone scale their symbols only when told twice
constexpr int KeepsTailWave = 11;      ///< and that of one at the tail
constexpr int AnchorSymbolByText = 12; ///< a symbol at the annotation is as large as its letters, as it was up to 5
constexpr int SpatialRules = 27;       ///< leaders in space are drawn by their version; until then as by version 0

} // namespace KOVLeaderSince
