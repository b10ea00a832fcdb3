#pragma once

/// How an association takes a point or a direction from its element. The drawing modeler has more modes than these.
enum KOVAssProjectingMode : int {
    KOVAssProjectingDefault = 0,
    /// Of a leader's orientation: the head's side of the leader lies along the direction, wherever the leader is moved.
    KOVAssProjectingAligned = 8,
    /// Of an annotation's position: aligned leaders slide along the annotation instead of moving it.
    KOVAssProjectingFixed = 9,
};
