namespace Engine.Drawing;

/// What falls from the clouds around the camera. Each drop falls through the same block of air again and again, which moves with
/// the camera, so their number never changes; none falls below a roof.
public abstract class Downfall : QuadSource
{
    /// Metres of the block of air.
    protected const float Width = 19, Height = 12;

    readonly Vector3 fall;
    readonly Vector3[] places;

    /// The way of each, in metres a second.
    protected Downfall(int most, Vector3 fall)
    {
        this.fall = fall;
        places = new Vector3[most];
        Material = Material.Plain;
        var random = new Random(7);
        foreach (ref var place in places.AsSpan())
            place = new Vector3(random.NextSingle() * Width, random.NextSingle() * Height, random.NextSingle() * Width);
    }

    /// From 0 to 1.
    public float Density { get; set; } = 1;

    /// It is where the camera is.
    public override Bounds WorldBounds => Camera.Main is { } camera
        ? Bounds.Around(camera.Transform.Position, new Vector3(Width, Height, Width)) : Bounds.Empty;

    protected internal override void Write(QuadWriter quads)
    {
        var ahead = Vector3.Cross(quads.Right, quads.Up) * (Width * 0.4f);
        var corner = quads.Eye + ahead - new Vector3(Width / 2, Height / 4, Width / 2);
        var time = (float)(Time.Now % 3600);
        var fallen = fall * time;
        var roofs = Graphics.FromAbove;
        // Without a street before it, a room has no weather.
        if (roofs == null && RoomLight.IsInside(quads.Eye))
            return;
        var count = (int)(places.Length * Density * Graphics.Quality.Particles);
        for (var i = 0; i < count; i++)
        {
            var place = places[i] + fallen + Drift(i, time);
            var at = new Vector3(Within(place.X, corner.X, Width), Within(place.Y, corner.Y, Height), Within(place.Z, corner.Z, Width));
            var distance = Vector3.Distance(at, quads.Eye);
            if (distance > 1)
                Write(quads, i, at, distance, at.Y - (roofs?.HeightAt(at) ?? 0));
        }
    }

    /// One of them, so far from the eye and so high above whatever it falls on.
    protected abstract void Write(QuadWriter quads, int number, Vector3 at, float distance, float height);

    /// Aside from its straight way, in metres.
    protected virtual Vector3 Drift(int number, float time) => default;

    /// The same place, in steps of the block's size, that lies within it.
    static float Within(float place, float corner, float size) => place - MathF.Floor((place - corner) / size) * size;
}
