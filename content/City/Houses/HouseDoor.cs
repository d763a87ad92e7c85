namespace City.Houses;

/// <summary>
/// Makes the moving door that is shown while somebody goes through it. It covers the closed door, which is part of the house's mesh.
/// </summary>
static class HouseDoor
{
    /// <summary>Half of the door's width in metres.</summary>
    internal const float Half = 0.46f;

    /// <summary>Height of the door in metres.</summary>
    internal const float Height = 2.12f;

    /// <summary>Distance in metres by which the door lies behind the house's front.</summary>
    internal const float Depth = 0.41f;

    internal static MeshData MakeOpening()
    {
        var shaper = new Shaper().With(0x17181D);
        shaper.Quad(new Vector3(Half, 0, 0), new Vector3(Half, Height, 0), new Vector3(-Half, Height, 0), new Vector3(-Half, 0, 0));
        return shaper.ToMesh();
    }

    /// <summary>Returns the wing of the door, whose origin is at the hinge.</summary>
    internal static MeshData MakeWing()
    {
        const float bar = 0.07f, thick = 0.045f;
        var shaper = new Shaper().With(Paints.Metal);
        foreach (var x in new[] { -bar / 2, -2 * Half + bar / 2 })
            shaper.Box(new Vector3(x, Height / 2, 0), new Vector3(bar, Height, thick));
        shaper.Box(new Vector3(-Half, Height - bar / 2, 0), new Vector3(2 * Half, bar, thick))
            .Box(new Vector3(-Half, 0.17f, 0), new Vector3(2 * Half, 0.34f, thick));
        shaper.With(Paints.Glass, SurfaceKind.Glass, glow: 1).Box(new Vector3(-Half, Height / 2 + 0.13f, 0),
            new Vector3(2 * (Half - bar), Height - 0.34f - bar, 0.016f));
        shaper.With(Paints.Marigold, SurfaceKind.Metal).Box(new Vector3(-2 * Half + 0.04f, 1.1f, 0), new Vector3(0.03f, 0.35f, 0.15f));
        return shaper.ToMesh();
    }
}
