#pragma once

/// What an annotation's angle is measured from: the sheet, or the view or 2D component that it lies in.
enum DftOrientationReference : int { DftOrientationSheet = 0, DftOrientationView = 1 };
