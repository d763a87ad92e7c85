namespace City.Props;

/// <summary>Makes the gulls that glide along the quay.</summary>
static class Gulls
{
    const float Spacing = 240, Height = 13;

    /// <summary>Makes a gull that flies in the direction of +z. The wind shader moves the tips of its wings.</summary>
    internal static MeshData MakeBird()
    {
        var shaper = new Shaper().With(0xFAF7EF);
        shaper.Tube(5, 0.05f, 0.09f, new Vector3(0, 0, -0.26f), new Vector3(0, 0, 0.05f));
        shaper.Tube(5, 0.09f, 0.04f, new Vector3(0, 0, 0.05f), new Vector3(0, 0.02f, 0.25f));
        shaper.With(0xF0A63A).Tube(4, 0.025f, 0.005f, new Vector3(0, 0.02f, 0.24f), new Vector3(0, 0, 0.34f));
        foreach (var side in new[] { -1f, 1 })
        {
            var (back, front) = (new Vector3(0, 0.03f, -0.1f), new Vector3(0, 0.03f, 0.12f));
            var (elbowBack, elbowFront) = (new Vector3(side * 0.36f, 0.16f, -0.02f), new Vector3(side * 0.36f, 0.16f, 0.17f));
            var (wristBack, wristFront) = (new Vector3(side * 0.62f, 0.12f, -0.1f), new Vector3(side * 0.64f, 0.12f, 0.02f));
            shaper.With(0xFFFFFF);
            Wing(back, front, elbowFront, elbowBack);
            Wing(elbowBack, elbowFront, wristFront, wristBack);
            shaper.With(0x4A525C);
            Wing(wristBack, wristFront, new Vector3(side * 0.86f, 0.05f, -0.17f), new Vector3(side * 0.84f, 0.05f, -0.19f));
        }
        shaper.With(0xFFFFFF);
        Wing(new Vector3(-0.03f, 0, -0.22f), new Vector3(0.03f, 0, -0.22f), new Vector3(0.1f, 0, -0.4f), new Vector3(-0.1f, 0, -0.4f));
        var mesh = shaper.ToMesh();
        // The normals point upwards, so that the wings are as bright from below as from above: sunlight shines through feathers.
        foreach (ref var vertex in mesh.Vertices.AsSpan())
            vertex = vertex with
            {
                Normal = vertex.Normal with { Y = Math.Abs(vertex.Normal.Y) },
                Surface = vertex.Surface with { Extra = (byte)(MathF.Abs(vertex.Position.X) > 0.5f ? 60 : 0) },
            };
        return mesh;

        void Wing(Vector3 a, Vector3 b, Vector3 c, Vector3 d)
        {
            shaper.Quad(a, b, c, d);
            shaper.Quad(d, c, b, a);
        }
    }

    /// <summary>Returns the places from which gulls come, and their direction in degrees.</summary>
    internal static IEnumerable<(Vector3 Place, float Turn)> Places(StreetPlan plan)
    {
        for (var x = -plan.Size / 2f; x < plan.Size / 2f; x += Spacing)
            yield return (new Vector3(x, Height, plan.Shore - 14), 90);
    }
}
