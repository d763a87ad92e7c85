/*
 * Runs a simulated city full of pedestrians and checks how they spread, walk, sit, talk, get hurt
 * and sound. Most tests build a DrivenCity, add people, run a number of frames and then count
 * entities by their state, with CullPoint as the place of the player. Tests with sound open Sounds
 * in memory and use silent clips, because they count what is playing and never listen. Bustle,
 * Graphics.Daylight and Sounds are shared by the whole process, so a test that changes them sets
 * them back.
 */
using System.Numerics;
using CitySim.Core;
using CitySim.Crowd;
using CitySim.Crowd.Fear;
using CitySim.Damage;
using CitySim.Roads;
using CitySim.Roads.Records;
using CitySim.Traffic;
using Engine;
using Engine.Animation;
using Engine.Drawing;
using Engine.Entities;
using Engine.Sound;

namespace CityTests;

public class CrowdTests
{
    /// <summary>Watches people in the whole city, among cars and players. The environment variable MINUTES sets for how long.</summary>
    [Fact]
    public void Pedestrians_reach_all_streets_and_cross_only_at_green()
    {
        const int size = 1024, people = 1500;
        var minutes = int.Parse(Environment.GetEnvironmentVariable("MINUTES") ?? "2");
        using var city = new DrivenCity(size, 200);
        city.AddPeople(people);
        var watch = new CrowdWatch(city, size, playerCount: 20);
        // The watch looks once per simulated second, so what it reports rests on samples, not on
        // each frame.
        for (var second = 0; second < minutes * 60; second++)
        {
            city.Run((int)(1 / DrivenCity.Step));
            watch.Look();
        }
        // All limits are checked together, and the watch describes itself in the message, so one
        // failure shows all its figures.
        Assert.True(watch is { WalkedShare: > 0.9f, Sitting: > 0, SetOutAtRed: 0, LongestStand: < 20, LongestCrossing: < 12, Killed: < 2,
            InCars: < 10, InHouses: < 5, InPlayers: 0 }, watch.ToString());
    }

    [Fact]
    public void There_are_fewer_people_and_cars_at_night()
    {
        using var city = new DrivenCity(1024, 150);
        var people = city.World.Query().All<StateComponent>();
        city.AddPeople(400);
        city.Run(50);
        // The counts before the change are the measure for those at night, since the city decides
        // itself how many people and cars it holds.
        var (before, cars) = (people.Count, city.Cars.Count);
        (Bustle.People, Bustle.Cars) = (0.5f, 1 / 3f);
        city.Run(250);
        (Bustle.People, Bustle.Cars) = (1, 1);
        // Bustle is already back at 1 here, so a failed assertion doesn't leave a quiet city to
        // other tests. With 400 people before, 100 to 240 may be left.
        Assert.InRange(people.Count, before * 0.25, before * 0.6);
        Assert.InRange(city.Cars.Count, cars * 0.25, cars * 0.45);
    }

    /// <summary>Two neighbours who appear beside a bench in the same frame both send the person on it away.</summary>
    [Fact]
    public void A_seat_is_free_for_one_person_after_the_last_one_was_sent_away_twice()
    {
        using var city = new DrivenCity(1024, 0);
        city.AddPeople(500, talking: 0);
        city.Run(2);
        // The loop keeps the last sitting person it meets; the node such a person is bound for is
        // the seat.
        var seat = -1;
        foreach (var rows in city.World.Query().All<StateComponent, DestinationComponent>())
            foreach (var i in rows)
                if (rows.Read<StateComponent>()[i].ActionState == ActionState.Sitting)
                    seat = rows.Read<DestinationComponent>()[i].DestinationNode;
        var pavements = city.World.Single<PavementsReference>().Value;
        Assert.False(pavements.IsFree(seat));
        // Both calls come before the next frame, so the same person is told to leave twice.
        for (var neighbour = 0; neighbour < 2; neighbour++)
            city.World.System<PedestrianSpawnerSystem>().SendAway(pavements.Graph[seat].Position, 1.5f);
        city.Run();
        // The first call takes the seat and the second must be refused. Had the seat been given
        // back twice, both would succeed.
        Assert.Equal((true, false), (pavements.TryEnter(seat), pavements.TryEnter(seat)));
    }

    [Fact]
    public void Pedestrians_walk_round_a_player_who_stands_in_the_way()
    {
        using var city = new DrivenCity(1024, 0);
        var world = city.World;
        city.AddPeople(3000, talking: 0);
        var graph = world.Single<PavementsReference>().Value.Graph;
        // Takes a node near a fixed street corner that isn't part of a crosswalk, so that the
        // player blocks a pavement.
        var start = Enumerable.Range(0, graph.Count).First(node => graph[node].Crosswalk < 0
            && Vector3.Distance(graph[node].Position, new Vector3(-172, 0, -222)) < 20);
        var next = graph.GetConnected(start)[0];
        var player = world.Create();
        world.Add(player, new NpcTypeComponent(NpcType.Player));
        // Halfway between two connected nodes the player stands on the line that people walk
        // along.
        world.Add(player, new LocalTransform(Vector3.Lerp(graph[start].Position, graph[next].Position, 0.5f), Quaternion.Identity));
        var (most, sum) = (0, 0);
        for (var second = 0; second < 90; second++)
        {
            city.Run((int)(1 / DrivenCity.Step));
            var place = world.Read<LocalTransform>(player).Position;
            var near = 0;
            foreach (var rows in world.Query().All<StateComponent, LocalTransform>())
                foreach (var i in rows)
                    near += Vector3.Distance(rows.Read<LocalTransform>()[i].Position, place) < 5 ? 1 : 0;
            most = Math.Max(most, near);
            sum += near;
        }
        // A crowd of 9 or more means that people get stuck at the player. The sum must be above 0,
        // or the test would also pass on an empty street.
        Assert.True(most < 9 && sum > 0, $"{most} people were around the player at once, {sum / 90f:F1} on average.");
    }

    /// <summary>
    /// The player enters the city, is moved far away, and flies high up. Each time people and cars are there at once, spread over all
    /// streets.
    /// </summary>
    [Fact]
    public void All_streets_have_people_and_cars_wherever_the_player_arrives()
    {
        using var city = new DrivenCity(2048, 150, reach: 300);
        city.AddPeople(250, reach: 160);
        var people = city.World.Query().All<StateComponent, LocalTransform>();
        // The third place is the second one, 150 m up.
        foreach (var place in new Vector3[] { new(0, 2, 0), new(-172, 2, -219), new(-172, 150, -219) })
        {
            city.World.CullPoint = place;
            city.Run(50);
            var (all, close) = (0, 0);
            foreach (var rows in people)
                foreach (var i in rows)
                {
                    // The height is made equal, so the distance is measured along the ground.
                    // Otherwise a person 100 m away would be 180 m from a player at 150 m and fall
                    // outside the circle of 170 m.
                    var distance = Vector3.Distance(rows.Read<LocalTransform>()[i].Position with { Y = place.Y }, place);
                    all += distance < 170 ? 1 : 0;
                    close += distance < 25 ? 1 : 0;
                }
            Assert.InRange(all, 230, 310);
            // Few may be close by, which shows that the new people are spread out and not heaped
            // around the player.
            Assert.InRange(close, 0, 40);
            Assert.InRange(city.CountDriving(), 80, 150);
        }
    }

    [Fact]
    public void A_pedestrian_who_is_run_over_cries_out_and_falls_and_others_run_away()
    {
        using var city = new DrivenCity(1024, 0);
        var world = city.World;
        city.AddPeople(3000);
        Sounds.OpenInMemory();
        var voices = world.System<PedestrianDeathSystem>().Voices = world.AddSystem<ScreamSystem, PresentationGroup>();
        // One second of silence serves as the cry. PlayingCount counts it like any other sound.
        voices.Cries = [[SoundFile.Read(new MemoryStream(SoundFile.Write(new float[SoundFile.Rate], 1)), "cry")]];
        city.Run(50);
        var people = world.Query().All<StateComponent, LocalTransform>();
        var victim = people.First;
        // Puts the player's place beside the victim, whose cry is to be heard.
        world.CullPoint = world.Read<LocalTransform>(victim).Position;
        var deaths = new List<int>();
        MetrovaEvent.Subscribe(CityEvents.PedestrianDied, (_, dealer) => deaths.Add(dealer));
        var marker = new SceneObject("car").Add<CarMarker>();
        marker.Faction = FactionType.Player;
        // The slow car comes first, because it must leave the victim standing and the list of
        // deaths empty for the fast one.
        foreach (var (speed, falls) in new[] { (1f, false), (10f, true) })
        {
            var place = world.Read<LocalTransform>(victim).Position;
            // The car starts 6 m before the victim and comes nearer by speed times the length of a
            // frame. Across its way it is set to the victim's position in each frame, so the
            // victim can't escape by stepping aside.
            for (var way = -6f; way < 0; way += speed * DrivenCity.Step)
            {
                marker.Transform.Position = world.Read<LocalTransform>(victim).Position with { Z = place.Z + way };
                city.Run();
            }
            Assert.Equal(falls, world.Read<StateComponent>(victim).ActionState == ActionState.Fallen);
            // Death event and cry must come together: neither after the slow car, both after the
            // fast one.
            Assert.Equal((falls, falls), (deaths.Count > 0, Sounds.PlayingCount > 0));
            Assert.All(deaths, static dealer => Assert.Equal((int)FactionType.Player, dealer));
        }
        var running = 0;
        foreach (var rows in people)
            foreach (var i in rows)
                running += rows.Read<StateComponent>()[i].ActionState == ActionState.ScaryRunning ? 1 : 0;
        // Someone must flee, but not the whole city: 3000 people were added and at most 60 may
        // run.
        Assert.InRange(running, 1, 60);
        city.Run(200);
        foreach (var rows in people)
            foreach (var i in rows)
                Assert.NotEqual(ActionState.ScaryRunning, rows.Read<StateComponent>()[i].ActionState);
        marker.Object.DestroyNow();
        Sounds.Close();
    }

    /// <summary>A person jumps in front of a car of the traffic, too late for it to brake.</summary>
    [Theory]
    [InlineData(8, 0.2f, true, true)]
    [InlineData(8, 0.2f, false, false)]
    [InlineData(1, 0.1f, true, true)]
    public void A_pedestrian_who_jumps_in_front_of_a_car_is_hit(float speed, float gap, bool isNearPlayer, bool staysThere)
    {
        // The three cases are a fast car near the player, a fast one 500 m away, and a slow one
        // near him. The victim falls in the first, is removed from the world in the second, and
        // stays on his feet in the third.
        using var city = new DrivenCity(1024, 60);
        var world = city.World;
        city.AddPeople(40);
        city.Run(200);
        // Takes the last car that is going faster than 6 m/s, so it is in the middle of its drive;
        // its speed is set to that of the case further down.
        var car = Entity.None;
        foreach (var rows in city.Cars)
            foreach (var i in rows)
                if (rows.Read<SpeedComponent>()[i].Value > 6)
                    car = rows.Entities[i];
        var victim = world.Query().All<StateComponent, LocalTransform>().First;
        var place = world.Read<LocalTransform>(car);
        var ahead = Vector3.Transform(Vector3.UnitZ, place.Rotation);
        // Extents.Z reaches from the car's centre to its front, so a gap of 0.2 places the person
        // 0.5 m before the bumper.
        var start = place.Position + ahead * (world.Read<BoundsComponent>(car).Extents.Z + gap + 0.3f);
        world.CullPoint = start + new Vector3(isNearPlayer ? 5 : 500, 0, 0);
        world.Write<LocalTransform>(victim).Position = start;
        // The person is moved by hand, so the state and the pavement tag must be changed too, to
        // match someone on the road.
        world.Write<StateComponent>(victim) = new StateComponent(ActionState.CrossingTheRoad);
        world.Switch<OnPavementTag>(victim, false);
        world.Write<SpeedComponent>(car).Value = speed;
        city.Run(8);
        // In eight frames the person either is still there or has been taken out of the world.
        Assert.Equal(staysThere, world.Exists(victim));
        if (staysThere)
            Assert.Equal(speed > 3, world.Read<StateComponent>(victim).ActionState == ActionState.Fallen);
    }

    [Fact]
    public void Only_incomplete_figures_and_clothes_are_left_out()
    {
        // The first figure lacks its third clip and its second outfit is empty; the second figure
        // has all its clips but no outfit with a usable level.
        var (stand, walk) = (Still(), Still());
        var clothes = new CrowdFigure.CrowdOutfit { Levels = [new(new Mesh(new MeshData { Vertices = [], Indices = [] }))] };
        var faults = new List<string>();
        var figures = new CrowdCatalogue
        {
            Figures =
            [
                new CrowdFigure { Clips = [stand, walk, null!, .. Enumerable.Repeat(walk, 15)], Outfits = [clothes, new(), clothes] },
                new CrowdFigure { Clips = [.. Enumerable.Repeat(walk, 18)], Outfits = [new() { Levels = [default] }] },
            ],
        }.Usable(faults.Add).Figures;
        // One figure is left. Its missing clip is replaced by its first, the standing one, and its
        // empty outfit is dropped while the other two remain.
        Assert.Equal([stand, walk, stand, walk], Assert.Single(figures).Clips[..4]);
        Assert.Equal([clothes, clothes], figures[0].Outfits);
        Assert.Equal(3, faults.Count);

        static Clip Still() => new() { Bones = [], FrameCount = 1, Rotations = [], Places = [] };
    }

    /// <summary>A walking person makes two steps in each cycle of the walk. People who stand or are far away are silent.</summary>
    [Fact]
    public void Steps_of_pedestrians_near_the_player_are_heard()
    {
        using var city = new DrivenCity(1024, 0);
        var world = city.World;
        Sounds.OpenInMemory();
        // The sound lasts a hundredth of a second, so that one step is over before the next and
        // each can raise the count.
        var step = SoundFile.Read(new MemoryStream(SoundFile.Write(new float[SoundFile.Rate / 100], 1)), "step");
        world.AddSystem<StepSoundSystem, PresentationGroup>().Steps = [step];
        var ear = world.CullPoint;
        // A walker and a standing person at 3 m and a walker at 40 m. The first alone may be
        // heard.
        var people = new[] { (CrowdMove.Walk, 3), (CrowdMove.Stand, 3), (CrowdMove.Walk, 40) }.Select(((CrowdMove Move, int Away) who) =>
        {
            var person = world.Create();
            world.Add(person, new AnimationStateComponent { Move = who.Move });
            world.Add(person, new PedestrianSkinComponent());
            world.Add(person, new LocalTransform(ear + new Vector3(who.Away, 0, 0), Quaternion.Identity));
            return person;
        }).ToArray();
        var steps = 0;
        for (var frame = 0; frame < 100; frame++)
        {
            // A cycle lasts 25 frames, so 100 frames hold four cycles with two steps each, which
            // makes 8. One may be lost at the start or end, hence 7 or 8.
            foreach (var person in people)
                world.Write<AnimationStateComponent>(person).Share = (frame / 25f + 0.01f) % 1;
            var before = Sounds.PlayingCount;
            city.Run();
            steps += Sounds.PlayingCount > before ? 1 : 0;
            Sounds.Update(ear, Quaternion.Identity);
            // Rendering one frame's length of sound moves playback on; without it no sound would
            // ever end and the count would only grow.
            Sounds.Render(new float[(int)(SoundFile.Rate * DrivenCity.Step) * 2]);
        }
        Sounds.Close();
        Assert.InRange(steps, 7, 8);
    }

    [Fact]
    public void Pedestrians_who_talk_near_the_player_are_heard_with_pauses()
    {
        using var city = new DrivenCity(1024, 0);
        var world = city.World;
        Sounds.OpenInMemory();
        var line = SoundFile.Read(new MemoryStream(SoundFile.Write(new float[SoundFile.Rate], 1)), "line");
        world.AddSystem<TalkSoundSystem, PresentationGroup>().Lines = [[line]];
        var ear = world.CullPoint;
        // One person talks nearby, one listens nearby, and one talks 40 m away.
        foreach (var (move, away) in new[] { (CrowdMove.Talk, 3), (CrowdMove.Listen, 3), (CrowdMove.Talk, 40) })
        {
            var person = world.Create();
            world.Add(person, new AnimationStateComponent { Move = move });
            world.Add(person, new PedestrianSkinComponent());
            world.Add(person, new LocalTransform(ear + new Vector3(away, 0, 0), Quaternion.Identity));
        }
        var (most, lines) = (0, 0);
        for (var frame = 0; frame < 12 / DrivenCity.Step; frame++)
        {
            var before = Sounds.PlayingCount;
            city.Run();
            // A new line is noticed by the count rising during the frame.
            lines += Sounds.PlayingCount > before ? 1 : 0;
            most = Math.Max(most, Sounds.PlayingCount);
            Sounds.Update(ear, Quaternion.Identity);
            Sounds.Render(new float[(int)(SoundFile.Rate * DrivenCity.Step) * 2]);
        }
        Assert.Equal(1, most);
        // The line lasts 1 s and the test 12 s, so without pauses about 12 lines would follow each
        // other. Fewer than that proves the pauses, and at least 4 that the talk goes on.
        Assert.InRange(lines, 4, 11);
        Sounds.Close();
    }

    /// <summary>The player is indoors for five minutes, in which most stays on seats and in groups end.</summary>
    [Fact]
    public void After_a_visit_indoors_people_do_not_all_leave_their_places_at_once()
    {
        using var city = new DrivenCity(1024, 0);
        city.AddPeople(600);
        city.Run(50);
        var stayed = Staying();
        city.Simulation.SetResting(true);
        // Runs frames until the game's clock has moved on by 300 s, however long a frame is while
        // the city rests.
        for (var end = Time.Now + 300; Time.Now < end;)
            city.Run();
        city.Simulation.SetResting(false);
        city.Run(25);
        // With 80 people staying before, 60 to 106 may stay afterwards, and at most 4 of the first
        // 80 may be walking. The first check allows for others taking their places, the second
        // watches the same persons.
        Assert.InRange(Staying().Count, stayed.Count * 3 / 4, stayed.Count * 4 / 3);
        Assert.InRange(stayed.Count(person => city.World.Exists(person) && city.World.Read<StateComponent>(person).IsWalking),
            0, stayed.Count / 20);

        // Lists the people who stay somewhere or talk. Entities are returned, not a count, so the
        // caller can look the same persons up later.
        List<Entity> Staying()
        {
            var found = new List<Entity>();
            foreach (var rows in city.World.Query().All<StateComponent>())
                foreach (var i in rows)
                    if (rows.Read<StateComponent>()[i] is { Stays: true } or { ActionState: ActionState.Talking })
                        found.Add(rows.Entities[i]);
            return found;
        }
    }

    [Fact]
    public void Nobody_stays_on_a_bench_in_the_rain()
    {
        using var city = new DrivenCity(1024, 0);
        city.AddPeople(600);
        city.Run(10);
        // Somebody must sit there at first, or finding nobody after the rain would prove nothing.
        Assert.NotEqual(0, CountOnBenches());
        Graphics.Daylight = Graphics.Daylight with { Wetness = 1 };
        city.Run(300);
        var left = CountOnBenches();
        // The weather is set back before the result is checked, so that a failure doesn't leave
        // other tests in the rain.
        Graphics.Daylight = Graphics.Daylight with { Wetness = 0 };
        Assert.Equal(0, left);

        int CountOnBenches()
        {
            var count = 0;
            // Sitting people whose node has a TrafficNode above 0 are left out, so they may stay
            // in the rain.
            foreach (var rows in city.World.Query().All<StateComponent, DestinationComponent>())
                foreach (var i in rows)
                    count += rows.Read<StateComponent>()[i].ActionState == ActionState.Sitting && city.World.Single<PavementsReference>()
                        .Value.Graph[rows.Read<DestinationComponent>()[i].DestinationNode].TrafficNode <= 0 ? 1 : 0;
            return count;
        }
    }

    [Fact]
    public void A_person_who_is_shot_says_no_more()
    {
        using var city = new DrivenCity(1024, 0);
        var world = city.World;
        city.AddPeople(0);
        Sounds.OpenInMemory();
        // The line lasts 100 s, far longer than the test runs, so it can stop only by being cut
        // off.
        var line = SoundFile.Read(new MemoryStream(SoundFile.Write(new float[SoundFile.Rate * 100], 1)), "line");
        world.AddSystem<TalkSoundSystem, PresentationGroup>().Lines = [[line]];
        var person = world.Create();
        world.Add(person, new AnimationStateComponent { Move = CrowdMove.Talk });
        world.Add(person, new PedestrianSkinComponent());
        world.Add(person, new LocalTransform(world.CullPoint, Quaternion.Identity));
        // One point of health against a hit of 5 below makes the shot deadly.
        world.Add(person, new HealthComponent(1));
        world.Add<AliveTag>(person);
        Run(20);
        Assert.Equal(1, Sounds.PlayingCount);
        world.System<EntityDamageEventConsumerSystem>().Add(new DamageHitData(person, 5, Vector3.UnitZ, default) { IsShot = true });
        // The move is set by hand, as the person was put together here from a few components and
        // has no StateComponent.
        world.Write<AnimationStateComponent>(person).Move = CrowdMove.Fall;
        Run(20);
        Assert.Equal(0, Sounds.PlayingCount);
        Sounds.Close();

        // Sound is updated and rendered after each frame, so that a voice that was stopped also
        // leaves the count.
        void Run(int frames)
        {
            for (var i = 0; i < frames; i++)
            {
                city.Run();
                Sounds.Update(world.CullPoint, Quaternion.Identity);
                Sounds.Render(new float[(int)(SoundFile.Rate * DrivenCity.Step) * 2]);
            }
        }
    }

    /// <summary>
    /// With nobody around there is silence, and crowds far above both counts stop at full volume.
    /// Height matters too: the same people who give 0.36 at height 1 give 0.288, four fifths of it,
    /// at height 20, and at -40 even 400 people are silent.
    /// </summary>
    [Theory]
    [InlineData(0, 0, 1, 0)]
    [InlineData(0, 5, 1, 0.05f)]
    [InlineData(10, 30, 1, 0.36f)]
    [InlineData(10, 30, 20, 0.288f)]
    [InlineData(400, 400, 1, 1)]
    [InlineData(400, 400, -40, 0)]
    public void A_larger_crowd_is_louder(int inner, int outer, float height, float volume) =>
        Assert.Equal(volume,
            new CrowdSoundData { InnerCrowdSoundCount = 50, OuterCrowdSoundCount = 150 }.VolumeFor(inner, outer, height), 0.001f);
}
