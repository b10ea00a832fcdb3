#include "KOVAnnModelToolbox.h"
#include "KOVCheck.h"
#include "KOVIDrwUpdateObservable.h"
#include "Labels.h"
#include "Meddler.h"

namespace {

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
            wasHeard = meddler->Meddle(last, act, [this] { Follow(); });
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
