namespace City.Scene;

/// Makes one mesh of many that stand in their places, with the colours they have there.
static class Merged
{
    /// Triangles smaller than so many square metres are left out, and those that look at a hidden point from half a metre.
    internal static MeshData Of(IEnumerable<(MeshData Mesh, Placement Place, Matrix4x4 Matrix)> things, float leastArea = 0, Func<Vector3, bool>? isHidden = null)
    {
        var (vertices, indices) = (new List<Vertex>(), new List<uint>());
        foreach (var (mesh, place, matrix) in things)
        {
            var first = (uint)vertices.Count;
            var triangles = mesh.Indices.Chunk(3).Where(corners => AreaOf(mesh, corners) >= leastArea && isHidden?.Invoke(Vector3.Transform(Before(mesh, corners), matrix)) != true).ToArray();
            // Only the corners that are left, under new numbers.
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
                    Color = new Color32((byte)(vertex.Color.R * tint.R / 255), (byte)(vertex.Color.G * tint.G / 255), (byte)(vertex.Color.B * tint.B / 255), vertex.Color.A),
                    Surface = vertex.Surface with { Slot = 0 },
                });
            }
            indices.AddRange(triangles.SelectMany(static triangle => triangle).Select(corner => numbers[corner]));
        }
        return new MeshData { Vertices = [.. vertices], Indices = [.. indices] };
    }

    static Vector3 Before(MeshData mesh, uint[] corners)
    {
        var (a, b, c) = (mesh.Vertices[corners[0]], mesh.Vertices[corners[1]], mesh.Vertices[corners[2]]);
        return (a.Position + b.Position + c.Position) / 3 + (Vector3)a.Normal * 0.5f;
    }

    static float AreaOf(MeshData mesh, uint[] corners)
    {
        var (a, b, c) = (mesh.Vertices[corners[0]].Position, mesh.Vertices[corners[1]].Position, mesh.Vertices[corners[2]].Position);
        return Vector3.Cross(b - a, c - a).Length() / 2;
    }
}
