using CitySim.Core;
using CitySim.Roads;

namespace CitySim.Traffic.Parking;

/// <summary>
/// Tracks which car holds which parking place, and where pedestrians get into and out of parked cars. Pedestrians identify a place by its
/// node on the pavement.
/// </summary>
public sealed class ParkingPlaces(PathGraph graph)
{
    readonly Dictionary<int, int> byNode = graph.Places.ToArray().Index().Where(static place => place.Item.PedestrianNode >= 0)
        .ToDictionary(static place => place.Item.PedestrianNode, static place => place.Index);
    readonly Entity[] cars = new Entity[graph.Places.Length];
    readonly bool[] waits = new bool[graph.Places.Length];
    readonly int[] turns = new int[graph.Places.Length];
    readonly Dictionary<int, Entity> aisles = [];
    int lastTurn;

    /// <summary>
    /// Pavement nodes where a driver has just left a car, with that car. The crowd takes them from here to create the driver.
    /// </summary>
    public Queue<(int Node, Entity Car)> GotOut { get; } = [];

    /// <summary>Returns whether a car without a driver stands at the pavement node.</summary>
    public bool HasWaitingCar(int node) => byNode.TryGetValue(node, out var place) && waits[place];

    /// <summary>Lets a pedestrian drive off with the waiting car. Returns false if the car has gone.</summary>
    public bool TryGetIn(int node)
    {
        if (!HasWaitingCar(node))
            return false;
        waits[byNode[node]] = false;
        return true;
    }

    /// <summary>Lets the car wait again for a driver, because the pedestrian at this node didn't get in after all.</summary>
    internal void GiveBack(int node)
    {
        if (byNode.TryGetValue(node, out var place) && !cars[place].IsNone)
            waits[place] = true;
    }

    /// <summary>Returns the car that holds the place, or <c>Entity.None</c>.</summary>
    public Entity CarAt(int place) => cars[place];

    internal bool IsFree(int place) => cars[place].IsNone && !IsBlocked(place);

    /// <summary>Returns whether a vehicle of a player stands on the place.</summary>
    internal bool IsBlocked(int place) => CarMarker.IsAnyAt(graph.Places[place].Position, 1);

    internal void Take(int place, Entity car) => (cars[place], turns[place]) = (car, ++lastTurn);

    /// <summary>Returns a number that is lower the earlier the place was taken.</summary>
    internal int TurnOf(int place) => turns[place];

    /// <summary>
    /// Reserves the aisle of the place, through which only one car at a time may drive. Returns true at the kerb and if the car already has
    /// the aisle.
    /// </summary>
    internal bool TryToEnterAisle(int place, Entity car)
    {
        var aisle = graph.Places[place].Area;
        if (aisle >= 0 && aisles.TryGetValue(aisle, out var other) && other != car)
            return false;
        if (aisle >= 0)
            aisles[aisle] = car;
        return true;
    }

    internal void LeaveAisle(int place) => aisles.Remove(graph.Places[place].Area);

    /// <summary>Marks the car as waiting without a driver.</summary>
    internal void Wait(int place) => waits[place] = true;

    internal void LetOut(int place)
    {
        if (graph.Places[place].PedestrianNode is var node and >= 0)
            GotOut.Enqueue((node, cars[place]));
    }

    internal void EndWait(int place) => waits[place] = false;

    internal bool IsWaiting(int place) => waits[place];

    internal void Free(int place)
    {
        cars[place] = Entity.None;
        waits[place] = false;
    }

    /// <summary>Frees the places of cars that no longer exist, for example because they were too far from the player.</summary>
    internal void ForgetWhoIsGone(EntityWorld world)
    {
        for (var place = 0; place < cars.Length; place++)
            if (!cars[place].IsNone && !world.Exists(cars[place]))
            {
                if (aisles.GetValueOrDefault(graph.Places[place].Area) == cars[place])
                    LeaveAisle(place);
                Free(place);
            }
    }
}
