namespace People.Shapes;

/// <summary>
/// Turns the shapes of one piece into a mesh that moves with the bones of a figure. <paramref name="detail"/> is the share of triangles
/// that it keeps.
/// </summary>
sealed class Sculptor(Figure figure, Shape body, float detail)
{
    /// <summary>Distance in metres around a joint within which two bones share the skin.</summary>
    const float Reach = .055f;

    /// <summary>
    /// Greatest distance in metres from the middle for cloth that hangs from the hips. Everything further out is a sleeve.
    /// </summary>
    const float Widest = .30f;

    /// <summary>Half the gap in metres between thin legs of trousers.</summary>
    const float WideGap = .018f;

    /// <summary>
    /// Number of triangles that each visible shape keeps; three times as many if it covers the trunk and both arms or legs. With fewer,
    /// there are gaps at knees, ankles and wrists.
    /// </summary>
    const int Fewest = 24;

    /// <summary>Share of triangles below which a mesh only casts shadows, where gaps don't matter.</summary>
    const float ShadowOnly = .02f;

    static readonly (float Distance, float Weight)[] looks = [(.012f, .30f), (.048f, .30f), (.108f, .25f), (.192f, .20f)];

    readonly float middleOfLeg = figure["RightThigh"].Joint.X;
    readonly List<Vertex> vertices = [];
    readonly List<BoneWeights> weights = [];
    readonly List<uint> indices = [];
    Func<Vector3, Vector2> sew = static _ => default;
    (float Top, float Hem) drape = (float.MinValue, 0);
    float crotch = float.MinValue;

    /// <summary>
    /// Sets the texture coordinates of the following shapes: distance in metres from the hem, and height above the lower edge or the start
    /// of the pattern.
    /// </summary>
    internal Sculptor Sew(Func<Vector3, Vector2> measure)
    {
        sew = measure;
        return this;
    }

    /// <summary>Makes the following shapes hang from the hips. They move more freely near the hem.</summary>
    internal Sculptor Drape(float top, float hem)
    {
        drape = (top, hem);
        return this;
    }

    /// <summary>
    /// Makes the following shapes as trousers with legs that begin at this height: no triangle joins them, and each follows only its own
    /// bones.
    /// </summary>
    internal Sculptor Part(float legs)
    {
        crotch = legs;
        return this;
    }

    /// <summary>
    /// Adds a shape. It is sampled in cells of this size and reduced to a number of triangles. If bones are named, only these move it.
    /// </summary>
    internal Sculptor Add(Shape shape, float cell, int most, Color32 color, Surface surface, params string[] bones) =>
        Add(shape, cell, most, color, surface, shape, bones);

    /// <summary>Adds a shape with the normals of the shape <paramref name="lit"/>, so that there is no seam between the two.</summary>
    internal Sculptor Add(Shape shape, float cell, int most, Color32 color, Surface surface, Shape lit, params string[] bones)
    {
        var thin = new Shape(place => shape.At(Thicken(place)), shape.Bounds);
        var (net, quads) = SurfaceNet.Make(thin, cell);
        PullOnto(thin, net);
        var hasLimbs = crotch > float.MinValue || bones.Contains("RightForearm") && bones.Contains("LeftForearm");
        var fewest = detail < ShadowOnly ? 0 : Math.Min(most, hasLimbs ? 3 * Fewest : Fewest);
        var (places, triangles) = Reducer.Reduce(net, quads, Math.Max((int)(most * detail), fewest));
        for (var i = 0; i < places.Count; i++)
            places[i] = Thicken(places[i]);
        PullOnto(shape, places);
        var first = (uint)vertices.Count;
        foreach (var place in places)
            AddVertex(place, Vector3.Normalize(lit.Slope(place)), color, surface, bones);
        foreach (var index in triangles)
            indices.Add(first + index);
        return this;
    }

    /// <summary>
    /// Adds a small flat oval on a shape, such as an eye or a cheek. <paramref name="turn"/> tilts it in degrees. Ovals of skin are lit
    /// like the skin below them.
    /// </summary>
    internal Sculptor AddOval(Shape on, Vector2 at, Vector2 radius, Color32 color, string bone, float thickness = .003f, float turn = 0,
        Surface surface = default, int segments = 8)
    {
        var place = new Vector3(at.X, at.Y, on.Bounds.Max.Z + .02f);
        for (var i = 0; i < 40; i++)
            place.Z -= MathF.Max(on.At(place), 0) * .7f;
        var facing = Angles.Looking(on.Slope(place, .01f), Vector3.UnitY) * Angles.ToRotation(new Vector3(0, 0, turn));
        var oval = detail < .5f ? Flat(new Vector3(radius, thickness), surface)
            : new MeshBuilder().AddBall(Vector3.Zero, new Vector3(radius, thickness), color, surface,
                segments: detail < 1 ? 8 : segments).ToMesh();
        var first = (uint)vertices.Count;
        foreach (var vertex in oval.Vertices)
        {
            var spot = place + Vector3.Transform(vertex.Position, facing);
            var normal = surface.Kind == SurfaceKind.Skin ? Vector3.Normalize(on.Slope(spot)) : Vector3.Transform(vertex.Normal, facing);
            AddVertex(spot, normal, color, vertex.Surface, [bone]);
        }
        foreach (var index in oval.Indices)
            indices.Add(first + index);
        return this;
    }

    /// <summary>Returns the coarse form of an oval: a hexagon that lies on the skin.</summary>
    static MeshData Flat(Vector3 size, Surface surface)
    {
        const int corners = 6;
        return new MeshData
        {
            Vertices = [.. Enumerable.Range(0, corners).Select(i => MathF.SinCos((i + .5f) * MathF.Tau / corners))
                .Select(at => new Vertex { Position = new Vector3(-at.Sin, at.Cos, 1) * size, Normal = Vector3.UnitZ, Surface = surface })],
            Indices = [0, 1, 2, 0, 2, 3, 0, 3, 4, 0, 4, 5],
        };
    }

    internal MeshData ToMesh() => new()
    {
        Vertices = [.. vertices],
        Indices = [.. indices],
        Weights = [.. weights],
        BoneOffsets = [.. figure.Bones.Select(static bone => Matrix4x4.CreateTranslation(-bone.Joint))],
    };

    /// <summary>Returns a rigid mesh in the space of one bone.</summary>
    internal MeshData ToMeshOn(string bone) => new()
    {
        Vertices = [.. vertices.Select(vertex => vertex with { Position = vertex.Position - figure[bone].Joint })],
        Indices = [.. indices],
    };

    /// <summary>
    /// Returns the place in trousers that belongs to a place in trousers with thinner legs. Those are sampled and reduced, because the
    /// real gap between the legs is narrower than a cell.
    /// </summary>
    Vector3 Thicken(Vector3 place)
    {
        var (side, gap) = (MathF.Abs(place.X), Math.Clamp(crotch - place.Y, 0, WideGap));
        return gap == 0 || side > middleOfLeg ? place
            : place with { X = MathF.CopySign(MathF.Max(side - gap, 0) * middleOfLeg / (middleOfLeg - gap), place.X) };
    }

    static void PullOnto(Shape shape, List<Vector3> places)
    {
        for (var i = 0; i < places.Count; i++)
            for (var pull = 0; pull < 2; pull++)
            {
                var slope = shape.Slope(places[i]);
                places[i] -= slope * (shape.At(places[i]) / MathF.Max(slope.LengthSquared(), .4f));
            }
    }

    void AddVertex(Vector3 place, Vector3 normal, Color32 color, Surface surface, string[] bones)
    {
        vertices.Add(new Vertex { Position = place, Normal = normal, Color = color.WithAlpha((byte)(255 * Openness(place, normal))),
            Surface = surface, Uv = sew(place) });
        weights.Add(place.Y < drape.Top && MathF.Abs(place.X) < Widest ? Hang(place) : Weigh(place, bones));
    }

    /// <summary>Returns how much light reaches a place past the rest of the body.</summary>
    float Openness(Vector3 place, Vector3 normal)
    {
        var light = 1f;
        foreach (var (distance, weight) in looks)
            light -= weight * Math.Clamp(1 - body.At(place + normal * distance) / distance, 0, 1);
        return MathF.Max(light, .35f);
    }

    /// <summary>Returns the bone weights of hanging cloth: from the hips over the thighs to the hem, which has four bones.</summary>
    BoneWeights Hang(Vector3 place)
    {
        var down = (drape.Top - place.Y) / (drape.Top - drape.Hem);
        var free = Math.Clamp(down * 2.2f, 0, 1);
        var hem = free * Ease(down * 1.4f);
        var (toRight, toFront) = (Ease(place.X / .18f + .5f), Ease(place.Z / .16f + .5f));
        (string Bone, float Weight)[] parts =
        [
            ("Hips", 1 - free), ("RightThigh", (free - hem) * toRight), ("LeftThigh", (free - hem) * (1 - toRight)),
            ("RightHemFront", hem * toRight * toFront), ("RightHemBack", hem * toRight * (1 - toFront)),
            ("LeftHemFront", hem * (1 - toRight) * toFront), ("LeftHemBack", hem * (1 - toRight) * (1 - toFront)),
        ];
        return Join([.. parts.OrderByDescending(static part => part.Weight).Take(4)
            .Select(part => (figure.Bones.ToList().FindIndex(bone => bone.Name == part.Bone), part.Weight))]);

        static float Ease(float value) => Math.Clamp(value, 0, 1) is var share ? share * share * (3 - 2 * share) : 0;
    }

    BoneWeights Weigh(Vector3 place, string[] names)
    {
        Span<(int Bone, float Weight)> best = stackalloc (int, float)[4];
        best.Clear();
        var nearest = float.MaxValue;
        foreach (var name in names)
            nearest = MathF.Min(nearest, Distance(figure[name]));
        for (var i = 0; i < figure.Bones.Count; i++)
        {
            if (!names.Contains(figure.Bones[i].Name))
                continue;
            var share = MathF.Max(0, 1 - (Distance(figure.Bones[i]) - nearest) / Reach);
            var bone = i;
            var weight = share * share;
            for (var k = 0; k < 4; k++)
                if (weight > best[k].Weight)
                    (best[k], (bone, weight)) = ((bone, weight), best[k]);
        }
        return Join(best);

        float Distance(Bone bone)
        {
            var way = bone.End - bone.Joint;
            var share = Math.Clamp(Vector3.Dot(place - bone.Joint, way) / way.LengthSquared(), 0, 1);
            // The bones of the other leg let go just below the crotch.
            var away = bone.Joint.X * place.X < 0 ? 2 * MathF.Max(crotch - place.Y, 0) : 0;
            return Vector3.Distance(place, bone.Joint + way * share) - bone.Radius + away;
        }
    }

    /// <summary>Returns the weights of four bones. The first takes the rounding error.</summary>
    static BoneWeights Join(ReadOnlySpan<(int Bone, float Weight)> best)
    {
        var sum = best[0].Weight + best[1].Weight + best[2].Weight + best[3].Weight;
        var (b1, b2, b3) = (Part(best[1]), Part(best[2]), Part(best[3]));
        return new BoneWeights((byte)best[0].Bone, (byte)best[1].Bone, (byte)best[2].Bone, (byte)best[3].Bone, (byte)(255 - b1 - b2 - b3),
            b1, b2, b3);

        byte Part((int Bone, float Weight) entry) => (byte)(entry.Weight / sum * 255);
    }
}
