/*
 * Answers questions about the text of a callout symbol by putting them to the symbol's master.
 * Each override hands its arguments and a pointer to the like-named method of the interface to one
 * template, which looks up the master and makes the call there. The callout's own object holds no
 * copy of these values, so a setter changes the master and a getter reads what the master has at
 * that moment. Methods that aren't overridden, such as those that get and set the frame name, keep
 * the behaviour of the base class. Where no master can be found, the overrides give
 * KOV_S_NOTHANDLED.
 */
#include "KOVBinding.h"
#include "KOVCheck.h"
#include "KOVEAnn2DSymbolTextProperties.h"
#include "KOVIAnn2DSymbol.h"
#include "KOVISpecObject.h"

namespace {

/// A callout symbol has a place and a frame of its own; all that concerns characters is that of its master.
class KOVEAnnCalloutSymbolDrwTextProperties : public KOVEAnn2DSymbolTextProperties {
    using Properties = KOVIDrwTextProperties;

public:
    using KOVEAnn2DSymbolTextProperties::KOVEAnn2DSymbolTextProperties;

    // The pointer is taken from the interface and not from this class, because the master is held
    // as a KOVIDrwTextProperties and a pointer to a member of this class could not be applied to
    // it. The call is still virtual, so the master's own implementation runs. Without a master,
    // name keeps what the caller put in it.
    HRESULT GetFontName(KOVUnicodeString& name) override { return Ask(&Properties::GetFontName, name); }
    // The name is written to the master, so whatever else takes its text from that master is
    // affected too. The same goes for the other setters.
    HRESULT SetFontName(const KOVUnicodeString& name) override { return Ask(&Properties::SetFontName, name); }
    HRESULT GetFontSize(double& size) override { return Ask(&Properties::GetFontSize, size); }
    HRESULT SetFontSize(double size) override { return Ask(&Properties::SetFontSize, size); }
    // The four components are filled by one call on the master. Without a master none of them is
    // touched, so a caller has to look at the result before using them.
    HRESULT GetFontColor(unsigned& red, unsigned& green, unsigned& blue, unsigned& alpha) override
    {
        return Ask(&Properties::GetFontColor, red, green, blue, alpha);
    }
    // No range is checked here; the components reach the master as they were given, and its answer
    // is returned as it is.
    HRESULT SetFontColor(unsigned red, unsigned green, unsigned blue, unsigned alpha) override
    {
        return Ask(&Properties::SetFontColor, red, green, blue, alpha);
    }
    HRESULT GetBold(bool& on) override { return Ask(&Properties::GetBold, on); }
    HRESULT SetBold(bool on) override { return Ask(&Properties::SetBold, on); }
    HRESULT GetItalic(bool& on) override { return Ask(&Properties::GetItalic, on); }
    HRESULT SetItalic(bool on) override { return Ask(&Properties::SetItalic, on); }
    HRESULT GetUnderline(bool& on) override { return Ask(&Properties::GetUnderline, on); }
    HRESULT SetUnderline(bool on) override { return Ask(&Properties::SetUnderline, on); }
    HRESULT GetOverline(bool& on) override { return Ask(&Properties::GetOverline, on); }
    HRESULT SetOverline(bool on) override { return Ask(&Properties::SetOverline, on); }
    HRESULT GetStrikeThru(bool& on) override { return Ask(&Properties::GetStrikeThru, on); }
    HRESULT SetStrikeThru(bool on) override { return Ask(&Properties::SetStrikeThru, on); }
    HRESULT GetSuperscript(bool& on) override { return Ask(&Properties::GetSuperscript, on); }
    HRESULT SetSuperscript(bool on) override { return Ask(&Properties::SetSuperscript, on); }
    HRESULT GetSubscript(bool& on) override { return Ask(&Properties::GetSubscript, on); }
    HRESULT SetSubscript(bool on) override { return Ask(&Properties::SetSubscript, on); }
    HRESULT GetJustification(KOVDrwJustification& justification) override
    {
        return Ask(&Properties::GetJustification, justification);
    }
    HRESULT SetJustification(KOVDrwJustification justification) override
    {
        return Ask(&Properties::SetJustification, justification);
    }
    HRESULT GetKerning(bool& on) override { return Ask(&Properties::GetKerning, on); }
    HRESULT SetKerning(bool on) override { return Ask(&Properties::SetKerning, on); }
    // Whatever the name suggests, the answer is in mode; the returned value only tells how the
    // call went.
    HRESULT IsWrapped(KOVDrwWrappingMode& mode) override { return Ask(&Properties::IsWrapped, mode); }
    // Mode and width go to the master in one call, so they can't end up with different masters.
    HRESULT SetWrappingWidth(KOVDrwWrappingMode mode, double width) override
    {
        return Ask(&Properties::SetWrappingWidth, mode, width);
    }
    HRESULT GetWrappingWidth(double& width) override { return Ask(&Properties::GetWrappingWidth, width); }
    // The master fills the caller's own list, as Ask passes it by reference; without a master the
    // list keeps the elements it had before.
    HRESULT GetSupportedSymbols(KOVListValKOVUnicodeString& symbols) override
    {
        return Ask(&Properties::GetSupportedSymbols, symbols);
    }
    HRESULT GetSymbol(KOVUnicodeString& symbol) override { return Ask(&Properties::GetSymbol, symbol); }
    HRESULT SetSymbol(const KOVUnicodeString& symbol) override { return Ask(&Properties::SetSymbol, symbol); }
    HRESULT GetAutoFlip(bool& on) override { return Ask(&Properties::GetAutoFlip, on); }
    HRESULT SetAutoFlip(bool on) override { return Ask(&Properties::SetAutoFlip, on); }
    HRESULT GetLineSpacingMode(KOVDrwLineSpacingDefinition& mode) override
    {
        return Ask(&Properties::GetLineSpacingMode, mode);
    }
    HRESULT SetLineSpacingMode(KOVDrwLineSpacingDefinition mode) override
    {
        return Ask(&Properties::SetLineSpacingMode, mode);
    }
    HRESULT GetLineSpacing(double& spacing) override { return Ask(&Properties::GetLineSpacing, spacing); }
    HRESULT SetLineSpacing(double spacing) override { return Ask(&Properties::SetLineSpacing, spacing); }
    HRESULT GetMirroring(KOVDrwMirroringDefinition& mirroring) override
    {
        return Ask(&Properties::GetMirroring, mirroring);
    }
    HRESULT SetMirroring(KOVDrwMirroringDefinition mirroring) override
    {
        return Ask(&Properties::SetMirroring, mirroring);
    }
    HRESULT GetFontRatio(double& ratio) override { return Ask(&Properties::GetFontRatio, ratio); }
    HRESULT SetFontRatio(double ratio) override { return Ask(&Properties::SetFontRatio, ratio); }
    HRESULT GetFontSlant(double& slant) override { return Ask(&Properties::GetFontSlant, slant); }
    HRESULT SetFontSlant(double slant) override { return Ask(&Properties::SetFontSlant, slant); }
    HRESULT GetFontPitch(KOVDrwPitchDefinition& pitch) override { return Ask(&Properties::GetFontPitch, pitch); }
    HRESULT SetFontPitch(KOVDrwPitchDefinition pitch) override { return Ask(&Properties::SetFontPitch, pitch); }
    HRESULT GetCharacterSpacing(double& spacing) override { return Ask(&Properties::GetCharacterSpacing, spacing); }
    HRESULT SetCharacterSpacing(double spacing) override { return Ask(&Properties::SetCharacterSpacing, spacing); }
    HRESULT GetUnitDisplayMode(KOVDrwUnitDisplayMode& mode) override
    {
        return Ask(&Properties::GetUnitDisplayMode, mode);
    }
    HRESULT SetUnitDisplayMode(KOVDrwUnitDisplayMode mode) override
    {
        return Ask(&Properties::SetUnitDisplayMode, mode);
    }
    HRESULT GetScaleMode(KOVDrwScaleMode& mode) override { return Ask(&Properties::GetScaleMode, mode); }
    HRESULT SetScaleMode(KOVDrwScaleMode mode) override { return Ask(&Properties::SetScaleMode, mode); }
    HRESULT GetTextBoxDisplay(KOVDftTextBoxDisplay& mode) override { return Ask(&Properties::GetTextBoxDisplay, mode); }
    HRESULT SetTextBoxDisplay(KOVDftTextBoxDisplay mode) override { return Ask(&Properties::SetTextBoxDisplay, mode); }
    // This switch is an int and not a bool in the interface. The type has to stay so, or the
    // override would no longer match the method it replaces.
    HRESULT GetTextBackField(int& on) override { return Ask(&Properties::GetTextBackField, on); }
    HRESULT SetTextBackField(int on) override { return Ask(&Properties::SetTextBackField, on); }
    HRESULT GetSuperscriptOffsetFactor(double& factor) override
    {
        return Ask(&Properties::GetSuperscriptOffsetFactor, factor);
    }
    HRESULT SetSuperscriptOffsetFactor(double factor) override
    {
        return Ask(&Properties::SetSuperscriptOffsetFactor, factor);
    }
    HRESULT GetSubscriptOffsetFactor(double& factor) override
    {
        return Ask(&Properties::GetSubscriptOffsetFactor, factor);
    }
    HRESULT SetSubscriptOffsetFactor(double factor) override
    {
        return Ask(&Properties::SetSubscriptOffsetFactor, factor);
    }
    HRESULT GetSuperscriptSizeFactor(double& factor) override
    {
        return Ask(&Properties::GetSuperscriptSizeFactor, factor);
    }
    HRESULT SetSuperscriptSizeFactor(double factor) override
    {
        return Ask(&Properties::SetSuperscriptSizeFactor, factor);
    }
    HRESULT GetSubscriptSizeFactor(double& factor) override { return Ask(&Properties::GetSubscriptSizeFactor, factor); }
    HRESULT SetSubscriptSizeFactor(double factor) override { return Ask(&Properties::SetSubscriptSizeFactor, factor); }
    HRESULT GetColor(unsigned& red, unsigned& green, unsigned& blue, unsigned& alpha) override
    {
        return Ask(&Properties::GetColor, red, green, blue, alpha);
    }
    HRESULT SetColor(unsigned red, unsigned green, unsigned blue, unsigned alpha) override
    {
        return Ask(&Properties::SetColor, red, green, blue, alpha);
    }
    // The names that can be chosen come from the master, though the methods for the chosen frame
    // name aren't overridden in this class.
    HRESULT GetOrderedSupportedFrameNames(KOVListValKOVUnicodeString& names) override
    {
        return Ask(&Properties::GetOrderedSupportedFrameNames, names);
    }

    using KOVEAnn2DSymbolTextProperties::SetValue;
    // Calls the master directly instead of through Ask, which can't deduce its operation from the
    // name of an overloaded method. The using declaration above keeps the base class's other
    // SetValue overloads visible, as this override would hide them otherwise.
    HRESULT SetValue(const KOVIDrwTextProperties_var& source) override
    {
        // The source is passed on as it is, null included; only the master is tested here.
        const KOVIDrwTextProperties_var master = GetMaster();
        return master ? master->SetValue(source) : KOV_S_NOTHANDLED;
    }

private:
    // Looks the master up afresh for each call and keeps nothing, so a change of master takes
    // effect with the next call. The result is null when the symbol's interface can't be had, or
    // when there is no master with text properties.
    KOVIDrwTextProperties_var GetMaster()
    {
        // Asks this same object for its symbol interface, which is the one that knows the master.
        const KOVIAnn2DSymbol_var symbol(this);
        return KOVCheckHandle(symbol) ? symbol->GetMaster() : nullptr;
    }
    /// Asks the master; without one, nothing is done.
    template <class I, class... Parameters, class... Values>
    HRESULT Ask(HRESULT (I::*operation)(Parameters...), Values&&... values)
    {
        // The handle is kept in a local variable so that the test and the call below use the same
        // master.
        const KOVIDrwTextProperties_var master = GetMaster();
        // The values are passed as plain lvalues and not forwarded, so that the reference
        // parameters of getters bind to the caller's variables. For instance, GetFontSize(size)
        // ends as a call of the master's GetFontSize with that same size.
        return master ? ((*master).*operation)(values...) : KOV_S_NOTHANDLED;
    }
};

} // namespace

// Binds the class to the callout type alone. A further method about characters in the interface
// needs an override above, or the base class's version will run for callouts.
KOV_BOA(KOVIDrwTextProperties, KOVEAnnCalloutSymbolDrwTextProperties, "AnnCalloutSymbol")
