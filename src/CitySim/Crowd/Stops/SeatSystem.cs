using CitySim.Roads.Records;
using CitySim.Props;

namespace CitySim.Crowd.Stops;

/// <summary>Keeps seats in step with the game: a seat is closed while a player uses it or its bench is knocked over.</summary>
[UpdateIn<FixedStepGroup>]
public sealed class SeatSystem : GameSystem
{
    /// <summary>Distance in metres from the middle of a bench to its seats.</summary>
    const float Bench = 1.2f;

    /// <summary>Distance in metres from a seat to the person who sits there.</summary>
    const float Seat = 0.55f;

    Query pavements = null!, people = null!;

    protected override void OnCreate()
    {
        pavements = Query().All<PavementsReference>();
        people = Query().All<StateComponent, DestinationComponent>();
        MetrovaEvent.Subscribe(CityEvents.SeatNeeded, OnNeeded);
        MetrovaEvent.Subscribe(CityEvents.PropBreaks, OnBreak);
        MetrovaEvent.Subscribe(CityEvents.PropStands, OnStand);
        MetrovaEvent.Subscribe(CityEvents.SeatTaken, OnTaken);
        MetrovaEvent.Subscribe(CityEvents.SeatAsked, OnAsked);
    }

    protected override void OnDestroy()
    {
        MetrovaEvent.Unsubscribe(CityEvents.SeatNeeded, OnNeeded);
        MetrovaEvent.Unsubscribe(CityEvents.PropBreaks, OnBreak);
        MetrovaEvent.Unsubscribe(CityEvents.PropStands, OnStand);
        MetrovaEvent.Unsubscribe(CityEvents.SeatTaken, OnTaken);
        MetrovaEvent.Unsubscribe(CityEvents.SeatAsked, OnAsked);
    }

    void OnBreak(Prop prop) => Open(prop.Position, Bench, false);

    void OnStand(Prop prop) => Open(prop.Position, Bench, true);

    /// <summary>Handles a character outside the crowd who sits down or gets up. A pedestrian on the same seat gets up.</summary>
    void OnTaken(Vector3 place, bool isTaken)
    {
        Open(place, Seat, !isTaken);
        if (isTaken)
            OnNeeded(place);
    }

    void OnAsked(Vector3 place, Action<bool> tell)
    {
        var isFree = true;
        ForSeatsNear(place, Seat, (pavements, node) => isFree &= pavements.IsFree(node));
        tell(isFree);
    }

    void OnNeeded(Vector3 place) => ForSeatsNear(place, Seat, (_, node) =>
    {
        foreach (var rows in people)
        {
            var states = rows.Write<StateComponent>();
            foreach (var i in rows)
                if (states[i].ActionState == ActionState.Sitting && rows.Read<DestinationComponent>()[i].DestinationNode == node)
                    states[i].Until = Math.Min(states[i].Until, Time.Now + SeatedPose.GettingUp);
        }
    });

    void Open(Vector3 place, float reach, bool isOpen) => ForSeatsNear(place, reach, (pavements, node) => pavements.Open(node, isOpen));

    void ForSeatsNear(Vector3 place, float reach, Action<Pavements, int> use)
    {
        if (pavements.Count == 0)
            return;
        var places = World.Single<PavementsReference>().Value;
        foreach (var node in places.Graph.All)
            if (places.Graph[node].Type == PedestrianNodeType.Sit
                && Vector3.DistanceSquared(places.Graph[node].Position, place) < reach * reach)
                use(places, node);
    }
}
