// Random histories of labels and their definitions, compared with a plain model: a label looks like one that is made
// now, but for what its user changed.
#include "KOVAnn2DSymbolFactory.h"
#include "KOVAnnLabelServices.h"
#include "KOVAnnModelToolbox.h"
#include "KOVAnnTemplateServices.h"
#include "KOVIAnn2DSymbol.h"
#include "KOVIAnnLabelInstance.h"
#include "KOVIAnnLabelInstanceFactory.h"
#include "KOVIAnnLegendTableItem.h"
#include "KOVIAnnLockAccess.h"
#include "KOVIAnnPickableInSymbol.h"
#include "KOVIAnnSet.h"
#include "KOVIAnnTextFactory.h"
#include "KOVIDftText.h"
#include "KOVIDrwTextProperties.h"
#include "TestDrawing.h"
#include <algorithm>
#include <functional>
#include <map>
#include <random>

namespace {

/// One of the values 0 to 3 for each setting.
struct Setting {
    const char* name;
    std::function<void(const KOVIAnn2DSymbol_var&, int)> set;
    // Undoes set, so that a value from 0 to 3 comes back as the same number; only the lock keeps
    // no more than value % 2.
    std::function<int(const KOVIAnn2DSymbol_var&)> get;
    // Without it, a setting follows again once the definition has reached the label's value; with
    // it, a setting that See once found different stays the label's.
    bool staysOwn = false; ///< once it was changed
};

// A member that is no text converts to a null handle and is passed over, so the first text is
// taken. The result is null for a symbol without one. The settings that use it count on a text, so
// Define makes one before it applies them.
KOVIDftText_var GetText(const KOVIAnn2DSymbol_var& symbol)
{
    KOVListValKOVBaseUnknown_var members;
    KOVIAnnSet_var(symbol)->ListAnnotations(members);
    for (const KOVIDftText_var text : members)
        if (text) return text;
    return nullptr;
}

// Shifts 0 to 3 onto the range that starts at first: with 2 for the frame, value 3 is set as 5 and
// read back as 5 - 2 = 3. The lambdas copy the member pointers and first, as they outlive this
// call.
template <class Value>
Setting MakeLook(const char* name, HRESULT (KOVITextProperties::*get)(Value&),
                 HRESULT (KOVITextProperties::*set)(Value), int first)
{
    return {name,
            [=](const KOVIAnn2DSymbol_var& symbol, int value) {
                (*KOVIDrwTextProperties_var(symbol).*set)(Value(first + value));
            },
            [=](const KOVIAnn2DSymbol_var& symbol) {
                Value value{};
                (*KOVIDrwTextProperties_var(symbol).*get)(value);
                return int(value) - first;
            }};
}

const std::vector<Setting>& GetSettings()
{
    using Symbol = KOVIAnn2DSymbol_var;
    using Look = KOVITextProperties;
    // The position of a setting here is its index in Values and in isOwn. The angle is rounded
    // when it is read: 60 / 20 + 0.5 is 3.5 and gives 3, even if the 60 came back slightly
    // smaller.
    static const std::vector<Setting> settings{
        {"angle", [](const Symbol& s, int value) { s->SetOrientation(20 * value); },
         [](const Symbol& s) { return int(s->GetOrientation() / 20 + 0.5); }},
        {"scale", [](const Symbol& s, int value) { s->SetScale(1 + value, 1 + value); },
         [](const Symbol& s) {
             double horizontal = 0, vertical = 0;
             s->GetScale(horizontal, vertical);
             return int(vertical) - 1;
         }},
        MakeLook("mirroring", &Look::GetMirroring, &Look::SetMirroring, 1),
        MakeLook("frame", &Look::GetFrameType, &Look::SetFrameType, 2),
        MakeLook("anchor", &Look::GetAnchorPoint, &Look::SetAnchorPoint, 21),
        MakeLook("width of the frame", &Look::GetFrameThickness, &Look::SetFrameThickness, 1),
        {"name",
         [](const Symbol& s, int value) { KOVIAnnLegendTableItem_var(s)->SetDesignation(std::string(value, 'x')); },
         [](const Symbol& s) { return KOVIAnnLegendTableItem_var(s)->GetDesignation().GetLengthInChar(); }},
        {"lock", [](const Symbol& s, int value) { KOVIAnnLockAccess_var(s)->SetLockEdition(value % 2); },
         [](const Symbol& s) {
             // Values 2 and 3 act like 0 and 1, so what is read may differ from what was set. Edit
             // therefore notes what it reads from the label, not the value.
             bool isLocked = false;
             KOVIAnnLockAccess_var(s)->GetLockEdition(isLocked);
             return int(isLocked);
         }},
        {"text", [](const Symbol& s, int value) { GetText(s)->SetString(std::string(value + 1, 'x')); },
         [](const Symbol& s) {
             KOVUnicodeString string;
             GetText(s)->GetString(string);
             return string.GetLengthInChar() - 1;
         },
         true},
        {"letters", [](const Symbol& s, int value) { KOVIDrwTextProperties_var(GetText(s))->SetFontSize(3 + value); },
         [](const Symbol& s) {
             double size = 0;
             KOVIDrwTextProperties_var(GetText(s))->GetFontSize(size);
             return int(size + 0.5) - 3;
         },
         true},
    };
    return settings;
}

using Values = std::vector<int>;

Values Read(const KOVIAnn2DSymbol_var& symbol)
{
    Values values;
    for (const Setting& setting : GetSettings()) values.push_back(setting.get(symbol));
    return values;
}

struct Definition {
    KOVIAnn2DSymbol_var symbol;
    KOVDrawingDocument_var document;
    bool isLoaded = true;
};

struct Label {
    KOVIAnn2DSymbol_var symbol;
    // Indices into views_ and definitions_; the pair is the key of the label's import.
    int view, definition;
    Values shown, seen;      ///< what it shows, and what its definition had when it was built last
    std::vector<bool> isOwn; ///< for settings that stay so
};

// Plays random edits on labels and on a model of them side by side. Run makes definitions and
// views, Edit applies one edit to both sides, the views are updated and Compare checks the labels.
// A definition's values reach the model's labels through an import, which the labels of one
// definition in one view share and which changes only when that view follows.
class LabelHistory : public TestDrawing {
protected:
    void Run(unsigned seed)
    {
        random_.seed(seed);
        for (int i = 0; i < 3; ++i) Define();
        for (int i = 0; i < 2; ++i) views_.push_back(drawing_->CreateView(sheet_, "", 10 * i, 10));
        const KOVISpecObject_var sheet = otherDrawing_->CreateSheet("", 100, 100);
        views_.push_back(otherDrawing_->CreateView(sheet, "", 10, 10));
        for (int step = 0; step < 40 && !HasFailure(); ++step) {
            Edit();
            for (const KOVISpecObject_var& view : views_) view->Update();
            for (const Label& label : labels_) Compare(label, seed);
        }
        for (Definition& definition : definitions_) definition.document->SetLoaded(true);
        for (Label& label : labels_) KOVAnnModelToolbox::DeleteSpec(label.symbol.GetObject());
        for (const KOVISpecObject_var& view : views_) KOVAnnModelToolbox::DeleteSpec(view.GetObject());
        labels_.clear(), definitions_.clear(), views_.clear(), imports_.clear(), history_.clear();
    }

private:
    int Pick(std::size_t count) { return int(random_() % count); }
    // The pointer lasts until labels_ grows, so a case that adds a label has to be done with it
    // before.
    Label* PickLabel() { return labels_.empty() ? nullptr : &labels_[std::size_t(Pick(labels_.size()))]; }

    void Define()
    {
        const KOVDrawingDocument_var document(new KOVDrawingDocument);
        const KOVISpecObject_var view = document->CreateView(document->CreateSheet("", 100, 100), "", 0, 0);
        KOVIAnn2DSymbol_var symbol;
        KOVAnn2DSymbolFactory(view.GetObject()).CreateSymbolFromReference(nullptr, {5, 6}, symbol);
        KOVBaseUnknown_var text;
        KOVIAnnTextFactory_var(symbol->GetContent())->CreateText({1, 2}, text);
        for (const Setting& setting : GetSettings()) {
            KOVIDftText_var(text)->SetString("x");
            setting.set(symbol, Pick(4));
        }
        // The settings for text and letters are changed on labels too, through GetText, so a label
        // needs a text of its own and not one that it shares with others.
        KOVIAnnPickableInSymbol_var(text)->SetPickableInSymbol(true);
        definitions_.push_back({symbol, document});
    }

    // --- the model

    /// What an import in a view shows; made for the first label there, out of another one if need be.
    const Values& TakeImport(int view, int definition, const Values* other)
    {
        // An import that is there already is returned as it is, though the definition may have
        // changed since: a label added later shows the older values until the view follows.
        const auto [import, isNew] = imports_.try_emplace({view, definition});
        const Definition& followed = definitions_[std::size_t(definition)];
        // With no other import to copy from, the definition has to be loaded, which the callers
        // that pass null have checked.
        if (isNew) import->second = followed.isLoaded || !other ? Read(followed.symbol) : *other;
        return import->second;
    }
    // Once its last label has left, an import is forgotten, so that a later label there reads the
    // definition afresh.
    void DropUnusedImports()
    {
        std::erase_if(imports_, [this](const auto& import) {
            return std::none_of(labels_.begin(), labels_.end(), [&](const Label& label) {
                return std::pair(label.view, label.definition) == import.first;
            });
        });
    }
    // Lets a label take new values from its import. Say it shows 2, has seen 1 and the definition
    // has 3: it keeps 2 and notes 3. When the definition comes to 2, shown and seen agree, and a
    // following 0 is taken over. With staysOwn the 2 remains even then.
    static void See(Label& label, const Values& definition)
    {
        for (std::size_t i = 0; i < definition.size(); ++i) {
            const bool isChanged = label.shown[i] != label.seen[i];
            if (GetSettings()[i].staysOwn && isChanged) label.isOwn[i] = true;
            if (!isChanged && !label.isOwn[i]) label.shown[i] = definition[i];
            label.seen[i] = label.isOwn[i] ? label.shown[i] : definition[i];
        }
    }
    void Compare(const Label& label, unsigned seed)
    {
        const Values values = Read(label.symbol);
        for (std::size_t i = 0; i < values.size(); ++i)
            ASSERT_EQ(values[i], label.shown[i])
                << GetSettings()[i].name << " of label " << &label - labels_.data() << ", seed " << seed << '\n'
                << history_;
    }

    // --- edits

    void Edit()
    {
        // Drawn before the edit is chosen. An edit that doesn't apply returns before note, so the
        // history lists only what was done.
        const int setting = Pick(GetSettings().size()), value = Pick(4);
        const int definition = Pick(definitions_.size()), view = Pick(views_.size());
        Definition& followed = definitions_[std::size_t(definition)];
        const KOVISpecObject_var& place = views_[std::size_t(view)];
        Label* const label = PickLabel();
        const auto note = [&](const char* what) {
            history_ += std::string(what) + ": label " + std::to_string(label ? label - labels_.data() : -1) +
                        ", definition " + std::to_string(definition) + ", view " + std::to_string(view) + ", " +
                        GetSettings()[std::size_t(setting)].name + " " + std::to_string(value) + '\n';
        };
        switch (Pick(10)) {
        case 0:
        case 1:
            if (!followed.isLoaded) return;
            note("change a definition");
            GetSettings()[std::size_t(setting)].set(followed.symbol, value);
            return;
        case 2:
        case 3: {
            if (!label) return;
            note("change a label");
            GetSettings()[std::size_t(setting)].set(label->symbol, value);
            label->shown[std::size_t(setting)] = GetSettings()[std::size_t(setting)].get(label->symbol);
            // Typing makes the text the label's own even if the words are the same as before,
            // which See could not tell from shown and seen.
            if (GetSettings()[std::size_t(setting)].name == std::string("text"))
                label->isOwn[std::size_t(setting)] = true;
            return;
        }
        case 4: {
            if (!followed.isLoaded || labels_.size() > 5) return;
            note("add a label");
            const KOVMathPoint2D position(10, 20);
            KOVBaseUnknown_var made;
            KOVIAnnLabelInstanceFactory_var(place)->CreateLabelInstance(&position, nullptr, followed.symbol.GetObject(),
                                                                        made);
            const Values& shown = TakeImport(view, definition, nullptr);
            labels_.push_back({made, view, definition, shown, shown, std::vector<bool>(shown.size())});
            return;
        }
        case 5: {
            if (!label || labels_.size() > 5) return;
            note("copy");
            KOVBaseUnknown_var made;
            KOVAnnTemplateInstantiationServices::Instantiate(place.GetObject(), {30, 40}, nullptr,
                                                             label->symbol.GetObject(), made);
            // The copy keeps what its user changed and what it has seen; then it takes the import
            // of the view it came to.
            Label copy = *label;
            const Values from = imports_[{label->view, label->definition}];
            copy.symbol = made;
            copy.view = view;
            See(copy, TakeImport(view, copy.definition, &from));
            labels_.push_back(copy);
            return;
        }
        case 6: {
            if (!label || label->view == view) return;
            note("carry");
            KOVIAnnSet_var(place)->AddAnnotation(label->symbol.GetObject());
            // Read before the view changes, which is half of the key. It serves when the new view
            // has no import yet and the definition is unloaded.
            const Values from = imports_[{label->view, label->definition}];
            label->view = view;
            See(*label, TakeImport(view, label->definition, &from));
            DropUnusedImports();
            return;
        }
        case 7: {
            if (!label || !followed.isLoaded || label->definition == definition) return;
            note("point at another definition");
            KOVListValKOVBaseUnknown_var instances;
            label->symbol->ListLabelInstances(instances);
            KOVIAnnLabelInstance_var(instances[1])->ReplaceLabel(followed.symbol.GetObject());
            label->definition = definition;
            // Its text has another source then.
            Values shown = TakeImport(label->view, definition, nullptr);
            // What stays own is given up here: a typed text goes. A frame of 3 that was built on 1
            // stays 3, as See still finds the two different.
            for (std::size_t i = 0; i < shown.size(); ++i)
                if (GetSettings()[i].staysOwn) label->isOwn[i] = false, label->shown[i] = label->seen[i] = shown[i];
            See(*label, shown);
            DropUnusedImports();
            return;
        }
        case 8:
            note("load or unload");
            followed.isLoaded = !followed.isLoaded;
            followed.document->SetLoaded(followed.isLoaded);
            return;
        default:
            note("follow");
            KOVAnnLabelServices::SynchronizeAllLabelsWithLink(place);
            for (auto& [import, shown] : imports_) {
                const Definition& source = definitions_[std::size_t(import.second)];
                // An unloaded definition can't be read, and imports in other views wait until
                // those follow.
                if (import.first != view || !source.isLoaded) continue;
                shown = Read(source.symbol);
                for (Label& each : labels_)
                    if (std::pair(each.view, each.definition) == import) See(each, shown);
            }
        }
    }

    std::mt19937 random_;
    const KOVDrawingDocument_var otherDrawing_{new KOVDrawingDocument};
    std::vector<Definition> definitions_;
    std::vector<KOVISpecObject_var> views_;
    std::vector<Label> labels_;
    // Between edits it holds an entry for each label's pair, so Edit may look that up with [],
    // which would otherwise add an empty one.
    std::map<std::pair<int, int>, Values> imports_; ///< by view and definition
    std::string history_;
};

TEST_F(LabelHistory, AgreesWithAPlainModel)
{
    // The number of histories to run, with seeds from 1. Words instead of a number count as 0, and
    // then none runs.
    const char* const count = std::getenv("KOV_HISTORIES");
    const unsigned last = count ? unsigned(std::atoi(count)) : 30;
    for (unsigned seed = 1; seed <= last && !HasFailure(); ++seed) Run(seed);
}

} // namespace
