using System.Numerics;
using Engine.Physics;

namespace Veyra.World.Player;

/// Walks him to the door of the nearest vehicle when he wants to drive or ride, and keeps the seat for him meanwhile. Whatever
/// else he wants on the way ends it.
public sealed class PlayerGetOnVehicleComp : Comp, IUpdate
{
    /// Metres: from where he can get in, from where on the vehicle has left him behind, and from its body to where it is his: a metre
    /// more when he looks at it, and a metre less when he turns his back on it.
    const float Distance = 5, MaxDistance = 10, Reach = 1.8f;

    /// Metres above the ground at which nothing may stand between him and it.
    const float EyeLine = 0.9f;

    /// Metres to the corners of the way, which he cuts, and to its end.
    const float CornerDistance = 0.6f, DoorDistance = 0.3f;

    /// From here on he walks, and when something stands before the door he reaches in from here.
    const float SlowDistance = 1.2f;

    /// Seconds.
    const float TimeInterval = 0.5f, LongestStop = 0.8f;

    /// Without getting nearer: after so many he tries the other door, and after so many he gives up.
    const float TriesOther = 1, GivesUp = 2;

    /// What stands in his way, such as a tub of flowers, he walks round: after so many seconds, for so many, and so many degrees aside.
    const float ShortestStop = 0.25f, Detour = 0.6f, Aside = 75;

    /// Seconds in which he turns round and sets off.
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
    Vector3 lastPlace;

    public PlayerGetOnVehicleComp()
    {
        listener.ListenInput<Vector2>(InputEventId.Movement, OnMoveKeyPerformed);
        listener.Listen(DrivingEvents.PlayerGetOnCarInput, OnGetOnCar);
        listener.Listen(DrivingEvents.PlayerGetOnCarRideInput, OnGetOnCarRide);
    }

    /// He is on his way.
    public bool IsGettingOn { get; private set; }

    /// He wants to go elsewhere. Keys that he holds since he came running, and lets go one after the other, don't count.
    internal bool HasPushedAnew { get; private set; }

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

    /// He stays on foot, and others can have the seat.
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

    /// What he stands at and looks towards. A scooter between them is what he means instead.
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
            // The one that he is sent to comes before any other within reach.
            var isGoal = PlayerManager.IsGoal(vehicle.NetId);
            if (length - forward < (isGoal ? Reach : nearest) && (length < 0.01f || !PhysicsWorld.Ray(player.Transform.Position + Vector3.UnitY * EyeLine,
                way / length, out _, length, inTheWay, TriggerRule.Ignore, except: vehicle.rb)))
                (found, nearest) = (vehicle, isGoal ? float.MinValue : length - forward);
        }
        around.Clear();
        return found;
    }

    /// By the driver's door, or by the one beside it when that way is shut; to ride by the one that is nearest to him.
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
        // Led closely round the car, a solid body would throw it over.
        player.Capsule.IsTrigger = true;
        player.SetColliderIsTrigger(true);
        (wayTime, stopTime, detourTime, aside, left, nearerAt) = (0, 0, 0, Aside, float.MaxValue, 0);
        // As he comes from there; the seat may be another one than the nearest then.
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
            // He may stand on another side of it now.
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

    /// On all that is left of the way, by a step at least.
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

    /// He gets in beside the wheel, and slides over.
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
