/*
 * Plays police chases in a simulated city and checks when they begin, how close the cars stay, and
 * what ends them. In the first test the player moves along a route from RouteThrough, one step per
 * frame, while the chase reacts; in the others he stands still, set up by Hunt, which starts the
 * chase directly. The scene needs a local player and a camera tagged MainCamera, both in place
 * before the city runs. Graphics.FromAbove and the event subscriptions are shared by the whole
 * process, so tests that set them also clear them.
 */
using System.Numerics;
using CitySim.Core;
using CitySim.Damage;
using CitySim.Navigation;
using CitySim.Police;
using CitySim.Roads;
using CitySim.Traffic;
using Core.Ways;
using Engine;
using Engine.Drawing;
using Engine.Entities;
using Engine.Physics;

namespace CityTests;

/// <summary>Patrol cars chase a player who runs people down.</summary>
public class ChaseTests
{
    [Fact]
    public void A_police_chase_keeps_up_in_bends_and_ends_when_the_player_is_faster()
    {
        using var city = new DrivenCity(1024, 150, reach: 300);
        var loop = GameLoop.Current;
        PhysicsWorld.RunIn(loop);
        var packet = new FramePacket();
        loop.Render += () => Graphics.Collect(packet);
        // The box is 1 m thick with its centre at -0.5, which puts its top at y = 0, the height of
        // the street.
        var ground = new SceneObject("ground").Add<BoxCollider>();
        (ground.Size, ground.Center) = (new(2000, 1, 2000), new(0, -0.5f, 0));
        var camera = new SceneObject("camera") { Tag = "MainCamera" }.Add<Camera>();
        var player = new SceneObject("player").Add<RuntimeEntityAuthoring>();
        player.IsLocalPlayer = true;
        var chase = city.World.System<ChaserController>();
        // The route is about 3300 m long. The first loop ends at 1300 m, within the part with
        // bends, and the second at 3200 m, before the route runs out.
        var route = RouteThrough(city.Graph, bends: 1400, away: 1900);
        var (way, fastest) = (0f, 20f);
        // A step of 0 puts player and camera at the start of the route before the first frame
        // runs.
        Flee(0);
        city.Run(10);
        Assert.False(chase.IsChasing);
        // A death starts a chase only if the player caused it. The event takes effect at once: no
        // frame runs between sending it and the check.
        MetrovaEvent.SendEvent(CityEvents.PedestrianDied, Vector3.Zero, (int)FactionType.City);
        Assert.False(chase.IsChasing);
        MetrovaEvent.SendEvent(CityEvents.PedestrianDied, Vector3.Zero, (int)FactionType.Player);
        Assert.True(chase.IsChasing);

        var log = new List<string>();
        var (near, frames) = (0, 0);
        for (var frame = 0; way < 1300; frame++, frames++)
        {
            Flee(SpeedAt(way) * DrivenCity.Step);
            city.Run();
            Assert.InRange(chase.Cars.Length, 0, 3);
            // Without any car the distance is taken as 999 m, so such a frame counts as one in
            // which the police weren't near.
            var distance = chase.Cars.ToArray().Select(car => Vector3.Distance(car.Car.Transform.Position, player.Transform.Position))
                .DefaultIfEmpty(999).Min();
            near += distance < 35 ? 1 : 0;
            // Every 50 frames a line on all cars is noted, so that a failure shows how the chase
            // went.
            if (frame % 50 == 0)
                log.Add($"{frame * DrivenCity.Step:0} s: " + string.Join(" | ", chase.Cars.ToArray().Select(car =>
                    $"{car.State} {Vector3.Distance(car.Car.Transform.Position, player.Transform.Position):0} m, {car.Car.Speed:0} m/s")));
        }
        Assert.True(near > frames / 4, $"The police were near the player for only {near} of {frames} frames.\n{string.Join('\n', log)}");

        // From here on the player drives faster than the officers dare.
        for (fastest = 30; way < 3200 && chase.IsChasing;)
        {
            Flee(SpeedAt(way) * DrivenCity.Step);
            city.Run();
        }
        // The loop also stops at 3200 m, so this tells whether the chase really ended before that.
        Assert.False(chase.IsChasing);
        // With the camera pointed straight up, the street is out of its view. The remaining cars
        // must be gone within 200 frames.
        camera.Transform.LookAt(camera.Transform.Position + Vector3.UnitY);
        city.Run(200);
        Assert.Equal(0, chase.Cars.Length);
        MetrovaEvent.Clear();
        foreach (var thing in new[] { player.Object, camera.Object, ground.Object })
            thing.DestroyNow();

        // Returns the speed in m/s: slower before a bend.
        float SpeedAt(float way)
        {
            // A bend is a turn of more than about 18 degrees (a cosine below 0.95) between here
            // and 8 or 16 m ahead. The player then drives at 40 %: 8 m/s instead of 20, or 12
            // instead of 30 in the second part.
            var (_, here) = At(way);
            var isBend = Vector3.Dot(here, At(way + 8).Direction) < 0.95f || Vector3.Dot(here, At(way + 16).Direction) < 0.95f;
            return isBend ? fastest * 0.4f : fastest;
        }

        // Moves the player along the route, with the camera behind him.
        void Flee(float step)
        {
            // The test's progress, way, grows only here, so both loops depend on this call to end.
            way += step;
            var (place, direction) = At(way);
            player.Transform.Position = place;
            camera.Transform.Position = player.Transform.Position - direction * 7 + new Vector3(0, 3, 0);
            camera.Transform.LookAt(player.Transform.Position + Vector3.UnitY);
        }

        (Vector3 Place, Vector3 Direction) At(float left)
        {
            // Walks along the route, using up its segments, until the rest of the distance fits
            // into one. With points at 0, 10 and 30 m on a line, 14 m uses up the first 10 m and
            // returns the place 4 m beyond the second point. Past the last point the last segment
            // is simply prolonged.
            var at = 1;
            while (at < route.Count - 1 && Vector3.Distance(route[at - 1], route[at]) is var length && left > length)
            {
                left -= length;
                at++;
            }
            var direction = Vector3.Normalize(route[at] - route[at - 1]);
            return (route[at - 1] + direction * left, direction);
        }
    }

    /// <summary>
    /// The player stands in a yard between houses, farther from all streets than the officers leave them. The chase goes on for a while,
    /// but not for ever.
    /// </summary>
    [Fact]
    public void A_chase_ends_when_the_player_stays_where_the_police_cannot_get()
    {
        using var city = new DrivenCity(1024, 0, reach: 300);
        var roads = city.World.Single<RoadMap>().Places;
        // Tries points 10 m apart, from -400 to 390 m on both axes, and takes the one whose
        // nearest road place is closest to 40 m away.
        var yard = (from x in Enumerable.Range(-40, 80) from z in Enumerable.Range(-40, 80) select new Vector3(x * 10, 0, z * 10))
            .MinBy(place => MathF.Abs(roads.Min(road => Vector3.Distance(road.Position, place)) - 40));
        var map = new MapFromAbove(new Vector2(-512, -512));
        // C#'s remainder keeps the sign, so sides 0 to 3 are shifted by (-15, 0), (0, -15), (15,
        // 0) and (0, 15). Each house has its long side along the yard, and the ends overlap at the
        // corners, which closes the ring.
        for (var side = 0; side < 4; side++)
            map.AddHouse(new Vector2(yard.X + (side - 1) % 2 * 15, yard.Z + (side - 2) % 2 * 15), new Vector2(side % 2 == 0 ? 8 : 38,
                side % 2 == 0 ? 38 : 8), 0, 12);
        Graphics.FromAbove = map;
        using var hunt = new Hunt(city, yard);
        // After 55 s the chase must still be on with three cars; after 90 s in all it must be
        // over.
        hunt.Run(55);
        Assert.True(hunt.Chase is { IsChasing: true, Cars.Length: 3 });
        hunt.Run(35);
        // Cleared before the last assertion, so that a chase that fails to end doesn't leave these
        // houses to other tests.
        Graphics.FromAbove = null;
        Assert.False(hunt.Chase.IsChasing);
    }

    /// <summary>Nobody can walk within 5 m of the player, until the ground is opened.</summary>
    [Fact]
    public void Officers_wait_side_by_side_until_they_can_arrest_the_player()
    {
        using var city = new DrivenCity(1024, 0, reach: 300);
        city.AddPeople(0);
        var road = city.World.Single<RoadMap>().Places.MinBy(static place => place.Position.Length()).Position;
        // The test keeps the map it hands to the loader, because it changes the ground during the
        // chase.
        var map = city.World.System<NavMeshObstacleLoader>().Ways = new WayMap();
        Lay(free: 5);
        using var hunt = new Hunt(city, road);
        var isCaught = false;
        MetrovaEvent.Subscribe(CityEvents.PlayerCaught, () => isCaught = true);
        Run(40);
        var officers = new List<Vector3>();
        foreach (var rows in city.World.Query().All<ChaserOfficer, LocalTransform>())
            foreach (var i in rows)
                officers.Add(rows.Read<LocalTransform>()[i].Position);
        Assert.Equal((3, false), (officers.Count, isCaught));
        Assert.All(officers, officer => Assert.InRange(Vector3.Distance(officer, road), 4.5f, 8));
        // Each officer is within 0.5 m of himself, so a single match means that nobody else stands
        // in the same place.
        Assert.All(officers, officer => Assert.Single(officers, other => Vector3.Distance(officer, other) < 0.5f));
        // No distance is less than 0, so this closes nothing and replaces the blocked ground by
        // open ground. The officers then have 8 s to reach the player.
        Lay(free: 0);
        Run(8);
        MetrovaEvent.Clear();
        Assert.True(isCaught);

        // People walk on while their way is searched in the background. On a busy machine that takes longer than these short frames.
        void Run(float seconds)
        {
            for (var left = seconds; left > 0; left -= DrivenCity.Step)
            {
                hunt.Run(DrivenCity.Step);
                // Waiting for a search of its own after each frame gives the background work time
                // that the short simulated frames don't.
                map.Find(road, road).Wait();
            }
        }

        void Lay(float free)
        {
            // Lays 4 by 4 tiles around the origin. Index i stands for column i % Cells and row i /
            // Cells, and dividing by CellsPerMetre turns these into metres from the tile's corner.
            // Cells nearer to the player than the given radius are closed; the others keep height
            // 0.
            for (var column = -2; column < 2; column++)
                for (var row = -2; row < 2; row++)
                {
                    var corner = new Vector2(column, row) * WayGround.Size;
                    var heights = new short[WayGround.Cells * WayGround.Cells];
                    for (var i = 0; i < heights.Length; i++)
                        if (Vector2.Distance(corner + new Vector2(i % WayGround.Cells, i / WayGround.Cells) / WayGround.CellsPerMetre,
                            new Vector2(road.X, road.Z)) < free)
                            heights[i] = WayGround.Closed;
                    map.Add(new WayGround(column, row, heights)).Wait();
                }
        }
    }

    /// <summary>The player shoots every officer who gets out, and stays where he is.</summary>
    [Fact]
    public void Officers_who_are_dead_are_replaced_and_chase_nobody()
    {
        using var city = new DrivenCity(1024, 0, reach: 300);
        city.AddPeople(0);
        var road = city.World.Single<RoadMap>().Places.MinBy(static place => place.Position.Length());
        using var hunt = new Hunt(city, road.Position);
        // Asking for AliveTag keeps bodies without it from being shot and counted again.
        var officers = city.World.Query().All<ChaserOfficer, AliveTag>();
        var killed = 0;
        for (var second = 0; second < 90; second++)
        {
            hunt.Run(1);
            foreach (var rows in officers)
                foreach (var i in rows)
                {
                    city.World.System<EntityDamageEventConsumerSystem>().Add(
                        new DamageHitData(rows.Entities[i], 99, Vector3.UnitZ, default));
                    killed++;
                }
        }
        // A chase has three cars at a time in the tests above, so a fourth victim means that
        // someone was replaced. The upper limit shows that replacements don't come without end.
        Assert.InRange(killed, 4, 20);
        Assert.False(hunt.Chase.IsChasing);
    }

    /// <summary>A chase for a player who stands at a place.</summary>
    sealed class Hunt : IDisposable
    {
        readonly DrivenCity city;
        readonly SceneObject player = new("player"), camera = new("camera") { Tag = "MainCamera" };

        /// <summary>
        /// The order matters: player and camera are placed first, then one frame runs so that the
        /// systems meet them, and then the chase starts without anyone having been run over.
        /// </summary>
        internal Hunt(DrivenCity city, Vector3 place)
        {
            this.city = city;
            city.PaveAll();
            var packet = new FramePacket();
            GameLoop.Current.Render += () => Graphics.Collect(packet);
            player.Transform.Position = place;
            player.Add<RuntimeEntityAuthoring>().IsLocalPlayer = true;
            camera.Add<Camera>();
            camera.Transform.Position = place + new Vector3(0, 3, -7);
            camera.Transform.LookAt(place + Vector3.UnitY);
            city.Run();
            Chase.StartChase();
        }

        internal ChaserController Chase => city.World.System<ChaserController>();

        /// <summary>
        /// The number of frames is cut to a whole number. Passing DrivenCity.Step itself runs
        /// exactly one frame.
        /// </summary>
        internal void Run(float seconds) => city.Run((int)(seconds / DrivenCity.Step));

        /// <summary>
        /// Removes the two scene objects only. The city belongs to the test, whose using
        /// declarations dispose of the hunt first.
        /// </summary>
        public void Dispose()
        {
            player.DestroyNow();
            camera.DestroyNow();
        }
    }

    /// <summary>
    /// Returns the points of a route along the lanes. For <paramref name="bends"/> metres it turns at every second crossroad; then it goes
    /// straight on for <paramref name="away"/> metres.
    /// </summary>
    static List<Vector3> RouteThrough(PathGraph graph, float bends, float away)
    {
        // Starts on a lane outside crossroads that is longer than 60 m. Place < 0 is asked of this
        // path and of each later one.
        var path = Enumerable.Range(0, graph.Count)
            .First(path => graph.GetPathData(path) is { EntersCrossroad: false, PathLength: > 60, Place: < 0 });
        var (points, from) = (new List<Vector3>(), Vector3.Zero);
        for (var (left, turn) = (bends + away, 0); left > 0; turn++)
        {
            // Points closer than 0.1 m to the last one are skipped, for example where one path
            // begins at the end of another. The distance between neighbours is thus never zero,
            // which the caller needs to get a direction from them.
            foreach (ref readonly var node in graph.GetRouteNodes(path))
                if (points.Count == 0 || Vector3.Distance(points[^1], node.Position) > 0.1f)
                    points.Add(node.Position);
            left -= graph.GetPathData(path).PathLength;
            var next = graph.GetConnectedPaths(path).ToArray().Where(next => graph.GetPathData(next).Place < 0).ToArray();
            // While bends are wanted, turn / 2 changes the choice at every second path: with three
            // ways on, turns 0 to 5 take 0, 0, 1, 1, 2, 2. Afterwards the path is taken whose end
            // is farthest from the last point of that first part, which leads away from it.
            if (left > away)
                (path, from) = (next[turn / 2 % next.Length], points[^1]);
            else
                path = next.MaxBy(path => Vector3.Distance(graph.GetRouteNodes(path)[^1].Position, from));
        }
        return points;
    }
}
