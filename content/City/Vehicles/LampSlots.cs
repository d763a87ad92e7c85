namespace City.Vehicles;

/// <summary>
/// Colour slots of the lamps of drivable vehicles. Each lamp has its own, so that it can be switched and broken separately.
/// </summary>
static class LampSlots
{
    internal const byte HeadLeft = 3, HeadRight = 4, RearLeft = 5, RearRight = 6, Reverse = 7;

    /// <summary>
    /// Changes the distant mesh of a car: its headlights, which are always on in the traffic, get slot 3. The rear lamps have slot 2
    /// already.
    /// </summary>
    internal static MeshData Switch(MeshData car)
    {
        var lamp = Color32.Rgb(Paints.LampLight);
        foreach (ref var vertex in car.Vertices.AsSpan())
            if (vertex.Surface.Glow is > 0 and < 200 && vertex.Color.WithAlpha(255) == lamp)
                vertex.Surface = new Surface(SurfaceKind.Lamp, 3);
        return car;
    }

    internal static byte Of(bool isFront, bool isRight) => (byte)((isFront ? HeadLeft : RearLeft) + (isRight ? 1 : 0));
}
