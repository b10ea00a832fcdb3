/*
 * Finds out whether annotation b is tied to annotation a by walking from b along the elements it
 * is associated with until a turns up. The answer is 1 when the walk reaches a, 2 when a reverse
 * walk succeeds in mode 1, and 0 otherwise. A walk object keeps its target, mode and visited list
 * together, so it serves a single search.
 */
#include "KOVAnnAssociativityServices.h"
#include "KOVIDrwAnnotation.h"
#include "KOVIDrwAssociativeOrientation.h"
#include "KOVIDrwAssociativePosition.h"
#include "KOVIDrwEltWithLeader.h"
#include "KOVIDrwLeader.h"

namespace {

/// Follows what annotations are tied to, and visits none twice.
class AssociativityWalk {
public:
    AssociativityWalk(const KOVIDrwAnnotation_var& target, int mode) : target_(target), mode_(mode) {}

    /// How an annotation is linked with the target, as `IsLinkedWithAssocElt` answers it.
    int Visit(const KOVIDrwAnnotation_var& annotation)
    {
        if (visited_.Locate(annotation)) return 0;
        // Noted before anything is followed, so that a ring of associations ends: coming back to
        // an annotation answers 0.
        visited_.Append(annotation);

        KOVIDrwAssociativePosition_var position;
        KOVIDrwAssociativeOrientation_var orientation;
        annotation->GetAssociativePosition(position);
        annotation->GetAssociativeOrientation(orientation);
        int link = Follow(position, orientation);

        const KOVIDrwEltWithLeader_var element = mode_ == 0 ? annotation : nullptr;
        const int count = element ? element->GetNbLeader() : 0;
        for (int i = 1; i <= count && !link; ++i)
            if (const KOVIDrwLeader_var leader = element->GetLeader(i))
                link = Follow(leader->GetAssociativePosition(), leader->GetAssociativeOrientation());

        // The reverse walk runs in mode 2, which starts no further one, so this nests one level
        // deep. It is tried for annotations met on the way too: 2 may also mean that both lead to
        // a common one.
        if (!link && mode_ == 1 && AssociativityWalk(annotation, 2).Visit(target_)) return 2;
        return link;
    }

private:
    int Follow(const KOVIDrwAssociativePosition_var& position, const KOVIDrwAssociativeOrientation_var& orientation)
    {
        const int link = Follow(position);
        return link ? link : Follow(orientation);
    }
    template <class I> int Follow(const KOVHandle<I>& association)
    {
        KOVBaseUnknown_var element;
        if (!association || Failed(association->GetElement(element))) return 0;
        const KOVIDrwAnnotation_var annotation = element;
        if (!annotation) return 0;
        return annotation == target_ ? 1 : Visit(annotation);
    }

    const KOVIDrwAnnotation_var target_;
    const int mode_;
    KOVListValKOVBaseUnknown_var visited_;
};

} // namespace

int IsLinkedWithAssocElt(const KOVIDrwAnnotation_var& a, const KOVIDrwAnnotation_var& b, int mode)
{
    return a && b ? AssociativityWalk(a, mode).Visit(b) : 0;
}
