#include "KOVAnnModelToolbox.h"
#include "KOVCheck.h"
#include "KOVIDrwUpdateListener.h"
#include "KOVIDrwUpdateObservable.h"
#include "Labels.h"
#include <functional>
#include <stdexcept>

namespace {

/// Does something to the drawing when it hears of one of the next changes.
class Meddler : public KOVIDrwUpdateListener {
public:
    void OnUpdateStatusChanged(const KOVBaseUnknown_var&) override
    {
        if (left > 0 && --left == 0) act();
    }
    HRESULT AddUpdateDependencies(const KOVListValKOVBaseUnknown_var&) override { return E_FAIL; }
    HRESULT RemoveUpdateDependency(const KOVBaseUnknown_var&) override { return E_FAIL; }
    void OnCacheInvalid() override {}

    int left = 0;
    std::function<void()> act;
};

TEST_F(Labels, FollowANewRowWhateverListenersDo)
{
    const KOVIDrwTable_var table = library_.AddTable({"a", "b"});
    const KOVHandle<Meddler> meddler(new Meddler);
    KOVISpecObject_var label;
    const std::function<void()> acts[] = {[] { throw std::runtime_error("busy"); },
                                          [&label] { KOVAnnModelToolbox::DeleteSpec(label.GetObject()); }};
    for (const auto& act : acts) {
        bool wasHeard = true;
        for (int last = 1; wasHeard; ++last) {
            const KOVCheckLog reported;
            label = AddLabel();
            Follow();
            for (const KOVISpecObject_var& heard : {label, KOVISpecObject_var(GetTable(label))})
                KOVIDrwUpdateObservable_var(heard)->AddApplicativeUpdateListener(KOVBaseUnknown_var(meddler));
            table->AddRow(1, {"new"});
            meddler->act = act;
            meddler->left = last;
            try {
                Follow();
            } catch (const std::runtime_error&) {
            }
            wasHeard = std::exchange(meddler->left, 0) == 0;
            if (!label.IsNull()) {
                KOVISpecObject_var(GetInstance(label))->SetUpToDate(false);
                Follow();
                EXPECT_EQ(GetStrings(ListCells(label)), "new a b ") << last;
                KOVAnnModelToolbox::DeleteSpec(label.GetObject());
            }
            table->DeleteRow(1);
        }
    }
}

} // namespace
