using CitySim.Traffic;
using CitySim.Traffic.Parking;

namespace CitySim.Crowd.Stops;

/// Lets drivers get out where their cars have parked, and shows others that a car waits there. Who comes for it drives off.
[UpdateIn<FrameStartGroup>, Before<PedestrianNodeSystem>]
public sealed class ParkedCarSystem : GameSystem
{
    /// Metres from the place on the pavement to the seat at its side.
    const float Aside = 2.2f;

    protected override void OnCreate()
    {
        Require<PavementsReference>();
        Require<RoadMap>();
    }

    /// Cars wait for people from now on.
    protected override void OnStartRunning() =>
        World.SetConfig(World.Config<TrafficParkingConfig>() with { ParkingIdleType = ParkingIdleType.WaitForPedestrian });

    protected override void OnUpdate()
    {
        var pavements = World.Single<PavementsReference>().Value;
        var roads = World.Single<RoadMap>();
        // Also those wait that have stood there since the player came near.
        for (var place = 0; place < roads.Graph.Places.Length; place++)
            if (roads.Graph.Places[place].PedestrianNode is var there and >= 0)
                pavements.Open(there, roads.Parking.IsWaiting(place));
        while (roads.Parking.GotOut.TryDequeue(out var driver))
            World.System<PedestrianSpawnerSystem>().LetOut(driver.Node, SeatAt(pavements, driver.Node), CrowdMove.Sit,
                World.Config<CrowdCatalogue>().DriverOf(driver.Car));
    }

    /// He has come to the place where a car was. False when it has gone without him.
    internal bool TryGetIn(int node) => World.Single<RoadMap>().Parking.TryGetIn(node);

    /// Where one sits down whom nobody sees any more.
    internal static Vector3 SeatAt(Pavements pavements, int node) => pavements.Graph[node].Position + pavements.Graph[node].Ahead * Aside;
}
