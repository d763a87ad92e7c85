namespace Engine.Drawing;

/// <summary>
/// The vertices and triangles of a mesh in main memory, as stored in files and uploaded to the graphics card. Triangles are clockwise when
/// seen from outside. Each part is drawn with its own material.
/// </summary>
public sealed class MeshData
{
    public required Vertex[] Vertices { get; init; }

    public required uint[] Indices { get; init; }

    /// <summary>Parts of the mesh; one part for all triangles by default.</summary>
    public MeshPart[] Parts { get => field ??= [new MeshPart(0, Indices.Length)]; init; }

    /// <summary>Bone weights of a skinned mesh, one entry per vertex; empty for other meshes.</summary>
    public BoneWeights[] Weights { get; init; } = [];

    /// <summary>Matrices of a skinned mesh from mesh space to the space of each bone at rest.</summary>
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
