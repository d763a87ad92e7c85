namespace Engine.Drawing;

/// Takes the quads of one source for one camera.
public sealed class QuadWriter
{
    List<Vertex> vertices = [];

    public Vector3 Eye { get; private set; }

    /// The camera's own axes, for what faces it.
    public Vector3 Right { get; private set; }

    public Vector3 Up { get; private set; }

    internal int Count => vertices.Count / 4;

    /// Alpha is how much it covers. Glow: 0 takes the light of the day, 255 shines by itself.
    public void Add(Vector3 lowerLeft, Vector3 upperLeft, Vector3 upperRight, Vector3 lowerRight, Color32 color, byte glow = 0) =>
        Add(lowerLeft, upperLeft, upperRight, lowerRight, color, color, glow, new Vector4(0, 0, 1, 1));

    /// Colours of the left and the right side; texture places: left, top, right, bottom.
    public void Add(Vector3 lowerLeft, Vector3 upperLeft, Vector3 upperRight, Vector3 lowerRight, Color32 left, Color32 right, byte glow, Vector4 picture)
    {
        Add(lowerLeft, left, glow, new Vector2(picture.X, picture.W));
        Add(upperLeft, left, glow, new Vector2(picture.X, picture.Y));
        Add(upperRight, right, glow, new Vector2(picture.Z, picture.Y));
        Add(lowerRight, right, glow, new Vector2(picture.Z, picture.W));
    }

    /// A square that faces the camera.
    public void AddFacing(Vector3 center, float size, Color32 color, byte glow = 0, float turn = 0)
    {
        var (sin, cos) = MathF.SinCos(turn);
        var right = (Right * cos + Up * sin) * (size / 2);
        var up = (Up * cos - Right * sin) * (size / 2);
        Add(center - right - up, center - right + up, center + right + up, center + right - up, color, glow);
    }

    internal void Begin(List<Vertex> into, Camera camera)
    {
        vertices = into;
        (Eye, Right, Up) = (camera.Transform.Position, camera.Transform.Right, camera.Transform.Up);
    }

    void Add(Vector3 position, Color32 color, byte glow, Vector2 uv) =>
        vertices.Add(new Vertex { Position = position, Color = color, Surface = new Surface(SurfaceKind.Matte, 0, glow), Uv = uv });
}
