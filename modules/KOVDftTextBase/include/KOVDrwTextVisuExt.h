#pragma once
#include "KOVAnnBoxVisuExt.h"
#include "KOVDrwTextGroup.h"

KOV_DECLARE_HANDLE(KOVAnnTextSubStringSelector);
KOV_DECLARE_HANDLE(KOVIDrwText);

/// Visualisation of everything that is drawn as a text: drafting texts, application texts and balloons. A text that
/// moves keeps its representation, and so does one in which other characters are selected.
class KOVDrwTextVisuExt : public KOVAnnBoxVisuExt {
public:
    using KOVAnnBoxVisuExt::KOVAnnBoxVisuExt;
    ~KOVDrwTextVisuExt() override;

    KOVRep_var BuildRep() override { return Finish(PrivateBuildRep()); }
    KOVRep_var GiveRep() override;
    bool ModifyRep(const KOVNotification& notification) override;
    void UnreferenceRep() override;
    void SetLineGraphicAttribute(KOVRep* rep, KOVVisPropertyType type, const KOVVisPropertiesValues& values) override;
    void SetMeshGraphicAttribute(KOVRep* rep, KOVVisPropertyType type, const KOVVisPropertiesValues& values) override;

    KOVRep_var BuildRepInDitto(KOVBaseUnknown* ditto, const KOV3x3Matrix& matrix, int mode) override;
    KOVRep_var BuildPrintRepInDitto(KOVBaseUnknown* ditto, const KOV3x3Matrix& matrix, int mode) override;
    HRESULT ModifyRepInDitto(KOVBaseUnknown* ditto, KOVRep& rep, const KOV3x3Matrix& matrix,
                             const KOVNotification* notification, int mode) override;

    HRESULT AddLeaderEndPoints(int anchor, const KOVUnicodeString& standard, float gap, const Points& anchorPoints,
                               const KOVRawColldouble& deltas, const Directions& vectors, Points& line, int& shoulder,
                               int& usedAnchor) override;

protected:
    /// Empty for a text that is inactive or can't be drawn. Print modes are those of the text's record.
    virtual KOVRep_var PrivateBuildRep(int printMode = 0, bool inDitto = false, int dittoMode = 0,
                                       const KOVPathElement* path = nullptr);
    /// A text that only shows its box loses its characters.
    void ManageTextBoxDisplay(KOVRep* rep);
    /// Appends the names of the symbols in a text.
    static void DoGetInfosSymbol(const KOVListPtrKOVDrwTextGroup& groups, KOVListValKOVUnicodeString& names);

    HRESULT DoGetAnnVersion(int& version) override;
    void GetPointsForFrame(const KOV2DBagRep& bag, Points& contour) override;
    void GetPointsForLeader(const KOV2DBagRep& bag, const KOVUnicodeString& standard, bool ofStandard,
                            Points& anchorPoints) override;

private:
    bool FollowMove(KOVDrwCpxText2DBagRep& rep, const KOV3x3Matrix& placement);
    bool ShowSelection(KOVDrwCpxText2DBagRep& rep);
    void PlaceInDitto(const KOVIDrwText_var& text, KOVDrwCpxText2DBagRep& rep, const KOV3x3Matrix& matrix);
    void EditCurrentRep();
    void StopEditing();

    KOVAnnTextSubStringSelector_var selector_; ///< there while the text is edited
    int selectionColour_ = 0, caretColour_ = 0;
};
