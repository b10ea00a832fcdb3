// What texts are built from, and how they come up to date: in updates, in synchronisations and from older documents.
#include "KOVBinding.h"
#include "KOVCheck.h"
#include "KOVDftTextToolbox.h"
#include "KOVDibTolerances.h"
#include "KOVDrwAnnotVersioningToolbox.h"
#include "KOVDrwSynchronizableAccessAdapter.h"
#include "KOVEDrwAnnotationDibUpgrade.h"
#include "KOVEDrwAnnotationDrwUpdate.h"
#include "KOVIDbiSynchronizableObject.h"
#include "KOVIDrwParmLink.h"
#include "KOVIDrwParmLinks.h"
#include "KOVIDrwTable.h"
#include "KOVIDrwText.h"
#include "KOVISpecObject.h"
#include "KOVIVisProperties.h"
#include "KOVTracedObject.h"
#include "KOVVisPropertiesValues.h"
#include "TIEKOVIDrwUpdateListener.h"

using Services = KOVDrwUpdateDependenciesServices;

namespace {

const KOVTrace Trace("DRWUPDATE", "");

// Makes a text depend on the objects behind its links, then narrows that list according to the
// kind of document it is in.
class KOVEDrwTextDrwUpdate : public KOVEDrwAnnotationDrwUpdate {
public:
    using KOVEDrwAnnotationDrwUpdate::KOVEDrwAnnotationDrwUpdate;

protected:
    KOVListValKOVISpecObject_var DoGetSpecificListDependencies() override
    {
        const KOVTracedObject self(Trace, this);
        const KOVDibTraAutoInOutAndIndent scope(Trace, "KOVEDrwTextDrwUpdate::_DoGetSpecificListDependencies",
                                                "%s (%#x)\n", self.Name(), self.Address());
        KOVListValKOVISpecObject_var dependencies;
        const KOVIDrwParmLinks_var links(this);
        // A text without the link interface has no specific dependencies, which is a normal case
        // and not an error.
        if (!links) return dependencies;
        for (const KOVIDrwParmLink_var& link : links->GetParmLinks()) {
            const KOVISpecObject_var feature = link;
            // Links that aren't spec objects can't take part in an update and are left out.
            if (!feature) continue;
            dependencies.Append(feature);
            const KOVTracedObject traced(Trace, feature.GetObject());
            // The test avoids building the trace arguments when tracing is off.
            if (Trace.IsActive())
                Trace.Print("%sdependency %d : %s (%#x)\n", KOVDibIndentation(), dependencies.Size(), traced.Name(),
                            traced.Address());
        }
        return dependencies;
    }
    /// In a drawing, links to something in the text's own component are recorded too.
    HRESULT FilterUpdateDependencies(KOVListValKOVBaseUnknown_var& dependencies) override
    {
        Services::DrwProtocol protocol = Services::ProtocolUnidentified;
        if (Failed(GetProtocol(protocol))) return E_FAIL;
        // The restriction to own links holds for drawings only. Any other protocol follows the
        // rule of the base class.
        if (protocol != Services::ProtocolDrawing)
            return KOVEDrwAnnotationDrwUpdate::FilterUpdateDependencies(dependencies);
        // Runs from the end because removing an entry moves the later ones down. Going forwards,
        // removing entry 2 of 3 would put the third in its place, and the loop would step over it.
        // Entries that aren't links are removed as well.
        for (int i = dependencies.Size(); i >= 1; --i) {
            const KOVIDrwParmLink_var link = dependencies[i];
            if (!link || !link->IsSelf()) dependencies.RemovePosition(i);
        }
        return S_OK;
    }
};

class KOVEDrwTextSynchronizableAccess : public KOVDrwSynchronizableAccessAdapter {
public:
    using KOVDrwSynchronizableAccessAdapter::KOVDrwSynchronizableAccessAdapter;

protected:
    HRESULT DoGetAllSynchronizable(KOVListValKOVISpecObject_var& objects) override
    {
        // The list is replaced, not extended: entries that the caller left in it are lost.
        objects.RemoveAll();
        for (const KOVBaseUnknown_var& each :
             KOVISpecObject_var(this)->ListComponents(KOVIDbiSynchronizableObject::ClassId()))
            objects.Append(each);
        return S_OK;
    }
};

// Brings a text to the current version while keeping what could be seen before: the look of its
// frame, its orientation reference and the place of its centre. Old values are read first, then
// the version is renewed, and the differences are put right afterwards.
class KOVEDrwTextDibUpgrade : public KOVEDrwAnnotationDibUpgrade {
public:
    using KOVEDrwAnnotationDibUpgrade::KOVEDrwAnnotationDibUpgrade;

protected:
    HRESULT DoSpecificUpgrade() override
    {
        const KOVIDrwText_var text(this);
        if (!KOVCheckHandle(text)) return E_UNEXPECTED;
        // The father decides this: a text inside a table is placed by the table, so its position
        // is neither measured nor corrected.
        const bool isPlaced = !KOVIDrwTable_var(KOVISpecObject_var(this)->GetFather()); // by itself
        // Must be measured before RenewVersion, since the text box may be laid out differently
        // afterwards.
        const KOVMathPoint2D centre = isPlaced ? GetCentre(text) : KOVMathPoint2D();
        int reference = 1, newReference = 1, version = 0;
        text->GetOrientationReference(reference);
        // This is the version before the renewal, and the frame test below depends on that. Read
        // later, it would no longer tell whether the text had frame graphics of its own.
        text->GetGlobalParameter(SettingAnnotationVersion, version);
        KOVDftTextToolbox::RenewVersion(text);
        // Has to follow RenewVersion: SetPropertiesAtt of a text refuses KOVPartLeaders with
        // E_FAIL as long as its version has no frame graphics.
        if (!HasFrameGraphics(version)) GiveLinesToFrame();
        // Older versions never stood by the sheet in a symbol, whatever was stored.
        text->GetOrientationReference(newReference);
        // The reference is written back only when the renewal changed what is read.
        if (newReference != reference) text->SetOrientationReference(reference);
        if (!isPlaced) return S_OK;

        // Older versions turned texts over at another line.
        const KOVMathVector2D way = centre - GetCentre(text);
        // The shift is the old centre minus the new one. If the centre went from (10, 5) to (10,
        // 8), the shift is (0, -3), and a position of (2, 4) becomes (2, 1). Shifts below the
        // length tolerance are dropped, so rounding alone doesn't change the position.
        double x = 0, y = 0;
        text->GetPosition(x, y);
        if (way.Norm() >= GetDibTolerance(DibLength)) text->SetPosition(x + way.GetX(), y + way.GetY());
        return S_OK;
    }

private:
    /// The frame looked like the other lines, whatever was stored for it.
    void GiveLinesToFrame()
    {
        const KOVIVisProperties_var look(this);
        if (!look) return;
        // Only colour, line type and width are copied, and only where the two differ, so
        // properties that already agree are not stored again.
        for (const KOVVisPropertyType type : {KOVVPColor, KOVVPLineType, KOVVPWidth}) {
            KOVVisPropertiesValues ofLines, ofFrame;
            look->GetPropertiesAtt(ofLines, type, KOVGeometryLine, KOVPartBody);
            look->GetPropertiesAtt(ofFrame, type, KOVGeometryLine, KOVPartLeaders);
            if (ofLines != ofFrame) look->SetPropertiesAtt(ofLines, type, KOVGeometryLine, KOVPartLeaders);
        }
    }
    // The middle between two opposite corners is the centre of the box however the text is turned.
    static KOVMathPoint2D GetCentre(const KOVIDrwText_var& text)
    {
        KOVMathPoint2D corner, right, up, opposite;
        text->GetTextBox(corner, right, up, opposite);
        return corner.GetMiddle(opposite);
    }
};

} // namespace

// The same class both supplies the dependencies of a text and listens to updates.
KOV_BOA(KOVIDrwUpdateObservable, KOVEDrwTextDrwUpdate, "DrwText")
KOV_TIE(KOVIDrwUpdateListener, KOVEDrwTextDrwUpdate, "DrwText")
KOV_BOA(KOVIDbiSynchronizableAccess, KOVEDrwTextSynchronizableAccess, "DrwText")
KOV_BOA(KOVIDibUpgrade, KOVEDrwTextDibUpgrade, "DrwText")
