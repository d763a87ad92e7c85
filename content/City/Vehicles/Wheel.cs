namespace City.Vehicles;

/// <summary>Makes the wheel of a car. It is part of the mesh of parked cars, and a mesh of its own for moving ones.</summary>
static class Wheel
{
    internal const float Width = 0.22f;

    /// <summary>Radius of the mesh in metres. Larger wheels are the same mesh, scaled.</summary>
    internal const float Radius = 0.34f;

    const int Trim = 0x23272E;

    /// <summary>Wheels that a garage fits, by name.</summary>
    internal static readonly (string Name, WheelLook Look)[] Others =
        [("SportWheel", new(Rims: 0xD9A441, Holes: 9, Band: Paints.Coral, BandWidth: 0.03f)),
            ("WhiteWheel", new(Rims: 0xE8E2D4, Holes: 0, Band: 0xF4F0E4, BandWidth: 0.17f))];

    static readonly WheelLook usual = new(Rims: 0xC9CED6, Holes: 5);

    /// <summary>Makes a wheel. Its axle is along x, its outer face looks to the right, and its inner face is at the origin.</summary>
    internal static MeshData Make(Detail detail, WheelLook? look = null)
    {
        var shaper = new Shaper { Place = Matrix4x4.CreateRotationZ(-MathF.PI / 2) };
        Draw(shaper, detail, Radius, look);
        return Occlusion.Bake(shaper.ToMesh(), reach: 0.4f);
    }

    /// <summary>Draws the wheel lying on its side, with its outer face up.</summary>
    internal static void Draw(Shaper shaper, Detail detail, float r, WheelLook? look = null)
    {
        var (rims, holes, band, bandWidth) = look ?? usual;
        var sides = detail switch { Detail.Near => 14, Detail.Middle => 10, _ => 7 };
        shaper.With(Trim);
        if (detail == Detail.Near)
            shaper.Lathe(default, sides, (r, 0), (r, Width - 0.035f), (r * 0.93f, Width), (r * 0.66f, Width));
        else
            shaper.Lathe(default, sides, (r, 0), (r, Width), (r * 0.66f, Width));
        if (bandWidth > 0)
            shaper.With(band).Lathe(default, sides, (r * 0.92f, Width + 0.001f), (r * 0.92f, Width + 0.004f),
                (r * (0.92f - bandWidth), Width + 0.004f));
        shaper.With(rims, SurfaceKind.Metal);
        if (detail == Detail.Near)
            shaper.Lathe(default, sides, (r * 0.66f, Width - 0.005f), (r * 0.60f, Width - 0.03f), (0, Width - 0.01f));
        else
            shaper.Lathe(default, sides, (r * 0.66f, Width), (0, Width));
        for (var hole = 0; hole < holes && detail == Detail.Near; hole++)
            DrawRimHole(shaper, MathF.Tau * (hole + 0.5f) / holes, r, 5f / holes);
    }

    static void DrawRimHole(Shaper shaper, float angle, float radius, float width)
    {
        var (sin, cos) = MathF.SinCos(angle);
        var outward = new Vector3(sin, 0, cos) * radius;
        var side = new Vector3(cos, 0, -sin) * radius * width;
        var up = new Vector3(0, Width - 0.008f, 0);
        shaper.With(Trim).Floor(up + outward * 0.26f - side * 0.05f, up + outward * 0.54f - side * 0.16f, up + outward * 0.54f
            + side * 0.16f, up + outward * 0.26f + side * 0.05f);
    }
}
