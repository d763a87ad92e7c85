using CitySim.Roads.Records;
using CitySim.Props;

namespace CitySim.Crowd.Stops;

/// Where a car has run over a bench, nobody sits down in the air.
[UpdateIn<FixedStepGroup>]
public sealed class BrokenSeatSystem : GameSystem
{
    /// Metres from the middle of a bench to those who sit on it.
    const float Reach = 1.2f;

    Query pavements = null!;

    protected override void OnCreate()
    {
        pavements = Query().All<PavementsReference>();
        MetrovaEvent.Subscribe(CityEvents.PropBreaks, OnBreak);
        MetrovaEvent.Subscribe(CityEvents.PropStands, OnStand);
    }

    protected override void OnDestroy()
    {
        MetrovaEvent.Unsubscribe(CityEvents.PropBreaks, OnBreak);
        MetrovaEvent.Unsubscribe(CityEvents.PropStands, OnStand);
    }

    void OnBreak(Prop prop) => OpenSeats(prop, false);

    void OnStand(Prop prop) => OpenSeats(prop, true);

    void OpenSeats(in Prop prop, bool isOpen)
    {
        if (pavements.Count == 0)
            return;
        var places = World.Single<PavementsReference>().Value;
        foreach (var node in places.Graph.All)
            if (places.Graph[node].Type == PedestrianNodeType.Sit
                && Vector3.DistanceSquared(places.Graph[node].Position, prop.Position) < Reach * Reach)
                places.Open(node, isOpen);
    }
}
