namespace Engine.Drawing;

/// <summary>
/// Base of rain, snow and hail. A fixed number of drops falls through a block of air that moves with the camera; drops that leave the block
/// at one side return at the other. None are shown below a roof.
/// </summary>
public abstract class Downfall : QuadSource
{
    /// <summary>Width and depth of the block of air in metres.</summary>
    protected const float Width = 19;

    /// <summary>Height of the block of air in metres.</summary>
    protected const float Height = 12;

    /// <summary>Distance from the camera in metres within which no drops are shown.</summary>
    const float Nearest = 1;

    /// <summary>Metres beyond <see cref="Nearest"/> over which drops gain their full opacity.</summary>
    const float ThinWithin = 3;

    readonly Vector3 fall;
    readonly Vector3[] places;

    /// <summary>Creates the drops. Fall is their velocity in metres per second.</summary>
    protected Downfall(int most, Vector3 fall)
    {
        this.fall = fall;
        places = new Vector3[most];
        Material = Material.Plain;
        var random = new Random(7);
        foreach (ref var place in places.AsSpan())
            place = new Vector3(random.NextSingle() * Width, random.NextSingle() * Height, random.NextSingle() * Width);
    }

    /// <summary>Share of the drops that are shown, from 0 to 1.</summary>
    public float Density { get; set; } = 1;

    /// <summary>The block of air around the main camera.</summary>
    public override Bounds WorldBounds => Camera.Main is { } camera
        ? Bounds.Around(camera.Transform.Position, new Vector3(Width, Height, Width)) : Bounds.Empty;

    protected internal override void Write(QuadWriter quads)
    {
        var ahead = Vector3.Cross(quads.Right, quads.Up) * (Width * 0.4f);
        var corner = quads.Eye + ahead - new Vector3(Width / 2, Height / 4, Width / 2);
        var time = (float)(Time.Now % 3600);
        var fallen = fall * time;
        var roofs = Graphics.FromAbove;
        // A room in a scene without a city has no weather.
        if (roofs == null && RoomLight.IsInside(quads.Eye))
            return;
        var count = (int)(places.Length * Density * Graphics.Quality.Particles);
        for (var i = 0; i < count; i++)
        {
            var place = places[i] + fallen + Drift(i, time);
            var at = new Vector3(Within(place.X, corner.X, Width), Within(place.Y, corner.Y, Height), Within(place.Z, corner.Z, Width));
            var distance = Vector3.Distance(at, quads.Eye);
            if (distance > Nearest)
                Write(quads, i, at, distance, at.Y - (roofs?.HeightAt(at) ?? 0));
        }
    }

    /// <summary>Writes one drop. Distance is measured from the camera, height from the ground or roof below, both in metres.</summary>
    protected abstract void Write(QuadWriter quads, int number, Vector3 at, float distance, float height);

    /// <summary>Makes a drop's opacity smaller near the camera, where the drop would cover much of the view.</summary>
    protected static byte ThinNear(float alpha, float distance) =>
        (byte)(alpha * Math.Clamp((distance - Nearest) / ThinWithin, 0, 1));

    /// <summary>Returns a drop's offset from its straight path, in metres.</summary>
    protected virtual Vector3 Drift(int number, float time) => default;

    /// <summary>Returns the coordinate shifted by whole sizes of the block, so that it lies inside the block.</summary>
    static float Within(float place, float corner, float size) => place - MathF.Floor((place - corner) / size) * size;
}
