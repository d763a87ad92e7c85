using CitySim.Bridge;
using Engine.Physics;

namespace Veyra.World.Vehicles;

/// <summary>
/// Drives a car for an NPC, on the client that the server has chosen. The car follows the lanes to its goal or chases a target. On the
/// lanes it stops at red lights and gives way.
/// </summary>
public sealed class VehicleAIComp : VehicleComp, IFixedUpdate
{
    /// <summary>Distance in metres to the goal within which the car stops.</summary>
    const float There = 6;

    /// <summary>Distance in metres to a goal within which the car leaves its route and drives straight there.</summary>
    const float Straight = 25;

    /// <summary>Distance in metres to the target of a chase within which the car drives straight at it.</summary>
    const float Chase = 85;

    /// <summary>Seconds between two searches for a route.</summary>
    const double SearchInterval = 2;

    /// <summary>Seconds without progress after which the car reverses.</summary>
    const double Patience = 2.5;

    /// <summary>Seconds for which the car reverses.</summary>
    const double BacksOff = 1.4;

    /// <summary>Speed of reversing in metres per second.</summary>
    const float BackingOff = 3;

    /// <summary>Normal deceleration in metres per second squared.</summary>
    const float Braking = 6;

    /// <summary>Maximum deceleration in metres per second squared.</summary>
    const float HardBraking = 9;

    /// <summary>Distance in metres that the car keeps from an obstacle.</summary>
    const float Gap = 2.5f;

    /// <summary>Distance in metres from the car's centre to the line at a traffic light.</summary>
    const float BeforeLine = 3.5f;

    /// <summary>Distance in metres within which a standing obstacle makes the car wait.</summary>
    const float Notices = 9;

    /// <summary>Speed in metres per second for driving around an obstacle.</summary>
    const float Careful = 5;

    /// <summary>If the server orders at least this speed, in metres per second, the car ignores red lights.</summary>
    const float Hurry = 16;

    /// <summary>Maximum angle of the front wheels in radians.</summary>
    const float FullLock = 0.6f;

    /// <summary>Distance between the axles in metres.</summary>
    const float Wheelbase = 2.6f;

    /// <summary>Physics steps between two decisions of the driver.</summary>
    const int StepsPerThought = 2;

    static readonly VehicleInputs stop = new() { handbrakeInput = 1 };

    readonly GiveWay manners = new();
    LaneGuide? guide;
    DriversEyes? eyes;
    double searchesAt, movedAt, backsOffUntil;
    VehicleInputs pedals;
    int steps;

    /// <summary>True if the car has reached its goal.</summary>
    public bool HasArrived { get; private set; }

    /// <summary>True if the car stands at a red light or brakes for one.</summary>
    public bool WaitsForLight { get; private set; }

    void IFixedUpdate.OnFixedUpdate()
    {
        var isLocal = OwnerVehicle.VehicleNetTransformComp.MarkerState == VehicleNetMarkerState.LocalNpc;
        OwnerVehicle.VehicleEngineComp.ExternalController = isLocal;
        if (!isLocal)
            return;
        // Spreads the decisions of all cars over different steps.
        if ((++steps + (int)OwnerVehicle.NetId) % StepsPerThought == 0)
            pedals = Drive();
        OwnerVehicle.VehicleInputsComp.LocalAIVehicleRealInput = pedals;
    }

    protected override void OnClear()
    {
        OwnerVehicle.VehicleEngineComp.ExternalController = false;
        (guide, eyes, HasArrived, pedals) = (null, null, false, default);
        base.OnClear();
    }

    VehicleInputs Drive()
    {
        eyes ??= new DriversEyes(OwnerVehicle);
        var (place, body) = (OwnerVehicle.Transform.Position, OwnerVehicle.rb);
        var speed = Vector3.Dot(body.Velocity, body.Forward);
        if (OwnerVehicle.Data?.PathInfo is not { } order || order.CurrentDrivingAction == DrivingActions.Waits)
            return Rest();
        // The server's order contains either one number, the id of an entity to follow, or two, a position in tenths of a metre.
        var quarry = order.PathInfo is [var followed] ? NetEntityManager.Query<NetEntity>((uint)followed) : null;
        if (order.PathInfo.Count == 1 && quarry.Alive() == null)
            return Rest();
        eyes.Quarry = quarry;
        Vector3? goal = quarry?.Transform.Position ?? (order.PathInfo is [var x, var z] ? new Vector3(x / 10f, place.Y, z / 10f) : null);
        var away = goal is { } end ? Vector3.Distance(end, place) : float.MaxValue;
        HasArrived = away < There && quarry is not Vehicle;
        if (HasArrived)
            return Rest();
        if (MathF.Abs(speed) > 1)
            movedAt = Time.Now;
        if (Time.Now < backsOffUntil)
            return Press(0, -BackingOff, speed);
        if (Time.Now - movedAt > Patience)
        {
            backsOffUntil = Time.Now + BacksOff;
            movedAt = backsOffUntil + 1;
        }
        if (quarry != null && away < Chase && eyes.Sees(goal!.Value))
            return Follow(quarry, away, order.MaxSpeed, speed);
        var (target, most) = away < Straight
            ? (goal!.Value, MathF.Sqrt(2 * Braking * MathF.Max(away - There / 2, 0.5f)))
            : OnLanes(place, speed, goal);
        var free = MathF.Min(LookAhead(speed), ToLight(speed, heedsLights: away >= Straight && order.MaxSpeed < Hurry));
        most = MathF.Min(MathF.Min(most, order.MaxSpeed), free);
        if (manners.State == GiveWayActionStates.OverTakeOther)
            (target, most) = (GoRound(target), MathF.Min(most, Careful));
        return Steer(target, most, speed);
    }

    VehicleInputs Rest()
    {
        movedAt = Time.Now;
        return stop;
    }

    (Vector3 Target, float Speed) OnLanes(Vector3 place, float speed, Vector3? goal)
    {
        guide ??= LaneGuide.Make();
        if (guide == null)
            return (place, 0);
        var isOnWay = guide.Follow(place);
        if ((!isOnWay || guide.Left < Straight) && Time.Now >= searchesAt)
        {
            searchesAt = Time.Now + (isOnWay ? 0.3 : SearchInterval);
            isOnWay = guide.Lead(place, OwnerVehicle.Transform.Forward, goal) && guide.Follow(place);
        }
        return isOnWay ? guide.Ahead(Math.Clamp(speed * 0.7f, 6, 18)) : (goal ?? place, goal == null ? 0 : 5);
    }

    /// <summary>Returns the highest speed at which the car can still stop before the next obstacle.</summary>
    float LookAhead(float speed)
    {
        var hit = eyes!.Ahead(8 + speed * speed / (2 * Braking) + speed * 0.4f);
        var isInQueue = hit is { } last && TrafficQueue.Contains(last.Collider);
        var isBlocked = !isInQueue && hit is { } met && met.Distance < Notices && !(met.Collider.Body?.Velocity.LengthSquared() > 1);
        manners.Look(isBlocked, isBlocked && hit!.Value.Collider.Object.GetInParents<Controller>() != null,
            Time.StepLength * StepsPerThought);
        if (isInQueue || manners.State == GiveWayActionStates.GiveWayToOther)
            movedAt = Time.Now;
        return manners.State == GiveWayActionStates.OverTakeOther ? float.MaxValue
            : hit is { } ahead ? MathF.Sqrt(2 * Braking * MathF.Max(ahead.Distance - Gap, 0))
            : manners.State == GiveWayActionStates.GiveWayToOther ? 0 : float.MaxValue;
    }

    /// <summary>
    /// Returns the highest speed at which the car can still stop before a red light. If it is too late to stop, the car drives on.
    /// </summary>
    float ToLight(float speed, bool heedsLights)
    {
        var left = (heedsLights ? guide?.ToRedLight() ?? float.MaxValue : float.MaxValue) - BeforeLine;
        WaitsForLight = left < 60 && left > speed * speed / (2 * HardBraking) - 1;
        if (!WaitsForLight)
            return float.MaxValue;
        if (MathF.Abs(speed) < 1)
            movedAt = Time.Now;
        return MathF.Sqrt(2 * Braking * MathF.Max(left, 0));
    }

    Vector3 GoRound(Vector3 target)
    {
        const float reach = 8;
        var (sin, cos) = MathF.SinCos(eyes!.FindWay(AngleTo(target)) * Angles.ToRadians);
        return OwnerVehicle.Transform.Position + (OwnerVehicle.Transform.Forward * cos + OwnerVehicle.Transform.Right * sin) * reach;
    }

    /// <summary>Chases a target that the driver can see, without using lanes. The car overtakes a vehicle, then blocks its way.</summary>
    VehicleInputs Follow(NetEntity quarry, float away, float most, float speed)
    {
        var target = quarry.Transform.Position;
        var style = quarry is not Vehicle ? VehicleDriverStyle.NormalCloseToTarget
            : IsBefore(quarry.Transform) ? VehicleDriverStyle.StopTargetForward : VehicleDriverStyle.OvertakeToTarget;
        var data = DriverStyles.Of(style);
        var pace = (quarry as Vehicle)?.rb.Velocity.Length() ?? 0;
        var angle = eyes!.FindWay(AngleTo(target));
        var (share, steer) = data.Drive(away, angle);
        return Press(steer, share * MathF.Min(pace + data.faster, most * 1.5f), speed);
    }

    bool IsBefore(Transform quarry) =>
        Vector3.Dot(Vector3.Normalize(OwnerVehicle.Transform.Position - quarry.Position), quarry.Forward) > 0.17f
        && Vector3.Dot(OwnerVehicle.Transform.Forward, quarry.Forward) < 0.26f;

    /// <summary>Returns the angle to a position in degrees, positive to the right.</summary>
    float AngleTo(Vector3 target)
    {
        var local = OwnerVehicle.Transform.ToLocal(target);
        return MathF.Atan2(local.X, local.Z) / Angles.ToRadians;
    }

    VehicleInputs Steer(Vector3 target, float wanted, float speed)
    {
        var local = OwnerVehicle.Transform.ToLocal(target);
        var distance = MathF.Max(MathF.Sqrt(local.X * local.X + local.Z * local.Z), 1);
        // Targets behind the car are reached by turning round slowly.
        var wheels = local.Z < 0 ? MathF.CopySign(FullLock, local.X) : MathF.Atan(2 * Wheelbase * local.X / (distance * distance));
        return Press(wheels / FullLock, local.Z < 0 ? MathF.Min(wanted, 5) : wanted, speed);
    }

    /// <summary>Returns the pedals for the wanted speed. Negative speeds are backwards.</summary>
    static VehicleInputs Press(float steer, float wanted, float speed)
    {
        var lack = wanted - speed;
        return new VehicleInputs
        {
            steerInput = Math.Clamp(steer, -1, 1), throttleInput = wanted < 0 ? 0 : Math.Clamp(lack * 0.4f, 0, 1),
            // A fully pressed brake would drive a standing car backwards.
            brakeInput = wanted < 0 ? speed > -0.5f ? 1 : Math.Clamp(-lack * 0.4f, 0.15f, 1)
                : speed > 0.5f ? Math.Clamp(-lack * 0.4f, 0, 0.85f) : 0,
            handbrakeInput = MathF.Abs(wanted) < 0.5f && speed < 1 ? 1 : 0,
        };
    }
}
