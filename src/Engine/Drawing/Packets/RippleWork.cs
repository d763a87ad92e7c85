namespace Engine.Drawing;

/// What happens to the rings on the water in one frame.
sealed class RippleWork
{
    internal bool IsRunning;
    internal int Steps;

    /// Cells by which the area has moved on.
    internal Vector2 Shift;

    /// From x and z in the world to the area: scale, then offset.
    internal Vector4 Place;

    /// In cells: place, radius; then metres up or down.
    internal readonly List<Vector4> Stirred = new(ShallowWater.Most);

    internal void Clear()
    {
        Stirred.Clear();
        Steps = 0;
        Shift = default;
        Place = default;
    }
}
