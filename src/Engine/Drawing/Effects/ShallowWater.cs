namespace Engine.Drawing;

/// Rings on the water around whoever wades or swims. They are worked out on the card, only while somebody stirs the water
/// and for a while after.
public static class ShallowWater
{
    /// Cells along each side, and their width in metres.
    internal const int HeightMapSize = 256;
    internal const float CellSize = 1 / 16f;

    internal const int Most = 8;

    /// Seconds that the rings take to calm down.
    const float UpdateInterval = 10;

    /// Waves are worked out so many times a second.
    const float StepsPerSecond = 60;

    static readonly List<(Vector3 Place, float Radius, float Strength)> stirred = [];
    static double stirredAt = double.MinValue;
    static (int X, int Z) corner;
    static float left;

    /// For this frame: the surface goes up there by so many metres, or down below 0.
    public static void Stir(Vector3 place, float radius, float strength)
    {
        if (Graphics.Quality.Ripples && stirred.Count < Most)
            stirred.Add((place, radius, strength));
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
        const float width = HeightMapSize * CellSize;
        work.Place = new Vector4(1 / width, 1 / width, -corner.X * CellSize / width, -corner.Z * CellSize / width);
    }

    /// The nearest stays in the middle.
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
