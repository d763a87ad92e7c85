using Veyra.Protocol;

namespace Veyra.Server.World;

/// <summary>
/// Manages cars that people of the city drive: rivals, thieves, lifts. The client of a player nearby moves each car along the lanes; the
/// server decides which client does so, where the car goes, and whether it waits.
/// </summary>
sealed class Chauffeurs : Feature
{
    /// <summary>Maximum distance in metres between the car and the player whose client moves it.</summary>
    const float Sight = 200;

    /// <summary>Maximum distance in metres at which a player can stop the car.</summary>
    const float Reach = 10;

    /// <summary>Frames between two checks of which player is nearest.</summary>
    const int LookInterval = 15;

    /// <summary>Cars that were sent somewhere and still have a driver.</summary>
    readonly List<Vehicle> all = [];

    /// <summary>Cars that follow a player, on foot or in any vehicle.</summary>
    readonly Dictionary<Vehicle, Citizen> quarries = [];
    int frame;

    public Chauffeurs(GameServer server) : base(server)
    {
        Answer(SceneCmd.TrafficVehicleStop, (citizen, request) => Tell(citizen, request.VehicleEntity, DrivingActions.Waits));
        Answer(SceneCmd.TrafficVehicleContinue, (citizen, request) => Tell(citizen, request.VehicleEntity, DrivingActions.Drives));
    }

    /// <summary>Creates a car with a driver, who is named as in the table Npc.</summary>
    internal Vehicle Put(Scene scene, int kind, string driver, Vector3 place, float turn)
    {
        var vehicle = Server.Features.Get<Vehicles>().Put(scene, kind, place, turn);
        Hire(vehicle, driver);
        return vehicle;
    }

    /// <summary>Puts a new driver, who is named as in the table Npc, into a car.</summary>
    internal Npc Hire(Vehicle vehicle, string driver)
    {
        var person = Server.Features.Get<Neighbours>().Put(vehicle.Scene!, driver, vehicle.Place, vehicle.Turn.Y);
        vehicle.Seats[0].Take(person);
        return person;
    }

    /// <summary>
    /// Sends a car with a driver to a place, where it stops. Without a place, it drives through the streets. The speed is in metres a
    /// second.
    /// </summary>
    internal void Send(Vehicle vehicle, Vector3? to = null, float speed = 14)
    {
        var path = new PathInfo();
        // Clients read the target as x and z in decimetres.
        if (to is { } goal)
            foreach (var along in (ReadOnlySpan<float>)[goal.X, goal.Z])
                path.Path.Add((uint)(int)(along * 10));
        quarries.Remove(vehicle);
        Order(vehicle, path, speed);
    }

    /// <summary>Lets a car follow a player, on foot or in any vehicle, until the player leaves the scene.</summary>
    internal void Chase(Vehicle vehicle, Citizen quarry, float speed = 22)
    {
        quarries[vehicle] = quarry;
        Order(vehicle, WayTo(quarry), speed);
    }

    /// <summary>Returns a path with a single number, which clients read as the entity to follow.</summary>
    static PathInfo WayTo(Citizen quarry) => new() { Path = { (uint)(quarry.Seat?.Vehicle.Entity ?? quarry.Entity) } };

    void Order(Vehicle vehicle, PathInfo path, float speed)
    {
        vehicle.Tell(update => update.PathInfo =
            new PathCompProto { PathInfo = path, MaxSpeed = speed, DrivingAction = DrivingActions.Drives });
        if (!all.Contains(vehicle))
            all.Add(vehicle);
    }

    void FollowQuarry(Vehicle vehicle)
    {
        if (!quarries.TryGetValue(vehicle, out var quarry)
            || vehicle.State.PathInfo is not { PathInfo.Path: [var known], MaxSpeed: var speed })
            return;
        if (quarry.Session.Citizen != quarry || quarry.Scene != vehicle.Scene)
            Send(vehicle);
        else if (WayTo(quarry) is var way && way.Path[0] != known)
            Order(vehicle, way, speed);
    }

    internal override void Tick()
    {
        if (++frame % LookInterval != 0)
            return;
        for (var i = all.Count - 1; i >= 0; i--)
            if (all[i] is { IsGone: false, IsDead: false } vehicle && vehicle.Seats[0].Person != null)
            {
                FollowQuarry(vehicle);
                GiveToNearest(vehicle);
            }
            else
            {
                quarries.Remove(all[i]);
                Give(all[i], null);
                all.RemoveAt(i);
            }
    }

    /// <summary>Chooses the client that moves the car. It stays the same as long as its player is near.</summary>
    static void GiveToNearest(Vehicle vehicle)
    {
        if (vehicle.Host is { } host && host.Session.Citizen == host && host.Scene == vehicle.Scene
            && Vector3.Distance(host.Role.Place, vehicle.Place) < Sight * 1.2f)
            return;
        Give(vehicle, vehicle.Scene!.People.Where(citizen => citizen.IsLoaded && vehicle.IsFor(citizen))
            .Select(citizen => (Citizen: citizen, Away: Vector3.Distance(citizen.Role.Place, vehicle.Place)))
            .Where(static one => one.Away < Sight).OrderBy(static one => one.Away).FirstOrDefault().Citizen);
    }

    static void Give(Vehicle vehicle, Citizen? host)
    {
        if (vehicle.Host == host)
            return;
        vehicle.Host = host;
        vehicle.Tell(update => update.NetProxyInfo = new NetProxyProto { HostEntity = host?.Entity ?? 0 });
    }

    void Tell(Citizen citizen, ulong entity, int action)
    {
        if (citizen.Scene.Entities.Find<Vehicle>(entity) is not { State.PathInfo: { } way } vehicle || !all.Contains(vehicle)
            || Vector3.Distance(vehicle.Place, citizen.Role.Place) > Reach)
            return;
        way.DrivingAction = action;
        vehicle.Tell(update => update.PathInfo = way);
    }
}
