using System.Numerics;
using Engine.Physics;

namespace Veyra.World.Player;

/// <summary>
/// Walks the player to the door of the nearest vehicle and reserves the seat. Movement, a jump, aiming, another press of the interaction
/// key and a change of the weapon cancel it.
/// </summary>
public sealed class PlayerGetOnVehicleComp : Comp, IUpdate
{
    /// <summary>Distance in metres within which vehicles are considered.</summary>
    const float Distance = 5;

    /// <summary>Distance in metres beyond which the player gives up on a vehicle that drives away.</summary>
    const float MaxDistance = 10;

    /// <summary>
    /// Reach in metres from the vehicle's body. One metre more if the player faces the vehicle, one metre less if it is behind.
    /// </summary>
    const float Reach = 1.8f;

    /// <summary>Height in metres of the line between player and vehicle that must be free of obstacles.</summary>
    const float EyeLine = 0.9f;

    /// <summary>Distance in metres within which a corner of the way counts as reached.</summary>
    const float CornerDistance = 0.6f;

    /// <summary>Distance in metres within which the door counts as reached.</summary>
    const float DoorDistance = 0.3f;

    /// <summary>
    /// Distance in metres to the door within which the player walks slowly. A blocked player can enter the vehicle from there.
    /// </summary>
    const float SlowDistance = 1.2f;

    /// <summary>Seconds between two searches for the nearest vehicle.</summary>
    const float TimeInterval = 0.5f;

    /// <summary>Seconds of standing still close to the door after which the player enters anyway.</summary>
    const float LongestStop = 0.8f;

    /// <summary>Seconds without progress after which the other door is tried.</summary>
    const float TriesOther = 1;

    /// <summary>Seconds without progress after which the attempt ends.</summary>
    const float GivesUp = 2;

    /// <summary>Seconds of standing still after which the player walks around an obstacle.</summary>
    const float ShortestStop = 0.25f;

    /// <summary>Seconds for which the player walks around an obstacle.</summary>
    const float Detour = 0.6f;

    /// <summary>Angle in degrees by which the player turns aside.</summary>
    const float Aside = 75;

    /// <summary>Seconds at the start in which standing still doesn't count, because the player is turning.</summary>
    const float SettingOff = 0.5f;

    static readonly int inTheWay = Layers.Mask("Default", "SmallBuildings", "Bricks", "Sundries");

    readonly EventListener listener = new() { IsListening = false };
    readonly List<Transform> tracePoints = [];
    readonly List<Vehicle> around = [];
    PlayerController player = null!;
    Vehicle? nearbyVehicle;
    CarDoor.DoorPosition carDoor;
    bool isRide, isPushing, stillPushes;
    double reportedAt;
    float wayTime, stopTime, detourTime, aside, left, nearerAt;
    int startFrame, endFrame;
    Vector3 lastPlace;

    public PlayerGetOnVehicleComp()
    {
        listener.ListenInput<Vector2>(InputEventId.Movement, OnMoveKeyPerformed);
        listener.Listen(DrivingEvents.PlayerGetOnCarInput, OnGetOnCar);
        listener.Listen(DrivingEvents.PlayerGetOnCarRideInput, OnGetOnCarRide);
        listener.Listen(PlayerEvents.ForceExitVehicle, ResetMove);
    }

    /// <summary>True while the player walks to a vehicle.</summary>
    public bool IsGettingOn { get; private set; }

    /// <summary>True if the player has pressed a movement key since the walk began. Keys held from before don't count.</summary>
    internal bool HasPushedAnew { get; private set; }

    /// <summary>True in the frame in which the interaction key has cancelled the walk. The same press must not use an offer, too.</summary>
    internal bool IsKeySpent => endFrame == Time.Frame;

    DrivingComp Driving => player.InteractCompNew.DrivingComp;

    public void OnUpdate(float dt)
    {
        if (Driving.IsDriving)
            return;
        if (IsGettingOn)
            Walk(dt);
        else if (Time.UnscaledNow - reportedAt > TimeInterval)
        {
            reportedAt = Time.UnscaledNow;
            EventManager.SendEvent(DrivingEvents.PlayerNearestHasVehicle, FindVehicle());
        }
    }

    /// <summary>Cancels the walk and releases the reserved seat.</summary>
    public void ResetMove()
    {
        if (nearbyVehicle.Alive() is { } vehicle)
            foreach (var seat in vehicle.seats)
                if (seat.seatStatus == SeatStatus.Registered && seat.registerId == player.NetId)
                    seat.UnRegister();
        if (IsGettingOn)
        {
            StopWalking();
            player.SetColliderIsTrigger(false);
        }
        tracePoints.Clear();
        nearbyVehicle = null;
        IsGettingOn = false;
    }

    protected override void OnAdd(ICompOwner owner)
    {
        player = (PlayerController)owner;
        listener.IsListening = true;
        player.EventComp.Subscribe(EntityEventId.PlayerJumpInput, ResetMove);
        player.EventComp.Subscribe(EntityEventId.PlayerAimInput, ResetMove);
        player.EventComp.Subscribe(EntityEventId.PlayerInteractInput, OnInteractInput);
        player.EventComp.Subscribe(EntityEventId.OnChangeWeapon, OnWeaponChanged);
    }

    public override void OnRemove()
    {
        if (InputManager.IsInstanced)
            listener.IsListening = false;
    }

    protected override void OnClear()
    {
        tracePoints.Clear();
        nearbyVehicle = null;
        IsGettingOn = false;
    }

    /// <summary>Cancels the walk, unless the same press of the key has just started it.</summary>
    void OnInteractInput()
    {
        if (!IsGettingOn || startFrame == Time.Frame)
            return;
        endFrame = Time.Frame;
        ResetMove();
    }

    void OnWeaponChanged(Weapon weapon)
    {
        if (IsGettingOn)
            ResetMove();
    }

    void OnGetOnCar() => Begin(ride: false);

    void OnGetOnCarRide() => Begin(ride: true);

    void OnMoveKeyPerformed(Vector2 push)
    {
        isPushing = push.LengthSquared() > 0.0001f;
        stillPushes &= isPushing;
        if (!isPushing || stillPushes)
            return;
        HasPushedAnew = true;
        if (IsGettingOn)
            ResetMove();
    }

    void Begin(bool ride)
    {
        if (!(IsGettingOn && ride == isRide) && FindVehicle() is { } vehicle)
            GetOn(vehicle, ride);
    }

    /// <summary>Returns the vehicle that the player stands at and faces; null if none.</summary>
    internal Vehicle? FindVehicle()
    {
        around.Clear();
        VehicleManager.GetNearby(player.Transform.Position, Distance, around);
        Vehicle? found = null;
        var nearest = Reach;
        foreach (var vehicle in around)
        {
            var way = vehicle.NearestPoint(player.Transform.Position) - player.Transform.Position;
            var length = way.Length();
            var forward = length > 0.01f ? Vector3.Dot(way / length, player.Transform.Forward) : 1;
            // The vehicle of the current mission takes precedence over any other within reach.
            var isGoal = PlayerManager.IsGoal(vehicle.NetId);
            if (length - forward < (isGoal ? Reach : nearest)
                && (length < 0.01f || !PhysicsWorld.Ray(player.Transform.Position + Vector3.UnitY * EyeLine,
                way / length, out _, length, inTheWay, TriggerRule.Ignore, except: vehicle.rb)))
                (found, nearest) = (vehicle, isGoal ? float.MinValue : length - forward);
        }
        around.Clear();
        return found;
    }

    /// <summary>
    /// Starts the walk to a vehicle. Drivers use the driver's door, or the passenger's if the way is blocked; passengers use the nearest
    /// door.
    /// </summary>
    public void GetOn(Vehicle vehicle, bool ride)
    {
        if (Driving.FindSeat(vehicle, ride) is not { } seat)
        {
            MLog.Debug?.Log(LogModule.Player + (ride ? "没有可用的乘客座位，乘坐失败" : "驾驶座位不可用，上车失败"));
            return;
        }
        ResetMove();
        isRide = ride;
        (stillPushes, HasPushedAnew) = (isPushing, false);
        seat.RegisterSeat(player.NetId);
        carDoor = (CarDoor.DoorPosition)seat.seatIndex;
        nearbyVehicle = vehicle;
        IsGettingOn = true;
        startFrame = Time.Frame;
        // The collider becomes a trigger, since a solid body would push the car while walking along it.
        player.Capsule.IsTrigger = true;
        player.SetColliderIsTrigger(true);
        (wayTime, stopTime, detourTime, aside, left, nearerAt) = (0, 0, 0, Aside, float.MaxValue, 0);
        // The way starts at the player's position, so another seat may turn out to be the nearest.
        if (!ride)
        {
            vehicle.GetNearestDriveTracePoints(player.Transform.Position, tracePoints);
            if (seat.IsEnterPointBlocked())
                TryOtherDoor(vehicle);
        }
        else
        {
            vehicle.GetNearestRideTracePoints(player.Transform.Position, tracePoints, out var nearest);
            if (nearest != carDoor && vehicle.seats[(int)nearest].seatStatus == SeatStatus.Empty)
            {
                seat.UnRegister();
                vehicle.seats[(int)nearest].RegisterSeat(player.NetId);
                carDoor = nearest;
            }
            else if (nearest != carDoor && tracePoints.Count > 0)
                tracePoints[^1] = vehicle.vehicleEnterPoints[(int)carDoor];
        }
        EventManager.SendEvent(DrivingEvents.PlayerNearestHasVehicle, null);
        if (vehicle.Kind.BoardsAtOnce || player.FsmComp.CurrentState is SwimmingState)
            MoveReached();
    }

    void Walk(float dt)
    {
        var place = player.Transform.Position;
        wayTime += dt;
        if (nearbyVehicle.Alive() is not { } vehicle || Vector3.Distance(vehicle.Transform.Position, place) > MaxDistance
            || tracePoints.Count == 0 || player.FsmComp.CurrentState is not (MoveState or CrouchState))
        {
            ResetMove();
            return;
        }
        if (!GetsNearer(place) && wayTime - nearerAt is var lost && !(lost > TriesOther && TryOtherDoor(vehicle)) && lost > GivesUp)
        {
            ResetMove();
            return;
        }
        var way = (tracePoints[0].Position - place) with { Y = 0 };
        var distance = way.Length();
        var isDoor = tracePoints.Count == 1;
        stopTime = wayTime > SettingOff && Vector3.Distance(place, lastPlace) < 0.5f * dt ? stopTime + dt : 0;
        lastPlace = place;
        if (distance <= (isDoor ? DoorDistance : CornerDistance) || isDoor && stopTime > LongestStop && distance < SlowDistance)
        {
            tracePoints.RemoveAt(0);
            if (isDoor)
                MoveReached();
            return;
        }
        if (detourTime > 0 && (detourTime -= dt) <= 0)
        {
            // The player may be on another side of the vehicle after the detour.
            tracePoints.Clear();
            vehicle.GoRound(place, vehicle.vehicleEnterPoints[(int)carDoor], tracePoints);
            return;
        }
        if (stopTime > ShortestStop && detourTime <= 0 && !(isDoor && distance < SlowDistance))
            (detourTime, aside, stopTime) = (Detour, -aside, 0);
        var forward = way / distance;
        player.MoveComp.SetCustomForward(detourTime <= 0 ? forward
            : Vector3.Transform(forward, Angles.ToRotation(new Vector3(0, aside, 0))));
        player.InputComp.SetInput(new Vector2(0, isDoor && distance < SlowDistance ? PlayerInputComp.WalkLength * 0.9f : 1));
    }

    /// <summary>Returns true if the remaining way has become at least one step shorter.</summary>
    bool GetsNearer(Vector3 place)
    {
        const float step = 0.2f;
        var length = 0f;
        foreach (var point in tracePoints)
        {
            length += Vector3.Distance(place, point.Position);
            place = point.Position;
        }
        if (length > left - step)
            return false;
        (left, nearerAt) = (length, wayTime);
        return true;
    }

    /// <summary>
    /// Switches to the passenger's door, from where the player moves over to the wheel. Returns false if that isn't possible.
    /// </summary>
    bool TryOtherDoor(Vehicle vehicle)
    {
        const int beside = (int)CarDoor.DoorPosition.FR;
        if (isRide || vehicle.Driver != null || (int)carDoor == beside || !vehicle.Kind.HasDoors || vehicle.seats.Length <= beside
            || vehicle.seats[beside] is not { seatStatus: SeatStatus.Empty } seat || seat.IsEnterPointBlocked())
            return false;
        seat.RegisterSeat(player.NetId);
        carDoor = (CarDoor.DoorPosition)beside;
        (left, nearerAt, stopTime, detourTime) = (float.MaxValue, wayTime, 0, 0);
        tracePoints.Clear();
        vehicle.GoRound(player.Transform.Position, vehicle.vehicleEnterPoints[beside], tracePoints);
        return true;
    }

    void MoveReached()
    {
        var vehicle = nearbyVehicle!;
        if (IsGettingOn)
            StopWalking();
        IsGettingOn = false;
        tracePoints.Clear();
        Driving.EnterCar(vehicle, carDoor, slidesToWheel: !isRide && carDoor != CarDoor.DoorPosition.FL);
        if (!Driving.IsDriving)
        {
            player.SetColliderIsTrigger(false);
            ResetMove();
        }
        nearbyVehicle = null;
    }

    void StopWalking()
    {
        player.MoveComp.SetCustomForward(default);
        player.InputComp.SetInput(default);
    }
}
