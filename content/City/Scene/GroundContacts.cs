namespace City.Scene;

/// <summary>Makes the soft dark patches below the things of a tile, as one mesh.</summary>
static class GroundContacts
{
    /// <summary>Height of the patches above the ground in metres.</summary>
    internal const float Height = 0.012f;

    /// <summary>Distance in metres that a patch reaches beyond its thing.</summary>
    internal const float Edge = 0.24f;

    /// <summary>Height in metres below which a part of a thing counts as touching the ground.</summary>
    const float Low = 0.12f;

    const byte Dark = 150;

    /// <summary>Size in metres above which things get no patch, because they cast shadows of their own.</summary>
    const float Largest = 7;

    /// <summary>Returns the area in which a model touches the ground: left, back, right, front. Returns null if it doesn't.</summary>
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

    /// <summary>Returns the patches, on flat ground or at the heights that <paramref name="heightAt"/> returns.</summary>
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
