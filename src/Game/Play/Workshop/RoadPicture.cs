/*
 * Turns a road network into one coloured mesh, and the line being drawn into a second one. Show
 * rebuilds the whole road mesh from lanes, traffic lights, footpaths, faults and chosen points,
 * while Sketch replaces only the preview, so moving the mouse doesn't rebuild the roads. Both
 * collect their shapes in a MeshBuilder through AddBand for flat strips and AddPart for boxes of
 * traffic lights.
 */
using System.Numerics;
using CitySim.Roads;
using CitySim.Roads.Records;
using CitySim.Workshop;
using Engine.Assets;
using Engine.Drawing;

namespace Veyra.Play.Workshop;

/// <summary>
/// Draws roads with a line for each lane: white on crossroads, blue and green for the two directions, and red for restricted lanes. Errors
/// are shown as red balls.
/// </summary>
sealed class RoadPicture(SceneObject parent)
{
    /// <summary>
    /// The heights keep flat layers apart so that they don't flicker: footpaths at 0.01, asphalt at
    /// 0.02, lane lines at 0.05 and the preview at 0.1.
    /// </summary>
    const float Height = 0.02f, LineHeight = 0.05f, LineWidth = 0.12f, BallRadius = 2;

    static readonly Color32 asphalt = Color32.Rgb(0x4A4E55), through = Color32.Rgb(0xD8DCE0), there = Color32.Rgb(0x58A6E8),
        back = Color32.Rgb(0x63C08A), closed = Color32.Rgb(0xE05A4A), pavement = Color32.Rgb(0xB9AE9A), iron = Color32.Rgb(0x2E3640);

    readonly SceneObject roads = new("Roads", parent.Transform);
    /// <summary>
    /// Without the catalogue, posts and walker lights are left out, and arrows are placed at the
    /// foot of their head.
    /// </summary>
    readonly LampCatalogue? lamps = AssetStore.Default.LoadNow(LampCatalogue.Path).Get<LampCatalogue>();

    readonly SceneObject sketch = new("Sketch", parent.Transform);

    /// <summary>
    /// Hides only the roads; the preview is cleared by calling Sketch with an empty line.
    /// </summary>
    internal bool IsShown { set => roads.IsActive = value; }

    /// <summary>Draws the preview of a road that isn't placed yet.</summary>
    internal void Sketch(Vector3[] line)
    {
        var picture = new MeshBuilder();
        AddBand(picture, [.. line.Select(static place => new Waypoint(place))], 4, 0.1f, Color32.Rgb(0xFFD27A));
        foreach (var place in line)
            picture.AddBall(place + new Vector3(0, 1, 0), new Vector3(1), Color32.Rgb(0xFFB224), segments: 12);
        sketch.GetOrAdd<MeshRenderer>().Mesh = line.Length == 0 ? null : new Mesh(picture.ToMesh(), "sketch");
    }

    internal void Show(RoadNetwork network, IEnumerable<FieldFault> faults, IEnumerable<Vector3> chosen)
    {
        var picture = new MeshBuilder();
        foreach (var path in network.Paths)
        {
            // The width comes from the node where the path begins, so that node must be in the
            // network.
            var width = network.Nodes.Find(node => node.Id == path.SourceNode)!.LaneWidth;
            AddBand(picture, path.Waypoints, width, Height, asphalt);
            // The order matters: a restricted lane is red even where it would otherwise be white.
            // Of the remaining lanes, even Ids are blue and odd ones green.
            AddBand(picture, path.Waypoints, LineWidth, LineHeight, path.Groups != TrafficGroupType.Road ? closed
                : path.SourceSide == LaneSide.Right ? through : path.Id % 2 == 0 ? there : back);
        }
        foreach (var group in network.Crossroads.SelectMany(static crossroad => crossroad.LightGroups))
        {
            foreach (var head in group.Heads)
                if (group.IsArrow)
                    AddHousing(picture, head, lamps?.Arrow ?? default);
                else
                    AddPost(picture, head);
            foreach (var head in group.WalkerHeads)
                AddWalkerPost(picture, head);
        }
        var nodes = network.PedestrianNodes.ToDictionary(static node => node.Id);
        // Draws a connection only from its lower Id, so nodes 3 and 7 that list each other get one
        // band, not two overlapping ones. The narrower node sets the width: 2 and 3 give 2.8.
        foreach (var node in nodes.Values)
            foreach (var next in node.Connections.Where(next => next > node.Id && node.Type == PedestrianNodeType.Default
                && nodes[next].Type == node.Type))
                AddBand(picture, [new(node.Position), new(nodes[next].Position)], 1.4f * Math.Min(node.Width, nodes[next].Width),
                    Height / 2, pavement);
        // A place that is infinite or NaN can't be drawn and would put invalid corners into the
        // shared mesh.
        foreach (var fault in faults.Where(static fault => float.IsFinite(fault.Place.Length())))
            picture.AddBall(fault.Place + new Vector3(0, BallRadius, 0), new Vector3(BallRadius), closed, segments: 12);
        foreach (var place in chosen)
            picture.AddBall(place + new Vector3(0, 1, 0), new Vector3(1), Color32.Rgb(0xFFB224), segments: 12);
        var renderer = roads.GetOrAdd<MeshRenderer>();
        renderer.Mesh = picture.VertexCount == 0 ? null : new Mesh(picture.ToMesh(), "roads");
    }

    /// <summary>Draws the post of a traffic light, and its arm above the lane. Its lights are drawn by the simulation.</summary>
    void AddPost(MeshBuilder picture, LightHead head)
    {
        const float thickness = 0.12f, above = 0.7f;
        foreach (var usual in lamps?.Heads ?? [])
        {
            // Without an arm, only the lamps directly at the post remain; the others would all
            // collapse onto it.
            if (head.Arm == 0 && usual.X != 0)
                continue;
            // Arm scales the sideways offset: an X of -0.5 with an Arm of 4 gives -2, so the beam
            // is 2 long and centred at -1.
            var lamp = usual with { X = usual.X * head.Arm };
            AddHousing(picture, head, lamp);
            AddPart(picture, head, new Vector3(0, (lamp.Y + above) / 2, 0), new Vector3(thickness, lamp.Y + above, thickness));
            if (lamp.X != 0)
                AddPart(picture, head, new Vector3(lamp.X / 2, lamp.Y + above, 0), new Vector3(MathF.Abs(lamp.X), thickness, thickness));
        }
    }

    /// <summary>
    /// The box begins 0.02 behind the lamp's position (0.14 - 0.24 / 2), so it doesn't cover the
    /// light drawn there.
    /// </summary>
    static void AddHousing(MeshBuilder picture, LightHead head, Vector3 lamp) =>
        AddPart(picture, head, lamp + new Vector3(0, 0, 0.14f), new Vector3(0.46f, 1.3f, 0.24f));

    void AddWalkerPost(MeshBuilder picture, LightHead head)
    {
        const float thickness = 0.09f;
        if (lamps == null)
            return;
        // Centres the housing half a step below WalkerLamp. The post then reaches from the foot to
        // this centre.
        var housing = lamps.WalkerLamp - new Vector3(0, lamps.WalkerStep / 2, 0);
        AddPart(picture, head, housing + new Vector3(0, 0, 0.1f), new Vector3(0.32f, 0.62f, 0.18f));
        AddPart(picture, head, housing / 2, new Vector3(thickness, housing.Y, thickness));
    }

    /// <summary>Draws a box of a traffic light, relative to its foot and turned with it.</summary>
    static void AddPart(MeshBuilder picture, LightHead head, Vector3 middle, Vector3 size)
    {
        var turn = Angles.ToRotation(new Vector3(0, head.Heading, 0));
        // The box is built upright in a builder of its own, then its corners are turned and moved.
        // The loop below relies on four successive vertices forming one side.
        Vector3[] corners = [.. new MeshBuilder().AddBox(middle, size, iron).ToMesh().Vertices
            .Select(vertex => head.Position + Vector3.Transform(vertex.Position, turn))];
        for (var i = 0; i < corners.Length; i += 4)
            picture.AddQuad(corners[i], corners[i + 1], corners[i + 2], corners[i + 3], iron);
    }

    static void AddBand(MeshBuilder picture, List<Waypoint> points, float width, float height, Color32 color)
    {
        for (var i = 1; i < points.Count; i++)
        {
            var (from, to) = (points[i - 1].Position, points[i].Position);
            var along = to - from;
            // Points less than 0.01 apart are skipped, because a zero length can't be normalised.
            if (along.LengthSquared() < 0.0001f)
                continue;
            // Points sideways on the level: a stretch along z with a width of 4 gets corners 2 to
            // either side. Stretches are separate quads, so bends aren't filled.
            var aside = Vector3.Normalize(new Vector3(along.Z, 0, -along.X)) * (width / 2);
            var up = new Vector3(0, height, 0);
            picture.AddQuad(from - aside + up, to - aside + up, to + aside + up, from + aside + up, color);
        }
    }
}
