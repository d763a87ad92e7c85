namespace City.MeshKit;

/// <summary>
/// Builds meshes from simple shapes. Each shape takes the current colour, surface and place. Triangles run clockwise as seen from outside;
/// a mirrored place reverses them, so that symmetric things are written once.
/// </summary>
sealed partial class Shaper
{
    readonly List<Corner> corners = [];
    int shape;

    /// <summary>Alpha is the share of the sky's light that arrives.</summary>
    internal Color32 Color { get; set; } = new(255, 255, 255);

    internal Surface Surface { get; set; }

    /// <summary>Factor for the number of sides of round shapes. Distant meshes use less than 1.</summary>
    internal float Roundness { get; set; } = 1;

    /// <summary>Returns how many metres the wind moves a point of the mesh; null for still things.</summary>
    internal Func<Vector3, float>? Sway { get; set; }

    /// <summary>
    /// Least z component of a face's normal; faces below it are left out. -1 keeps all faces, 0 only those that point towards +z.
    /// </summary>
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

    /// <summary>
    /// Starts a new shape. Faces of one shape blend where they meet at less than 50 degrees; faces of different shapes never do.
    /// </summary>
    void Begin() => shape++;

    void Add(Vector3 a, Vector3 b, Vector3 c) => Add(Bare(a), Bare(b), Bare(c));

    void AddQuad(in Corner a, in Corner b, in Corner c, in Corner d)
    {
        Add(a, b, c);
        Add(a, c, d);
    }

    /// <summary>Adds a triangle. Known normals decide which side is outside.</summary>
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

    /// <summary>Stores how far the wind moves the corner, in steps of 2 mm as the shader expects.</summary>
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
