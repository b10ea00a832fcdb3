#pragma once
#include "KOVI2DGeoVisu.h"
#include "KOVMathTransformation2D.h"
#include "KOVSymbolType.h"
#include "KOVUnicodeString.h"

struct KOVDrwLeaderAndArrowVisuData;
KOV_DECLARE_HANDLE(KOVIAnn2DPresentationContext);
KOV_DECLARE_HANDLE(KOVIDrwEltWithLeader);
KOV_DECLARE_HANDLE(KOVIDrwLeader);

/// Base of the visualisation of every annotation that can have leaders. A kind builds a bag with its own picture and
/// has the leaders and shapes added to it:
///
///     KOVRep_var BuildRep() override
///     {
///         const KOV2DBagRep_var bag(new KOV2DBagRep);
///         bag->AddChild(...); // the first child has the box of the annotation
///         ManageLeader(bag);
///         ManageShapes(bag);
///         return Finish(bag);
///     }
///
/// Leaders end where the model says. Points and boxes that a kind answers lie in the frame of that bag.
class KOVDrwAnnotWithLeadVisuExt : public KOVExtIVisu {
public:
    using KOVExtIVisu::KOVExtIVisu;
    using Points = KOVListValKOVMathPoint2D;
    using Directions = KOVListValKOVMathDirection2D;

    KOVRep_var GiveRep() override;
    HRESULT BuildHighlightLook(const KOVPathElement& path, KOVRepPath& repPath) override;
    /// The highlighted parts of a representation, each at the end of a path of its own.
    virtual HRESULT BuildAnnHLLook(KOVRep* rep, const KOVPathElement& path, KOVRepPath& repPath);
    /// The same in one bag, made when none is given, which with the representation is added to the path if asked for.
    virtual HRESULT BuildAnnHLLookRep(KOVRep* rep, bool addToPath, const KOVPathElement& path, KOVRepPath& repPath,
                                      KOV2DBagRep_var& highlight);
    /// While a leader is pulled, it isn't taken for its annotation.
    HRESULT DecodeGraphic(const KOVPickPath& picked, KOVPathElement& path) override;
    HRESULT ChangeComponentState(KOVComponentState from, KOVComponentState to, void* context) override;
    void GetLineGraphicAttribute(KOVIVisProperties* properties, KOVVisPropertiesValues& values) override;
    void SetLineGraphicAttribute(KOVRep* rep, KOVVisPropertyType type, const KOVVisPropertiesValues& values) override;

    // As part of a detail that a ditto shows. A kind for which `KOVIDftDittoVisu` is bound too draws itself there for
    // the place where it is seen, so that `KOVGetUprightPlace` holds.
    virtual KOVRep_var BuildRepInDitto(KOVBaseUnknown* ditto, const KOV3x3Matrix& matrix, int mode);
    virtual KOVRep_var BuildPrintRepInDitto(KOVBaseUnknown* ditto, const KOV3x3Matrix& matrix, int mode);
    /// S_FALSE when it has to be built anew, or there is nothing to place.
    virtual HRESULT ModifyRepInDitto(KOVBaseUnknown* ditto, KOVRep& rep, const KOV3x3Matrix& matrix,
                                     const KOVNotification* notification, int mode);

    // --- what kinds draw differently

    /// The symbol at a leader's head, with its length and its half angle in degrees.
    virtual HRESULT GetLeaderSymbol(const KOVUnicodeString& standard, const KOVIDrwLeader_var& leader,
                                    KOVSymbolType& type, float& length, float& angle);
    /// Lengthens a leader by its shoulder and its end at an anchor point; 0 takes the nearest. Answers the shoulder's
    /// number among the points, and the anchor point.
    virtual HRESULT AddLeaderEndPoints(int anchor, const KOVUnicodeString& standard, float gap,
                                       const Points& anchorPoints, const KOVRawColldouble& deltas,
                                       const Directions& vectors, Points& line, int& shoulder, int& usedAnchor);
    /// Adds to a leader's gaps what lies inside the frame.
    virtual HRESULT AddInterruptionsForLeaderBlanking(const Points& line, KOVRawColldouble& gaps,
                                                      const Points& contour);
    /// How far a leader stops before a text without frame.
    virtual HRESULT GetStandardForLeader(const KOVUnicodeString& standard, double& gap);
    /// How far an extension line runs past its ends.
    virtual void DoGetStandardForAdditionalLine(double& overrun, double& overrunAtGeometry)
    {
        overrun = overrunAtGeometry = 1;
    }

    /// Whether an annotation isn't shown, because the knowledge of its document says so.
    static bool IsInactive(KOVBaseUnknown* annotation);

protected:
    bool IsInactive() { return IsInactive(this); }
    /// Draws the leaders anew, and those that hang on them; answers how many there are.
    int ManageLeader(const KOV2DBagRep_var& bag);
    /// False for an annotation without shapes.
    bool ManageShapes(const KOV2DBagRep_var& bag);

    virtual HRESULT CreateLeader(KOV2DBagRep& bag, const Points& line, const KOVRawColldouble& gaps,
                                 const KOVDrwLeaderAndArrowVisuData& data);
    virtual void RemoveLeaders(KOV2DBagRep& bag, int count);
    /// For kinds that keep the version that they were made with.
    virtual HRESULT DoGetAnnVersion(int& version);
    virtual void GetPointsForFrame(const KOV2DBagRep& bag, Points& contour);
    /// The points that leaders may attach to; those of the standard alone, or all around.
    virtual void GetPointsForLeader(const KOV2DBagRep& bag, const KOVUnicodeString& standard, bool ofStandard,
                                    Points& anchorPoints);
    virtual KOV2DBoundingBox DoGetTextBox(const KOV2DBagRep& bag);
    /// Where the bag lies in a view or symbol that leaves the placing to its annotations.
    virtual KOVMathTransformation2D GetPlaceInContext(const KOV2DBagRep& bag);

    /// Lets go of what was drawn to highlight the annotation; for kinds that change their picture in place.
    void CleanInsideRep()
    {
        if (const KOV2DBagRep_var shown = std::exchange(highlight_, nullptr)) shown->RemoveChildren();
    }
    /// Whether the annotation shows by itself that it is selected.
    virtual bool IsHighlightActiv() { return true; }
    // What is highlighted beside the box of the text; nothing where a part of the annotation was selected.
    virtual bool IsSubElementSelected(KOV2DBagRep&, const KOVPathElement&, KOVRepPath&) { return false; }
    virtual void AddHighlightSymbols(KOV2DBagRep&, KOVListValKOVRep_var&) {}

    int frameType_ = 0;                   ///< negative while the annotation has only the anchor points of its standard
    std::optional<float> frameEndLength_; ///< how far the ends of the frame reach past its corners
    int zBufferMode_ = 0;
    /// The colour that an application asks for, in place of the annotation's own, from mode 2 on.
    struct Substitute {
        int mode = 0, red = 0, green = 0, blue = 0;
    } substituteColor_;

private:
    struct Leaders;
    KOVMathTransformation2D GetTransformationToBag(const KOV2DBagRep& bag);
    void AddLeader(const Leaders& leaders, const KOVIDrwLeader_var& leader);
    /// Lengthens the line to the annotation, unless it can't.
    HRESULT DrawLeader(const Leaders& leaders, const KOVIDrwLeader_var& leader, Points& line);
    void AddLeadersOfLeader(const Leaders& leaders, const KOVIDrwLeader_var& leader, const KOVMathPoint2D& start,
                            KOVListValKOVBaseUnknown_var above);
    HRESULT FillRecord(const Leaders& leaders, const KOVIDrwLeader_var& leader, KOVDrwLeaderAndArrowVisuData& data);
    void ReadBlanking(KOVDrwLeaderAndArrowVisuData& data);
    KOVListValKOVRep_var ListHighlighted(KOV2DBagRep& bag);
    KOVRep_var MakeContour(const KOV2DBagRep& bag);

    KOV2DBagRep_var highlight_;
};
