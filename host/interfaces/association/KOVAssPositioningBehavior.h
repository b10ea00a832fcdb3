#pragma once

/// How an association places its point on the element; the drawing modeler knows more ways than the default.
enum KOVAssPositioningBehavior : int { KOVAssPositioningDefault = 0 };
