namespace City.Vehicles;

/// Each lamp takes its light from a slot of its own, so that it can be switched and break by itself.
static class LampSlots
{
    internal const byte HeadLeft = 3, HeadRight = 4, RearLeft = 5, RearRight = 6, Reverse = 7;

    /// From afar the rear lamps have slot 2. Those ahead, which shine by themselves on cars of the traffic, get the next one.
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
