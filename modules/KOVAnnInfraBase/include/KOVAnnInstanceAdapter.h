#pragma once
#include "KOVUnicodeString.h"
#include "KOVYubInstanceAdapter.h"

/// Base of the annotations that rules and formulas see, bound to `KOVIInstance`, `KOVIInstanceAttributes` and
/// `KOVIParmPublisher` of their type through forwarders. All have the attributes "HavingAssocElem" and, with a text,
/// "FontSize", "FontName", "Bold", "Italic" and "FontColor"; a kind adds its own.
class KOVAnnInstanceAdapter : public KOVYubInstanceAdapter {
public:
    using KOVYubInstanceAdapter::KOVYubInstanceAdapter;

    KOVIType_var Type() const override;
    /// The set that holds the annotation; only those of the model have one.
    KOVIInstance_var GetOwner() override;
    /// A listener hears of every change of the annotation, whoever makes it.
    HRESULT AddInstanceListener(const KOVIInstanceListener_var& listener);
    KOVIValue_var GetValue(const KOVUnicodeString& name) override;
    HRESULT SetValue(const KOVUnicodeString& name, const KOVIValue_var& value) override;
    /// The children of the kind, then the parameter that says whether the annotation is active.
    void VisitChildren(KOVIVisitor* visitor, int recursive) override;
    bool AllowUserAppend() const override { return true; }

protected:
    /// Name of the knowledge type, as "DrwText".
    virtual KOVUnicodeString DoGetTypeName() const = 0;
    virtual HRESULT DoVisitSpecific(KOVIVisitor*, int) { return S_OK; }
    /// An attribute of the kind, also in the place of one that all have; null and a failure leave it to the others.
    virtual KOVIValue_var DoGetSpecificValue(const KOVUnicodeString& name);
    virtual HRESULT DoSetSpecificValue(const KOVUnicodeString& name, const KOVIValue_var& value);
    /// The one whose properties are read of an annotation that consists of several texts; null for any other.
    virtual KOVBaseUnknown_var DoGetFirstText() { return nullptr; }

private:
    void Announce();

    bool follows_ = false, isTelling_ = false;
    std::uint64_t told_ = 0; ///< revision of the annotation
};
