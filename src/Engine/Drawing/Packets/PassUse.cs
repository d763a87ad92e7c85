namespace Engine.Drawing;

/// A pass in one frame. Without draws it covers the whole picture.
readonly record struct PassUse(FramePoint Point, int Material, bool CoversPicture, Range Draws);
