using CitySim.Core;
using CitySim.Roads;

namespace CitySim.Traffic.Parking;

/// Which car holds which place, and where people meet the cars that park. They know a place by its node on the pavement.
public sealed class ParkingPlaces(PathGraph graph)
{
    readonly Dictionary<int, int> byNode = graph.Places.ToArray().Index().Where(static place => place.Item.PedestrianNode >= 0)
        .ToDictionary(static place => place.Item.PedestrianNode, static place => place.Index);
    readonly Entity[] cars = new Entity[graph.Places.Length];
    readonly bool[] waits = new bool[graph.Places.Length];
    readonly int[] turns = new int[graph.Places.Length];
    readonly Dictionary<int, Entity> aisles = [];
    int lastTurn;

    /// Nodes where a driver has just got out of his car, while somebody has to come back to it. Whoever lets people appear takes
    /// them from here.
    public Queue<(int Node, Entity Car)> GotOut { get; } = [];

    /// A car without a driver stands at that node.
    public bool HasWaitingCar(int node) => byNode.TryGetValue(node, out var place) && waits[place];

    /// He drives off with the car that waits there. False when it has gone.
    public bool TryGetIn(int node)
    {
        if (!HasWaitingCar(node))
            return false;
        waits[byNode[node]] = false;
        return true;
    }

    /// None when nobody of the traffic holds the place.
    public Entity CarAt(int place) => cars[place];

    internal bool IsFree(int place) => cars[place].IsNone && !IsBlocked(place);

    /// By the car of a player.
    internal bool IsBlocked(int place)
    {
        foreach (var marker in CarMarker.Running)
            if (marker.Touches(graph.Places[place].Position, 1))
                return true;
        return false;
    }

    internal void Take(int place, Entity car) => (cars[place], turns[place]) = (car, ++lastTurn);

    /// The lower, the longer ago the place was taken.
    internal int TurnOf(int place) => turns[place];

    /// One car at a time drives through an aisle; all may at the kerb. He may ask again while he is there.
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

    /// Its driver is on foot.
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

    /// Cars that the player leaves far behind go wherever they are.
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
