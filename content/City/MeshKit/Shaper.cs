namespace City.MeshKit;

/// Makes meshes from simple shapes. Each shape takes the colour, surface and place that hold at the time.
/// Triangles are clockwise seen from outside; a mirrored place turns them over, so one side can be written once.
sealed partial class Shaper
{
    readonly List<Corner> corners = [];
    int shape;

    /// Alpha is the shade: how much of the sky's light arrives.
    internal Color32 Color { get; set; } = new(255, 255, 255);

    internal Surface Surface { get; set; }

    /// The share of their sides that round things keep.
    internal float Roundness { get; set; } = 1;

    /// How many metres the wind moves what is at a place. Null holds it still.
    internal Func<Vector3, float>? Sway { get; set; }

    /// For what is only ever seen from where z leads: faces that look less towards there are left out. -1 keeps all, 1 none.
    internal float LeastFront { get; set; } = -1;

    internal Matrix4x4 Place { get; set; } = Matrix4x4.Identity;

    internal Shaper With(int rgb, SurfaceKind kind = SurfaceKind.Matte, byte slot = 0, byte glow = 0) =>
        With(Color32.Rgb(rgb), kind, slot, glow);

    internal Shaper With(Color32 color, SurfaceKind kind = SurfaceKind.Matte, byte slot = 0, byte glow = 0)
    {
        Color = color;
        Surface = new Surface(kind, slot, glow);
        return this;
    }

    /// Faces of one shape shade into each other where they meet at less than 50 degrees; others never do.
    void Begin() => shape++;

    void Add(Vector3 a, Vector3 b, Vector3 c) => Add(Bare(a), Bare(b), Bare(c));

    void AddQuad(in Corner a, in Corner b, in Corner c, in Corner d)
    {
        Add(a, b, c);
        Add(a, c, d);
    }

    /// Where normals are known, they also say which side is outside.
    void Add(Corner a, Corner b, Corner c)
    {
        var face = Vector3.Cross(b.Position - a.Position, c.Position - a.Position);
        if (face.LengthSquared() < 1e-12f)
            return;
        if (Vector3.Dot(face, a.Normal + b.Normal + c.Normal) < 0)
            (b, c) = (c, b);
        if (Sway != null)
            (a, b, c) = (Loosen(a), Loosen(b), Loosen(c));
        (a, b, c) = (ToPlace(a), ToPlace(b), ToPlace(c));
        if (LeastFront > -1 && Front(a.Position, IsMirrored ? c.Position : b.Position, IsMirrored ? b.Position : c.Position) < LeastFront)
            return;
        corners.Add(a);
        corners.Add(IsMirrored ? c : b);
        corners.Add(IsMirrored ? b : c);
    }

    static float Front(Vector3 a, Vector3 b, Vector3 c) => Vector3.Normalize(Vector3.Cross(b - a, c - a)).Z;

    /// In steps of 2 mm, as the shader reads them.
    Corner Loosen(in Corner corner) => corner with
    {
        Surface = corner.Surface with { Extra = (byte)Math.Clamp(Sway!(corner.Position) * 500, 0, 255) },
    };

    bool IsMirrored => Place.GetDeterminant() < 0;

    Corner Bare(Vector3 place, float brightness = 1) => new(place, Vector3.Zero, Color.Scaled(brightness), Surface, Vector2.Zero, shape);

    Corner Smooth(Vector3 place, Vector3 normal, float brightness = 1) =>
        new(place, normal, Color.Scaled(brightness), Surface, Vector2.Zero, shape);

    Corner ToPlace(in Corner corner) => Place.IsIdentity ? corner : corner with
    {
        Position = Vector3.Transform(corner.Position, Place),
        Normal = corner.Normal == Vector3.Zero ? Vector3.Zero : Vector3.Normalize(Vector3.TransformNormal(corner.Normal, Place)),
    };

    internal MeshData ToMesh()
    {
        var normals = FaceNormals.Find(corners);
        var known = new Dictionary<(ulong, ulong, ulong, ulong), uint>();
        var vertices = new List<Vertex>();
        var indices = new uint[corners.Count];
        for (var i = 0; i < corners.Count; i++)
        {
            var corner = corners[i];
            var vertex = new Vertex
                { Position = corner.Position, Normal = normals[i], Color = corner.Color, Surface = corner.Surface, Uv = corner.Uv };
            var key = System.Runtime.CompilerServices.Unsafe.BitCast<Vertex, (ulong, ulong, ulong, ulong)>(vertex);
            if (!known.TryGetValue(key, out indices[i]))
            {
                known[key] = indices[i] = (uint)vertices.Count;
                vertices.Add(vertex);
            }
        }
        return new MeshData { Vertices = [.. vertices], Indices = indices };
    }
}
