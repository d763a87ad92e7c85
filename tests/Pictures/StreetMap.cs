/*
 * Draws the traffic network as coloured strips and dots over the ground of the city blocks, seen
 * straight from above. Draw collects everything in one shared Shaper, which Build turns into a
 * single mesh, so Draw must run before that. Line and Dot flatten positions: they keep x and z,
 * and the height only decides what covers what.
 */
using City.MeshKit;
using City.Streets;
using City.Traffic;
using CitySim.Roads;
using CitySim.Roads.Records;

namespace PicturesTests;

/// <summary>
/// The street graph from above: lanes along roads (dark) and through junctions (teal, turns marigold), tram (coral), bus (blue), footways
/// (green), parking places (white), and lights in their groups (red and green).
/// </summary>
public class StreetMap : PictureTest
{
    /// <summary>
    /// Indexed by the number of a light group within its crossroad, so a crossroad may have three
    /// groups at most.
    /// </summary>
    static readonly int[] groupColors = [0xF0573F, 0x59C27A, 0xF2B632];

    readonly Shaper map = new();

    protected override void Build()
    {
        var plan = StreetPlan.Make(1024);
        foreach (var block in plan.Blocks)
            Show(Ground.MakeBlock(block, Detail.Far), new Vector3(block.Middle.X, 0, block.Middle.Y));
        Draw(TrafficPlan.Make(1024));
        Show(map.ToMesh());

        Graphics.Daylight = Daylight.Noon with { HazeDensity = 0, Sun = default, Above = new Vector3(.9f) };
        Camera.Background = Color32.Rgb(0xB9BCC6);
        Camera.Clear = ClearFlags.Color;
        Camera.FlatHeight = 330;
        Camera.Transform.Position = new Vector3(90, 200, 90);
        Camera.Transform.Rotation = Angles.ToRotation(new Vector3(90, 0, 0));
    }

    void Draw(RoadNetwork network)
    {
        // Relies on the order of the routes: the first is the bus, the second the tram.
        var (bus, tram) = (network.Routes[0].Paths.ToHashSet(), network.Routes[1].Paths.ToHashSet());
        foreach (var path in network.Paths)
        {
            // The first match wins: a path that tram and bus share is coral, and a turn from the
            // left side is dark. The different heights keep crossing strips from flickering in one
            // plane.
            var (color, half, height) = tram.Contains(path.Id) ? (Paints.Coral, 0.7f, 3f)
                : bus.Contains(path.Id) ? (0x3B6FD4, 0.7f, 2.5f)
                : path.SourceSide == LaneSide.Left ? (0x3A3F4B, 0.45f, 1f)
                : path.IsTurn ? (0xC98A1E, 0.25f, 1.5f) : (0x17736F, 0.4f, 2f);
            map.With(color);
            foreach (var (from, to) in path.Waypoints.Zip(path.Waypoints.Skip(1)))
                Line(from.Position, to.Position, half, height);
        }
        var pedestrians = network.PedestrianNodes.ToDictionary(node => node.Id);
        // Neighbours name each other, so a link between 3 and 7 is drawn only from 3.
        foreach (var node in network.PedestrianNodes)
            foreach (var next in node.Connections.Where(next => next > node.Id))
                Line(node.Position, pedestrians[next].Position, 0.3f, 2, 0x3E8E4A);
        foreach (var node in network.Nodes.Where(node => node.Type != TrafficNodeType.Default))
            Dot(node.Position, 1.6f, node.Type == TrafficNodeType.Parking ? 0xFFFFFF : 0x3B6FD4);
        foreach (var (index, group) in network.Crossroads.SelectMany(crossroad => crossroad.LightGroups.Index()))
            foreach (var head in group.Heads)
                Dot(head.Position, 2.4f, groupColors[index]);
    }

    /// <summary>
    /// Without a color, the strip keeps the one last given to the map, as the lanes do for all
    /// pieces of a path.
    /// </summary>
    void Line(Vector3 from, Vector3 to, float half, float height, int? color = null)
    {
        // Pieces this short, such as those between equal waypoints, have no clear direction for a
        // strip.
        if (Vector3.Distance(from, to) < 0.01f)
            return;
        if (color is { } rgb)
            map.With(rgb);
        Ground.Strip(map, new Vector2(from.X, from.Z), new Vector2(to.X, to.Z), half, height);
    }

    /// <summary>
    /// Height 4 puts dots above all strips, the highest of which lie at 3.
    /// </summary>
    void Dot(Vector3 place, float radius, int color) =>
        map.With(color).Lathe(place with { Y = 4 }, 10, (radius, 0), (0, 0.1f));
}
