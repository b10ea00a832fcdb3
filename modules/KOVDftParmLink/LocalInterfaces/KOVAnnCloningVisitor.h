#pragma once
#include "KOVIAnnAnnotationSet.h"
#include "KOVMath2D.h"
#include "KOVOsmCloningService.h"

/// What is asked of an instantiation.
struct KOVAnnInstantiation {
    KOVIAnnAnnotationSet_var annotationSet; ///< where the copy goes
    const KOVMathPoint2D* position;         ///< null leaves the copy where the template stands
    KOVBaseUnknown_var element;             ///< what the copy is tied to; may be null
    KOVBaseUnknown_var templateObject;
};

/// Brings each copy to life, and makes an annotation of the set out of that of the template itself.
class KOVAnnCloningVisitor : public KOVOsmCloningService::Visitor {
public:
    explicit KOVAnnCloningVisitor(const KOVAnnInstantiation& instantiation) : instantiation_(instantiation) {}

    HRESULT Visit(const KOVBaseUnknown_var& copied, const KOVBaseUnknown_var& clone) override;
    /// The copy of the template; null before it was visited.
    const KOVBaseUnknown_var& GetResult() const { return result_; }

    /// Whether a copy shows a value that it can't follow.
    bool IsValueMissing() const { return isValueMissing_; }

protected:
    /// What a variant does with each copy first; KOV_S_NOVALUE for one with a value that it can't follow.
    virtual HRESULT PostCloneStep(const KOVBaseUnknown_var& clone) = 0;

private:
    HRESULT IsolateResult();
    HRESULT AddResult();
    HRESULT PlaceResult();
    HRESULT PlaceResultByLeader();

    const KOVAnnInstantiation& instantiation_;
    KOVBaseUnknown_var result_;
    bool isValueMissing_ = false;
};

/// Cuts copies off from the document that they come from, unless they stay in it.
class KOVAnnIsolateCloningVisitor : public KOVAnnCloningVisitor {
public:
    KOVAnnIsolateCloningVisitor(const KOVAnnInstantiation& instantiation, bool keepNotIsolated)
        : KOVAnnCloningVisitor(instantiation), keepNotIsolated_(keepNotIsolated)
    {
    }

protected:
    HRESULT PostCloneStep(const KOVBaseUnknown_var& clone) override;

private:
    const bool keepNotIsolated_;
};

/// Gives the templates in copied texts the values of an object.
class KOVAnnTextTemplateCloningVisitor : public KOVAnnCloningVisitor {
public:
    KOVAnnTextTemplateCloningVisitor(const KOVAnnInstantiation& instantiation, KOVBaseUnknown* value)
        : KOVAnnCloningVisitor(instantiation), value_(value)
    {
    }

protected:
    KOVBaseUnknown* const value_;
};

/// The texts follow the values.
class KOVAnnLinkedTextTemplateCloningVisitor : public KOVAnnTextTemplateCloningVisitor {
public:
    using KOVAnnTextTemplateCloningVisitor::KOVAnnTextTemplateCloningVisitor;

protected:
    HRESULT PostCloneStep(const KOVBaseUnknown_var& clone) override;
};

/// The texts get the values as they are now.
class KOVAnnCatalogTextTemplateCloningVisitor : public KOVAnnTextTemplateCloningVisitor {
public:
    using KOVAnnTextTemplateCloningVisitor::KOVAnnTextTemplateCloningVisitor;

protected:
    HRESULT PostCloneStep(const KOVBaseUnknown_var& clone) override;
};
