/*
 * Reads and writes the text properties of a table by passing them on to whoever keeps them.
 * Character and text settings go through Read and Write to KOVIDftSubTable, while scale, flip and
 * blanking go to KOVIDrwTableModel; Ask finds the interface and answers for a missing one.
 * Justification is worked out here from the anchors of the single cells, and the anchor point goes
 * to the cells or to the table depending on the selection. The class keeps no state, so each call
 * starts again from the object it extends.
 */
#include "KOVAnnModelToolbox.h"
#include "KOVBinding.h"
#include "KOVCheck.h"
#include "KOVDftTableToolBox.h"
#include "KOVDrwExtITextProperties.h"
#include "KOVDrwFontAndColorServices.h"
#include "KOVIDftSubTable.h"
#include "KOVIDftTableEditor.h"
#include "KOVIDrwTableModel.h"
#include "KOVTableRange.h"
#include "KOVUpdateRun.h"

namespace {

/// Text properties of a table are those of its selected cells, or of all. Scale, flip and blanking are the table's own.
class KOVDrwTableTextProp : public KOVDrwExtITextProperties {
public:
    using KOVDrwExtITextProperties::KOVDrwExtITextProperties;

    // --- characters
    HRESULT GetFontName(KOVUnicodeString& name) override { return Read(PropertyFont, name); }
    // The overload is chosen by the enum: a KOVDrwTextProperty goes to SetParameter, a
    // KOVDrwTextSetting to SetGlobalParameter.
    HRESULT SetFontName(const KOVUnicodeString& name) override { return Write(PropertyFont, name); }
    HRESULT GetFontSize(double& size) override { return Read(PropertyFontSize, size); }
    HRESULT SetFontSize(double size) override
    {
        constexpr double Smallest = 0.2;
        // A size below the limit is refused before a cell is touched; 0.2 itself is accepted.
        return size >= Smallest ? Write(PropertyFontSize, size) : E_INVALIDARG;
    }
    HRESULT GetFontColor(unsigned& red, unsigned& green, unsigned& blue, unsigned& alpha) override;
    HRESULT SetFontColor(unsigned red, unsigned green, unsigned blue, unsigned alpha) override;
    HRESULT GetColor(unsigned&, unsigned&, unsigned&, unsigned&) override { return E_FAIL; }
    HRESULT SetColor(unsigned, unsigned, unsigned, unsigned) override { return E_FAIL; }
    HRESULT GetBold(bool& on) override { return Read(PropertyBold, on); }
    // Switches are stored as integers. Without the cast, Write would hand a bool to SetParameter,
    // while the bool overload of Read asks for an int.
    HRESULT SetBold(bool on) override { return Write(PropertyBold, int(on)); }
    HRESULT GetItalic(bool& on) override { return Read(PropertyItalic, on); }
    HRESULT SetItalic(bool on) override { return Write(PropertyItalic, int(on)); }
    HRESULT GetUnderline(bool& on) override { return Read(PropertyUnderline, on); }
    HRESULT SetUnderline(bool on) override { return Write(PropertyUnderline, int(on)); }
    HRESULT GetOverline(bool& on) override { return Read(PropertyOverline, on); }
    HRESULT SetOverline(bool on) override { return Write(PropertyOverline, int(on)); }
    HRESULT GetStrikeThru(bool& on) override { return Read(PropertyStrikeThru, on); }
    HRESULT SetStrikeThru(bool on) override { return Write(PropertyStrikeThru, int(on)); }
    HRESULT GetSuperscript(bool& on) override { return Read(PropertySuperscript, on); }
    HRESULT SetSuperscript(bool on) override { return Write(PropertySuperscript, int(on)); }
    HRESULT GetSubscript(bool& on) override { return Read(PropertySubscript, on); }
    // Subscript is stored as 2 where the other switches use 1. GetSubscript still works, because
    // the bool overload of Read takes what isn't 0 as on.
    HRESULT SetSubscript(bool on) override { return Write(PropertySubscript, on ? 2 : 0); }
    HRESULT GetFontRatio(double& ratio) override { return Read(PropertyCharacterScale, ratio); }
    HRESULT SetFontRatio(double ratio) override { return Write(PropertyCharacterScale, ratio); }
    HRESULT GetCharacterSpacing(double& spacing) override { return Read(PropertyCharacterSpacing, spacing); }
    HRESULT SetCharacterSpacing(double spacing) override { return Write(PropertyCharacterSpacing, spacing); }

    // --- texts
    HRESULT GetJustification(KOVDrwJustification& justification) override;
    HRESULT SetJustification(KOVDrwJustification justification) override;
    HRESULT GetLineSpacingMode(KOVDrwLineSpacingDefinition& mode) override;
    HRESULT SetLineSpacingMode(KOVDrwLineSpacingDefinition mode) override;
    HRESULT GetLineSpacing(double& spacing) override { return Read(SettingLineSpacing, spacing); }
    HRESULT SetLineSpacing(double spacing) override { return Write(SettingLineSpacing, spacing); }
    HRESULT GetFontSlant(double& slant) override { return Read(SettingCharSlant, slant); }
    HRESULT SetFontSlant(double slant) override { return Write(SettingCharSlant, slant); }
    HRESULT GetFontPitch(KOVDrwPitchDefinition& pitch) override;
    // The enum is stored by its number, and GetFontPitch casts it back, so renumbering the enum
    // would change what stored tables mean.
    HRESULT SetFontPitch(KOVDrwPitchDefinition pitch) override { return Write(SettingFontPitch, int(pitch)); }
    HRESULT GetUnitDisplayMode(KOVDrwUnitDisplayMode& mode) override;
    HRESULT SetUnitDisplayMode(KOVDrwUnitDisplayMode mode) override;
    HRESULT GetTextBackField(int& on) override;
    // The number is stored as given, but GetTextBackField gives back 0 or 1, so another value
    // doesn't come back unchanged.
    HRESULT SetTextBackField(int on) override { return Write(SettingTextBackField, on); }
    HRESULT GetSuperscriptOffsetFactor(double& factor) override { return Read(SettingSuperscriptOffset, factor); }
    HRESULT SetSuperscriptOffsetFactor(double factor) override { return Write(SettingSuperscriptOffset, factor); }
    HRESULT GetSubscriptOffsetFactor(double& factor) override { return Read(SettingSubscriptOffset, factor); }
    HRESULT SetSubscriptOffsetFactor(double factor) override { return Write(SettingSubscriptOffset, factor); }
    HRESULT GetSuperscriptSizeFactor(double& factor) override { return Read(SettingSuperscriptSize, factor); }
    HRESULT SetSuperscriptSizeFactor(double factor) override { return Write(SettingSuperscriptSize, factor); }
    HRESULT GetSubscriptSizeFactor(double& factor) override { return Read(SettingSubscriptSize, factor); }
    HRESULT SetSubscriptSizeFactor(double factor) override { return Write(SettingSubscriptSize, factor); }

    // --- the table
    /// That of the texts in the selected cells; without a selection the place of the table itself.
    HRESULT GetAnchorPoint(KOVDrwAnchorPoint& anchor) override;
    HRESULT SetAnchorPoint(KOVDrwAnchorPoint anchor) override;
    HRESULT GetAutoFlip(bool& on) override;
    HRESULT SetAutoFlip(bool on) override;
    HRESULT GetScaleMode(KOVDrwScaleMode& mode) override;
    HRESULT SetScaleMode(KOVDrwScaleMode mode) override;
    HRESULT GetBlankingMode(KOVDrwBlankingMode& mode) override;
    HRESULT SetBlankingMode(KOVDrwBlankingMode mode) override;
    HRESULT GetSupportedAnchorTypes(KOVListVal<KOVDrwAnchorType>& types) override;
    // The context isn't looked at, and S_OK is returned whatever comes of the dispatch.
    HRESULT Refresh(KOVDrwRefreshContext) override { return KOVAnnModelToolbox::DispatchModify(this), S_OK; }

private:
    // What the cells have in common, and what they are all given.
    template <class Value> HRESULT Read(KOVDrwTextProperty property, Value& value)
    {
        // GetParameter also fills this in, but it is dropped here: callers learn about the cells
        // from the returned code alone.
        int uniform = 0;
        return Ask<KOVIDftSubTable>(
            [&](KOVIDftSubTable& cells) { return cells.GetParameter(property, value, uniform); });
    }
    // The underlying parameter is an int, so it is read into one and then turned into a switch.
    // When the read leaves the value alone, the result is off.
    HRESULT Read(KOVDrwTextProperty property, bool& on)
    {
        int value = 0;
        const HRESULT result = Read(property, value);
        on = value != 0;
        return result;
    }
    template <class Value> HRESULT Read(KOVDrwTextSetting setting, Value& value)
    {
        return Ask<KOVIDftSubTable>([&](KOVIDftSubTable& cells) { return cells.GetGlobalParameter(setting, value); });
    }
    template <class Value> HRESULT Write(KOVDrwTextProperty property, const Value& value)
    {
        return Ask<KOVIDftSubTable>([&](KOVIDftSubTable& cells) { return cells.SetParameter(property, value); });
    }
    // Unlike the overload above, this one takes the value by copy, which is enough for the numbers
    // that settings are made of.
    template <class Value> HRESULT Write(KOVDrwTextSetting setting, Value value)
    {
        return Ask<KOVIDftSubTable>([&](KOVIDftSubTable& cells) { return cells.SetGlobalParameter(setting, value); });
    }
    /// Asks another interface of the table; E_UNEXPECTED, and reported, when it has none.
    template <class I, class Question> HRESULT Ask(Question&& question)
    {
        // The handle lives until the question is answered, so the reference given to the lambda
        // must not be kept beyond the call.
        const KOVHandle<I> asked(this);
        return KOVCheckHandle(asked) ? question(*asked) : E_UNEXPECTED;
    }
    /// The selected cells, or all.
    HRESULT GetCells(const KOVIDrwTable_var& table, KOVTableRange& cells);
};

// --- characters

HRESULT KOVDrwTableTextProp::GetFontColor(unsigned& red, unsigned& green, unsigned& blue, unsigned& alpha)
{
    // Starts as 0 so that the components are decoded from a defined number even if the read fails;
    // the failure is still returned.
    int packed = 0;
    const HRESULT result = Read(PropertyColor, packed);
    DecodeRGB(unsigned(packed), red, green, blue);
    // Opacity isn't stored with the colour: it reads as opaque, and SetFontColor ignores the one
    // it is given.
    alpha = 255;
    return result;
}

HRESULT KOVDrwTableTextProp::SetFontColor(unsigned red, unsigned green, unsigned blue, unsigned)
{
    unsigned packed = 0;
    const HRESULT result = EncodeRGB(red, green, blue, packed);
    // A colour that can't be packed is refused with the code of EncodeRGB, and the cells keep
    // theirs.
    return Succeeded(result) ? Write(PropertyColor, int(packed)) : result;
}

// --- texts

HRESULT KOVDrwTableTextProp::GetCells(const KOVIDrwTable_var& table, KOVTableRange& cells)
{
    if (!KOVCheckHandle(table) || Failed(cells.ReadSelection(this))) return E_UNEXPECTED;
    // An empty selection stands for the whole table, so callers get a range of cells in either
    // case unless the table itself has none.
    if (cells.IsEmpty()) cells = KOVTableRange::GetAll(table);
    return S_OK;
}

// Rows and columns count from 1, so a 0 in one of the four bounds means that the range has no
// proper start or end.
bool HasAllBounds(const KOVTableRange& cells)
{
    return cells.first.row && cells.first.column && cells.last.row && cells.last.column;
}

/// Texts are justified by where they lie in their cells, column by column from 1 to 9.
HRESULT KOVDrwTableTextProp::GetJustification(KOVDrwJustification& justification)
{
    justification = KOVJustifyLeft;
    const KOVIDrwTable_var table(this);
    KOVTableRange cells;
    if (Failed(GetCells(table, cells))) return E_UNEXPECTED;
    // Visiting very many cells would take too long just to show a value. The caller gets left as a
    // placeholder and a code that says that there is no value.
    if (cells.GetNbCells() > KOVDftTableToolBox::GetCellsMaxNumberToLoop()) return KOV_S_NOVALUE;
    if (!HasAllBounds(cells)) return E_FAIL;

    // Gathers the anchors of the visited cells and tells at the end whether they share one. What
    // Add answers is handed back to the visit.
    KOVCommonValue<int> anchors;
    int anchor = KOVAnchorTopLeft;
    HRESULT read = E_FAIL; // without any cell
    cells.VisitShown(table, [&](KOVTableCell cell) {
        read = table->GetCellTextAnchor(cell.row, cell.column, anchor);
        return anchors.Add(anchor);
    });
    const HRESULT result = anchors.Read(anchor);
    // With no cell visited, read is still E_FAIL, so the starting anchor isn't passed off as a
    // value that was found.
    if (result == S_OK && read != S_OK) return read;
    // Anchors 1 to 3 give 1, 4 to 6 give 2 and 7 to 9 give 3. The height in the cell falls away in
    // the division, though cells that differ in it were compared by their full anchors above.
    justification = KOVDrwJustification((anchor - 1) / 3 + 1);
    return result;
}

// Moves the text of each visited cell to another third of its width and leaves its height in the
// cell as it is. That is why the old anchor has to be read before the new one is set.
HRESULT KOVDrwTableTextProp::SetJustification(KOVDrwJustification justification)
{
    const KOVIDrwTable_var table(this);
    KOVTableRange cells;
    if (Failed(GetCells(table, cells))) return E_UNEXPECTED;
    if (!HasAllBounds(cells)) return E_FAIL;
    // The formula below gives an anchor from 1 to 9 for these values alone, so the range is
    // checked before the first cell is changed.
    if (justification < KOVJustifyLeft || justification > KOVJustifyRight) return E_INVALIDARG;

    // Declared before the visit so that it spans the changes to the cells. The drawing code asks
    // KOVUpdateRun whether a run is active before it redraws for a single cell.
    const KOVUpdateRun run;
    HRESULT result = E_FAIL;
    // Declared outside the visit, so a cell whose anchor can't be read works with what the
    // variable held before.
    int anchor = KOVAnchorTopLeft;
    cells.VisitShown(table, [&](KOVTableCell cell) {
        table->GetCellTextAnchor(cell.row, cell.column, anchor);
        // The remainder is the place from top to bottom. Anchor 5 is the second of its column;
        // with justification 3 it becomes 6 + 1 + 1 = 8, the second of the last column.
        result = table->SetCellTextAnchor(cell.row, cell.column, 3 * (justification - 1) + (anchor - 1) % 3 + 1);
    });
    // This is the code of the cell visited last, or E_FAIL when none was visited.
    return result;
}

/// Stored as 0, 1 and 3.
HRESULT KOVDrwTableTextProp::GetLineSpacingMode(KOVDrwLineSpacingDefinition& mode)
{
    int stored = 0;
    const HRESULT result = Read(SettingLineSpacingMode, stored);
    // A number other than 1 and 3 reads as by content, and so does the 0 that is left after a
    // failed read.
    mode = stored == 1 ? KOVLineSpacingByLetters : stored == 3 ? KOVLineSpacingFixed : KOVLineSpacingByContent;
    return result;
}

// Must mirror GetLineSpacingMode: a mode that isn't by letters or fixed is stored as 0.
HRESULT KOVDrwTableTextProp::SetLineSpacingMode(KOVDrwLineSpacingDefinition mode)
{
    return Write(SettingLineSpacingMode, mode == KOVLineSpacingByLetters ? 1 : mode == KOVLineSpacingFixed ? 3 : 0);
}

HRESULT KOVDrwTableTextProp::GetFontPitch(KOVDrwPitchDefinition& pitch)
{
    int stored = 0;
    const HRESULT result = Read(SettingFontPitch, stored);
    pitch = KOVDrwPitchDefinition(stored);
    return result;
}

HRESULT KOVDrwTableTextProp::GetTextBackField(int& on)
{
    const HRESULT result = Read(SettingTextBackField, on);
    // Brings the stored number down to 0 or 1 for callers that compare with 1.
    on = on != 0;
    return result;
}

HRESULT KOVDrwTableTextProp::GetUnitDisplayMode(KOVDrwUnitDisplayMode& mode)
{
    return Ask<KOVIDftSubTable>([&](KOVIDftSubTable& cells) {
        int shown = KOVUnitShown;
        const HRESULT result = cells.GetUnitDisplayMode(shown);
        mode = KOVDrwUnitDisplayMode(shown);
        // Success codes other than S_OK are failures here as well. The mode has been assigned by
        // then, so a caller has to look at the result before using it.
        return KOVCheckTrue(result == S_OK) ? S_OK : E_UNEXPECTED;
    });
}

HRESULT KOVDrwTableTextProp::SetUnitDisplayMode(KOVDrwUnitDisplayMode mode)
{
    return Ask<KOVIDftSubTable>([&](KOVIDftSubTable& cells) { return cells.SetUnitDisplayMode(mode); });
}

// --- the table

HRESULT KOVDrwTableTextProp::GetAnchorPoint(KOVDrwAnchorPoint& anchor)
{
    const KOVIDftTableEditor_var editor(this);
    if (!KOVCheckHandle(editor)) return E_UNEXPECTED;
    // The selection is asked on each call, so the same call can speak of the cells at one moment
    // and of the table at the next.
    if (editor->HasSelection())
        return Ask<KOVIDftSubTable>([&](KOVIDftSubTable& cells) { return cells.GetAnchorPoint(anchor); });
    return Ask<KOVIDrwTable>([&](KOVIDrwTable& table) {
        // The table keeps its anchor as a plain number, which is read into an int and cast
        // afterwards.
        int stored = KOVAnchorTopLeft;
        const HRESULT result = table.GetAnchorPoint(stored);
        anchor = KOVDrwAnchorPoint(stored);
        return result;
    });
}

// With selected cells this moves the texts inside them; without a selection it changes which point
// of the table its position refers to. It splits the cases as GetAnchorPoint does, so that a value
// read can be written back to the same owner.
HRESULT KOVDrwTableTextProp::SetAnchorPoint(KOVDrwAnchorPoint anchor)
{
    const KOVIDftTableEditor_var editor(this);
    if (!KOVCheckHandle(editor)) return E_UNEXPECTED;
    if (editor->HasSelection())
        return Ask<KOVIDftSubTable>([&](KOVIDftSubTable& cells) { return cells.SetAnchorPoint(anchor); });
    return Ask<KOVIDrwTable>([&](KOVIDrwTable& table) { return table.SetAnchorPoint(anchor); });
}

HRESULT KOVDrwTableTextProp::GetAutoFlip(bool& on)
{
    // Set before asking, so that the caller gets a defined value even when the model is missing.
    on = false;
    return Ask<KOVIDrwTableModel>([&](KOVIDrwTableModel& model) { return model.GetAutoFlip(on); });
}

HRESULT KOVDrwTableTextProp::SetAutoFlip(bool on)
{
    return Ask<KOVIDrwTableModel>([&](KOVIDrwTableModel& model) { return model.SetAutoFlip(on); });
}

// For other values the message is reported, and what KOVCheckMessage returns becomes the answer.
bool IsScaleMode(KOVDrwScaleMode mode)
{
    return mode == KOVScaleNotApplied || mode == KOVScaleApplied || KOVCheckMessage("Invalid scale mode!");
}

HRESULT KOVDrwTableTextProp::GetScaleMode(KOVDrwScaleMode& mode)
{
    return Ask<KOVIDrwTableModel>([&](KOVIDrwTableModel& model) {
        // Read into a local first: the caller's mode stays as it was when the model fails or holds
        // an invalid value.
        KOVDrwScaleMode read = KOVScaleNotApplied;
        const HRESULT result = model.GetScaleMode(read);
        if (!KOVCheckSuccess(result)) return E_UNEXPECTED;
        if (!IsScaleMode(read)) return E_FAIL;
        mode = read;
        // The model's own code is passed on instead of a plain S_OK. Placing a table in a ditto
        // relies on this to tell KOV_S_NOVALUE from a mode that is really there.
        return result;
    });
}

HRESULT KOVDrwTableTextProp::SetScaleMode(KOVDrwScaleMode mode)
{
    if (!IsScaleMode(mode)) return E_INVALIDARG;
    return Ask<KOVIDrwTableModel>([&](KOVIDrwTableModel& model) { return model.SetScaleMode(mode); });
}

HRESULT KOVDrwTableTextProp::GetBlankingMode(KOVDrwBlankingMode& mode)
{
    return Ask<KOVIDrwTableModel>([&](KOVIDrwTableModel& model) {
        // Anything but S_OK from the model becomes E_UNEXPECTED, after being reported.
        return KOVCheckTrue(model.GetBlankingMode(mode) == S_OK) ? S_OK : E_UNEXPECTED;
    });
}

HRESULT KOVDrwTableTextProp::SetBlankingMode(KOVDrwBlankingMode mode)
{
    return Ask<KOVIDrwTableModel>([&](KOVIDrwTableModel& model) { return model.SetBlankingMode(mode); });
}

HRESULT KOVDrwTableTextProp::GetSupportedAnchorTypes(KOVListVal<KOVDrwAnchorType>& types)
{
    types = {KOVAnchorTypeContent};
    // The list is filled in although the code says not handled, so a caller must not take that
    // code to mean an empty list.
    return KOV_S_NOTHANDLED;
}

} // namespace

// Makes this class the KOVIDrwTextProperties of "DrwTable" objects, which is how the drawing code
// gets at the scale mode.
KOV_BOA(KOVIDrwTextProperties, KOVDrwTableTextProp, "DrwTable")
