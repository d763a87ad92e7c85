/*
 * Takes one stop through a long scene: people gather, one gets in, one is left behind, one gets
 * out, and the stop closes. QueueWaitSystem does the work, and the test calls it as a bus would.
 * Each part builds on the queue and the bus that the part before has left, so their order matters.
 */
using System.Numerics;
using CitySim.Core;
using CitySim.Crowd;
using CitySim.Crowd.Stops;
using CitySim.Roads.Records;
using Engine.Entities;

namespace CityTests;

public class StopTests
{
    /// <summary>
    /// People gather at a stop and get into a bus one by one, and others get out. A person whose bus leaves without him goes back.
    /// </summary>
    [Fact]
    public void Passengers_wait_at_a_stop_and_get_into_the_bus()
    {
        using var city = new DrivenCity(1024, 0);
        var world = city.World;
        city.AddPeople(3000, talking: 0);
        var graph = world.Single<PavementsReference>().Value.Graph;
        var queues = world.System<QueueWaitSystem>();
        // Several nodes can belong to one traffic node. Only the first of them is kept.
        var stops = Enumerable.Range(0, graph.Count).Where(node => graph[node].Type == PedestrianNodeType.PublicStop)
            .DistinctBy(node => graph[node].TrafficNode).ToList();
        var stop = stops[0];
        for (var second = 0; second < 240 && queues.CountAt(stop) < 2; second++)
        {
            city.Run(25);
            // The fullest stop is chosen anew each second, as nobody knows beforehand where people
            // will gather.
            stop = stops.MaxBy(queues.CountAt);
        }
        var waiting = queues.CountAt(stop);
        Assert.True(waiting >= 2, $"Only {waiting} people wait at the fullest of {stops.Count} stops.");

        var bus = world.Create();
        world.Add(bus, new LocalTransform(graph[stop].Position, Quaternion.Identity));
        // The called person leaves the queue at once, before he has walked to the door 2 m away.
        var first = queues.Call(stop, bus, graph[stop].Position + new Vector3(2, 0, 0));
        Assert.Equal(waiting - 1, queues.CountAt(stop));
        for (var i = 0; i < 250 && queues.GotIn.Count == 0; i++)
            city.Run();
        // After one more frame the passenger is gone from the world, while GotIn still names the
        // bus.
        city.Run();
        Assert.Equal([bus], queues.GotIn);
        Assert.False(world.Exists(first));

        var late = queues.Call(stop, bus, graph[stop].Position + new Vector3(4, 0, 0));
        // The bus moves 5 m off while the passenger is on his way. Two frames later he must be
        // walking on.
        world.Write<LocalTransform>(bus).Position.X += 5;
        city.Run(2);
        Assert.Equal(ActionState.MovingToNextTargetPoint, world.Read<StateComponent>(late).ActionState);

        // The door is 900 m from the stop, so that whoever is found within 1 m of it is the person
        // let out.
        var door = graph[stop].Position + new Vector3(900, 0, 0);
        queues.LetOut(stop, door);
        city.Run();
        var isOut = false;
        foreach (var rows in world.Query().All<StateComponent, LocalTransform>())
            foreach (var i in rows)
                isOut |= Vector3.Distance(rows.Read<LocalTransform>()[i].Position, door) < 1;
        Assert.True(isOut);

        // A closed stop must send its people away, which may take up to 150 s.
        queues.Open(stop, false);
        for (var second = 0; second < 150 && queues.CountAt(stop) > 0; second++)
            city.Run(25);
        Assert.Equal(0, queues.CountAt(stop));
    }
}
