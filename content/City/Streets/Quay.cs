using City.Scene;

namespace City.Streets;

/// A wall between the promenade and the sea, which one can jump over. Ways lead through it into the water and out again:
/// slipways and broad steps in turn, each with two red bollards that a swimmer sees over the wall.
static class Quay
{
    /// Metres. The wall's size above the promenade, and the opening that each way has in it.
    const float WallHeight = 0.45f, WallWidth = 0.6f, Width = 4;

    /// How far a way leads into the sea, how deep it ends there, which is deeper than a swimmer's feet, and how far it opens to each side.
    const float Length = 9, Depth = 3.4f, Flank = 4.6f;

    /// The steps reach a little into the water. Feet that swim climb none, so they lie upon the slope.
    const int Steps = 11;

    const float Rise = 0.2f;

    const float Bottom = Landscape.SeaLevel - GroundSolids.SeaDepth;

    /// Boats lie between them.
    internal const float BoatSpacing = 34, FirstBoat = 60;

    static readonly Vector3 bollardSize = new(0.36f, 1.15f, 0.36f);

    /// Where they leave the land, in the middle between two boats and as far as the wall goes. None under the bridge.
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

    /// What stands in the ways: the steps and the bollards.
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

    /// Smooth to three sides, so that one finds it from any of them; below it is stone down to the sea's floor.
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

    /// Each is a block that the next lower one surrounds. Their edges touch the slope.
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

    /// On both ends of the wall.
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
