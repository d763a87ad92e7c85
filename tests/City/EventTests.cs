using System.Numerics;
using CitySim.Core;
using CitySim.Crowd;
using CitySim.Crowd.Fear;
using CitySim.Roads.Records;
using Engine;
using Engine.Entities;

namespace CityTests;

/// One person on his way, and what he does next when something happens.
public sealed class EventTests : IDisposable
{
    readonly DrivenCity city = new(1024, 0);
    readonly Pavements pavements;
    readonly PedestrianGraph graph;

    public EventTests()
    {
        city.AddPeople(0);
        city.Run();
        pavements = city.World.Single<PavementsReference>().Value;
        graph = pavements.Graph;
    }

    /// Where the person is towards the next place, and which way something dies there: ahead (1), behind (-1), or far ahead.
    [Theory]
    [InlineData(4, ActionState.ScaryRunning, true)]
    [InlineData(-4, ActionState.ScaryRunning, false)]
    [InlineData(15, ActionState.MovingToNextTargetPoint, false)]
    public void From_a_death_one_runs_away(float ahead, ActionState does, bool turnsBack)
    {
        var (person, from, to) = Walker();
        var place = city.World.Read<LocalTransform>(person).Position;
        city.World.System<AreaTriggerSystem>().CreateScaryTrigger(place + Vector3.Normalize(graph[to].Position - place) * ahead);
        city.Run(2);
        Assert.Equal(does, StateOf(person));
        Assert.Equal(turnsBack ? from : to, city.World.Read<DestinationComponent>(person).DestinationNode);
        city.Run(12 * 25);
        Assert.NotEqual(ActionState.ScaryRunning, StateOf(person));
    }

    [Theory]
    [InlineData(5, false)]
    [InlineData(20, true)]
    [InlineData(50, true)]
    public void A_slow_car_pushes_and_a_fast_one_kills(float speed, bool kills)
    {
        var (person, _, _) = Walker();
        // The next one on the pavement only sees it.
        city.World.Write<LocalTransform>(city.World.EntityOf<CullPointTag>()).Position = city.World.Read<LocalTransform>(person).Position;
        var (witness, _, _) = Walker();
        var place = city.World.Read<LocalTransform>(person).Position;
        city.World.Write<LocalTransform>(witness).Position = place + new Vector3(0, 0, -9);
        var car = new SceneObject("car").Add<CarMarker>();
        for (var way = -6f; way < 0; way += speed / 3.6f * DrivenCity.Step)
        {
            car.Transform.Position = place + new Vector3(way, 0, 0);
            car.Transform.Rotation = Quaternion.CreateFromYawPitchRoll(MathF.PI / 2, 0, 0);
            city.Run();
        }
        city.Run();
        Assert.Equal(kills, StateOf(person) == ActionState.Fallen);
        Assert.Equal(kills, StateOf(witness) == ActionState.ScaryRunning);
        car.Object.DestroyNow();
    }

    /// Somebody else has sat down on the seat, the stop is closed, the car has driven off: he goes back to where he came from.
    [Theory]
    [InlineData(PedestrianNodeType.Sit)]
    [InlineData(PedestrianNodeType.PublicStop)]
    [InlineData(PedestrianNodeType.CarParking)]
    public void Who_finds_his_place_taken_turns_back(PedestrianNodeType type)
    {
        var node = Enumerable.Range(0, graph.Count).First(node => graph[node].Type == type);
        pavements.Open(node, true);
        var (person, from, _) = Walker(graph.GetConnected(node)[0], node);
        if (type == PedestrianNodeType.Sit)
            Assert.True(pavements.TryEnter(node));
        else if (type == PedestrianNodeType.PublicStop)
            pavements.Open(node, false);
        for (var i = 0; i < 30 * 25 && city.World.Read<DestinationComponent>(person).DestinationNode == node; i++)
            city.Run();
        Assert.Equal((from, ActionState.MovingToNextTargetPoint), (city.World.Read<DestinationComponent>(person).DestinationNode, StateOf(person)));
        Assert.False(pavements.IsFree(node));
    }

    public void Dispose() => city.Dispose();

    ActionState StateOf(Entity person) => city.World.Read<StateComponent>(person).ActionState;

    /// In the middle between two places, where nothing else is.
    (Entity Person, int From, int To) Walker()
    {
        for (var from = 0; ; from++)
            foreach (var to in graph.GetConnected(from))
                if (graph[from].Type == PedestrianNodeType.Default && graph[to].Type == PedestrianNodeType.Default && !graph.IsCrossing(from, to)
                    && Vector3.Distance(graph[from].Position, graph[to].Position) > 20)
                    return Walker(from, to);
    }

    (Entity Person, int From, int To) Walker(int from, int to)
    {
        var known = new HashSet<Entity>();
        var people = city.World.Query().All<StateComponent>();
        foreach (var rows in people)
            known.UnionWith(rows.Entities.ToArray());
        city.World.System<PedestrianSpawnerSystem>().LetOut(from, (graph[from].Position + graph[to].Position) / 2);
        city.Run();
        foreach (var rows in people)
            foreach (var i in rows)
                if (!known.Contains(rows.Entities[i]))
                {
                    city.World.Write<DestinationComponent>(rows.Entities[i]) = new DestinationComponent
                        { PreviousDestinationNode = from, DestinationNode = to, Value = pavements.PointAt(to, from, city.World.Random) };
                    return (rows.Entities[i], from, to);
                }
        throw new InvalidOperationException("Nobody came.");
    }
}
