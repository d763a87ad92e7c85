using CitySim.Crowd.Bodies;
using CitySim.Damage;
using CitySim.Roads.Records;

namespace CitySim.Crowd.Stops;

/// Who waits at the stops, in the order in which they came. Whoever drives a bus or a tram calls them from here one by one, and lets
/// others out. A stop is named by any of its places on the pavement.
[UpdateIn<FrameStartGroup>, Before<PedestrianNodeSystem>]
public sealed class QueueWaitSystem : GameSystem
{
    /// Metres by which a vehicle may move before its door counts as gone.
    const float Moved = 0.25f;

    readonly Dictionary<Entity, (Entity Vehicle, Vector3 Place)> called = [];
    readonly List<Entity> left = [];
    Query people = null!;

    /// The vehicle of each one who has got in. Whoever drives it takes them from here.
    public Queue<Entity> GotIn { get; } = [];

    /// How many wait there.
    public int CountAt(int stop)
    {
        var count = 0;
        foreach (var rows in people)
            foreach (var i in rows)
                count += Waits(rows, i, stop) ? 1 : 0;
        return count;
    }

    /// Whoever has waited longest goes to a door of the vehicle and gets in. He turns back when it leaves without him. None when nobody
    /// waits.
    public Entity Call(int stop, Entity vehicle, Vector3 door)
    {
        var (first, since) = (Entity.None, double.PositiveInfinity);
        foreach (var rows in people)
            foreach (var i in rows)
                if (Waits(rows, i, stop) && rows.Read<StateComponent>()[i].Since is var time && time < since)
                    (first, since) = (rows.Entities[i], time);
        if (first.IsNone)
            return first;
        World.Single<PavementsReference>().Value.Leave(World.Read<DestinationComponent>(first).DestinationNode);
        ref var way = ref World.Write<DestinationComponent>(first);
        (way.Value, way.Nearest) = (door, 0);
        World.Write<StateComponent>(first) = new StateComponent(ActionState.Entering);
        called[first] = (vehicle, World.Read<LocalTransform>(vehicle).Position);
        return first;
    }

    /// Somebody gets off at a door and walks on from the stop.
    public void LetOut(int stop, Vector3 door) => World.System<PedestrianSpawnerSystem>().LetOut(stop, door);

    /// Nobody goes there any more, or they come again.
    public void Open(int stop, bool isOpen)
    {
        var pavements = World.Single<PavementsReference>().Value;
        foreach (var node in pavements.Graph.All)
            if (IsOf(pavements.Graph, node, stop))
                pavements.Open(node, isOpen);
    }

    protected override void OnCreate()
    {
        Require<PavementsReference>();
        people = Query().All<StateComponent, DestinationComponent, AliveTag>().None<CustomMovementTag>();
    }

    protected override void OnUpdate()
    {
        foreach (var (person, (vehicle, place)) in called)
            if (!World.Exists(person) || World.Read<StateComponent>(person).ActionState != ActionState.Entering)
                left.Add(person);
            else if (!World.TryRead<LocalTransform>(vehicle, out var now) || Vector3.Distance(now.Position, place) > Moved)
            {
                left.Add(person);
                World.System<PedestrianNodeSystem>().TurnBack(person);
            }
        foreach (var person in left)
            called.Remove(person);
        left.Clear();
    }

    internal void HasEntered(Entity person)
    {
        if (called.Remove(person, out var call))
            GotIn.Enqueue(call.Vehicle);
    }

    bool Waits(in Rows rows, int row, int stop) => rows.Read<StateComponent>()[row].Stays
        && IsOf(World.Single<PavementsReference>().Value.Graph, rows.Read<DestinationComponent>()[row].DestinationNode, stop);

    static bool IsOf(PedestrianGraph graph, int node, int stop) => graph[node].TrafficNode == graph[stop].TrafficNode
        && graph[node].TrafficNode > 0 && graph[node].Type != PedestrianNodeType.CarParking;
}
