// The visual priority and the z-buffer mode that annotations keep, and hand on to what belongs to them.
#include "KOVAnnLeaders.h"
#include "KOVAnnStoredValues.h"
#include "KOVBinding.h"
#include "KOVCheck.h"
#include "KOVDibVisuToolbox.h"
#include "KOVIAnnComposedValueBlock.h"
#include "KOVIAnnDimensionHole.h"
#include "KOVIAnnDimensionTexts.h"
#include "KOVIAnnVisuPriority.h"
#include "KOVIDrwAnnotationComponent.h"
#include "KOVIDrwEltWithLeader.h"
#include "KOVIDrwLeader.h"
#include "KOVISpecAttrAccess.h"
#include <functional>

namespace {

// The value under the second name is written just to features that carry the attribute already,
// while the first is written to whatever feature is asked.
constexpr const char *Priority = "VisuPriority", *ZBufferMode = "ZBufferMode";

// Keeps both values as attributes of the feature itself. A setter stores its value first and then
// has HandOn repeat the same call on the parts, whose own setters store it and hand it on in turn.
// Derived classes change just who the parts are, by overriding HandOn.
class KOVEAnnVisuPriority : public KOVIAnnVisuPriority {
public:
    using KOVIAnnVisuPriority::KOVIAnnVisuPriority;

    HRESULT SetVisuPriority(unsigned priority) override
    {
        constexpr unsigned Frontmost = 12;
        // The feature's kind decides the range: 2 to 12 for annotations, 1 to 12 for leaders, no
        // check for others. So 1 is refused for a text but taken for a leader, and what an
        // annotation accepts is also in range for its leaders.
        const bool isAnnotation(KOVIDrwAnnotationComponent_var(this)), isLeader(KOVIDrwLeader_var(this));
        if ((isAnnotation || isLeader) && (priority < (isAnnotation ? 2u : 1u) || priority > Frontmost)) return E_FAIL;
        // Stored before it is handed on, so a value that can't be written here doesn't reach the
        // parts either. What the parts answer is not looked at.
        const HRESULT result = KOVWriteInteger(this, Priority, int(priority));
        if (Failed(result)) return result;
        HandOn([=](KOVIAnnVisuPriority& part) { part.SetVisuPriority(priority); });
        return S_OK;
    }
    HRESULT GetVisuPriority(unsigned& priority) override
    {
        const KOVISpecAttrKey* key = FindStored(Priority);
        // Without a value of its own the feature answers with the default for annotations, so the
        // caller gets a number either way.
        priority = key ? unsigned(KOVISpecAttrAccess_var(this)->GetInteger(key))
                       : KOVDibVisuToolbox::GiveVisualPriority(DftVisualAnnotation);
        return S_OK;
    }
    /// Kept by features that have the attribute.
    HRESULT SetZBufferMode(int mode) override
    {
        const KOVISpecAttrAccess_var attributes(this);
        // A feature without the attribute is passed over silently, but its parts still get the
        // mode.
        if (const KOVISpecAttrKey* key = attributes->GetAttrKey(ZBufferMode)) attributes->SetInteger(key, mode);
        HandOn([=](KOVIAnnVisuPriority& part) { part.SetZBufferMode(mode); });
        return S_OK;
    }
    HRESULT GetZBufferMode(int& mode) override
    {
        // With nothing stored, mode stays as the caller set it, and the result is S_OK all the
        // same. Callers have to give it a start value.
        if (const KOVISpecAttrKey* key = FindStored(ZBufferMode)) mode = KOVISpecAttrAccess_var(this)->GetInteger(key);
        return S_OK;
    }

protected:
    using Change = std::function<void(KOVIAnnVisuPriority&)>;
    /// To the leaders, which hand it on to those that hang on them.
    virtual void HandOn(const Change& change)
    {
        if (isHandingOn_) return; // leaders may hang on each other in a ring
        // Clears the flag on every way out, also by an exception; if it stayed set, later changes
        // would stop at this feature.
        struct Guard {
            bool& on;
            explicit Guard(bool& flag) : on(flag) { on = true; }
            ~Guard() { on = false; }
        } const guard(isHandingOn_);
        for (const KOVIDrwLeader_var& leader : KOVGetLeaders(this)) Give(leader, change);
    }
    static void Give(const KOVIAnnVisuPriority_var& part, const Change& change)
    {
        // Parts that don't have the interface arrive as null handles and are left out.
        if (part) change(*part);
    }

private:
    // Gives null both for a missing attribute and for one whose value isn't local, so getters
    // treat the two alike.
    const KOVISpecAttrKey* FindStored(const char* name)
    {
        const KOVISpecAttrAccess_var attributes(this);
        const KOVISpecAttrKey* key = attributes->GetAttrKey(name);
        return key && attributes->IsLocalValue(key) ? key : nullptr;
    }

    bool isHandingOn_ = false;
};

class KOVEAnnDimVisuPriority : public KOVEAnnVisuPriority {
public:
    using KOVEAnnVisuPriority::KOVEAnnVisuPriority;

protected:
    // Leaders come first, then the texts of two blocks with six roles, up to twelve in all.
    void HandOn(const Change& change) override
    {
        KOVEAnnVisuPriority::HandOn(change);
        const KOVIAnnDimensionTexts_var texts(this);
        if (!KOVCheckHandle(texts)) return;
        for (int block = 1; block <= 2; ++block)
            for (int role = 1; role <= 6; ++role) {
                const KOVBaseUnknown_var text = texts->GetText(block, role);
                // A missing text is normal and is skipped. One that is there but has no priority
                // interface ends the walk, and the texts before it keep the change.
                if (text && !KOVCheckHandle(KOVIAnnVisuPriority_var(text))) return;
                Give(text, change);
            }
    }
};

class KOVEAnnHoleDimVisuPriority : public KOVEAnnVisuPriority {
public:
    using KOVEAnnVisuPriority::KOVEAnnVisuPriority;

protected:
    void HandOn(const Change& change) override
    {
        KOVEAnnVisuPriority::HandOn(change);
        const KOVIAnnDimensionHole_var dimension(this);
        KOVListValKOVBaseUnknown_var blocks;
        if (!KOVCheckHandle(dimension) || !KOVCheckSuccess(dimension->GetValueBlocks(blocks))) return;
        // Lists count from 1 here; the items are taken from the first value block alone.
        const KOVIAnnComposedValueBlock_var block = blocks.GetAt(1);
        if (!KOVCheckHandle(block)) return;
        for (int i = 1; i <= block->GetNbItems(); ++i) {
            const KOVBaseUnknown_var item = block->GetItem(i);
            // An empty item ends the walk, unlike one that merely lacks the priority interface,
            // which Give skips.
            if (!KOVCheckHandle(item)) return;
            Give(item, change);
        }
    }
};

} // namespace

KOV_BOA(KOVIAnnVisuPriority, KOVEAnnVisuPriority, "DrwText", "DftGDT", "DrwAnnSymbol", "DrwWelding", "DrwLeader",
        "DftRough", "AnnIndicatorEdge", "AnnTransitionSymbol", "DrwTable")
KOV_BOA(KOVIAnnVisuPriority, KOVEAnnDimVisuPriority, "AnnDimension")
KOV_BOA(KOVIAnnVisuPriority, KOVEAnnHoleDimVisuPriority, "AnnDimensionHole")
