using System.Numerics;
using CitySim.Core;
using CitySim.Crowd;
using CitySim.Damage;
using CitySim.Roads;
using CitySim.Roads.Records;
using CitySim.Traffic;
using Engine;
using Engine.Entities;

namespace CityTests;

public class CrowdTests
{
    /// People all over the city for some minutes, among cars.
    [Fact]
    public void People_get_everywhere_and_cross_only_when_it_is_their_turn()
    {
        const int people = 1500, minutes = 4;
        using var city = new DrivenCity(1024, 200);
        var world = city.World;
        city.AddPeople(people);
        var pavements = world.Single<PavementsReference>().Value;
        var graph = pavements.Graph;
        var walkers = world.Query().All<StateComponent, DestinationComponent, LocalTransform>();
        var walked = new HashSet<(int, int)>();
        var known = new Dictionary<Entity, (ActionState State, Vector3 Place, int Stands)>();
        var (standing, seated, killed, touched) = (0, 0, 0, 0);
        MetrovaEvent.Subscribe(CityEvents.PedestrianDied, (_, _) => killed++);
        for (var second = 0; second < minutes * 60; second++)
        {
            city.Run((int)(1 / DrivenCity.Step));
            foreach (var rows in walkers)
                foreach (var i in rows)
                {
                    var person = rows.Entities[i];
                    var state = rows.Read<StateComponent>()[i];
                    var way = rows.Read<DestinationComponent>()[i];
                    var place = rows.Read<LocalTransform>()[i].Position;
                    Assert.True(float.IsFinite(place.LengthSquared()));
                    var isNew = !known.TryGetValue(person, out var last);
                    walked.Add((way.PreviousDestinationNode, way.DestinationNode));
                    seated += state.ActionState == ActionState.Sitting ? 1 : 0;
                    var stands = state.IsWalking && last.State == state.ActionState && Vector3.Distance(last.Place, place) < 0.2f ? last.Stands + 1 : 0;
                    standing = Math.Max(standing, stands);
                    if (!isNew && state.ActionState == ActionState.CrossingTheRoad && last.State is not (ActionState.CrossingTheRoad or ActionState.ScaryRunning))
                        Assert.True(WasGreen(graph[way.PreviousDestinationNode].Light), "Somebody set out at red.");
                    known[person] = (state.ActionState, place, stands);
                }
            touched += city.CountInCars();
        }
        var ways = Enumerable.Range(0, graph.Count).Where(node => graph[node].Type == PedestrianNodeType.Default)
            .SelectMany(node => graph.GetConnected(node).ToArray().Select(next => (node, next))).Where(way => graph[way.next].Type == PedestrianNodeType.Default)
            .ToList();
        var share = ways.Count(way => walked.Contains(way) || walked.Contains((way.next, way.node))) / (float)ways.Count;
        Assert.True(share > 0.9f && standing < 20 && seated > 0 && killed < 2 && touched < 10, $"{share:P0} of the ways walked, {seated} seconds of sitting, "
            + $"somebody stood for {standing} s in the way, {killed} run over, {touched} seconds of people in cars");

        // A second has passed since.
        bool WasGreen(int light) => light < 0 || pavements.Roads.StateOf(light) == LightState.Green
            || pavements.Roads.StateOf(light, Time.Now - 1.1) == LightState.Green;
    }

    [Fact]
    public void Nobody_is_held_up_by_a_player_who_stands_in_the_way()
    {
        using var city = new DrivenCity(1024, 0);
        var world = city.World;
        city.AddPeople(3000, talking: 0);
        var graph = world.Single<PavementsReference>().Value.Graph;
        var start = Enumerable.Range(0, graph.Count).First(node => graph[node].Crosswalk < 0 && Vector3.Distance(graph[node].Position,
            new Vector3(-172, 0, -222)) < 20);
        var next = graph.GetConnected(start)[0];
        var player = world.Create();
        world.Add(player, new NpcTypeComponent(NpcType.Player));
        world.Add(player, new LocalTransform(Vector3.Lerp(graph[start].Position, graph[next].Position, 0.5f), Quaternion.Identity));
        var (most, sum) = (0, 0);
        for (var second = 0; second < 90; second++)
        {
            city.Run((int)(1 / DrivenCity.Step));
            var near = 0;
            foreach (var rows in world.Query().All<StateComponent, LocalTransform>())
                foreach (var i in rows)
                    near += Vector3.Distance(rows.Read<LocalTransform>()[i].Position, world.Read<LocalTransform>(player).Position) < 5 ? 1 : 0;
            most = Math.Max(most, near);
            sum += near;
        }
        Assert.True(most < 9 && sum > 0, $"{most} people at once around him, {sum / 90f:F1} on average");
    }

    /// On entering the city, after a long leap, and while the camera is up in the sky: people are there at once, and not all at one corner.
    [Fact]
    public void Wherever_the_player_arrives_people_are_on_all_streets()
    {
        using var city = new DrivenCity(2048, 0);
        city.AddPeople(250, reach: 160);
        var people = city.World.Query().All<StateComponent, LocalTransform>();
        foreach (var place in new Vector3[] { new(0, 2, 0), new(-172, 2, -219), new(-172, 150, -219) })
        {
            city.World.Write<LocalTransform>(city.World.EntityOf<CullPointTag>()).Position = place;
            city.Run(50);
            var (all, close) = (0, 0);
            foreach (var rows in people)
                foreach (var i in rows)
                {
                    var distance = Vector3.Distance(rows.Read<LocalTransform>()[i].Position with { Y = place.Y }, place);
                    all += distance < 170 ? 1 : 0;
                    close += distance < 25 ? 1 : 0;
                }
            Assert.InRange(all, 230, 310);
            Assert.InRange(close, 0, 40);
        }
    }

    [Fact]
    public void Who_is_run_over_falls_and_those_around_run_away()
    {
        using var city = new DrivenCity(1024, 0);
        var world = city.World;
        city.AddPeople(3000);
        city.Run(50);
        var people = world.Query().All<StateComponent, LocalTransform>();
        var victim = people.First;
        world.Write<LocalTransform>(world.EntityOf<CullPointTag>()).Position = world.Read<LocalTransform>(victim).Position;
        var deaths = new List<int>();
        MetrovaEvent.Subscribe(CityEvents.PedestrianDied, (_, dealer) => deaths.Add(dealer));
        var marker = new SceneObject("car").Add<CarMarker>();
        marker.Faction = FactionType.Player;
        foreach (var (speed, falls) in new[] { (1f, false), (10f, true) })
        {
            var place = world.Read<LocalTransform>(victim).Position;
            for (var way = -6f; way < 0; way += speed * DrivenCity.Step)
            {
                marker.Transform.Position = place + new Vector3(0, 0, way);
                city.Run();
            }
            Assert.Equal(falls, world.Read<StateComponent>(victim).ActionState == ActionState.Fallen);
            Assert.Equal(falls, deaths.Count > 0);
            Assert.All(deaths, static dealer => Assert.Equal((int)FactionType.Player, dealer));
        }
        var running = 0;
        foreach (var rows in people)
            foreach (var i in rows)
                running += rows.Read<StateComponent>()[i].ActionState == ActionState.ScaryRunning ? 1 : 0;
        Assert.InRange(running, 1, 60);
        city.Run(200);
        foreach (var rows in people)
            foreach (var i in rows)
                Assert.NotEqual(ActionState.ScaryRunning, rows.Read<StateComponent>()[i].ActionState);
        marker.Object.DestroyNow();
    }

    /// Somebody leaps before a car of the traffic, too late for it to brake.
    [Theory]
    [InlineData(8, 0.2f, true, true)]
    [InlineData(8, 0.2f, false, false)]
    [InlineData(1, 0.1f, true, true)]
    public void Who_leaps_before_a_car_is_hit(float speed, float gap, bool isNearPlayer, bool staysThere)
    {
        using var city = new DrivenCity(1024, 60);
        var world = city.World;
        city.AddPeople(40);
        city.Run(200);
        var car = Entity.None;
        foreach (var rows in city.Cars)
            foreach (var i in rows)
                if (rows.Read<SpeedComponent>()[i].Value > 6)
                    car = rows.Entities[i];
        var victim = world.Query().All<StateComponent, LocalTransform>().First;
        var place = world.Read<LocalTransform>(car);
        var ahead = Vector3.Transform(Vector3.UnitZ, place.Rotation);
        var start = place.Position + ahead * (world.Read<BoundsComponent>(car).Extents.Z + gap + 0.3f);
        world.Write<LocalTransform>(world.EntityOf<CullPointTag>()).Position = start + new Vector3(isNearPlayer ? 5 : 500, 0, 0);
        world.Write<LocalTransform>(victim).Position = start;
        world.Write<StateComponent>(victim) = new StateComponent(ActionState.CrossingTheRoad);
        world.Switch<OnPavementTag>(victim, false);
        world.Write<SpeedComponent>(car).Value = speed;
        city.Run(8);
        Assert.Equal(staysThere, world.Exists(victim));
        if (staysThere)
            Assert.Equal(speed > 3, world.Read<StateComponent>(victim).ActionState == ActionState.Fallen);
    }

    [Theory]
    [InlineData(0, 0, 1, 0)]
    [InlineData(0, 5, 1, 0.05f)]
    [InlineData(10, 30, 1, 0.36f)]
    [InlineData(10, 30, 20, 0.288f)]
    [InlineData(400, 400, 1, 1)]
    [InlineData(400, 400, -40, 0)]
    public void The_more_are_near_the_louder_they_are(int inner, int outer, float height, float volume) =>
        Assert.Equal(volume, new CrowdSoundData { InnerCrowdSoundCount = 50, OuterCrowdSoundCount = 150 }.VolumeFor(inner, outer, height), 0.001f);
}
