/*
 * Checks how cars with simulated wheels drive through a crossroad and use a car park. Both tests
 * pave the city, look for its busiest spot and set the cull point there, then watch the cars
 * nearby frame by frame. They collect counts and distances first and judge them after the last
 * frame, mostly as shares, since single cars may deviate.
 */
using System.Numerics;
using System.Runtime.InteropServices;
using CitySim.Core;
using CitySim.Roads;
using CitySim.Roads.Records;
using CitySim.Traffic;
using CitySim.Traffic.Avoidance;
using CitySim.Traffic.Parking;
using CitySim.Traffic.Wheels;
using Engine;
using Engine.Entities;
using Engine.Physics;

namespace CityTests;

public class WheelTests
{
    /// <summary>Runs two minutes at a busy crossroad.</summary>
    [Fact]
    public void Cars_with_simulated_wheels_keep_their_lanes()
    {
        using var city = new DrivenCity(1024, 500, usesWorkers: false);
        city.PaveAll();
        var world = city.World;
        // The cars need time to spread out, because the crossroad is chosen by where they are at
        // that moment.
        city.Run(150);
        var middle = BusiestCrossroad(city);
        world.CullPoint = middle;
        var (near, rolling, lost, bends, leansOut, brakes, dips, moves) = (0, 0, 0, 0, 0, 0, 0, 0);
        var aside = new List<float>();
        for (var frame = 0; frame < 3000; frame++)
        {
            city.Run();
            foreach (var rows in world.Query().All<TrafficTag, VehicleInput, LocalTransform>())
                foreach (var i in rows)
                {
                    var place = rows.Read<LocalTransform>()[i].Position;
                    if (Vector3.Distance(place, middle) > 26)
                        continue;
                    // From here on the counters count a car once per frame, not once per car. One
                    // that stays for 100 frames adds 100.
                    near++;
                    if (!rows.IsOn<VehicleOutput>(i))
                        continue;
                    rolling++;
                    lost += rows.IsOn<TrafficOutOfPathTag>(i) ? 1 : 0;
                    var speed = rows.Read<SpeedComponent>()[i].Value;
                    moves += speed > 1 ? 1 : 0;
                    var lifts = rows.Read<VehicleOutput>()[i].Lifts;
                    // Speed times turning is the sideways pull, and its sign tells the direction
                    // of the bend. A car leans outwards if X + Z minus Y + W has the same sign: a
                    // pull of 3 with a difference of 0.05 gives 0.15 and counts, a difference of
                    // -0.05 doesn't.
                    var pull = speed * rows.Read<TrafficMovementComponent>()[i].Turning;
                    if (MathF.Abs(pull) > 2)
                        (bends, leansOut) = (bends + 1, leansOut + (pull * (lifts.X + lifts.Z - lifts.Y - lifts.W) > 0 ? 1 : 0));
                    if (rows.Read<VehicleInput>()[i].Brake > 0.2f && speed > 2)
                        (brakes, dips) = (brakes + 1, dips + (lifts.X + lifts.Y > lifts.Z + lifts.W ? 1 : 0));
                    var on = rows.Read<TrafficPathComponent>()[i];
                    var lane = world.Single<RoadMap>().PlaceAt(on.CurrentGlobalPathIndex, on.Progress);
                    // The vector is the lane's direction turned by a right angle, so only the
                    // distance to the side remains. For a lane along (0, 0, 1) it is (1, 0, 0),
                    // and a car 0.4 m off in x adds 0.4, however far it is along z.
                    aside.Add(MathF.Abs(Vector3.Dot(place - lane.Position, new Vector3(lane.Direction.Z, 0, -lane.Direction.X))));
                }
        }
        aside.Sort();
        Assert.True(rolling > 4000 && rolling > near * 0.95f, $"The wheels of {rolling} of {near} cars turn.");
        Assert.InRange(moves, rolling / 5, rolling);
        Assert.True(bends > 200 && leansOut > bends * 0.85f, $"{leansOut} of {bends} cars lean outwards in bends.");
        Assert.True(brakes > 200 && dips > brakes * 0.8f, $"{dips} of {brakes} braking cars dip.");
        Assert.Equal(0, lost);
        // Reads the 95th percentile from the sorted list: of 5000 samples, number 4750. The check
        // for more than 4000 rolling cars comes first and ensures that the list isn't empty.
        Assert.InRange(aside[aside.Count * 95 / 100], 0, 0.7f);
    }

    /// <summary>Runs four minutes beside the largest car park, whose places attract more drivers than usual.</summary>
    [Fact]
    public void Cars_with_simulated_wheels_get_into_narrow_parking_places_and_out_again()
    {
        using var city = new DrivenCity(1024, 300, usesWorkers: false, change: static network =>
        {
            // The nodes are changed through references into the list's own storage. The list must
            // not grow or shrink during this loop.
            foreach (ref var node in CollectionsMarshal.AsSpan(network.Nodes))
                if (node.Type == TrafficNodeType.Parking)
                    node = node with { Weight = node.Weight * 8 };
        });
        city.PaveAll();
        var world = city.World;
        world.SetConfig(new TrafficParkingConfig { IdleDuration = new(5, 20), ParkedShare = 0.7f });
        var places = city.Graph.Places.ToArray();
        var middle = places.MaxBy(place => places.Count(other => Vector3.Distance(place.Position, other.Position) < 30)).Position;
        // Holds indices into places, the same numbers that parking.Place is compared with below.
        var near = Enumerable.Range(0, places.Length).Where(place => Vector3.Distance(places[place].Position, middle) < 30).ToHashSet();
        world.CullPoint = middle;
        var (parked, left, touching) = (new HashSet<int>(), new HashSet<int>(), new HashSet<(Entity, Entity)>());
        var farthest = 0f;
        for (var frame = 0; frame < 6000; frame++)
        {
            city.Run();
            if (frame % 10 == 0)
                TrafficTests.FindTouching(city, touching);
            // Both sets hold places, not cars, so a place used by several cars counts once. It
            // counts as left only after a car has been seen standing there, so cars that were
            // parked there from the start count too.
            foreach (var rows in world.Query().All<TrafficParkingComponent, VehicleOutput>())
                foreach (var i in rows)
                    if (rows.Read<TrafficParkingComponent>()[i] is var parking
                        && near.Contains(parking.Place) && parking.State == ParkingState.Standing)
                    {
                        parked.Add(parking.Place);
                        farthest = MathF.Max(farthest,
                            Vector3.Distance(places[parking.Place].Position, rows.Read<LocalTransform>()[i].Position));
                    }
                    else if (parking.State == ParkingState.DrivingOut && parked.Contains(parking.Place))
                        left.Add(parking.Place);
        }
        Assert.True(parked.Count > 12 && left.Count > parked.Count * 0.8f,
            $"{near.Count} places, {parked.Count} parked, {left.Count} left");
        Assert.InRange(farthest, 0, 0.7f);
        Assert.Empty(touching);
    }

    /// <summary>
    /// Returns the position of the car on a path into a crossroad that has the most such cars
    /// within 25 m, itself included. That is a place near the crossroad, not its centre. MaxBy
    /// throws if no car is on such a path.
    /// </summary>
    static Vector3 BusiestCrossroad(DrivenCity city)
    {
        var places = new List<Vector3>();
        foreach (var rows in city.Cars)
            foreach (var i in rows)
                if (city.Graph.GetPathData(rows.Read<TrafficPathComponent>()[i].CurrentGlobalPathIndex).EntersCrossroad)
                    places.Add(rows.Read<LocalTransform>()[i].Position);
        return places.MaxBy(place => places.Count(other => Vector3.Distance(place, other) < 25));
    }
}
