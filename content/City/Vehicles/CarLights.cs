namespace City.Vehicles;

static class CarLights
{
    /// <summary>Colour of a rear lamp that is off.</summary>
    const int Off = 0x8C2F2A;

    /// <summary>Colour behind the lenses of headlights.</summary>
    internal static readonly Color32 Housing = Color32.Rgb(0x4A525A);

    /// <summary>Width in metres below which a part of a headlight has no lenses, because it bends around the corner of the car.</summary>
    const float LeastWidth = 0.25f;

    /// <summary>
    /// Returns colour and surface of the rear lamps. Those of moving cars use slot 2, which becomes brighter while the car brakes.
    /// </summary>
    internal static (Color32, Surface) Rear(bool drives) =>
        drives ? (Color32.Rgb(Paints.RearLight), new Surface(SurfaceKind.Lamp, 2)) : (Color32.Rgb(Off), default);

    /// <summary>Returns colour and surface of the headlights, which are off on parked cars.</summary>
    internal static (Color32, Surface) Front(bool drives) =>
        (Color32.Rgb(Paints.LampLight), new Surface(SurfaceKind.Matte, 0, drives ? (byte)90 : (byte)0));

    /// <summary>
    /// Returns colour and surface of headlights from afar. Those of parked cars are as bright as housing and lenses together.
    /// </summary>
    internal static (Color32, Surface) FrontAfar(bool drives) => drives ? Front(drives) : (Color32.Rgb(0xBFC0BB), default);

    /// <summary>
    /// Draws two round lenses with bright rims into each headlight between two rings of points. <paramref name="colorAt"/> returns the
    /// colour between a point and the next one.
    /// </summary>
    internal static void DrawLenses(Shaper shaper, Vector3[] lower, Vector3[] upper, Func<int, Color32?> colorAt,
        Func<bool, Surface> surfaceOf)
    {
        for (var at = 0; at < lower.Length; at++)
        {
            var next = (at + 1) % lower.Length;
            var across = (lower[next] - lower[at] + upper[next] - upper[at]) / 2;
            if (colorAt(at) != Housing || MathF.Abs(across.X) < LeastWidth)
                continue;
            var up = (upper[at] + upper[next] - lower[at] - lower[next]) / 2;
            var radius = MathF.Min(across.Length() / 4, up.Length() / 2) * 0.88f;
            var right = Vector3.Normalize(across);
            var ahead = Vector3.Normalize(Vector3.Cross(across, up));
            ahead *= MathF.Sign(ahead.Z);
            var side = Vector3.Cross(right, ahead);
            foreach (var share in new[] { 0.26f, 0.74f })
            {
                var place = lower[at] + across * share + up / 2;
                shaper.Place = new Matrix4x4(right.X, right.Y, right.Z, 0, ahead.X, ahead.Y, ahead.Z, 0, side.X, side.Y, side.Z, 0,
                    place.X, place.Y, place.Z, 1);
                shaper.With(0xC9CED6, SurfaceKind.Metal).Lathe(default, 8, (radius, 0), (radius * 0.82f, 0.012f));
                (shaper.Color, shaper.Surface) = (Color32.Rgb(Paints.LampLight), surfaceOf(place.X > 0));
                shaper.Lathe(default, 8, (radius * 0.82f, 0.012f), (0, 0.02f));
            }
            shaper.Place = Matrix4x4.Identity;
        }
    }
}
