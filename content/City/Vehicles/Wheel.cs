namespace City.Vehicles;

/// A wheel of a car: part of the model of one that stands, a model of its own for those that drive.
static class Wheel
{
    internal const float Width = 0.22f;

    /// Of the model; larger wheels are the same, enlarged.
    internal const float Radius = 0.34f;

    const int Trim = 0x23272E, Rims = 0xC9CED6;

    /// Its axle is x, the outer face looks to the right, the inner one lies at the origin.
    internal static MeshData Make(Detail detail)
    {
        var shaper = new Shaper { Place = Matrix4x4.CreateRotationZ(-MathF.PI / 2) };
        Draw(shaper, detail, Radius);
        return Occlusion.Bake(shaper.ToMesh(), reach: 0.4f);
    }

    /// Lying on its side, the outer face up.
    internal static void Draw(Shaper shaper, Detail detail, float r)
    {
        var sides = detail switch { Detail.Near => 14, Detail.Middle => 10, _ => 7 };
        shaper.With(Trim);
        if (detail == Detail.Near)
            shaper.Lathe(default, sides, (r, 0), (r, Width - 0.035f), (r * 0.93f, Width), (r * 0.66f, Width));
        else
            shaper.Lathe(default, sides, (r, 0), (r, Width), (r * 0.66f, Width));
        shaper.With(Rims, SurfaceKind.Metal);
        if (detail == Detail.Near)
            shaper.Lathe(default, sides, (r * 0.66f, Width - 0.005f), (r * 0.60f, Width - 0.03f), (0, Width - 0.01f));
        else
            shaper.Lathe(default, sides, (r * 0.66f, Width), (0, Width));
        for (var hole = 0; hole < 5 && detail == Detail.Near; hole++)
            DrawRimHole(shaper, MathF.Tau * (hole + 0.5f) / 5, r);
    }

    static void DrawRimHole(Shaper shaper, float angle, float radius)
    {
        var (sin, cos) = MathF.SinCos(angle);
        var outward = new Vector3(sin, 0, cos) * radius;
        var side = new Vector3(cos, 0, -sin) * radius;
        var up = new Vector3(0, Width - 0.008f, 0);
        shaper.With(Trim).Floor(up + outward * 0.26f - side * 0.05f, up + outward * 0.54f - side * 0.16f, up + outward * 0.54f
            + side * 0.16f, up + outward * 0.26f + side * 0.05f);
    }
}
