namespace City.Props;

/// Birds that glide along the quay.
static class Gulls
{
    const float Spacing = 240, Height = 13;

    /// Towards z. The wind sways the tips of its wings.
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
            var tip = new Vector3(side * 0.78f, 0.07f, -0.1f);
            shaper.With(0xC9D2D8);
            Wing(back, front, elbowFront, elbowBack);
            shaper.With(0x6E7780);
            Wing(elbowBack, elbowFront, tip, tip);
        }
        var mesh = shaper.ToMesh();
        foreach (ref var vertex in mesh.Vertices.AsSpan())
            if (MathF.Abs(vertex.Position.X) > 0.5f)
                vertex.Surface = vertex.Surface with { Extra = 45 };
        return mesh;

        void Wing(Vector3 a, Vector3 b, Vector3 c, Vector3 d)
        {
            shaper.Quad(a, b, c, d);
            shaper.Quad(d, c, b, a);
        }
    }

    /// Where they come from, and which way they fly.
    internal static IEnumerable<(Vector3 Place, float Turn)> Places(StreetPlan plan)
    {
        for (var x = -plan.Size / 2f; x < plan.Size / 2f; x += Spacing)
            yield return (new Vector3(x, Height, plan.Shore - 14), 90);
    }
}
