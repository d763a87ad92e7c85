using City.Scene;

namespace City.Streets;

/// <summary>
/// The quay: a low wall between the promenade and the sea. Slipways and broad steps in turn lead through it into the water. Each has two
/// red bollards, which swimmers see above the wall.
/// </summary>
static class Quay
{
    /// <summary>Height of the wall above the promenade in metres.</summary>
    const float WallHeight = 0.45f;

    /// <summary>Thickness of the wall in metres.</summary>
    const float WallWidth = 0.6f;

    /// <summary>Width in metres of the opening for a slipway or steps.</summary>
    const float Width = 4;

    /// <summary>Distance in metres that a slipway reaches into the sea.</summary>
    const float Length = 9;

    /// <summary>Depth in metres at which a slipway ends, below the feet of swimmers.</summary>
    const float Depth = 3.4f;

    /// <summary>Distance in metres by which a slipway widens to each side.</summary>
    const float Flank = 4.6f;

    /// <summary>Number of steps, the lowest of which are under water. They lie on the slope, because swimmers can't climb steps.</summary>
    const int Steps = 11;

    const float Rise = 0.2f;

    /// <summary>Height of the sea's ground, down to which all walls reach.</summary>
    internal const float Bottom = Landscape.SeaLevel - GroundSolids.SeaDepth;

    /// <summary>Distance in metres between two boats at the quay.</summary>
    internal const float BoatSpacing = 34;

    /// <summary>Distance in metres from the city's edge to the first boat.</summary>
    internal const float FirstBoat = 60;

    static readonly Vector3 bollardSize = new(0.36f, 1.15f, 0.36f);

    /// <summary>
    /// Returns the places at which slipways and steps leave the land, in the middle between two boats. There are none below the bridge.
    /// </summary>
    internal static IEnumerable<Vector3> Ways(StreetPlan plan)
    {
        var first = -plan.Size / 2f + FirstBoat + BoatSpacing / 2;
        var edge = GroundSolids.EdgeOf(plan) - BoatSpacing / 2;
        for (var x = first - MathF.Floor((first + edge) / BoatSpacing) * BoatSpacing; x < edge; x += BoatSpacing)
            if (MathF.Abs(x - Landscape.BridgePlace(plan).X) > 20)
                yield return new Vector3(x, 0, plan.Shore);
    }

    static IEnumerable<Vector3> Stairs(StreetPlan plan) => Ways(plan).Where(static (_, i) => i % 2 == 1);

    internal static IEnumerable<Bounds> Walls(StreetPlan plan)
    {
        var edge = GroundSolids.EdgeOf(plan);
        var from = -edge;
        foreach (var x in Ways(plan).Select(static place => place.X).Append(edge + Width / 2))
        {
            yield return new Bounds(new Vector3(from, Furnishing.KerbHeight - 0.05f, plan.Shore),
                new Vector3(x - Width / 2, Furnishing.KerbHeight + WallHeight, plan.Shore + WallWidth));
            from = x + Width / 2;
        }
    }

    /// <summary>Returns the colliders of the steps and the bollards.</summary>
    internal static IEnumerable<Bounds> Solids(StreetPlan plan) =>
        Ways(plan).SelectMany(static way => Bollards.Select(bollard => Bounds.Around(way + bollard, bollardSize)))
            .Concat(Stairs(plan).SelectMany(static way => Enumerable.Range(0, Steps).Select(i => StepAt(i))
                .Select(step => new Bounds(way + step.Min, way + step.Max))));

    internal static IEnumerable<Model> MakeWays(StreetPlan plan)
    {
        const float near = 90, far = 700;
        yield return new("QuaySlope", [(MakeSlope(), far)], [.. Ways(plan).Select(static way => new Placement(way))], HasShadow: false);
        yield return new("QuaySteps", [(MakeSteps(), far)], [.. Stairs(plan).Select(static way => new Placement(way))], HasShadow: false);
        yield return new("QuayBollards", [(MakeBollards(10), near), (MakeBollards(4), far)],
            [.. Ways(plan).Select(static way => new Placement(way))], HasShadow: false);
    }

    /// <summary>
    /// Makes the slope of a slipway, which swimmers can reach from three sides. Below it there is stone down to the bottom of the sea.
    /// </summary>
    internal static MeshData MakeSlope()
    {
        var top = Across(Width / 2, Furnishing.KerbHeight, 0);
        var foot = Across(Width / 2 + Flank, -Depth, -Length);
        var floor = Across(Width / 2 + Flank, Bottom, -Length);
        var back = Across(Width / 2 + Flank, -Depth, 0);
        var backFloor = Across(Width / 2 + Flank, Bottom, 0);
        var shaper = new Shaper().With(0xC9BBA2).Quad(foot.Left, top.Left, top.Right, foot.Right);
        shaper.With(0xB8A98F).Triangle(back.Left, top.Left, foot.Left).Triangle(foot.Right, top.Right, back.Right);
        return shaper.Quad(floor.Left, foot.Left, foot.Right, floor.Right).Quad(backFloor.Left, back.Left, foot.Left, floor.Left)
            .Quad(floor.Right, foot.Right, back.Right, backFloor.Right).ToMesh();

        static (Vector3 Left, Vector3 Right) Across(float half, float y, float z) => (new Vector3(-half, y, z), new Vector3(half, y, z));
    }

    /// <summary>Returns a step. It is a block that is surrounded by the next lower one; their edges touch the slope.</summary>
    static Bounds StepAt(int i)
    {
        var top = Furnishing.KerbHeight - Rise * i;
        var share = Rise * (i + 1) / (Furnishing.KerbHeight + Depth);
        var half = Width / 2 + Flank * share;
        return new Bounds(new Vector3(-half, top - 2 * Rise, -Length * share), new Vector3(half, top, 0));
    }

    static MeshData MakeSteps()
    {
        var shaper = new Shaper();
        for (var i = 0; i < Steps; i++)
            shaper.With(i % 2 == 0 ? Paints.Kerb : 0xD8C9AE).Box(StepAt(i).Center, StepAt(i).Size, open: true);
        return shaper.ToMesh();
    }

    /// <summary>Places of the two bollards, on both ends of the wall.</summary>
    static Vector3[] Bollards =>
        [.. new[] { -1, 1 }.Select(static side =>
            new Vector3(side * (Width / 2 + WallWidth / 2), Furnishing.KerbHeight + WallHeight + bollardSize.Y / 2, WallWidth / 2))];

    static MeshData MakeBollards(int sides)
    {
        var radius = bollardSize.X / 2;
        var height = bollardSize.Y;
        var shaper = new Shaper();
        foreach (var place in Bollards)
        {
            var foot = place - new Vector3(0, height / 2, 0);
            shaper.With(Paints.Coral).Lathe(foot, sides, (radius, 0), (radius, height * 0.62f));
            shaper.With(Paints.Trim).Lathe(foot, sides, (radius, height * 0.62f), (radius, height * 0.78f));
            shaper.With(Paints.Coral).Lathe(foot, sides, (radius, height * 0.78f), (radius * 0.9f, height * 0.94f), (0, height));
        }
        return shaper.ToMesh();
    }
}
