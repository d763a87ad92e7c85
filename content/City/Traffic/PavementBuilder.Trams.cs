namespace City.Traffic;

/// How one gets to the tram: half over the crosswalk, and along the island.
sealed partial class PavementBuilder
{
    void AddTramStop(TramStop stop, TrafficNode node)
    {
        var arm = lanes.NodeOf(stop.End);
        var crossing = LaneBuilder.On(stop.Crossing, Furnishing.KerbHeight);
        var kerb = network.PedestrianNodes.Where(end => end.TrafficNode == arm.Id && end.Crossroad == arm.Crossroad)
            .MinBy(end => Vector3.Distance(end.Position, crossing))!;
        var half = new PedestrianNode(network.NewId(), crossing, PedestrianNodeType.Default, kerb.TrafficNode, kerb.Crossroad, kerb.LightGroup,
            Width: 0, Weight: AtKerb, ChanceToSpawn: 0);
        var island = new PedestrianNode(network.NewId(), LaneBuilder.On(stop.Island, Furnishing.KerbHeight), PedestrianNodeType.PublicStop, node.Id,
            Width: 0, ChanceToSpawn: 0, Heading: Thing.TurnTo(stop.Track - stop.Island));
        network.PedestrianNodes.AddRange([half, island]);
        Connect(kerb, half);
        Connect(half, island);
    }
}
