/*
 * Runs the simulated traffic frame by frame and checks how drivers behave, from the flow of
 * hundreds of cars to single encounters at a crossroad. The broad tests fill a DrivenCity with
 * cars, run it for a fixed number of frames and gather figures through Visit, CheckLights and
 * FindTouching. The staged ones begin with an empty city, search the road graph for a lane or
 * crossing with the right properties, put cars and people there and read their components after
 * some time. Times assume 25 frames a second, so 1500 frames are a minute. Systems for sounds and
 * horns are added by the tests that need them, before the frames in which their effect is read.
 */
using System.Numerics;
using CitySim.Core;
using CitySim.Crowd;
using CitySim.Police;
using CitySim.Roads;
using CitySim.Traffic;
using CitySim.Traffic.Avoidance;
using CitySim.Traffic.Parking;
using CitySim.Transit;
using Engine;
using Engine.Sound;
using Engine.Drawing;
using Engine.Entities;
using Engine.Physics;

namespace CityTests;

public class TrafficTests
{
    /// <summary>
    /// Runs twenty minutes in which no car passes a red light, hardly any two touch, and none stands for long. Stuck cars aren't removed,
    /// and the traffic must still flow at the end.
    /// </summary>
    [Fact]
    public void Five_hundred_cars_drive_without_accidents_or_jams()
    {
        // 30,000 frames make twenty minutes, and the last of them begins at frame 28,500.
        const int frames = 30_000, minute = 1500, lastMinute = frames - minute;
        const float longestStand = 90;
        using var city = new DrivenCity(1024, 500, usesWorkers: false, hasLines: true);
        // Limits that are never reached keep the simulation from hiding a jam by removing the cars
        // in it.
        city.World.SetConfig(new TrafficAntistuckConfig { ObstacleStuckTime = float.MaxValue, LongestWait = float.MaxValue });
        var longest = 0.0;
        var driving = new int[frames / minute];
        // Holds how far each car's front was from its line one frame ago, for CheckLights.
        var before = new Dictionary<Entity, float>();
        var touching = new HashSet<(Entity, Entity)>();
        var starts = new Dictionary<Entity, Vector3>();
        for (var frame = 0; frame < frames; frame++)
        {
            city.Run();
            // This has to run in every frame, because it finds a crossing by comparing two
            // successive frames.
            CheckLights(city, before);
            if (frame % 10 == 0)
                FindTouching(city, touching);
            foreach (var rows in city.Cars)
                foreach (var i in rows)
                    if (city.World.TryRead<TrafficStuckInfoComponent>(rows.Entities[i], out var stuck) && stuck.StandsSince > 0)
                        longest = Math.Max(longest, Time.Now - stuck.StandsSince);
            // Adds up the driving cars of 1500 frames for each minute, so the sums are comparable
            // but are not numbers of cars.
            driving[frame / minute] += city.CountDriving();
            // Notes where the cars are one minute before the end, to find out below which of them
            // still get anywhere.
            if (frame == lastMinute)
                Visit(city, (car, place) => starts[car] = place.Position);
        }
        var moved = 0;
        // A car that has joined since then has no start, so its own place is used: the distance is
        // 0 and it isn't counted.
        Visit(city, (car, place) => moved += Vector3.Distance(starts.GetValueOrDefault(car, place.Position), place.Position) > 10 ? 1 : 0);

        // Ignore the two halves of a tram, which always touch.
        touching.RemoveWhere(pair => city.World.Has<TrainComponent>(pair.Item1));
        // The lower bound makes sure that standing was measured at all; the upper one is the real
        // demand.
        Assert.InRange(longest, 10, longestStand);
        // Compares minutes 17 to 19 with minutes 1 to 3. Minute 0 is left out, since the city is
        // only just starting then.
        Assert.InRange(driving[^3..].Sum(), driving[1..4].Sum() * 0.9, driving[1..4].Sum() * 1.1);
        Assert.InRange(starts.Count, 500, 520);
        Assert.InRange(touching.Count, 0, 5);
        // At least 400 cars must have moved more than 10 m in the last minute, so the traffic
        // isn't frozen at the end.
        Assert.InRange(moved, 400, starts.Count);
    }

    [Fact]
    public void The_simulation_gives_the_same_result_on_any_number_of_threads()
    {
        // Two runs with workers must agree with each other, and then with a run without them. The
        // hash codes are comparable only within one process, because HashCode uses a random seed.
        var first = Hash(usesWorkers: true);
        Assert.Equal(first, Hash(usesWorkers: true));
        Assert.Equal(first, Hash(usesWorkers: false));

        static int Hash(bool usesWorkers)
        {
            using var city = new DrivenCity(1024, 600, usesWorkers);
            city.Run(1000);
            var hash = new HashCode();
            // The order of the calls goes into the hash, too, so cars must also be stored in the
            // same order for the results to match.
            Visit(city, (car, place) => hash.Add((car, place.Position, place.Rotation)));
            return hash.ToHashCode();
        }
    }

    [Fact]
    public void A_car_stops_for_a_person_in_the_road_and_drives_on_afterwards()
    {
        using var city = new DrivenCity(1024, 60);
        var world = city.World;
        var car = Entity.None;
        // Looks for a car that does more than 50 km/h, has nothing ahead and at least 40 m left on
        // its path. If several match in a frame, the last one is taken.
        while (car.IsNone)
        {
            city.Run();
            Visit(city, (one, _) =>
            {
                var path = world.Read<TrafficPathComponent>(one);
                if (world.Read<SpeedComponent>(one).Value > 50 / 3.6f && world.Read<TrafficObstacleComponent>(one).ObstacleEntity.IsNone
                    && path.Progress + 40 < city.Graph.GetPathData(path.CurrentGlobalPathIndex).PathLength)
                    car = one;
            });
        }
        var at = world.Read<TrafficPathComponent>(car);
        var person = world.Create();
        world.Add(person, new NpcTypeComponent(NpcType.Player));
        // 25 m ahead is still on the same path, because 40 m were left. To stop from 13.9 m/s
        // within 25 m takes about 13.9² / 50 = 3.9 m/s².
        var place = world.Single<RoadMap>().PlaceAt(at.CurrentGlobalPathIndex, at.Progress + 25).Position;
        world.Add(person, new LocalTransform(place, Quaternion.Identity));

        city.Run(250);
        Assert.Equal(0, world.Read<SpeedComponent>(car).Value);
        // The distance is measured from the car's middle, so half its length is subtracted to get
        // the gap in front of the bumper.
        Assert.InRange(Vector3.Distance(world.Read<LocalTransform>(car).Position, place)
            - world.Read<BoundsComponent>(car).Extents.Z, 0.8f, 4);
        world.Destroy(person);
        city.Run(100);
        // Four seconds after the person has gone, the car must be driving again.
        Assert.InRange(world.Read<SpeedComponent>(car).Value, 3, 20);
    }

    /// <summary>New cars appear 150 m from the player and farther, where one can still see how others drive.</summary>
    [Fact]
    public void Nobody_has_to_brake_hard_for_a_car_that_appears()
    {
        using var city = new DrivenCity(1024, 250, reach: 300, hasLines: true);
        // The set remembers the cars seen so far, so a car counts as new just once.
        var (world, known, sudden) = (city.World, new HashSet<Entity>(), 0);
        for (var frame = 0; frame < 1500; frame++)
        {
            city.Run();
            // A car is added to the set before the frame number is tested. The other way round,
            // the cars of the first frame would count as new in the second. For a new car, the
            // drivers who have it as their obstacle are then searched for one who brakes harder
            // than 5.
            foreach (var rows in city.Cars)
                foreach (var i in rows)
                    if (known.Add(rows.Entities[i]) && frame > 0)
                        foreach (ref readonly var other in world.System<TrafficObstacleSystem>().Cars.All)
                            if (world.Read<TrafficObstacleComponent>(other.Entity) is var ahead && ahead.ObstacleEntity == rows.Entities[i]
                                && world.Read<SpeedComponent>(other.Entity).Braking > 5)
                                sudden++;
        }
        // The city starts with about 250 cars, so this makes sure that enough later ones were
        // examined for the zero below to mean something.
        Assert.True(known.Count > 350, $"Only {known.Count} cars have appeared.");
        Assert.Equal(0, sudden);
    }

    /// <summary>Where people cross all the time and cars come from all sides, each driver still gets his turn.</summary>
    [Fact]
    public void Nobody_waits_long_at_a_busy_crossroad_without_lights()
    {
        using var city = new DrivenCity(1024, 250, reach: 300);
        city.AddPeople(400, reach: 160);
        var (waiting, tooLong) = (0, 0);
        // Takes one sample a second, 120 in total.
        for (var frame = 0; frame < 3000; frame += 25)
        {
            city.Run(25);
            // Picks drivers who wait at the line for their turn: nobody is ahead of them, they are
            // less than 2 m from the line, and their next path has no light. Cars queuing behind
            // them don't count.
            foreach (var rows in city.Cars)
                foreach (var i in rows)
                    if (rows.Read<TrafficCrossingComponent>()[i] is { Since: > 0, View: { Ahead.IsNone: true, ToLine: < 2 } } crossing
                        && rows.Read<TrafficPathComponent>()[i].NextGlobalPathIndex is var next and >= 0
                        && city.Graph.GetPathData(next).Light < 0)
                    {
                        // This counts samples and not cars: someone who waits for ten seconds adds
                        // about ten.
                        waiting++;
                        tooLong += Time.Now - crossing.Since > 30 ? 1 : 0;
                    }
        }
        Assert.True(waiting > 500, "The crossroads aren't busy.");
        // At most one sample in a hundred may show a wait of over 30 s, rounded down: 750 samples
        // allow 7.
        Assert.InRange(tooLong, 0, waiting / 100);
    }

    /// <summary>
    /// The player walks through the streets for ten minutes and looks to all sides, with no houses to hide anything. Cars that he leaves
    /// far behind are removed, and new ones appear far ahead.
    /// </summary>
    [Fact]
    public void No_car_appears_or_disappears_in_the_players_view()
    {
        using var city = new DrivenCity(1024, 250, reach: 300, usesWorkers: false);
        // Nothing has to be shown, but frames must still be drawn for the camera, so that
        // Graphics.Sees can be asked about its view.
        Graphics.DrawWith(new NullDrawer());
        var camera = new SceneObject("camera") { Tag = "MainCamera" }.Add<Camera>();
        GameLoop.Current.Render += Graphics.DrawFrame;
        var roads = city.World.Single<RoadMap>();
        var (path, progress, frame) = (roads.Places[0].Path, 0f, 0);
        var cars = new Dictionary<Entity, Vector3>();
        var seenAtOnce = new List<string>();
        var (came, went) = (0, 0);
        for (; frame < 15_000; frame++)
        {
            // At 6 m/s this is 0.24 m a frame, or 3.6 km in the whole test.
            progress += 6 * DrivenCity.Step;
            if (progress > city.Graph.GetPathData(path).PathLength)
            {
                // Goes on only to paths that ordinary cars may use, so that the walk stays among
                // the traffic. The frame number chooses between several ways, which varies the
                // route but keeps it repeatable.
                var ways = city.Graph.GetConnectedPaths(path).ToArray()
                    .Where(next => city.Graph.GetPathData(next) is { Weight: > 0, Lane: < 0 }
                    && city.Graph.GetPathData(next).TrafficGroup.HasFlag(TrafficGroupType.Default)).ToArray();
                (path, progress) = (ways[frame % ways.Length], 0);
            }
            camera.Transform.Position = roads.PlaceAt(path, progress).Position + new Vector3(0, 1.7f, 0);
            // A full turn takes 2π / 0.004, about 1570 frames or a minute, so the view sweeps over
            // all directions many times.
            camera.Transform.Rotation = Quaternion.CreateFromYawPitchRoll(frame * 0.004f, 0, 0);
            city.Run();
            // Cars that come or go are found by comparing the keys of this frame with those of the
            // last one.
            var now = new Dictionary<Entity, Vector3>();
            Visit(city, (car, place) => now[car] = place.Position);
            // The city fills with cars in the first frames, which players don't see.
            if (frame > 50)
            {
                Note(now.Keys.Except(cars.Keys), now, ref came, "came");
                // A car that has gone has no place any more, so its last known one is used.
                Note(cars.Keys.Except(now.Keys), cars, ref went, "went");
            }
            cars = now;
        }
        // Destroyed before the assertions, since a failing one throws and would leave the camera
        // behind for other tests.
        camera.Object.DestroyNow();
        Assert.Empty(seenAtOnce);
        Assert.InRange(cars.Count, 200, 300);
        Assert.InRange(city.CountDriving(), 100, 300);
        // Without enough changes, an empty list of sightings would prove nothing.
        Assert.True(came > 100 && went > 100, $"{came} came, {went} went");
        // Cars must also drive if they were added during the walk.
        Assert.InRange(city.CountDriving(), cars.Count / 3, cars.Count);

        // Counts every change but reports just those in view and nearer than Sight, less 2 m for
        // cars right at the limit.
        void Note(IEnumerable<Entity> changed, Dictionary<Entity, Vector3> places, ref int count, string what)
        {
            foreach (var car in changed)
            {
                count++;
                if (Vector3.Distance(places[car], camera.Transform.Position) < PoolEntitySystem.Sight - 2
                    && Graphics.Sees(Bounds.Around(places[car], Vector3.One)))
                    seenAtOnce.Add($"{car} {what} in frame {frame}, {Vector3.Distance(places[car], camera.Transform.Position):0} m away");
            }
        }
    }

    /// <summary>
    /// Goes through the cars in the order in which they are stored, on which the hash in the test
    /// of threads depends.
    /// </summary>
    static void Visit(DrivenCity city, Action<Entity, LocalTransform> visit)
    {
        foreach (var rows in city.Cars)
            foreach (var i in rows)
                visit(rows.Entities[i], rows.Read<LocalTransform>()[i]);
    }

    /// <summary>Asserts that no car's front crosses the line at a red light.</summary>
    static void CheckLights(DrivenCity city, Dictionary<Entity, float> before)
    {
        foreach (var rows in city.Cars)
            foreach (var i in rows)
            {
                var path = rows.Read<TrafficPathComponent>()[i];
                // The distance from the front bumper to the end of the path: the rest of the path
                // less half the car's length. It falls below zero while the middle of the car is
                // still on this path, so the next path is still known.
                var toLine = city.Graph.GetPathData(path.CurrentGlobalPathIndex).PathLength - path.Progress
                    - rows.Read<BoundsComponent>()[i].Extents.Z;
                // From 0.2 to -0.1 is a crossing. A car seen for the first time has the default 0,
                // which isn't above zero, so it can't be mistaken for one that has just crossed.
                if (before.GetValueOrDefault(rows.Entities[i]) > 0 && toLine <= 0 && path.NextGlobalPathIndex >= 0)
                    Assert.NotEqual(LightState.Red, city.Graph.LightOf(path.NextGlobalPathIndex));
                // Kept for cars that haven't crossed as well, as the next frame compares with it.
                before[rows.Entities[i]] = toLine;
            }
    }

    /// <summary>
    /// Gives a single car in the form that Overlap takes, with its heading as a unit vector.
    /// </summary>
    internal static (Entity Car, Vector3 Place, Vector3 Ahead, Vector3 Extents) BoxOf(EntityWorld world, Entity car) => (car,
        world.Read<LocalTransform>(car).Position, Vector3.Transform(Vector3.UnitZ, world.Read<LocalTransform>(car).Rotation),
        world.Read<BoundsComponent>(car).Extents);

    /// <summary>Adds each pair of cars that overlap by more than 0.3 m.</summary>
    internal static void FindTouching(DrivenCity city, HashSet<(Entity, Entity)> touching)
    {
        var cars = new List<(Entity Car, Vector3 Place, Vector3 Ahead, Vector3 Extents)>();
        foreach (var rows in city.Cars)
            foreach (var i in rows)
                if (rows.Read<LocalTransform>()[i] is var place)
                    cars.Add((rows.Entities[i], place.Position, Vector3.Transform(Vector3.UnitZ, place.Rotation),
                        rows.Read<BoundsComponent>()[i].Extents));
        // Sorted by X, the inner loop can stop at the first car that is 9 m or more away along X,
        // instead of comparing all pairs.
        cars.Sort(static (a, b) => a.Place.X.CompareTo(b.Place.X));
        for (var i = 0; i < cars.Count; i++)
            for (var j = i + 1; j < cars.Count && cars[j].Place.X - cars[i].Place.X < 9; j++)
                if (MathF.Abs(cars[j].Place.Z - cars[i].Place.Z) < 9 && Overlap(cars[i], cars[j]) > 0.3f)
                    touching.Add((cars[i].Car, cars[j].Car));
    }

    /// <summary>
    /// Tests two turned rectangles on the axes along their edges and returns the smallest overlap;
    /// a negative result is a gap. Two parallel cars of half width 1 whose middles are 1.5 m apart
    /// side by side overlap by 1 + 1 - 1.5 = 0.5 m.
    /// </summary>
    internal static float Overlap((Entity, Vector3 Place, Vector3 Ahead, Vector3 Extents) a,
        (Entity, Vector3 Place, Vector3 Ahead, Vector3 Extents) b)
    {
        var least = float.MaxValue;
        // For rectangles on the ground these four directions are enough: if the boxes are apart,
        // at least one of them shows a gap. Height has no axis of its own.
        foreach (var axis in (ReadOnlySpan<Vector3>)[a.Ahead, Side(a.Ahead), b.Ahead, Side(b.Ahead)])
            least = MathF.Min(least, Reach(a.Ahead, a.Extents, axis) + Reach(b.Ahead, b.Extents, axis)
                - MathF.Abs(Vector3.Dot(b.Place - a.Place, axis)));
        return least;

        // A horizontal vector at right angles to the heading: (0, 0, 1) becomes (1, 0, 0).
        static Vector3 Side(Vector3 ahead) => new(ahead.Z, 0, -ahead.X);

        // Half the width of the box's shadow on the axis. Turned by 45 degrees, a box with half
        // length 2 and half width 1 reaches 0.71 * 2 + 0.71 * 1 = 2.1 m.
        static float Reach(Vector3 ahead, Vector3 extents, Vector3 axis) =>
            MathF.Abs(Vector3.Dot(ahead, axis)) * extents.Z + MathF.Abs(Vector3.Dot(Side(ahead), axis)) * extents.X;
    }

    [Fact]
    public void Engines_are_heard_and_blocked_drivers_honk_after_a_while()
    {
        using var city = new DrivenCity(1024, 300, hasLines: true);
        var world = city.World;
        // Opened before the sound system is added. The test counts playing sounds, so silent
        // samples will do.
        Sounds.OpenInMemory();
        var sounds = world.AddSystem<TrafficSoundSystem, PresentationGroup>();
        sounds.Engine = SoundFile.Read(new MemoryStream(SoundFile.Write(new float[SoundFile.Rate], 1)), "engine");
        // A person stands in front of a car and stays there, with the listener beside him.
        var person = world.Create();
        // The person has no place yet, so he can't block anybody while the traffic gets going.
        world.Add(person, new NpcTypeComponent(NpcType.Player));
        city.Run(100);
        var roads = world.Single<RoadMap>();
        // Finds a point 20 m in front of a car whose path goes on for more than 30 m. Later
        // matches replace earlier ones.
        var ahead = default(Vector3);
        foreach (var rows in city.Cars)
            foreach (var i in rows)
                if (rows.Read<TrafficPathComponent>()[i] is var path && city.Graph.GetPathData(path.CurrentGlobalPathIndex).Lane < 0
                    && roads.Distances.Of(path.CurrentGlobalPathIndex)[^1] > path.Progress + 30)
                    ahead = roads.PlaceAt(path.CurrentGlobalPathIndex, path.Progress + 20).Position;
        world.Add(person, new LocalTransform(ahead, Quaternion.Identity));
        world.CullPoint = ahead;
        city.Run(50);
        // Of some 300 cars at most ten may be heard, so the number of engines is limited.
        Assert.InRange(Sounds.PlayingCount, 1, 10);
        // Taken before the horns are added, so that what exceeds it later must come from them.
        var engines = Sounds.PlayingCount;
        // This sound is sixty times as long as that of the engine, so that a horn that has started
        // is still playing when it is counted 400 frames later.
        world.AddSystem<TrafficHornSoundSystem, PresentationGroup>()
            .Horn = SoundFile.Read(new MemoryStream(SoundFile.Write(new float[SoundFile.Rate * 60], 1)), "horn");
        // Takes chance out of the decision to honk.
        world.SetConfig(new TrafficHornConfig { ChanceToStart = 1 });
        sounds.Engine = null;
        city.Run(400);
        Assert.True(Sounds.PlayingCount > engines, "No driver honked.");
        Sounds.Close();
    }

    [Fact]
    public void An_engine_is_heard_once_its_starter_has_stopped_and_that_of_a_patrol_car_too()
    {
        using var city = new DrivenCity(1024, 0);
        city.PaveAll();
        var world = city.World;
        // Without an idle time the parked car soon starts its engine, and a share of zero keeps
        // other parked cars away.
        world.SetConfig(new TrafficParkingConfig { IdleDuration = default, ParkedShare = 0 });
        Sounds.OpenInMemory();
        world.AddSystem<TrafficSoundSystem, PresentationGroup>().Engine =
            SoundFile.Read(new MemoryStream(SoundFile.Write(new float[SoundFile.Rate], 1)), "engine");
        // The sounds need a listener in each frame, and here it follows the cull point.
        GameLoop.Current.Render += () => Sounds.Update(world.CullPoint, Quaternion.Identity);
        city.Run();
        var car = city.Park(0);
        world.CullPoint = world.Read<LocalTransform>(car).Position;
        var heard = new List<int>();
        while (world.Read<TrafficParkingComponent>(car).State != ParkingState.StartingEngine)
            city.Run();
        // Counts once a frame for as long as the engine is starting, so the first entries belong
        // to the starter and the last to the moment before driving off.
        for (; world.Read<TrafficParkingComponent>(car).State == ParkingState.StartingEngine; city.Run())
            heard.Add(Sounds.PlayingCount);
        // Removed so that its engine can't be confused with that of the patrol car below.
        world.Destroy(car);
        // No engine may be heard in the first 20 frames, or 0.8 s. If the start took fewer frames,
        // taking this range would fail.
        Assert.All(heard[..20], static count => Assert.Equal(0, count));
        Assert.Equal(1, heard[^1]);

        var player = new SceneObject("player").Add<RuntimeEntityAuthoring>();
        player.IsLocalPlayer = true;
        player.Transform.Position = city.World.Single<RoadMap>().Places[0].Position;
        var chase = world.System<ChaserController>();
        chase.StartChase();
        // The patrol car arrives some time after the chase has begun, so the city runs until there
        // is one.
        while (chase.Cars.IsEmpty)
            city.Run();
        world.CullPoint = chase.Cars[0].Car.Transform.Position;
        city.Run(2);
        Assert.Equal(1, Sounds.PlayingCount);
        player.Object.DestroyNow();
        Sounds.Close();
    }

    /// <summary>
    /// The player stands in front of three cars. The first driver honks soon; those behind wait in a queue and are patient for longer.
    /// </summary>
    [Fact]
    public void The_first_driver_behind_the_player_honks_first()
    {
        using var city = new DrivenCity(1024, 0);
        var world = city.World;
        city.Run();
        world.AddSystem<TrafficHornSoundSystem, PresentationGroup>();
        // Stuck cars would otherwise be removed before the last driver has lost his patience.
        world.SetConfig(new TrafficAntistuckConfig { ObstacleStuckTime = float.MaxValue });
        var roads = world.Single<RoadMap>();
        // The lane must be long enough for the queue and have no parallel one, into which the
        // drivers could move to get past.
        var lane = roads.Places.First(place => roads.Distances.Of(place.Path)[^1] > 70
            && city.Graph.GetParallelPaths(place.Path).IsEmpty).Path;
        // From front to back, 14 m apart, with the player at 50 m. The checks below rely on this
        // order.
        Entity[] cars = [city.Put(lane, 34), city.Put(lane, 20), city.Put(lane, 6)];
        var player = world.Create();
        world.Add(player, new NpcTypeComponent(NpcType.Player));
        world.Add(player, new LocalTransform(roads.PlaceAt(lane, 50).Position, Quaternion.Identity));
        // Zero means that the driver hasn't honked yet, so the first time is kept and not
        // overwritten.
        var honked = new double[3];
        for (var frame = 0; frame < 750; frame++)
        {
            city.Run();
            for (var i = 0; i < 3; i++)
                if (honked[i] == 0 && world.Read<CarHornComponent>(cars[i]).NextHornTime > 0)
                    honked[i] = Time.Now;
        }
        // These are readings of the game clock itself, so it must begin near zero with the new
        // city.
        Assert.InRange(honked[0], 6, 12);
        // A driver who never honks keeps a zero and fails here, too.
        Assert.All(honked[1..], time => Assert.InRange(time, honked[0] + 4, 30));
        // The cars have closed up to between 5.4 and 7 m from middle to middle, so they really
        // stood in a queue.
        for (var i = 1; i < 3; i++)
            Assert.InRange(world.Read<TrafficPathComponent>(cars[i - 1])
                .Progress - world.Read<TrafficPathComponent>(cars[i]).Progress, 5.4f, 7);
        world.Destroy(player);
        city.Run(150);
        // With the road clear, drivers must also forget that they meant to honk.
        Assert.All(cars, car => Assert.Equal(0, world.Read<CarHornComponent>(car).NextHornTime));
        Assert.InRange(city.CountDriving(), 3, 3);
    }

    /// <summary>
    /// A person stands behind the stop line, in front of a car that waits at a red light, or the player's car waits there, too. When the
    /// light is green, the driver gives them some seconds.
    /// </summary>
    [Theory]
    [InlineData("person")]
    [InlineData("player")]
    public void A_driver_at_a_red_light_neither_honks_nor_goes_round(string before)
    {
        using var city = new DrivenCity(1024, 0);
        PhysicsWorld.RunIn(GameLoop.Current);
        var (world, graph) = (city.World, city.Graph);
        city.Run();
        world.AddSystem<TrafficHornSoundSystem, PresentationGroup>();
        var roads = world.Single<RoadMap>();
        // Takes the first path of more than 60 m that leads into a crossroad with a light, so that
        // the car and the one before it fit in front of the line.
        var (path, next) = Enumerable.Range(0, graph.Count).Where(path => graph.GetPathData(path).PathLength > 60)
            .SelectMany(path => graph.GetConnectedPaths(path).ToArray().Select(next => (path, next)))
            .First(way => graph.GetPathData(way.next) is { EntersCrossroad: true, Light: >= 0 });
        var light = graph.GetLight(graph.GetPathData(next).Light);
        var line = roads.Distances.Of(path)[^1];
        // The player's car stands 3 m before the line and the other 16 m before it, so 13 m lie
        // between their middles. With a person, the second car is alone.
        var player = before == "player" ? city.PutPlayer(path, line - 3) : null;
        var car = city.Put(path, line - 16, next);
        if (player == null)
        {
            var person = world.Create();
            world.Add(person, new NpcTypeComponent(NpcType.Player));
            // Two metres along the next path is just behind the line.
            world.Add(person, new LocalTransform(roads.PlaceAt(next, 2).Position, Quaternion.Identity));
        }
        graph.ForceLightState(light.Crossroad, light.Group, LightState.Red);
        city.Run(600);
        var place = world.Read<LocalTransform>(car).Position;
        // The middle of the car must be 2 to 5 m from the line if it stands there first, or 8 to
        // 12 m if the player's car is in front.
        Assert.InRange(Vector3.Distance(place, roads.PlaceAt(path, line).Position), player == null ? 2 : 8, player == null ? 5 : 12);
        graph.ForceLightState(light.Crossroad, light.Group, LightState.Green);
        // Three seconds after green the driver must still be patient, and two seconds later he
        // must have honked. A change to his patience has to stay between these limits.
        city.Run(75);
        Assert.Equal(0, world.Read<CarHornComponent>(car).NextHornTime);
        Assert.InRange(Vector3.Distance(place, world.Read<LocalTransform>(car).Position), 0, 1.5f);
        city.Run(50);
        Assert.True(world.Read<CarHornComponent>(car).NextHornTime > 0);
        // There is no player's car in the case with a person, so this may be null.
        player.Alive()?.Object.DestroyNow();
    }

    /// <summary>
    /// The player's car stands before a crosswalk with a pedestrian on it, perhaps with another player's behind it, and then a car of the
    /// traffic. Until the pedestrian has gone, its driver neither honks nor goes round the players.
    /// </summary>
    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    public void Drivers_wait_behind_a_player_who_lets_somebody_cross(int players)
    {
        using var city = new DrivenCity(1024, 0);
        PhysicsWorld.RunIn(GameLoop.Current);
        city.Run();
        var (world, roads) = (city.World, city.World.Single<RoadMap>());
        world.AddSystem<TrafficHornSoundSystem, PresentationGroup>();
        var (path, next) = Enumerable.Range(0, city.Graph.Count).Where(path => city.Graph.GetPathData(path).PathLength > 60)
            .SelectMany(path => city.Graph.GetConnectedPaths(path).ToArray().Select(next => (path, next)))
            .First(way => city.Graph.GetPathData(way.next) is { EntersCrossroad: true, Light: < 0 });
        // The players stand 3 m and 17 m before the line. The traffic's car is put 20 or 34 m
        // before it, so it starts 17 m behind the last of them in both cases.
        var waiting = Enumerable.Range(0, players).Select(i => city.PutPlayer(path, roads.Distances.Of(path)[^1] - 3 - i * 14)).ToList();
        var player = waiting[0];
        // Puts a driver into the first car, a little above its middle.
        var driver = new SceneObject("driver") { Transform = { Position = player.Position + new Vector3(0, 0.4f, 0) } };
        driver.Add<RuntimeEntityAuthoring>();
        var pedestrian = world.Create();
        world.Add(pedestrian, new NpcTypeComponent(NpcType.Npc));
        // The pedestrian is marked as crossing, 2 m behind the line, which gives the player a
        // visible reason to wait.
        world.Add(pedestrian, new StateComponent(ActionState.CrossingTheRoad));
        world.Add(pedestrian, new LocalTransform(roads.PlaceAt(next, 2).Position, Quaternion.Identity));
        world.CullPoint = player.Position;
        var car = city.Put(path, roads.Distances.Of(path)[^1] - 6 - players * 14, next);
        // Eight seconds let the car close up and stop. Its place is noted only then, so that the
        // next ten seconds show whether it creeps on or goes round.
        city.Run(200);
        var place = world.Read<LocalTransform>(car).Position;
        city.Run(250);
        Assert.InRange(Vector3.Distance(place, world.Read<LocalTransform>(car).Position), 0, 0.5f);
        Assert.Equal(0, world.Read<CarHornComponent>(car).NextHornTime);
        world.Destroy(pedestrian);
        var hasHonked = false;
        for (var frame = 0; frame < 250; frame++)
        {
            city.Run();
            // Remembers a horn that was due in any of the frames, even if the time has been reset
            // by the end.
            hasHonked |= world.Read<CarHornComponent>(car).NextHornTime > 0;
        }
        Assert.True(hasHonked);
        // Behind one player the car must have moved on by at least 1 m. Behind two it may still be
        // standing, so the lower bound is zero.
        Assert.InRange(Vector3.Distance(place, world.Read<LocalTransform>(car).Position), players == 1 ? 1 : 0, 100);
        waiting.ForEach(static body => body.Object.DestroyNow());
        driver.DestroyNow();
    }

    /// <summary>The player is indoors for five minutes, in which nothing in the city moves.</summary>
    [Fact]
    public void After_a_visit_indoors_the_traffic_goes_on_as_before()
    {
        using var city = new DrivenCity(1024, 300);
        city.World.AddSystem<TrafficHornSoundSystem, PresentationGroup>();
        city.Run(1000);
        var cars = new List<Entity>();
        Visit(city, (car, _) => cars.Add(car));
        // The number of drivers who are about to honk before the visit, as a measure for
        // afterwards.
        var before = CountHorns();
        city.Simulation.SetResting(true);
        // The clock runs on for 300 s while the city rests, so times that were noted before would
        // look long overdue unless the rest is allowed for.
        for (var end = Time.Now + 300; Time.Now < end;)
            city.Run();
        city.Simulation.SetResting(false);
        city.Run(50);
        // The pause must not count as standing, or cars would be removed as stuck.
        Assert.DoesNotContain(cars, car => !city.World.Exists(car));
        Assert.InRange(CountHorns(), 0, before);

        // A time in the past doesn't count, only horns that are still to come.
        int CountHorns() => cars.Count(car => city.World.TryRead<CarHornComponent>(car, out var horn) && horn.NextHornTime > Time.Now);
    }

    /// <summary>
    /// A car that wants to turn left and the player, who comes from the opposite direction, both have green. The player drives at 50 km/h,
    /// <paramref name="away"/> metres before the line, or has also waited there and starts a second later than a car would.
    /// </summary>
    [Theory]
    [InlineData(45)]
    [InlineData(20)]
    [InlineData(0)]
    public void A_car_turns_left_behind_the_oncoming_player(float away)
    {
        using var city = new DrivenCity(1024, 0);
        PhysicsWorld.RunIn(GameLoop.Current);
        city.Run();
        var (world, graph) = (city.World, city.Graph);
        var roads = world.Single<RoadMap>();
        // Lists for each path those that lead into it and are longer than 55 m. The longest
        // approach needs 45 + 2.2 m before the line, so the player fits on them.
        var before = Enumerable.Range(0, graph.Count).Where(path => roads.Distances.Of(path)[^1] > 55)
            .SelectMany(path => graph.GetConnectedPaths(path).ToArray().Select(next => (path, next)))
            .ToLookup(static way => way.next, static way => way.path);
        // Looks for a left turn, which has a negative turn value, that meets a path going straight
        // on. Their directions have a dot product below -0.9, so they are nearly opposite, and
        // both have lights and a long enough approach.
        var (left, ahead) = Enumerable.Range(0, graph.Count)
            .Where(path => graph.GetPathData(path) is { EntersCrossroad: true, Light: >= 0 } && roads.Distances.TurnOf(path) < 0)
            .SelectMany(path => roads.Distances.MeetingsOf(path).Select(meeting => (path, meeting.Path)))
            .First(way => graph.GetPathData(way.Path) is { EntersCrossroad: true, Light: >= 0 } && before[way.path].Any()
                && before[way.Path].Any() && roads.Distances.TurnOf(way.Path) == 0
                && Vector3.Dot(roads.PlaceAt(way.path, 0).Direction, roads.PlaceAt(way.Path, 0).Direction) < -0.9f);
        var (own, his) = (before[left].First(), before[ahead].First());
        var line = roads.Distances.Of(his)[^1];
        var car = city.Put(own, roads.Distances.Of(own)[^1] - 4, left);
        // Waits for a running green to end and then for the next one to begin, so that the whole
        // green phase lies ahead.
        while (HasGreen())
            city.Run();
        while (!HasGreen())
            city.Run();
        if (away > 0)
            city.Run(10);
        // The position is that of the car's middle, so 2.2 m are added for its front to be the
        // given distance from the line. A waiting player stands still for 1.25 s more.
        var (at, speed, start) = (line - away - 2.2f, away > 0 ? 50 / 3.6f : 0, Time.Now + 1.25);
        var player = city.PutPlayer(his, at);
        var passed = 0f;
        for (var frame = 0; frame < 500 && passed == 0; frame++)
        {
            // A waiting player gains 3 m/s each second and reaches 50 km/h after about 4.6 s. One
            // who is already that fast stays so.
            speed = MathF.Min(speed + (Time.Now > start ? 3 * DrivenCity.Step : 0), 50 / 3.6f);
            at += speed * DrivenCity.Step;
            // Beyond the line the position is counted from the start of the path across the
            // crossroad.
            city.Drive(player, at < line ? his : ahead, at < line ? at : at - line);
            city.Run();
            // Notes how far the player is past the line when the other car begins its turn. A turn
            // made too early gives a negative number, and none at all leaves zero.
            if (world.Read<TrafficPathComponent>(car).CurrentGlobalPathIndex == left)
                passed = at - line;
        }
        player.Object.DestroyNow();
        // The player must be within 4 m of the end of the stretch where the two paths meet, or
        // beyond it.
        Assert.InRange(passed, roads.Distances.MeetingsOf(left).Find(meeting => meeting.Path == ahead).End - 4, 100);

        bool HasGreen() => graph.LightOf(left) == LightState.Green && graph.LightOf(ahead) == LightState.Green;
    }

    /// <summary>Both cars arrive at the same time, unless somebody on the crosswalk stops the one that would go first.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Without_lights_the_car_from_the_right_goes_first(bool hasToWait)
    {
        using var city = new DrivenCity(1024, 0);
        var world = city.World;
        city.Run();
        var roads = world.Single<RoadMap>();
        var graph = roads.Graph;
        var entering = Enumerable.Range(0, graph.Count)
            .Where(path => graph.GetPathData(path) is { EntersCrossroad: true, Light: < 0 }).ToList();
        // Lists the approaches of more than 30 m by the path they lead into, so that the cars can
        // be placed 12 m before the line.
        var before = Enumerable.Range(0, graph.Count)
            .SelectMany(path => graph.GetConnectedPaths(path).ToArray().Select(next => (path, next)))
            .Where(way => roads.Distances.Of(way.path)[^1] > 30).ToLookup(way => way.next, way => way.path);
        var tried = 0;
        foreach (var path in entering)
            foreach (var meeting in roads.Distances.MeetingsOf(path).ToArray())
            {
                var (own, other) = (roads.PlaceAt(path, 0), roads.PlaceAt(meeting.Path, 0));
                // Points to the right of the car's heading: (0, 0, 1) gives (1, 0, 0).
                var right = new Vector3(own.Direction.Z, 0, -own.Direction.X);
                // Tries at most five crossings. The other path must start at least 3 m to the
                // right and lead to the left, and both need the same priority, or that would
                // decide instead of the side.
                if (tried == 5 || !entering.Contains(meeting.Path) || !before[path].Any() || !before[meeting.Path].Any()
                    || graph.GetPathData(path).Priority != graph.GetPathData(meeting.Path).Priority
                    || Vector3.Dot(other.Direction, -right) < 0.9f || Vector3.Dot(other.Position - own.Position, right) < 3)
                    continue;
                tried++;
                var pedestrian = world.Create();
                world.Add(pedestrian, new LocalTransform(roads.PlaceAt(meeting.Path, 2).Position, Quaternion.Identity));
                // Without a type the entity is just a place that drivers don't heed. With it,
                // somebody stands in the way of the car from the right.
                if (hasToWait)
                    world.Add(pedestrian, new NpcTypeComponent(NpcType.Npc));
                var left = Put(before[path].First(), path, 12);
                var fromRight = Put(before[meeting.Path].First(), meeting.Path, 12);
                // Stops as soon as one of the cars enters the crossroad, so the check below sees
                // who was first. If neither does within 400 frames, it fails.
                for (var i = 0; i < 400 && IsBefore(left, path) && IsBefore(fromRight, meeting.Path); i++)
                    city.Run();
                Assert.False(hasToWait ? IsBefore(left, path) : IsBefore(fromRight, meeting.Path),
                    $"On paths {path} and {meeting.Path} no car or the wrong one went first.");
                // Clears the crossing for the next pair and runs a frame before it is set up.
                world.Destroy(left);
                world.Destroy(fromRight);
                world.Destroy(pedestrian);
                city.Run();
            }
        Assert.True(tried > 2, $"Only {tried} such crossings were found.");

        // True until the car is on the given path. It would be true again once the car has left
        // that path, so it must be asked in the frame of the entry.
        bool IsBefore(Entity car, int path) => world.Read<TrafficPathComponent>(car).CurrentGlobalPathIndex != path;

        Entity Put(int path, int next, float away) => city.Put(path, roads.Distances.Of(path)[^1] - away, next);
    }
}
