namespace City.Scene;

/// Makes one mesh of many that stand in their places, with the colours they have there.
static class Merged
{
    internal static MeshData Of(IEnumerable<(MeshData Mesh, Placement Place, Matrix4x4 Matrix)> things)
    {
        var (vertices, indices) = (new List<Vertex>(), new List<uint>());
        foreach (var (mesh, place, matrix) in things)
        {
            var first = (uint)vertices.Count;
            foreach (var vertex in mesh.Vertices)
            {
                var tint = vertex.Surface.Slot switch { 1 => place.First, 2 => place.Second, _ => new Color32(255, 255, 255) };
                vertices.Add(vertex with
                {
                    Position = Vector3.Transform(vertex.Position, matrix),
                    Normal = Vector3.Normalize(Vector3.TransformNormal(vertex.Normal, matrix)),
                    Color = new Color32((byte)(vertex.Color.R * tint.R / 255), (byte)(vertex.Color.G * tint.G / 255), (byte)(vertex.Color.B * tint.B / 255), vertex.Color.A),
                    Surface = vertex.Surface with { Slot = 0 },
                });
            }
            indices.AddRange(mesh.Indices.Select(index => index + first));
        }
        return new MeshData { Vertices = [.. vertices], Indices = [.. indices] };
    }
}
