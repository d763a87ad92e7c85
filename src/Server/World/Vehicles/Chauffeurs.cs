using Veyra.Protocol;

namespace Veyra.Server.World;

/// Cars that people of the city drive: a rival, a thief, a lift. The game of a player nearby moves each of them along the lanes; here it is
/// said who does, where it goes, and whether it waits.
sealed class Chauffeurs : Feature
{
    /// Of what it does, as clients know it.
    const int Drives = 0, Waits = 90;

    /// Metres from which a game can drive it, and from which a player halts it.
    const float Sight = 200, Reach = 10;

    /// In frames: so often it is looked who is near.
    const int LookInterval = 15;

    readonly List<Vehicle> all = [];

    /// Whom some of them are after, wherever he sits.
    readonly Dictionary<Vehicle, Citizen> quarries = [];
    int frame;

    public Chauffeurs(GameServer server) : base(server)
    {
        Answer(SceneCmd.TrafficVehicleStop, (citizen, request) => Tell(citizen, request.VehicleEntity, Waits));
        Answer(SceneCmd.TrafficVehicleContinue, (citizen, request) => Tell(citizen, request.VehicleEntity, Drives));
    }

    /// A new one with somebody at its wheel, by his name in the table Npc.
    internal Vehicle Put(Scene scene, int kind, string driver, Vector3 place, float turn)
    {
        var vehicle = Server.Features.Get<Vehicles>().Put(scene, kind, place, turn);
        Hire(vehicle, driver);
        return vehicle;
    }

    /// By his name in the table Npc.
    internal Npc Hire(Vehicle vehicle, string driver)
    {
        var person = Server.Features.Get<Neighbours>().Put(vehicle.Scene!, driver, vehicle.Place, vehicle.Turn.Y);
        vehicle.Seats[0].Take(person);
        return person;
    }

    /// One with somebody of the city at the wheel. To a place, where it stops; without one through the streets until it is told otherwise.
    /// Metres a second.
    internal void Send(Vehicle vehicle, Vector3? to = null, float speed = 14)
    {
        var path = new PathInfo();
        // In decimetres.
        if (to is { } goal)
            foreach (var along in (ReadOnlySpan<float>)[goal.X, goal.Z])
                path.Path.Add((uint)(int)(along * 10));
        quarries.Remove(vehicle);
        Order(vehicle, path, speed);
    }

    /// After somebody, on foot or in what he drives, until he has left the scene.
    internal void Chase(Vehicle vehicle, Citizen quarry, float speed = 22)
    {
        quarries[vehicle] = quarry;
        Order(vehicle, WayTo(quarry), speed);
    }

    /// One number stands for somebody, or for a vehicle.
    static PathInfo WayTo(Citizen quarry) => new() { Path = { (uint)(quarry.Seat?.Vehicle.Entity ?? quarry.Entity) } };

    void Order(Vehicle vehicle, PathInfo path, float speed)
    {
        vehicle.Tell(update => update.PathInfo = new PathCompProto { PathInfo = path, MaxSpeed = speed, DrivingAction = Drives });
        if (!all.Contains(vehicle))
            all.Add(vehicle);
    }

    void FollowQuarry(Vehicle vehicle)
    {
        if (!quarries.TryGetValue(vehicle, out var quarry) || vehicle.State.PathInfo is not { PathInfo.Path: [var known], MaxSpeed: var speed })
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

    /// It stays with whoever has it, as long as he is near.
    static void GiveToNearest(Vehicle vehicle)
    {
        if (vehicle.Host is { } host && host.Session.Citizen == host && host.Scene == vehicle.Scene && Vector3.Distance(host.Role.Place, vehicle.Place) < Sight * 1.2f)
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
