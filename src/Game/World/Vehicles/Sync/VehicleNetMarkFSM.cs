namespace Veyra.World.Vehicles;

/// Decides who moves a vehicle: each client for itself, and in each frame.
public sealed class VehicleNetMarkFSM(Vehicle vehicle)
{
    /// Metres from the local player. Farther away he moves nothing; nearer than the second he may take over what nobody moves.
    const float NoDriverMaxDis = 350, TakeOverDistance = 50;

    /// Seconds until then.
    const float TakeOverTime = 7;

    /// Metres within which somebody's vehicle counts more than somebody on foot.
    const float Near = 30;

    /// Metres and radians a second.
    const float Standing = 0.08f;

    float remoteTime;

    public VehicleNetMarkerState State { get; private set; } = VehicleNetMarkerState.None;

    public void Update(float deltaTime)
    {
        remoteTime = State == VehicleNetMarkerState.RemoteNoDriver ? remoteTime + deltaTime : 0;
        State = Next(State, remoteTime, Look());
    }

    /// A vehicle that still rolls stays with whoever moved it until now.
    internal static VehicleNetMarkerState Next(VehicleNetMarkerState state, float remoteTime, in Situation now)
    {
        var rollsOn = now.Driver == null && now.IsMoving;
        var stays = state switch
        {
            VehicleNetMarkerState.Player => now.Driver == EntityType.Player || rollsOn && now.Own <= NoDriverMaxDis,
            VehicleNetMarkerState.Ped => now.Driver == EntityType.Ped || rollsOn,
            VehicleNetMarkerState.LocalNoDriver => rollsOn,
            VehicleNetMarkerState.RemoteNoDriver => rollsOn && !(remoteTime > TakeOverTime && now.Own < TakeOverDistance),
            _ => false,
        };
        return !now.IsUsable ? VehicleNetMarkerState.None
            // Somebody of the city drives it, and the server says who thinks for him.
            : now.IsHosted is { } isHere ? isHere ? VehicleNetMarkerState.LocalNpc : VehicleNetMarkerState.RemoteNpc
            : stays ? state
            : now.Driver switch
            {
                EntityType.Player => VehicleNetMarkerState.Player,
                EntityType.Ped => VehicleNetMarkerState.Ped,
                not null => VehicleNetMarkerState.RemoteNpc,
                _ => now.Own <= NoDriverMaxDis && IsLocalPlayerNearest(now) ? VehicleNetMarkerState.LocalNoDriver
                    : VehicleNetMarkerState.RemoteNoDriver,
            };
    }

    /// Those who drive see first what they are about to hit.
    static bool IsLocalPlayerNearest(in Situation now) =>
        now.PlayerDrives ? now.Own <= (now.Own < Near ? now.NearestDriver : now.NearestOther)
            : now.NearestDriver >= Near && now.Own <= now.NearestOther;

    Situation Look()
    {
        var player = PlayerManager.Controller.Alive();
        var now = new Situation
        {
            // People of the city only sit in it.
            Driver = vehicle.Driver is MonsterController ? null : vehicle.Driver?.EntityType ?? (IsSeatTaken() ? EntityType.Ped : null),
            IsUsable = vehicle.Data is { DestructibleInfo.CanUse: true, BaseStatus: not { IsDead: true } },
            IsMoving = vehicle.rb.Velocity.LengthSquared() > Standing * Standing
                || vehicle.rb.AngularVelocity.LengthSquared() > Standing * Standing,
            Own = player == null ? float.MaxValue : DistanceTo(player),
            PlayerDrives = player is { IsDrivingCarAsDriver: true },
            NearestOther = float.MaxValue,
            NearestDriver = float.MaxValue,
            IsHosted = vehicle.Data?.NetProxyInfo is { HostEntity: not 0 and var host } ? host == DataManager.PlayerEntityId
                : vehicle.VehicleEngineComp?.CurrentVehicleControl is TrailerControl { IsPulledHere: true } ? true : null,
        };
        // Who sits in it himself needs nobody to be asked.
        if (now.Driver != null)
            return now;
        foreach (var ped in PedManager.PedList.Values)
            if (ped.Alive() != null)
            {
                var away = DistanceTo(ped);
                now.NearestOther = Math.Min(now.NearestOther, away);
                if (ped.Data?.PersonStatus is { IsDriving: true, VehicleSeatIndex: 0 })
                    now.NearestDriver = Math.Min(now.NearestDriver, away);
            }
        return now;
    }

    /// By somebody whose body isn't here yet.
    bool IsSeatTaken() => vehicle.Data?.VehicleStatus?.SeatList is [{ PassengerId: not 0 } driver, ..]
        && driver.PassengerId != DataManager.PlayerEntityId;

    float DistanceTo(Controller somebody) => Vector3.Distance(somebody.Transform.Position, vehicle.Transform.Position);

    /// What the decision rests on. Distances in metres: of the local player, of the nearest other one, and of the nearest who drives.
    internal struct Situation
    {
        public EntityType? Driver;
        public bool IsUsable, IsMoving, PlayerDrives;
        public float Own, NearestOther, NearestDriver;

        /// Null when nobody thinks for its driver.
        public bool? IsHosted;
    }
}
