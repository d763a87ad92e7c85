using CitySim.Bridge;
using Engine.Physics;

namespace Veyra.World.Vehicles;

/// Drives a car for somebody of the city who sits at its wheel, while this client is the one that thinks for him: along the lanes, to where the
/// server wants it, or after somebody. On the lanes he stops at red lights, and gives way.
public sealed class VehicleAIComp : VehicleComp, IFixedUpdate
{
    /// What the server has it do.
    const int Waits = 90;

    /// Metres from its goal at which it stops, from which it drives straight there, and from which straight after somebody.
    const float There = 6, Straight = 25, Chase = 85;

    /// Seconds between two looks for a way; without getting on after which it backs off; and for how long it does.
    const double SearchInterval = 2, Patience = 2.5, BacksOff = 1.4;

    /// Metres a second, backwards.
    const float BackingOff = 3;

    /// Metres a second for each second, on the brakes, and at most.
    const float Braking = 6, HardBraking = 9;

    /// Metres that it leaves to what stands ahead, and from its middle to the line at a light.
    const float Gap = 2.5f, BeforeLine = 3.5f;

    /// Metres within which something that stands makes it wait, and metres a second at which it drives round that.
    const float Notices = 9, Careful = 5;

    /// Metres a second from which on somebody is in too much of a hurry for red lights.
    const float Hurry = 16;

    /// Radians of the front wheels at full lock, and metres between the axles.
    const float FullLock = 0.6f, Wheelbase = 2.6f;

    /// Physics steps from one thought to the next.
    const int StepsPerThought = 2;

    static readonly VehicleInputs stop = new() { handbrakeInput = 1 };

    readonly GiveWay manners = new();
    LaneGuide? guide;
    DriversEyes? eyes;
    double searchesAt, movedAt, backsOffUntil;
    VehicleInputs pedals;
    int steps;

    /// It has got where it should.
    public bool HasArrived { get; private set; }

    public GiveWayActionStates Manners => manners.State;

    /// It stands at a red light, or is about to.
    public bool WaitsForLight { get; private set; }

    void IFixedUpdate.OnFixedUpdate()
    {
        var isLocal = OwnerVehicle.VehicleNetTransformComp.MarkerState == VehicleNetMarkerState.LocalNpc;
        OwnerVehicle.VehicleEngineComp.ExternalController = isLocal;
        if (!isLocal)
            return;
        // Not all of them in the same step.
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
        if (OwnerVehicle.Data?.PathInfo is not { } order || order.CurrentDrivingAction == Waits)
            return Rest();
        // One number is somebody or something to follow, two are a place.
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
        var (target, most) = away < Straight ? (goal!.Value, MathF.Sqrt(2 * Braking * MathF.Max(away - There / 2, 0.5f))) : OnLanes(place, speed, goal);
        most = MathF.Min(MathF.Min(most, order.MaxSpeed), MathF.Min(LookAhead(speed), ToLight(speed, heedsLights: away >= Straight && order.MaxSpeed < Hurry)));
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

    /// How fast it may be to stop before what is ahead. Who only stands there is waited for.
    float LookAhead(float speed)
    {
        var hit = eyes!.Ahead(8 + speed * speed / (2 * Braking) + speed * 0.4f);
        var isBlocked = hit is { } met && met.Distance < Notices && !(met.Collider.Body?.Velocity.LengthSquared() > 1);
        manners.Look(isBlocked, isBlocked && hit!.Value.Collider.Object.GetInParents<Controller>() != null, Time.StepLength * StepsPerThought);
        if (manners.State == GiveWayActionStates.GiveWayToOther)
            movedAt = Time.Now;
        return manners.State == GiveWayActionStates.OverTakeOther ? float.MaxValue
            : hit is { } ahead ? MathF.Sqrt(2 * Braking * MathF.Max(ahead.Distance - Gap, 0))
            : manners.State == GiveWayActionStates.GiveWayToOther ? 0 : float.MaxValue;
    }

    /// The same for the line before a light that lets nobody pass now. Who can't stop any more drives on.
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

    /// Without lanes, once he sees whom he is after. Behind a vehicle he tries to get past it; once ahead and across its way, he stops it.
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

    /// Degrees to the right.
    float AngleTo(Vector3 target)
    {
        var local = OwnerVehicle.Transform.ToLocal(target);
        return MathF.Atan2(local.X, local.Z) / Angles.ToRadians;
    }

    VehicleInputs Steer(Vector3 target, float wanted, float speed)
    {
        var local = OwnerVehicle.Transform.ToLocal(target);
        var distance = MathF.Max(MathF.Sqrt(local.X * local.X + local.Z * local.Z), 1);
        // What lies behind is reached by turning round slowly.
        var wheels = local.Z < 0 ? MathF.CopySign(FullLock, local.X) : MathF.Atan(2 * Wheelbase * local.X / (distance * distance));
        return Press(wheels / FullLock, local.Z < 0 ? MathF.Min(wanted, 5) : wanted, speed);
    }

    /// The pedals for a speed; one below 0 is backwards.
    static VehicleInputs Press(float steer, float wanted, float speed)
    {
        var lack = wanted - speed;
        return new VehicleInputs
        {
            steerInput = Math.Clamp(steer, -1, 1), throttleInput = wanted < 0 ? 0 : Math.Clamp(lack * 0.4f, 0, 1),
            // Pressed down wholly while it stands, the brake drives it backwards.
            brakeInput = wanted < 0 ? speed > -0.5f ? 1 : Math.Clamp(-lack * 0.4f, 0.15f, 1) : speed > 0.5f ? Math.Clamp(-lack * 0.4f, 0, 0.85f) : 0,
            handbrakeInput = MathF.Abs(wanted) < 0.5f && speed < 1 ? 1 : 0,
        };
    }
}
