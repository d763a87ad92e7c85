namespace Engine.Drawing;

/// <summary>
/// Draws single clouds that drift with the wind and always surround the main camera. They turn their long side to it: from below, a cloud
/// that pointed at the camera would seem to stand upright.
/// </summary>
public sealed class Clouds : Behaviour
{
    const float Reach = 1500;

    static readonly Material material = new("Cloud") { Order = 2 };

    readonly List<(MeshRenderer Cloud, Vector3 Place, float Turn)> clouds = [];

    public int Count { get; set; } = 25;

    public float Height { get; set; } = 260;

    /// <summary>Wind speed in metres per second along x and z.</summary>
    public Vector2 Wind { get; set; } = new(2.5f, 1);

    public int Seed { get; set; } = 5;

    protected override void Start()
    {
        var random = new Random(Seed);
        Mesh[] shapes = [MakeShape(random), MakeShape(random), MakeShape(random), MakeShape(random)];
        // Each cloud starts in its own cell of a grid, so that no side of the sky stays empty.
        var cells = (int)MathF.Ceiling(MathF.Sqrt(Count));
        for (var i = 0; i < Count; i++)
        {
            var cloud = new SceneObject("Cloud", Transform).Add<MeshRenderer>();
            cloud.Mesh = shapes[i % shapes.Length];
            cloud.Material = material;
            cloud.Shadows = ShadowMode.None;
            cloud.Transform.LocalScale = new Vector3(0.8f + random.NextSingle() * 0.9f);
            var turn = (random.NextSingle() - 0.5f) * 50;
            clouds.Add((cloud, new Vector3((i % cells + random.NextSingle()) * 2 * Reach / cells,
                Height * (0.8f + random.NextSingle() * 0.5f), (i / cells + random.NextSingle()) * 2 * Reach / cells), turn));
        }
    }

    protected override void LateUpdate()
    {
        if (Camera.Main is not { } camera)
            return;
        var eye = camera.Transform.Position;
        var drift = Wind * (float)Time.Now;
        foreach (var (cloud, place, turn) in clouds)
        {
            var position = new Vector3(Around(place.X + drift.X, eye.X), place.Y, Around(place.Z + drift.Y, eye.Z));
            var away = float.RadiansToDegrees(MathF.Atan2(position.X - eye.X, position.Z - eye.Z));
            cloud.Transform.SetPose(position, Angles.ToRotation(new Vector3(0, away + turn, 0)));
        }
    }

    /// <summary>Returns the coordinate shifted by whole widths of the cloud field, so that it lies nearest to the camera.</summary>
    static float Around(float place, float eye) => place - MathF.Round((place - eye) / (2 * Reach)) * 2 * Reach;

    /// <summary>
    /// Builds a cloud: a flat row of balls with a few larger ones on top and a flattened bottom. Triangles inside another ball are left
    /// out.
    /// </summary>
    static Mesh MakeShape(Random random)
    {
        var builder = new MeshBuilder();
        var balls = new List<(Vector3 Center, Vector3 Radius)>();
        for (var i = 0; i < 8; i++)
        {
            var isUpper = i >= 5;
            var along = isUpper ? (i - 6) * 0.38f : (i - 2) * 0.45f;
            var size = (isUpper ? 27 : 25 - 9 * MathF.Abs(along)) * (0.8f + random.NextSingle() * 0.4f);
            var center = new Vector3(along * 80, isUpper ? 17 : 5, (random.NextSingle() - 0.5f) * 24);
            balls.Add((center, new Vector3(size * 1.25f, size * 0.8f, size * 1.1f)));
            builder.AddBall(center, balls[^1].Radius, new Color32(255, 255, 255), segments: 10);
        }
        var shape = builder.ToMesh();
        var seen = shape.Indices.Chunk(3).Where(corners => !balls.Exists(ball => Array.TrueForAll(corners,
            corner => ((shape.Vertices[corner].Position - ball.Center) / ball.Radius).Length() < 0.97f)))
            .SelectMany(static corners => corners).ToArray();
        foreach (ref var vertex in shape.Vertices.AsSpan())
            vertex.Position.Y = MathF.Max(vertex.Position.Y, vertex.Position.Y * 0.2f);
        return new Mesh(new MeshData { Vertices = shape.Vertices, Indices = seen }, "cloud");
    }
}
