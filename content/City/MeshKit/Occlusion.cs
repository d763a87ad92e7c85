namespace City.MeshKit;

/// <summary>Bakes ambient occlusion: each vertex gets the share of the sky's light that reaches it past the mesh and the ground.</summary>
static class Occlusion
{
    const int Rays = 40;
    const float Least = 0.30f;

    static readonly Vector3[] directions = Directions();

    internal static MeshData Bake(MeshData mesh, float reach)
    {
        var vertices = mesh.Vertices;
        var indices = mesh.Indices;
        var middles = new Vector3[vertices.Length];
        for (var i = 0; i < indices.Length; i++)
            middles[indices[i]] = Middle(vertices, indices, i / 3);
        var surroundings = new Surroundings(vertices, indices, reach);
        var open = new float[vertices.Length];
        Parallel.For(0, vertices.Length, () => new Surroundings.View(surroundings), (i, _, view) =>
        {
            var normal = (Vector3)vertices[i].Normal;
            // Light is measured slightly above the surface and away from the edge. Otherwise adjacent faces would hide the whole sky.
            view.LookFrom(Vector3.Lerp(vertices[i].Position, middles[i], 0.12f) + normal * 0.006f, normal);
            open[i] = Look(view, normal, reach);
            return view;
        }, static _ => { });

        var shared = new Dictionary<(Vector3, PackedNormal), (float Sum, int Count)>();
        for (var i = 0; i < vertices.Length; i++)
        {
            var (sum, count) = shared.GetValueOrDefault((vertices[i].Position, vertices[i].Normal));
            shared[(vertices[i].Position, vertices[i].Normal)] = (sum + open[i], count + 1);
        }
        for (var i = 0; i < vertices.Length; i++)
        {
            var (sum, count) = shared[(vertices[i].Position, vertices[i].Normal)];
            vertices[i].Color = vertices[i].Color.WithAlpha((byte)(MathF.Max(sum / count, Least) * 255));
        }
        return mesh;
    }

    /// <summary>Bakes several meshes that stand together and shade each other.</summary>
    internal static void Bake(MeshData[] meshes, float reach)
    {
        var firsts = new int[meshes.Length + 1];
        for (var i = 0; i < meshes.Length; i++)
            firsts[i + 1] = firsts[i] + meshes[i].Vertices.Length;
        var all = Bake(new MeshData
        {
            Vertices = [.. meshes.SelectMany(static mesh => mesh.Vertices)],
            Indices = [.. meshes.SelectMany((mesh, i) => mesh.Indices.Select(index => index + (uint)firsts[i]))],
        }, reach);
        for (var i = 0; i < meshes.Length; i++)
            all.Vertices.AsSpan(firsts[i]..firsts[i + 1]).CopyTo(meshes[i].Vertices);
    }

    static float Look(Surroundings.View view, Vector3 normal, float reach)
    {
        var side = Vector3.Normalize(Vector3.Cross(normal, MathF.Abs(normal.Y) > 0.9f ? Vector3.UnitX : Vector3.UnitY));
        var up = Vector3.Cross(side, normal);
        var light = 0f;
        foreach (var local in directions)
        {
            var direction = side * local.X + up * local.Y + normal * local.Z;
            var nearest = view.Nearest(direction);
            var own = nearest < reach ? 0.55f * nearest / reach : 1;
            // The ground takes up to 45 % of the light from below. The higher the vertex, the less it takes.
            if (direction.Y < -0.02f && nearest >= reach)
                own = 1 - 0.45f * Math.Clamp(1 + view.Eye.Y / direction.Y / 2, 0, 1);
            light += own;
        }
        return light / directions.Length;
    }

    static Vector3 Middle(Vertex[] vertices, uint[] indices, int triangle) =>
        (vertices[indices[triangle * 3]].Position + vertices[indices[triangle * 3 + 1]].Position
            + vertices[indices[triangle * 3 + 2]].Position) / 3;

    /// <summary>Returns directions around the z axis. More of them lie near it, as the light that they bring counts more.</summary>
    static Vector3[] Directions() => [.. Enumerable.Range(0, Rays).Select(i =>
    {
        var radius = MathF.Sqrt((i + 0.5f) / Rays);
        var (sin, cos) = MathF.SinCos(i * 2.39996f);
        return new Vector3(cos * radius, sin * radius, MathF.Sqrt(1 - radius * radius));
    })];
}
