namespace City.Scene;

/// <summary>Joins many placed meshes into one, with the colours that each has at its place.</summary>
static class Merged
{
    /// <summary>
    /// Returns the joined mesh. <paramref name="isSeen"/> gets a mesh, the corners of one of its triangles and its place; triangles for
    /// which it returns false are left out.
    /// </summary>
    internal static MeshData Of(IEnumerable<(MeshData Mesh, Placement Place, Matrix4x4 Matrix)> things,
        Func<MeshData, uint[], Matrix4x4, bool>? isSeen = null)
    {
        var vertices = new List<Vertex>();
        var indices = new List<uint>();
        foreach (var (mesh, place, matrix) in things)
        {
            var first = (uint)vertices.Count;
            var triangles = mesh.Indices.Chunk(3).Where(corners => isSeen?.Invoke(mesh, corners, matrix) != false).ToArray();
            // The remaining corners get new indices.
            var corners = triangles.SelectMany(static triangle => triangle).Distinct().ToArray();
            var numbers = corners.Index().ToDictionary(static corner => corner.Item, corner => first + (uint)corner.Index);
            foreach (var corner in corners)
            {
                var vertex = mesh.Vertices[corner];
                var tint = vertex.Surface.Slot switch { 1 => place.First, 2 => place.Second, _ => new Color32(255, 255, 255) };
                vertices.Add(vertex with
                {
                    Position = Vector3.Transform(vertex.Position, matrix),
                    Normal = Vector3.Normalize(Vector3.TransformNormal(vertex.Normal, matrix)),
                    Color = new Color32((byte)(vertex.Color.R * tint.R / 255), (byte)(vertex.Color.G * tint.G / 255),
                        (byte)(vertex.Color.B * tint.B / 255), vertex.Color.A),
                    Surface = vertex.Surface with { Slot = 0 },
                });
            }
            indices.AddRange(triangles.SelectMany(static triangle => triangle).Select(corner => numbers[corner]));
        }
        return new MeshData { Vertices = [.. vertices], Indices = [.. indices] };
    }
}
