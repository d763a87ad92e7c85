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
        vehicle.Seats[0].Take(Server.Features.Get<Neighbours>().Put(scene, driver, place, turn));
        return vehicle;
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
        vehicle.Tell(update => update.PathInfo = new PathCompProto { PathInfo = path, MaxSpeed = speed, DrivingAction = Drives });
        if (!all.Contains(vehicle))
            all.Add(vehicle);
    }

    internal override void Tick()
    {
        if (++frame % LookInterval != 0)
            return;
        for (var i = all.Count - 1; i >= 0; i--)
            if (all[i] is { IsGone: false, IsDead: false } vehicle && vehicle.Seats[0].Person != null)
                GiveToNearest(vehicle);
            else
            {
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
