#pragma once
#include "KOVInterface.h"
#include "KOVUnicodeString.h"
#include <map>
#include <string>

/// What a definition had when one of its labels was last built, setting by setting. What still is so in the label
/// follows the definition; anything else is its user's. A copy of the label has the same notes.
class KOVAnnLabelNotes {
public:
    /// They are kept with the label's instance for its look, with the label for what lies in it, and with each element
    /// that it has from its definition.
    explicit KOVAnnLabelNotes(const KOVBaseUnknown_var& keeper);
    ~KOVAnnLabelNotes();
    KOVAnnLabelNotes(const KOVAnnLabelNotes&) = delete;
    KOVAnnLabelNotes& operator=(const KOVAnnLabelNotes&) = delete;

    /// What was never built has none, and neither have the labels of older documents: they follow in everything, once.
    bool AreThere() const { return !noted_.empty(); }
    /// For another keeper, in which lies a copy of the same.
    static void Copy(const KOVBaseUnknown_var& keeper, const KOVBaseUnknown_var& other);
    bool Has(const std::string& setting) const { return noted_.count(setting); }
    /// Whether the label has a value that its definition had, as far as is known.
    bool IsAsNoted(const std::string& setting, const KOVUnicodeString& value) const;
    /// The hash key of the value that was noted; 0 for none.
    unsigned GetKey(const std::string& setting) const;
    void Note(const std::string& setting, const KOVUnicodeString& value);
    void Forget();

private:
    const KOVBaseUnknown_var keeper_;
    std::map<std::string, unsigned> noted_; ///< by setting, the value's hash key
    bool isChanged_ = false;
};
