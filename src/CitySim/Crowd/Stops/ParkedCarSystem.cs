using CitySim.Traffic;
using CitySim.Traffic.Parking;

namespace CitySim.Crowd.Stops;

/// <summary>Lets drivers get out of parked cars, and opens the pavement nodes of parked cars for people who get in.</summary>
[UpdateIn<FrameStartGroup>, Before<PedestrianNodeSystem>]
public sealed class ParkedCarSystem : GameSystem
{
    /// <summary>Distance in metres from the pavement node to the driver's seat.</summary>
    const float Aside = 2.2f;

    protected override void OnCreate()
    {
        Require<PavementsReference>();
        Require<RoadMap>();
    }

    /// <summary>From now on, parked cars wait for a person instead of driving on by themselves.</summary>
    protected override void OnStartRunning() =>
        World.SetConfig(World.Config<TrafficParkingConfig>() with { ParkingIdleType = ParkingIdleType.WaitForPedestrian });

    protected override void OnUpdate()
    {
        var pavements = World.Single<PavementsReference>().Value;
        var roads = World.Single<RoadMap>();
        // All places are checked, because some cars were already parked when the player came near.
        for (var place = 0; place < roads.Graph.Places.Length; place++)
            if (roads.Graph.Places[place].PedestrianNode is var there and >= 0)
                pavements.Open(there, roads.Parking.IsWaiting(place));
        while (roads.Parking.GotOut.TryDequeue(out var driver))
            World.System<PedestrianSpawnerSystem>().LetOut(driver.Node, SeatAt(pavements, driver.Node), CrowdMove.Sit,
                World.Config<CrowdCatalogue>().DriverOf(driver.Car));
    }

    /// <summary>Lets a person take the parked car at the node. Returns false if it has gone.</summary>
    internal bool TryGetIn(int node) => World.Single<RoadMap>().Parking.TryGetIn(node);

    /// <summary>Returns the position of the driver's seat of a car at this node.</summary>
    internal static Vector3 SeatAt(Pavements pavements, int node) => pavements.Graph[node].Position + pavements.Graph[node].Ahead * Aside;
}
