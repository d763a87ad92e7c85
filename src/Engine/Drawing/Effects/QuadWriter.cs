namespace Engine.Drawing;

/// <summary>Collects the quads of all sources for one camera.</summary>
public sealed class QuadWriter
{
    List<Vertex> vertices = [];

    public Vector3 Eye { get; private set; }

    /// <summary>The camera's right axis in world space.</summary>
    public Vector3 Right { get; private set; }

    /// <summary>The camera's up axis in world space.</summary>
    public Vector3 Up { get; private set; }

    internal int Count => vertices.Count / 4;

    /// <summary>Adds a quad. A glow of 0 is lit by daylight only; 255 shows the full colour at any time.</summary>
    public void Add(Vector3 lowerLeft, Vector3 upperLeft, Vector3 upperRight, Vector3 lowerRight, Color32 color, byte glow = 0) =>
        Add(lowerLeft, upperLeft, upperRight, lowerRight, color, color, glow, new Vector4(0, 0, 1, 1));

    /// <summary>
    /// Adds a quad with different colours at the left and right side. Picture holds the texture coordinates: left, top, right, bottom.
    /// </summary>
    public void Add(Vector3 lowerLeft, Vector3 upperLeft, Vector3 upperRight, Vector3 lowerRight, Color32 left, Color32 right, byte glow,
        Vector4 picture)
    {
        Add(lowerLeft, left, glow, new Vector2(picture.X, picture.W));
        Add(upperLeft, left, glow, new Vector2(picture.X, picture.Y));
        Add(upperRight, right, glow, new Vector2(picture.Z, picture.Y));
        Add(lowerRight, right, glow, new Vector2(picture.Z, picture.W));
    }

    /// <summary>Adds a square that faces the camera. Turn rotates it, in radians.</summary>
    public void AddFacing(Vector3 center, float size, Color32 color, byte glow = 0, float turn = 0)
    {
        var (sin, cos) = MathF.SinCos(turn);
        var right = (Right * cos + Up * sin) * (size / 2);
        var up = (Up * cos - Right * sin) * (size / 2);
        var turned = (byte)(int)(turn * (256 / MathF.Tau));
        Add(center - right - up, color, glow, new Vector2(0, 1), turned);
        Add(center - right + up, color, glow, Vector2.Zero, turned);
        Add(center + right + up, color, glow, new Vector2(1, 0), turned);
        Add(center + right - up, color, glow, Vector2.One, turned);
    }

    /// <summary>Adds a rectangle. Right and up lead from its centre to its edges.</summary>
    public void AddFlat(Vector3 center, Vector3 right, Vector3 up, Color32 color, byte glow = 0) =>
        Add(center - right - up, center - right + up, center + right + up, center + right - up, color, glow);

    /// <summary>Adds a quad that is as long as the vector "way" and is turned about it towards the camera.</summary>
    public void AddStreak(Vector3 center, Vector3 way, float width, Color32 color, byte glow = 0)
    {
        var side = Vector3.Cross(Eye - center, way);
        if (side.LengthSquared() < 1e-12f)
        {
            AddFacing(center, width, color, glow);
            return;
        }
        AddFlat(center, Vector3.Normalize(side) * (width / 2), way / 2 + Vector3.Normalize(way) * (width / 2), color, glow);
    }

    /// <summary>Adds a small crooked plate whose brightness depends on its angle to the sun.</summary>
    public void AddSplinter(Vector3 center, float size, Color32 color, byte glow, float turn)
    {
        var rotation = Quaternion.CreateFromYawPitchRoll(turn * 0.7f, turn, turn * 0.4f);
        var right = Vector3.Transform(new Vector3(size / 2, 0, 0), rotation);
        var up = Vector3.Transform(new Vector3(0, size / 2, 0), rotation);
        var sunny = MathF.Abs(Vector3.Dot(Vector3.Transform(Vector3.UnitZ, rotation), Graphics.Daylight.SunDirection));
        Add(center - right - up, center - right * 0.4f + up * 0.7f, center + right * 0.5f + up, center + right * 0.8f - up * 0.5f,
            color.Scaled(0.65f + 0.35f * sunny), glow);
    }

    /// <summary>
    /// Adds a mark that is cut off at the edges of its surface. Room holds the distances to the left, right, bottom and top edge, as shares
    /// of half the mark's size.
    /// </summary>
    internal void AddMark(MarkKind kind, Vector3 center, Vector3 normal, Vector3 right, Vector3 up, Vector4 room, Color32 color, byte seed)
    {
        Add(-room.X, -room.Z);
        Add(-room.X, room.W);
        Add(room.Y, room.W);
        Add(room.Y, -room.Z);

        void Add(float x, float y) => vertices.Add(new Vertex
        {
            Position = center + right * x + up * y, Normal = normal, Color = color, Surface = new Surface(default, (byte)kind, 0, seed),
            Uv = new Vector2(x, y),
        });
    }

    internal void Begin(List<Vertex> into, Camera camera)
    {
        vertices = into;
        Eye = camera.Transform.Position;
        Right = camera.Transform.Right;
        Up = camera.Transform.Up;
    }

    /// <summary>Adds a vertex. Turned is the quad's rotation in 256 steps, for shaders that light it like a ball.</summary>
    void Add(Vector3 position, Color32 color, byte glow, Vector2 uv, byte turned = 0) => vertices.Add(
        new Vertex { Position = position, Color = color, Surface = new Surface(SurfaceKind.Matte, 0, glow, turned), Uv = uv });
}
