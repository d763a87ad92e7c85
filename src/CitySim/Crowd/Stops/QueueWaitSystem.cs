using CitySim.Crowd.Bodies;
using CitySim.Damage;
using CitySim.Roads.Records;

namespace CitySim.Crowd.Stops;

/// <summary>
/// Manages the people who wait at stops. Buses and trams call them one by one, in the order of their arrival, and let others out. A stop is
/// identified by any of its pavement nodes.
/// </summary>
[UpdateIn<FrameStartGroup>, Before<PedestrianNodeSystem>]
public sealed class QueueWaitSystem : GameSystem
{
    /// <summary>Distance in metres by which a vehicle may move before its door counts as gone.</summary>
    const float Moved = 0.25f;

    readonly Dictionary<Entity, (Entity Vehicle, Vector3 Place)> called = [];
    readonly List<Entity> left = [];
    Query people = null!;

    /// <summary>
    /// Vehicles that people have entered, with one entry for each person. The system that handles vehicles at stops takes the entries from
    /// here.
    /// </summary>
    public Queue<Entity> GotIn { get; } = [];

    /// <summary>Returns the number of people who wait at the stop.</summary>
    public int CountAt(int stop)
    {
        var count = 0;
        foreach (var rows in people)
            foreach (var i in rows)
                count += Waits(rows, i, stop) ? 1 : 0;
        return count;
    }

    /// <summary>Returns the number of people who are on their way to a door of the vehicle.</summary>
    public int CountCalledBy(Entity vehicle)
    {
        var count = 0;
        foreach (var (_, call) in called)
            count += call.Vehicle == vehicle ? 1 : 0;
        return count;
    }

    /// <summary>
    /// Sends the person who has waited longest to a door of the vehicle, and returns that person or <c>Entity.None</c>. The person turns
    /// back if the vehicle leaves first.
    /// </summary>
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

    /// <summary>Lets a person get off at this door and walk on from the stop.</summary>
    public void LetOut(int stop, Vector3 door) => World.System<PedestrianSpawnerSystem>().LetOut(stop, door);

    /// <summary>Opens or closes a stop for people.</summary>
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
