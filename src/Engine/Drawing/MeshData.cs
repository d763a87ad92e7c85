namespace Engine.Drawing;

/// The triangles of a mesh in main memory: what content makes, files hold and the renderer uploads.
/// Triangles are clockwise seen from outside. Parts are drawn with a material each.
public sealed class MeshData
{
    public required Vertex[] Vertices { get; init; }

    public required uint[] Indices { get; init; }

    /// One part over everything when not given.
    public MeshPart[] Parts { get => field ??= [new MeshPart(0, Indices.Length)]; init; }

    /// For skinned meshes: as many entries as vertices; otherwise empty.
    public BoneWeights[] Weights { get; init; } = [];

    /// For skinned meshes: from the mesh's space to that of each bone at rest.
    public Matrix4x4[] BoneOffsets { get; init; } = [];

    public Bounds Bounds { get => field.IsEmpty ? field = Measure() : field; init; } = Bounds.Empty;

    Bounds Measure()
    {
        var bounds = Bounds.Empty;
        foreach (ref readonly var vertex in Vertices.AsSpan())
            bounds = bounds.With(vertex.Position);
        return bounds;
    }
}
