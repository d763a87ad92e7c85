namespace Veyra.World.Vehicles;

/// <summary>Decides which client moves a vehicle. Each client decides for itself each frame, with the same rules.</summary>
public sealed class VehicleNetMarkFSM(Vehicle vehicle)
{
    /// <summary>Distance in metres to the player beyond which this client doesn't move an empty vehicle.</summary>
    const float NoDriverMaxDis = 350;

    /// <summary>Distance in metres to the player within which this client may take over a vehicle that nobody updates.</summary>
    const float TakeOverDistance = 50;

    /// <summary>Seconds without an update after which this client may take over a vehicle.</summary>
    const float TakeOverTime = 7;

    /// <summary>Speed in metres and radians per second below which a vehicle counts as standing.</summary>
    const float Standing = 0.08f;

    float remoteTime;

    public VehicleNetMarkerState State { get; private set; } = VehicleNetMarkerState.None;

    public void Update(float deltaTime)
    {
        remoteTime = State == VehicleNetMarkerState.RemoteNoDriver ? remoteTime + deltaTime : 0;
        State = Next(State, remoteTime, Look());
    }

    /// <summary>Returns the next state. A vehicle that is still rolling stays with the client that moved it.</summary>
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
            // NPC drivers are simulated by the client that the server has chosen.
            : now.IsHosted is { } isHere ? isHere ? VehicleNetMarkerState.LocalNpc : VehicleNetMarkerState.RemoteNpc
            : stays ? state
            : now.Driver switch
            {
                EntityType.Player => VehicleNetMarkerState.Player,
                EntityType.Ped => VehicleNetMarkerState.Ped,
                not null => VehicleNetMarkerState.RemoteNpc,
                _ => now.Own <= NoDriverMaxDis
                    && EmptyVehicleRules.IsNearest(now.Own, now.PlayerDrives, now.NearestOther, now.NearestDriver)
                        ? VehicleNetMarkerState.LocalNoDriver : VehicleNetMarkerState.RemoteNoDriver,
            };
    }

    Situation Look()
    {
        var player = PlayerManager.Controller.Alive();
        var now = new Situation
        {
            // NPC drivers don't count here, because IsHosted tells which client simulates them.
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
        // If the vehicle has a driver, the distances aren't needed.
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

    /// <summary>
    /// Returns true if another player sits at the wheel according to the server's record. That player's body may not have loaded yet.
    /// </summary>
    bool IsSeatTaken() => vehicle.Data?.VehicleStatus?.SeatList is [{ PassengerId: not 0 } driver, ..]
        && driver.PassengerId != DataManager.PlayerEntityId;

    float DistanceTo(Controller somebody) => Vector3.Distance(somebody.Transform.Position, vehicle.Transform.Position);

    /// <summary>
    /// The facts for the decision. The distances to the vehicle are in metres: of the local player, of the nearest other player, and of the
    /// nearest driver.
    /// </summary>
    internal struct Situation
    {
        public EntityType? Driver;
        public bool IsUsable, IsMoving, PlayerDrives;
        public float Own, NearestOther, NearestDriver;

        /// <summary>True if this client simulates the driver, false if another does, null if no client has to.</summary>
        public bool? IsHosted;
    }
}
