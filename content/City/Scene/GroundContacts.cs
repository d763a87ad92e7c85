namespace City.Scene;

/// The soft dark patches under what stands in a tile, as one mesh.
static class GroundContacts
{
    /// Metres above the ground, and how far a patch reaches beyond the thing.
    internal const float Height = 0.012f, Edge = 0.24f;

    /// Of a thing only what is lower than this touches the ground.
    const float Low = 0.12f;

    const byte Dark = 150;

    /// What is as large as a house has light and shadow of its own.
    const float Largest = 7;

    /// Where a model touches the ground: left, back, right, front. Null when it doesn't.
    internal static Vector4? FootOf(MeshData mesh)
    {
        var low = new Vector2(float.MaxValue);
        var high = new Vector2(float.MinValue);
        foreach (var vertex in mesh.Vertices)
            if (vertex.Position.Y < Low)
            {
                var place = new Vector2(vertex.Position.X, vertex.Position.Z);
                low = Vector2.Min(low, place);
                high = Vector2.Max(high, place);
            }
        return low.X > high.X || MathF.Max(high.X - low.X, high.Y - low.Y) > Largest ? null : new Vector4(low, high.X, high.Y);
    }

    /// On a flat ground, or where heightAt says that it lies.
    internal static MeshData Make(IEnumerable<(Vector4 Foot, Matrix4x4 Place)> things, Func<Vector3, float>? heightAt = null,
        byte dark = Dark)
    {
        var vertices = new List<Vertex>();
        var indices = new List<uint>();
        foreach (var (foot, place) in things)
        {
            var first = (uint)vertices.Count;
            foreach (var (x, z) in new[] { (-1, -1), (-1, 1), (1, 1), (1, -1) })
            {
                var corner = Vector3.Transform(new Vector3(x < 0 ? foot.X - Edge
                    : foot.Z + Edge, 0, z < 0 ? foot.Y - Edge : foot.W + Edge), place);
                vertices.Add(new Vertex
                {
                    Position = corner with { Y = (heightAt?.Invoke(corner) ?? corner.Y) + Height },
                    Normal = Vector3.UnitY, Color = new Color32(0, 0, 0, dark), Uv = new Vector2(x, z),
                });
            }
            indices.AddRange([first, first + 1, first + 2, first, first + 2, first + 3]);
        }
        return new MeshData { Vertices = [.. vertices], Indices = [.. indices] };
    }
}
