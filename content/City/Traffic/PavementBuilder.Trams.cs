/*
 * Gives one tram stop its pedestrian nodes: one halfway over the crosswalk and a row of waiting
 * places along the island. Build calls it after the crosswalks are added, because the nearest kerb
 * node is looked up among their nodes.
 */
namespace City.Traffic;

/// <summary>The paths to a tram stop: over half of the crosswalk, and along the island.</summary>
sealed partial class PavementBuilder
{
    /// <summary>Number of people who have room on the island.</summary>
    const int WaitForTram = 7;

    void AddTramStop(TramStop stop, TrafficNode node)
    {
        var arm = lanes.NodeOf(stop.End);
        var crossing = LaneBuilder.On(stop.Crossing, Furnishing.KerbHeight);
        var kerb = network.PedestrianNodes.Where(end => end.TrafficNode == arm.Id && end.Crossroad == arm.Crossroad)
            .MinBy(end => Vector3.Distance(end.Position, crossing))!;
        var half = new PedestrianNode(network.NewId(), crossing, PedestrianNodeType.Default,
            kerb.TrafficNode, kerb.Crossroad, kerb.LightGroup,
            Width: 0, Weight: ToStop, ChanceToSpawn: 0);
        network.PedestrianNodes.Add(half);
        Connect(kerb, half);
        var toRails = stop.Track - stop.Island;
        var turn = Thing.TurnTo(new Vector2(stop.End.Direction.Y,
            -stop.End.Direction.X) * MathF.Sign(Vector2.Dot(toRails, new(stop.End.Direction.Y, -stop.End.Direction.X))));
        // The middle person stands at the island's centre and the others 2.1 m apart, from -6.3 to
        // 6.3 m. Headings vary within 30 degrees: i = 0 gives -30, i = 1 gives 7.
        for (var i = 0; i < WaitForTram; i++)
            AddStay(half, PedestrianNodeType.PublicStop, stop.Island + stop.End.Direction * ((i - (WaitForTram - 1) / 2f) * 2.1f),
                turn + i * 37 % 60 - 30, ToPlace,
                trafficNode: node.Id);
    }
}
