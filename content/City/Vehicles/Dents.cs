namespace City.Vehicles;

/// <summary>Makes the damaged version of a part: the same mesh with dents.</summary>
static class Dents
{
    const float Depth = 0.045f;

    internal static MeshData Of(MeshData mesh)
    {
        var vertices = mesh.Vertices.ToArray();
        foreach (ref var vertex in vertices.AsSpan())
            vertex.Position += Push(vertex.Position);
        var normals = new Vector3[vertices.Length];
        for (var i = 0; i < mesh.Indices.Length; i += 3)
        {
            var (a, b, c) = (mesh.Indices[i], mesh.Indices[i + 1], mesh.Indices[i + 2]);
            var face = Vector3.Cross(vertices[b].Position - vertices[a].Position, vertices[c].Position - vertices[a].Position);
            normals[a] += face;
            normals[b] += face;
            normals[c] += face;
        }
        for (var i = 0; i < vertices.Length; i++)
            if (normals[i].LengthSquared() > 1e-12f)
                vertices[i].Normal = Vector3.Normalize(normals[i]);
        return new MeshData { Vertices = vertices, Indices = mesh.Indices };
    }

    /// <summary>Returns the shift of a point. It depends only on the position, so that no gaps open between triangles.</summary>
    static Vector3 Push(Vector3 at) => new Vector3(
        MathF.Sin(at.Y * 11 + at.Z * 7), MathF.Sin(at.Z * 9 + at.X * 8 + 1), MathF.Sin(at.X * 10 + at.Y * 6 + 2)) * Depth
        - new Vector3(0, Depth * 0.6f, 0);
}
