namespace Engine.Drawing;

/// What is to be done for the sun's shadows in this frame. The map of what stands still is drawn piece by piece into a
/// spare one and then takes its place; what moves is drawn anew in each frame over a copy of it.
sealed class ShadowWork
{
    /// Still things, into the spare map.
    internal Range Still;
    internal Matrix4x4 SpareView;
    internal int SpareSize;
    internal bool StartsSpare, FinishesSpare;

    internal Range Moving;

    /// In places of the map, from 0 to 1.
    internal Bounds MovingArea;

    internal Matrix4x4 View;

    internal void Clear()
    {
        Still = default;
        Moving = default;
        MovingArea = Bounds.Empty;
        StartsSpare = false;
        FinishesSpare = false;
    }
}
