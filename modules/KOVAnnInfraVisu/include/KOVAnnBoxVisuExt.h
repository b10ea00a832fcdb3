#pragma once
#include "KOVDrwAnnotWithLeadVisuExt.h"

class KOVDrwCpxText2DBagRep;

/// Base of the visualisation of what is drawn as a `KOVDrwCpxText2DBagRep`: texts and 2D symbols.
class KOVAnnBoxVisuExt : public KOVDrwAnnotWithLeadVisuExt {
public:
    using KOVDrwAnnotWithLeadVisuExt::KOVDrwAnnotWithLeadVisuExt;
    HRESULT AddInterruptionsForLeaderBlanking(const Points& line, KOVRawColldouble& gaps,
                                              const Points& contour) override;

protected:
    /// Null for any other representation.
    static KOVDrwCpxText2DBagRep* AsText(KOVBaseUnknown* rep);
    static const KOVDrwCpxText2DBagRep* AsText(const KOV2DBagRep& rep)
    {
        return AsText(const_cast<KOV2DBagRep*>(&rep));
    }
    /// The current representation.
    KOVDrwCpxText2DBagRep* GetTextRep() const { return AsText(GetCurrentRep().GetObject()); }

    HRESULT CreateLeader(KOV2DBagRep& bag, const Points& line, const KOVRawColldouble& gaps,
                         const KOVDrwLeaderAndArrowVisuData& data) override;
    void RemoveLeaders(KOV2DBagRep& bag, int count) override;
    KOV2DBoundingBox DoGetTextBox(const KOV2DBagRep& bag) override;
};
