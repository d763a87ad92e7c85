/*
 * Collects vertices and triangle indices in two lists and copies them into a MeshData at the end.
 * The Add methods append to what is already there and return the builder, so calls can be chained
 * and several shapes end up in one mesh. A box is made of six quads, while a ball writes its own
 * grid of vertices.
 */
namespace Engine.Drawing;

/// <summary>Builds a mesh from quads, boxes and balls.</summary>
public sealed class MeshBuilder
{
    readonly List<Vertex> vertices = [];
    readonly List<uint> indices = [];

    public int VertexCount => vertices.Count;

    public static MeshData Box(Vector3 size, Color32 color, SurfaceKind kind = SurfaceKind.Matte) =>
        new MeshBuilder().AddBox(Vector3.Zero, size, color, kind).ToMesh();

    /// <summary>Adds a quad. Its corners run clockwise when seen from outside.</summary>
    public MeshBuilder AddQuad(Vector3 a, Vector3 b, Vector3 c, Vector3 d, Color32 color, Surface surface = default)
    {
        // The normal comes from the first three corners alone: they must not lie on one line, and
        // d should lie in their plane. Corners (0, 0, 0), (0, 1, 0) and (1, 1, 0) give (0, 0, -1).
        var normal = Vector3.Normalize(Vector3.Cross(b - a, c - a));
        var first = (uint)vertices.Count;
        vertices.Add(new Vertex { Position = a, Normal = normal, Color = color, Surface = surface, Uv = new Vector2(0, 0) });
        vertices.Add(new Vertex { Position = b, Normal = normal, Color = color, Surface = surface, Uv = new Vector2(0, 1) });
        vertices.Add(new Vertex { Position = c, Normal = normal, Color = color, Surface = surface, Uv = new Vector2(1, 1) });
        vertices.Add(new Vertex { Position = d, Normal = normal, Color = color, Surface = surface, Uv = new Vector2(1, 0) });
        indices.AddRange([first, first + 1, first + 2, first, first + 2, first + 3]);
        return this;
    }

    public MeshBuilder AddBox(Vector3 center, Vector3 size, Color32 color, SurfaceKind kind = SurfaceKind.Matte)
    {
        var half = size / 2;
        foreach (var (normal, up) in boxSides)
        {
            // For the side +X, right is +Z. A box of size (2, 4, 6) around the origin then has
            // middle (1, 0, 0), r (0, 0, 3) and u (0, 2, 0).
            var right = Vector3.Cross(up, -normal);
            var middle = center + normal * half;
            var (r, u) = (right * half, up * half);
            AddQuad(middle - r - u, middle - r + u, middle + r + u, middle + r - u, color, new Surface(kind));
        }
        return this;
    }

    /// <summary>Adds an ellipsoid with smooth normals.</summary>
    public MeshBuilder AddBall(Vector3 center, Vector3 radius, Color32 color, Surface surface = default, int segments = 24)
    {
        var rings = segments / 2;
        var first = (uint)vertices.Count;
        // Both loops include their end. The last column repeats the positions of the first, but
        // with Uv.X 1 instead of 0, so that a texture closes at the seam. 24 segments give 13 rows
        // of 25 vertices.
        for (var ring = 0; ring <= rings; ring++)
            for (var segment = 0; segment <= segments; segment++)
            {
                var (sin, cos) = MathF.SinCos(MathF.PI * ring / rings);
                var (s, c) = MathF.SinCos(MathF.Tau * segment / segments);
                var direction = new Vector3(sin * c, cos, sin * s);
                // Dividing the direction by the radius keeps the normal upright on the surface of
                // a stretched ball; no radius may be 0.
                vertices.Add(new Vertex
                {
                    Position = center + direction * radius,
                    Normal = Vector3.Normalize(direction / radius),
                    Color = color,
                    Surface = surface,
                    Uv = new Vector2((float)segment / segments, 1 - (float)ring / rings),
                });
            }
        var row = (uint)segments + 1;
        for (var ring = 0u; ring < rings; ring++)
            for (var segment = 0u; segment < segments; segment++)
            {
                var at = first + ring * row + segment;
                indices.AddRange([at, at + 1, at + row + 1, at, at + row + 1, at + row]);
            }
        return this;
    }

    public MeshData ToMesh() => new() { Vertices = [.. vertices], Indices = [.. indices] };

    /// <summary>
    /// Up must be perpendicular to the normal, so top and bottom use Z instead of Y.
    /// </summary>
    static readonly (Vector3 Normal, Vector3 Up)[] boxSides =
    [
        (Vector3.UnitX, Vector3.UnitY), (-Vector3.UnitX, Vector3.UnitY),
        (Vector3.UnitY, Vector3.UnitZ), (-Vector3.UnitY, Vector3.UnitZ),
        (Vector3.UnitZ, Vector3.UnitY), (-Vector3.UnitZ, Vector3.UnitY),
    ];
}
