namespace Engine.Drawing;

/// <summary>
/// The changes to the sun's shadow map in one frame. The map of resting objects is drawn in pieces into a spare map, which then replaces
/// it. Moving objects are drawn in each frame over a copy.
/// </summary>
sealed class ShadowWork
{
    /// <summary>Draw calls for the resting objects that are added to the spare map in this frame.</summary>
    internal Range Still;
    internal Matrix4x4 SpareView;
    internal int SpareSize;
    internal bool StartsSpare, FinishesSpare;

    internal Range Moving;

    /// <summary>Part of the shadow map that moving objects cover, from 0 to 1.</summary>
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
