namespace Engine.Drawing;

/// Drops in the air around the camera. Each falls through the same block of air again and again, which moves with the
/// camera, so their number never changes; none falls below a roof.
public sealed class Rain : QuadSource
{
    const int Most = 1600;

    /// Metres of the block of air.
    const float Width = 19, Height = 12;

    /// Metres a second.
    const float Speed = 11;

    static readonly Vector3 fall = Vector3.Normalize(new Vector3(0.09f, -1, 0.05f));
    static readonly Color32 color = new(214, 226, 240);

    readonly Vector3[] places = new Vector3[Most];

    /// From 0 to 1.
    public float Density { get; set; } = 1;

    /// It is where the camera is.
    public override Bounds WorldBounds => Camera.Main is { } camera
        ? Bounds.Around(camera.Transform.Position, new Vector3(Width, Height, Width)) : Bounds.Empty;

    protected override void Awake()
    {
        Material = Material.Plain;
        var random = new Random(7);
        foreach (ref var place in places.AsSpan())
            place = new Vector3(random.NextSingle() * Width, random.NextSingle() * Height, random.NextSingle() * Width);
    }

    protected internal override void Write(QuadWriter quads)
    {
        var ahead = Vector3.Cross(quads.Right, quads.Up) * (Width * 0.4f);
        var corner = quads.Eye + ahead - new Vector3(Width / 2, Height / 4, Width / 2);
        var fallen = fall * (float)(Time.Now % 3600 * Speed);
        var roofs = Graphics.FromAbove;
        foreach (ref readonly var place in places.AsSpan(0, (int)(Most * Density * Graphics.Quality.Particles)))
        {
            var at = new Vector3(Within(place.X + fallen.X, corner.X, Width), Within(place.Y + fallen.Y, corner.Y, Height),
                Within(place.Z + fallen.Z, corner.Z, Width));
            var away = at - quads.Eye;
            var distance = away.Length();
            if (distance < 1 || at.Y < (roofs?.HeightAt(at) ?? 0))
                continue;
            // At least as wide as a pixel, or it would be seen in pieces.
            var side = Vector3.Normalize(Vector3.Cross(fall, away)) * MathF.Max(0.004f, distance * 0.001f);
            var length = fall * 0.55f;
            var shown = color.WithAlpha((byte)(150 - 5 * distance));
            quads.Add(at + length - side, at - side, at + side, at + length + side, shown, glow: 70);
        }
    }

    /// The same place, in steps of the block's size, that lies within it.
    static float Within(float place, float corner, float size) => place - MathF.Floor((place - corner) / size) * size;
}
