/*
 * Puts cars into deadlocks on an otherwise empty city and checks that they drive out of them. The
 * tests search the road graph for fitting places, set cars there by path and progress, and mostly
 * hand them to Resolve, which runs the city, watches for contact and destroys the cars afterwards.
 * The places of one test share one city, so cars must be gone before the next are put.
 * Distances.Of(path)[^1] serves throughout as the length of a path.
 */
using System.Numerics;
using CitySim.Core;
using CitySim.Roads;
using CitySim.Traffic;
using CitySim.Traffic.Avoidance;
using Engine.Entities;

namespace CityTests;

/// <summary>Cars that block each other must get free by themselves, even while the player looks on. No car is removed here.</summary>
public sealed class KnotTests : IDisposable
{
    /// <summary>
    /// Counted in frames: 750 steps of 0.04 s.
    /// </summary>
    const int HalfAMinute = 750;

    readonly DrivenCity city = new(1024, 0);

    public KnotTests()
    {
        // Limits this high are never reached in a test, so a stuck car stays until it frees itself
        // or the test fails.
        city.World.SetConfig(new TrafficAntistuckConfig { ObstacleStuckTime = 1e9f, LongestWait = 1e9f });
        city.Run();
    }

    PathGraph Graph => city.Graph;

    RoadMap Roads => city.World.Single<RoadMap>();

    public void Dispose() => city.Dispose();

    /// <summary>
    /// The ways of two cars cross. <paramref name="one"/> and <paramref name="other"/> are the distances in metres from their fronts to the
    /// crossing; negative if the front is past it.
    /// </summary>
    [Theory]
    [InlineData(1, 1)]
    [InlineData(1, 2.5f)]
    [InlineData(-2, 1.2f)]
    public void Two_cars_that_block_each_other_get_free(float one, float other)
    {
        var crosses = Crosses().Take(6).ToList();
        // Without the count, a map with too few crossings would let the test pass untried.
        Assert.Equal(6, crosses.Count);
        // A car's progress is that of its middle, 2.2 m behind its front. With the crossing at 10
        // and a distance of 1, the car is put at 6.8 and its front at 9; with -2 it is put at 9.8
        // and its front at 12.
        foreach (var (path, crossing, progress, crossingProgress) in crosses)
            Resolve(city.Put(path, progress - 2.2f - one, Next(path)), city.Put(crossing, crossingProgress - 2.2f - other, Next(crossing)));
    }

    [Fact]
    public void Four_cars_that_reach_a_crossing_without_lights_together_get_through()
    {
        // Pairs each unlit way into a crossroad with the lanes that lead to it, then groups them
        // by 30 m cells around the middle of the way. Only cells entered from four directions
        // remain.
        var ways = Enumerable.Range(0, Graph.Count).Where(path => Graph.GetPathData(path) is { EntersCrossroad: true, Light: < 0 })
            .SelectMany(path => Before(path).Select(before => (Before: before, Path: path)))
            .GroupBy(way => Vector3.Round(CenterOf(way.Path) / 30)).Where(group => group.DistinctBy(ArmOf).Count() == 4).Take(3);
        var tried = 0;
        // Rounding makes slightly different directions equal: (0.98, 0, 0.1) and (1, 0, 0) are the
        // same arm.
        Vector3 ArmOf((int, int Path) way) => Vector3.Round(Roads.PlaceAt(way.Path, 0).Direction);
        foreach (var crossroad in ways)
        {
            // One car for each arm, all 8 m before the end of their lanes, so that none has a head
            // start.
            Resolve([.. crossroad.DistinctBy(ArmOf)
                .Select(way => city.Put(way.Before, Roads.Distances.Of(way.Before)[^1] - 8, way.Path))]);
            tried++;
        }
        Assert.Equal(3, tried);
    }

    /// <summary>In a sharp bend to the right, a lorry would swing into the lane beside it and hit those who wait there.</summary>
    [Fact]
    public void Lorries_do_not_take_tight_bends()
    {
        const int lorry = 1;
        // A lane needs a second exit, or the lorry would have no choice but the tight bend.
        var lanes = Enumerable.Range(0, Graph.Count).Where(path => Graph.GetPathData(path).PathLength > 30
            && Graph.GetConnectedPaths(path).Length > 1 && Graph.GetConnectedPaths(path).ToArray().Any(IsTight)).Take(5).ToList();
        Assert.Equal(5, lanes.Count);
        // Eight lorries for each lane, 40 in all, give a tight exit more than one chance to be
        // chosen.
        foreach (var lane in lanes.SelectMany(static lane => Enumerable.Repeat(lane, 8)))
        {
            var car = city.Put(lane, 20, model: lorry);
            city.Run();
            Assert.False(IsTight(city.World.Read<TrafficPathComponent>(car).NextGlobalPathIndex));
            city.World.Destroy(car);
        }

        bool IsTight(int path)
        {
            // Compares the first and the last stretch of the path. The cross term is positive for
            // a right turn: from (0, 0, 1) to (1, 0, 0) gives 1. A dot product below -0.35 means a
            // turn of more than about 110 degrees, so a plain right angle isn't tight.
            var nodes = Graph.GetRouteNodes(path);
            var (from, to) = (Vector3.Normalize(nodes[1].Position - nodes[0].Position),
                Vector3.Normalize(nodes[^1].Position - nodes[^2].Position));
            return Graph.GetPathData(path).EntersCrossroad && from.Z * to.X - from.X * to.Z > 0 && Vector3.Dot(from, to) < -0.35f;
        }
    }

    /// <summary>The queue beyond the crossroad is so long that its last cars stand in the crossroad and block another car.</summary>
    [Fact]
    public void A_queue_that_reaches_back_into_a_crossroad_dissolves()
    {
        // The lane beyond must be long enough to hold a queue, and no light may follow it, since a
        // red one could hold the queue for reasons of its own.
        foreach (var (path, crossing, _, crossingProgress) in Crosses().Where(cross => Roads.Distances.Of(Next(cross.Path))[^1] > 60
            && Graph.GetPathData(Next(Next(cross.Path))).Light < 0).Take(4))
        {
            var beyond = Next(path);
            var queue = new List<Entity>();
            // Fills the lane from its end backwards, one car every 6.2 m: on 64 m they stand at
            // 60, 53.8, 47.6 and so on.
            for (var at = Roads.Distances.Of(beyond)[^1] - 4; at > 3; at -= 6.2f)
                queue.Add(city.Put(beyond, at));
            // Continues the queue on the way through the crossroad, where its cars cover the
            // crossing.
            for (var at = Roads.Distances.Of(path)[^1] - 3; at > 3; at -= 6.2f)
                queue.Add(city.Put(path, at, beyond));
            // The blocked car stands 5 m before the crossing, or at the start of its path if that
            // is shorter: 4.5 gives 0.1.
            queue.Add(city.Put(crossing, MathF.Max(crossingProgress - 5, 0.1f), Next(crossing)));
            Resolve([.. queue]);
        }
    }

    /// <summary>The car was pushed <paramref name="aside"/> metres to the right and turned by <paramref name="turned"/> degrees.</summary>
    [Theory]
    [InlineData(2.5f, 20)]
    [InlineData(2, 80)]
    [InlineData(-2.5f, 110)]
    [InlineData(-1, 175)]
    public void A_car_that_was_pushed_off_its_lane_returns_to_it(float aside, float turned)
    {
        // Every 97th place spreads the samples over the map.
        foreach (var place in Roads.Places.Where((_, i) => i % 97 == 0).Take(8))
        {
            var car = city.Put(place.Path, place.Progress);
            // The car is first put on its lane and then moved, so it has a path to return to. A
            // negative offset goes to the left, and the angle is added to the lane's own heading.
            city.Move(car, place.Position + new Vector3(place.Direction.Z, 0, -place.Direction.X) * aside,
                MathF.Atan2(place.Direction.X, place.Direction.Z) + turned * MathF.PI / 180);
            Resolve(car);
            Assert.False(city.World.IsOn<TrafficOutOfPathTag>(car), $"{car} is still off its lane, which it left at {place}.");
        }
    }

    /// <summary>Asserts that within half a minute each car gets away from its place.</summary>
    void Resolve(params Entity[] cars)
    {
        var starts = cars.Select(PlaceOf).ToArray();
        var touching = new HashSet<(Entity, Entity)>();
        var left = new HashSet<Entity>(cars);
        // Ends early once all have left. A car counts as free from the moment it is over 10 m from
        // its start, even if it comes back later.
        for (var frame = 0; frame < HalfAMinute && left.Count > 0; frame++)
        {
            city.Run();
            TrafficTests.FindTouching(city, touching);
            for (var i = 0; i < cars.Length; i++)
                if (Vector3.Distance(starts[i], PlaceOf(cars[i])) > 10)
                    left.Remove(cars[i]);
        }
        Assert.True(left.Count == 0,
            $"Cars that are still there after half a minute: {string.Join(", ", left.Select(car => $"{car} at {PlaceOf(car)}"))}");
        // Getting free by driving through another car doesn't count.
        Assert.Empty(touching);
        foreach (var car in cars)
            city.World.Destroy(car);
        // A frame passes between the removal and the next cars, which callers may put at the same
        // place.
        city.Run();
    }

    Vector3 PlaceOf(Entity car) => city.World.Read<LocalTransform>(car).Position;

    Vector3 CenterOf(int path) => Roads.PlaceAt(path, Roads.Distances.Of(path)[^1] / 2).Position;

    /// <summary>
    /// Takes the first exit, so the path must have one.
    /// </summary>
    int Next(int path) => Graph.GetConnectedPaths(path)[0];

    /// <summary>
    /// Scans the whole graph on each call. The minimum of 20 m leaves room for a car put 8 m before
    /// the end.
    /// </summary>
    IEnumerable<int> Before(int path) => Enumerable.Range(0, Graph.Count).Where(before => Roads.Distances.Of(before)[^1] > 20
        && !Graph.GetPathData(before).EntersCrossroad && Graph.GetPathData(before).ConnectedPathIndex < 0
        && Graph.GetConnectedPaths(before).Contains(path));

    /// <summary>Returns pairs of paths without lights that cross at about a right angle, with the place of the crossing on each.</summary>
    IEnumerable<(int Path, int Crossing, float Progress, float CrossingProgress)> Crosses()
    {
        // The comparison of indices yields a pair from its lower path only: 3 with 7, but not 7
        // with 3. A null from Meet fails the pattern and drops the pair.
        for (var path = 0; path < Graph.Count; path++)
            if (Graph.GetPathData(path) is { EntersCrossroad: true, Light: < 0 })
                foreach (var meeting in Roads.Distances.MeetingsOf(path))
                    if (meeting.Path > path && Graph.GetPathData(meeting.Path) is { Light: < 0 }
                        && Meet(path, meeting.Path) is var (progress, crossingProgress) && progress > 4 && crossingProgress > 4)
                        yield return (path, meeting.Path, progress, crossingProgress);
    }

    (float, float)? Meet(int path, int crossing)
    {
        // Tries points every 0.25 m on both paths. At a crossing the nearest two are less than 0.3
        // m apart, so it isn't stepped over. The first hit decides: below 0.4 the paths meet at 66
        // degrees or more, otherwise the result is null.
        for (var progress = 0f; progress < Roads.Distances.Of(path)[^1]; progress += 0.25f)
            for (var other = 0f; other < Roads.Distances.Of(crossing)[^1]; other += 0.25f)
                if (Roads.PlaceAt(path, progress) is var a && Roads.PlaceAt(crossing, other) is var b
                    && Vector3.Distance(a.Position, b.Position) < 0.3f)
                    return MathF.Abs(Vector3.Dot(a.Direction, b.Direction)) < 0.4f ? (progress, other) : null;
        return null;
    }
}
