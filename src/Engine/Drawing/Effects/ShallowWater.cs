namespace Engine.Drawing;

/// <summary>
/// Makes rings on the water around people who wade or swim. The graphics card simulates them while the water is stirred and for some
/// seconds afterwards.
/// </summary>
public static class ShallowWater
{
    /// <summary>Cells along each side of the simulated area.</summary>
    internal const int HeightMapSize = 256;
    /// <summary>Width of a cell in metres.</summary>
    internal const float CellSize = 1 / 16f;

    internal const int Most = 8;

    /// <summary>Largest number of obstacles.</summary>
    public const int MostObstacles = 12;

    /// <summary>Seconds for which the simulation continues after the last movement.</summary>
    const float UpdateInterval = 10;

    /// <summary>Steps of the simulation per second.</summary>
    const float StepsPerSecond = 60;

    static readonly List<(Vector3 Place, float Radius, float Strength)> stirred = [];
    static readonly List<WaterObstacle> obstacles = [];
    static double stirredAt = double.MinValue;
    static (int X, int Z) corner;
    static float left;

    /// <summary>Raises the water surface in this frame by a strength in metres, or lowers it if the strength is negative.</summary>
    public static void Stir(Vector3 place, float radius, float strength)
    {
        if (Graphics.Quality.Ripples && stirred.Count < Most)
            stirred.Add((place, radius, strength));
    }

    /// <summary>Sets what stops the rings, in place of the obstacles before.</summary>
    public static void Surround(ReadOnlySpan<WaterObstacle> found)
    {
        obstacles.Clear();
        obstacles.AddRange(found[..Math.Min(found.Length, MostObstacles)]);
    }

    internal static void Read(RippleWork work, Vector3 eye)
    {
        work.Clear();
        if (stirred.Count > 0)
            stirredAt = Time.Now;
        work.IsRunning = Graphics.Quality.Ripples && Time.Now - stirredAt < UpdateInterval && Time.Now >= stirredAt;
        if (!work.IsRunning)
            return;
        left += Math.Min(Time.Delta, .1f) * StepsPerSecond;
        work.Steps = (int)left;
        left -= work.Steps;
        if (stirred.Count > 0)
            Follow(work, eye);
        foreach (var (place, radius, strength) in stirred)
            work.Stirred.Add(new Vector4(place.X / CellSize - corner.X, place.Z / CellSize - corner.Z, radius / CellSize, strength));
        stirred.Clear();
        foreach (var (middle, half, along) in obstacles)
            work.Obstacles.Add((new Vector4(middle.X / CellSize - corner.X, middle.Y / CellSize - corner.Z, half.X / CellSize,
                half.Y / CellSize), along));
        const float width = HeightMapSize * CellSize;
        work.Place = new Vector4(1 / width, 1 / width, -corner.X * CellSize / width, -corner.Z * CellSize / width);
    }

    /// <summary>Moves the simulated area so that the stirred position nearest to the camera is in its middle.</summary>
    static void Follow(RippleWork work, Vector3 eye)
    {
        var nearest = stirred[0].Place;
        foreach (var (place, _, _) in stirred)
            if (Vector3.DistanceSquared(place, eye) < Vector3.DistanceSquared(nearest, eye))
                nearest = place;
        var wanted = ((int)MathF.Round(nearest.X / CellSize) - HeightMapSize / 2,
            (int)MathF.Round(nearest.Z / CellSize) - HeightMapSize / 2);
        work.Shift = new Vector2(wanted.Item1 - corner.X, wanted.Item2 - corner.Z);
        corner = wanted;
    }
}
