namespace Engine.Drawing;

/// <summary>An additional pass in one frame. It draws either over the whole picture or a range of the packet's draws.</summary>
readonly record struct PassUse(FramePoint Point, int Material, bool CoversPicture, Range Draws);
