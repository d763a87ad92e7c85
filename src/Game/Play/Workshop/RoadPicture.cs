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
    const float Height = 0.02f, LineHeight = 0.05f, LineWidth = 0.12f, BallRadius = 2;

    static readonly Color32 asphalt = Color32.Rgb(0x4A4E55), through = Color32.Rgb(0xD8DCE0), there = Color32.Rgb(0x58A6E8),
        back = Color32.Rgb(0x63C08A), closed = Color32.Rgb(0xE05A4A), pavement = Color32.Rgb(0xB9AE9A), iron = Color32.Rgb(0x2E3640);

    readonly SceneObject roads = new("Roads", parent.Transform);
    readonly Vector3[] lamps = AssetStore.Default.LoadNow(LampCatalogue.Path).Get<LampCatalogue>()?.Heads ?? [];

    readonly SceneObject sketch = new("Sketch", parent.Transform);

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
            var width = network.Nodes.Find(node => node.Id == path.SourceNode)!.LaneWidth;
            AddBand(picture, path.Waypoints, width, Height, asphalt);
            AddBand(picture, path.Waypoints, LineWidth, LineHeight, path.Groups != TrafficGroupType.Road ? closed
                : path.SourceSide == LaneSide.Right ? through : path.Id % 2 == 0 ? there : back);
        }
        foreach (var head in network.Crossroads.SelectMany(static crossroad => crossroad.LightGroups)
            .SelectMany(static group => group.Heads))
            AddPost(picture, head);
        var nodes = network.PedestrianNodes.ToDictionary(static node => node.Id);
        foreach (var node in nodes.Values)
            foreach (var next in node.Connections.Where(next => next > node.Id && node.Type == PedestrianNodeType.Default
                && nodes[next].Type == node.Type))
                AddBand(picture, [new(node.Position), new(nodes[next].Position)], 1.4f, Height / 2, pavement);
        foreach (var fault in faults.Where(static fault => float.IsFinite(fault.Place.Length())))
            picture.AddBall(fault.Place + new Vector3(0, BallRadius, 0), new Vector3(BallRadius), closed, segments: 12);
        foreach (var place in chosen)
            picture.AddBall(place + new Vector3(0, 1, 0), new Vector3(1), Color32.Rgb(0xFFB224), segments: 12);
        var renderer = roads.GetOrAdd<MeshRenderer>();
        renderer.Mesh = picture.VertexCount == 0 ? null : new Mesh(picture.ToMesh(), "roads");
    }

    /// <summary>Draws the post of a traffic light. Its lights are drawn by the simulation.</summary>
    void AddPost(MeshBuilder picture, LightHead head)
    {
        const float thickness = 0.12f;
        var turn = Angles.ToRotation(new Vector3(0, head.Heading, 0));
        var foot = head.Position;
        foreach (var lamp in lamps)
        {
            var housing = foot + Vector3.Transform(lamp + new Vector3(0, 0, 0.26f), turn);
            picture.AddBox(housing, new Vector3(0.4f, 1.25f, 0.4f), iron);
            picture.AddBox(foot + new Vector3(0, (lamp.Y + 0.7f) / 2, 0), new Vector3(thickness, lamp.Y + 0.7f, thickness), iron);
            if (lamp.X != 0)
                AddBand(picture, [new(foot), new(housing with { Y = foot.Y })], thickness, lamp.Y + 0.7f, iron);
        }
    }

    static void AddBand(MeshBuilder picture, List<Waypoint> points, float width, float height, Color32 color)
    {
        for (var i = 1; i < points.Count; i++)
        {
            var (from, to) = (points[i - 1].Position, points[i].Position);
            var along = to - from;
            if (along.LengthSquared() < 0.0001f)
                continue;
            var aside = Vector3.Normalize(new Vector3(along.Z, 0, -along.X)) * (width / 2);
            var up = new Vector3(0, height, 0);
            picture.AddQuad(from - aside + up, to - aside + up, to + aside + up, from + aside + up, color);
        }
    }
}
