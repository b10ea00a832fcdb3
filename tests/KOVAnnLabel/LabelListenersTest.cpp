// Labels that follow their definition while somebody who hears of it raises an error, or deletes them.
#include "KOVAnnModelToolbox.h"
#include "KOVCheck.h"
#include "KOVDibModelerUndoRedoServices.h"
#include "KOVIDrwUpdateObservable.h"
#include "Labels.h"
#include "Meddler.h"

namespace {

// Interrupts labels while they follow. A test makes an outdated label, has the meddler hear of it,
// and lets Meddle run Follow with an act; the next round passes a number one higher, until
// wasHeard is false and the act didn't run. A label that is left must still be able to follow
// afterwards. The rounds share the definition's table, so they have to leave it with "a" and "b".
class LabelListeners : public Labels {
protected:
    /// A label with something typed in its table, in whose definition much has changed since.
    KOVIAnn2DSymbol_var AddOutdatedLabel() const
    {
        const KOVIAnn2DSymbol_var label = AddLabel();
        Follow();
        // Cell 2 is the second row, "b". The update builds the label with the typed text before
        // the definition changes.
        ListCells(label)[2]->SetString("typed");
        sheet_->Update();
        // What waits for the label then is a first row "new", and "c" in place of "a".
        table_->AddRow(1, {"new"});
        KOVIDftText_var(first_)->SetString("c");
        return label;
    }
    /// The meddler hears of the label, its table and the cells.
    void Listen(const KOVIAnn2DSymbol_var& label) const
    {
        KOVListValKOVBaseUnknown_var heard{label, GetTable(label)};
        for (const KOVIDftText_var& cell : ListCells(label)) heard.Append(cell);
        for (const KOVIDrwUpdateObservable_var each : heard)
            each->AddApplicativeUpdateListener(KOVBaseUnknown_var(meddler_));
    }
    /// Once nobody interrupts it any more. The definition is as before then.
    void ExpectToFollow(const KOVIAnn2DSymbol_var& label) const
    {
        // Outdated by hand, so that Follow builds it whatever state the interrupted run left.
        KOVISpecObject_var(GetInstance(label))->SetUpToDate(false);
        Follow();
        EXPECT_EQ(GetStrings(ListCells(label)), "new c typed ");
        // Takes back what AddOutdatedLabel did to the definition, which the next round relies on,
        // and checks that the label follows once more.
        table_->DeleteRow(1);
        KOVIDftText_var(first_)->SetString("a");
        Follow();
        EXPECT_EQ(GetStrings(ListCells(label)), "a typed ");
        KOVAnnModelToolbox::DeleteSpec(label.GetObject());
    }

    const KOVHandle<Meddler> meddler_{new Meddler};
    const KOVIDrwTable_var table_ = library_.AddTable({"a", "b"});
    // Declared after table_, as it is one of that table's cells. It stays the cell of "a" when a
    // row comes in front.
    const KOVBaseUnknown_var first_ = ListCells(library_.definition_)[1];
};

TEST_F(LabelListeners, MayInterruptATable)
{
    // The second act holds a reference to this, so it deletes the label of the current round.
    KOVISpecObject_var label;
    const std::function<void()> acts[] = {[] { throw std::runtime_error("busy"); },
                                          [&label] { KOVAnnModelToolbox::DeleteSpec(label.GetObject()); }};
    for (const auto& act : acts) {
        bool wasHeard = true;
        for (int last = 1; wasHeard; ++last) {
            SCOPED_TRACE(last);
            const KOVCheckLog reported;
            label = AddOutdatedLabel();
            Listen(label);
            wasHeard = meddler_->Meddle(last, act, [this] { Follow(); });
            // The act has deleted the label, so ExpectToFollow can't put the definition back.
            if (label.IsNull()) {
                table_->DeleteRow(1);
                KOVIDftText_var(first_)->SetString("a");
            } else {
                ExpectToFollow(label);
            }
        }
    }
}

/// What they make of it is kept like what its user made.
TEST_F(LabelListeners, MayChangeATable)
{
    KOVIDrwTable_var table;
    const std::function<void()> acts[] = {[&table] { table->SetColumnWidth(33, 1, 1); },
                                          [&table] { table->AddRow(0, {"mine"}); }};
    for (const auto& act : acts) {
        const bool isRowAdded = &act != acts;
        bool wasHeard = true;
        for (int last = 1; wasHeard; ++last) {
            SCOPED_TRACE((isRowAdded ? "row " : "width ") + std::to_string(last));
            const KOVIAnn2DSymbol_var label = AddOutdatedLabel();
            table = GetTable(label);
            Listen(label);
            wasHeard = meddler_->Meddle(last, act, [this] { Follow(); });
            // A row of its user's own stops the table from following, so ExpectToFollow doesn't
            // apply; only the typed text and the row after it are checked.
            if (wasHeard && isRowAdded) {
                const std::string cells = GetStrings(ListCells(label));
                EXPECT_TRUE(cells.find("typed mine") != cells.npos) << cells;
                KOVAnnModelToolbox::DeleteSpec(label.GetObject());
                table_->DeleteRow(1);
                KOVIDftText_var(first_)->SetString("a");
                continue;
            }
            float width = 0;
            table->GetColumnWidth(1, width);
            // Holds for the added row too: its last round gets here, where the act didn't run and
            // the width is unchanged.
            EXPECT_EQ(width == 33, wasHeard);
            ExpectToFollow(label);
        }
    }
}

TEST_F(LabelListeners, MayInterruptAText)
{
    KOVISpecObject_var label;
    const std::function<void()> acts[] = {[] { throw std::runtime_error("busy"); },
                                          [&label] { KOVAnnModelToolbox::DeleteSpec(label.GetObject()); }};
    // Goes on counting through both acts, so that a change brings a new size, a new string and the
    // other frame.
    int size = 3;
    for (const auto& act : acts) {
        bool wasHeard = true;
        for (int last = 1; wasHeard; ++last) {
            SCOPED_TRACE(last);
            const KOVCheckLog reported;
            label = AddLabel();
            sheet_->Update();
            const KOVIDrwUpdateObservable_var text = ListTexts(label)[1];
            text->AddApplicativeUpdateListener(KOVBaseUnknown_var(meddler_));
            const auto change = [&] {
                KOVIDrwTextProperties_var(library_.text_)->SetFontSize(++size);
                KOVIDrwTextProperties_var(library_.text_)->SetFrameType(size % 2 ? KOVFrameRectangle : KOVFrameNone);
                library_.text_->SetString(std::to_string(size));
            };
            change();
            wasHeard = meddler_->Meddle(last, act, [this] { Follow(); });
            if (label.IsNull()) continue;
            // A second change gives the label something to take over even if the first got
            // through. In the first round size goes from 4 to 5, and "5 " is expected.
            change();
            KOVISpecObject_var(GetInstance(label))->SetUpToDate(false);
            Follow();
            double ownSize = 0;
            KOVIDrwTextProperties_var(text)->GetFontSize(ownSize);
            EXPECT_EQ(ownSize, size);
            EXPECT_EQ(GetTexts(label), std::to_string(size) + ' ');
            KOVAnnModelToolbox::DeleteSpec(label.GetObject());
        }
    }
}

/// Records for undo, and tells the meddler.
class Recorder : public KOVIDibUndoRedoRecorder {
public:
    explicit Recorder(const KOVHandle<Meddler>& meddler) : meddler_(meddler) {}
    // Hear may throw out of here, so a recording can fail in the middle of a build.
    void OnModification(const KOVBaseUnknown_var&) override { meddler_->Hear(); }
    void OnDeletion(const KOVBaseUnknown_var&) override { meddler_->Hear(); }

private:
    const KOVHandle<Meddler> meddler_;
};

TEST_F(LabelListeners, MayFailToRecordATable)
{
    const KOVIDibUndoRedoRecorder_var recorder(new Recorder(meddler_));
    bool wasHeard = true;
    for (int last = 1; wasHeard; ++last) {
        SCOPED_TRACE(last);
        const KOVCheckLog reported;
        const KOVIAnn2DSymbol_var label = AddOutdatedLabel();
        // Set only while the label follows, so that making it isn't counted.
        KOVDibModelerUndoRedoServices::SetRecorder(recorder);
        wasHeard = meddler_->Meddle(
            last, [] { throw std::runtime_error("full"); }, [this] { Follow(); });
        KOVDibModelerUndoRedoServices::SetRecorder(nullptr);
        ExpectToFollow(label);
    }
}

} // namespace
