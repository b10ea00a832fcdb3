#pragma once

/// Whether balloons can have an anchor point on each side of their frame: where the environment has KOV_AnchorPtStd_LA.
/// Otherwise they have one, and their leaders run to the centre.
bool KOVCanExtendBalloonAnchors();
