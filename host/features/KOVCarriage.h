#pragma once
#include "KOVCollections.h"
#include "KOVISpecObject.h"
#include "KOVSteps.h"

/// The way of something that comes to lie elsewhere, with all that lies in it at any depth: it is moved, a copy or a
/// new feature is put into its place, or it becomes part of something. `KOVISpecObject::MoveToList` has one by itself;
/// who fills a list with what exists already has one meanwhile:
///
///     const KOVCarriage carriage(copy);
///     view->SetSpecObject(KOVKeySetDraftCatalog::ViewElements, copy);
///
/// At the beginning everything leaves what it hears, and what it lay in depends on it no more. At the end it is
/// switched on where it lies then, hears its new place, and is out of date. This is the moment for a kind to take along
/// what it needs from its old place, which is still there: each part is told through `KOVIDibComponentActivation`, or,
/// where it has none, connected through `KOVIDrwSubscriber`.
///
/// What lies in nothing that is part of a drawing or template is switched on later, with what it is put into.
class KOVCarriage {
public:
    /// The target is what it is carried into; without one, it stays in its document.
    explicit KOVCarriage(const KOVISpecObject_var& carried, const KOVISpecObject_var& target = nullptr);
    /// Passes on what a listener raised, when everything has arrived.
    ~KOVCarriage() noexcept(false);
    KOVCarriage(const KOVCarriage&) = delete;
    KOVCarriage& operator=(const KOVCarriage&) = delete;

private:
    KOVListValKOVISpecObject_var ListParts() const;
    void Leave();
    void Activate();
    void EndAssociations();
    void EndCircles();
    void Arrive();
    void Settle(const KOVISpecObject_var& father);
    void FollowView(const KOVISpecObject_var& place);

    const int errors_ = std::uncaught_exceptions();
    KOVSteps steps_; ///< of which others hear
    const KOVISpecObject_var carried_;
    KOVListValKOVISpecObject_var oldPlaces_; ///< what it lay in, from below
    bool changesDocument_ = false;
    KOVBaseUnknown_WR followedView_; ///< whose place it heard of
};
