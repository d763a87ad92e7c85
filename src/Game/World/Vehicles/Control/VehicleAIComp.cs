using CitySim.Bridge;
using Engine.Physics;

namespace Veyra.World.Vehicles;

/// Drives a car for somebody of the city who sits at its wheel, while this client is the one that thinks for him: along the lanes, to where the
/// server wants it, and not into what stands in the way.
public sealed class VehicleAIComp : VehicleComp, IFixedUpdate
{
    /// What the server has it do.
    const int Waits = 90;

    /// Metres from its goal at which it stops, and from which it drives straight there.
    const float There = 6, Straight = 25;

    /// Seconds between two looks for a way; without getting on after which it backs off; and for how long it does.
    const double SearchInterval = 2, Patience = 2.5, BacksOff = 1.4;

    /// Metres a second for each second, on the brakes.
    const float Braking = 6;

    /// Radians of the front wheels at full lock, and metres between the axles.
    const float FullLock = 0.6f, Wheelbase = 2.6f;

    static readonly int obstacles = Layers.All & ~Layers.Mask("Audio", "Grounds", "Water");

    LaneGuide? guide;
    double searchesAt, movedAt, backsOffUntil;

    /// It has got where it should.
    public bool HasArrived { get; private set; }

    void IFixedUpdate.OnFixedUpdate()
    {
        var isLocal = OwnerVehicle.VehicleNetTransformComp.MarkerState == VehicleNetMarkerState.LocalNpc;
        OwnerVehicle.VehicleEngineComp.ExternalController = isLocal;
        if (isLocal)
            OwnerVehicle.VehicleInputsComp.LocalAIVehicleRealInput = Drive();
    }

    protected override void OnClear()
    {
        OwnerVehicle.VehicleEngineComp.ExternalController = false;
        (guide, HasArrived) = (null, false);
        base.OnClear();
    }

    VehicleInputs Drive()
    {
        var stop = new VehicleInputs { handbrakeInput = 1 };
        var (place, body) = (OwnerVehicle.Transform.Position, OwnerVehicle.rb);
        var speed = Vector3.Dot(body.Velocity, body.Forward);
        if (OwnerVehicle.Data?.PathInfo is not { } order || order.CurrentDrivingAction == Waits)
        {
            movedAt = Time.Now;
            return stop;
        }
        Vector3? goal = order.PathInfo is [var x, var z] ? new Vector3(x / 10f, place.Y, z / 10f) : null;
        var away = goal is { } end ? Vector3.Distance(end, place) : float.MaxValue;
        HasArrived = away < There;
        if (HasArrived)
            return stop;
        if (MathF.Abs(speed) > 1)
            movedAt = Time.Now;
        if (Time.Now < backsOffUntil)
            return new VehicleInputs { brakeInput = 0.6f };
        if (Time.Now - movedAt > Patience)
        {
            backsOffUntil = Time.Now + BacksOff;
            movedAt = backsOffUntil + 1;
        }
        var (target, most) = away < Straight ? (goal!.Value, MathF.Sqrt(2 * Braking * MathF.Max(away - There / 2, 0.5f))) : OnLanes(place, speed, goal);
        return Steer(target, MathF.Min(MathF.Min(most, order.MaxSpeed), FreeSpeed(speed)), speed);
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

    /// How fast it may be to stop before what stands ahead.
    float FreeSpeed(float speed)
    {
        const float bumper = 2.6f, height = 0.7f, gap = 2.5f;
        var look = 8 + speed * speed / (2 * Braking) + speed * 0.4f;
        var from = OwnerVehicle.Transform.Position + OwnerVehicle.Transform.Up * height + OwnerVehicle.Transform.Forward * bumper;
        return PhysicsWorld.Ray(from, OwnerVehicle.Transform.Forward, out var hit, look, obstacles, TriggerRule.Ignore, except: OwnerVehicle.rb)
            ? MathF.Sqrt(2 * Braking * MathF.Max(hit.Distance - gap, 0)) : float.MaxValue;
    }

    VehicleInputs Steer(Vector3 target, float wanted, float speed)
    {
        var local = OwnerVehicle.Transform.ToLocal(target);
        var distance = MathF.Max(MathF.Sqrt(local.X * local.X + local.Z * local.Z), 1);
        // What lies behind is reached by turning round slowly.
        var wheels = local.Z < 0 ? MathF.CopySign(FullLock, local.X) : MathF.Atan(2 * Wheelbase * local.X / (distance * distance));
        if (local.Z < 0)
            wanted = MathF.Min(wanted, 5);
        var lack = wanted - speed;
        return new VehicleInputs
        {
            steerInput = Math.Clamp(wheels / FullLock, -1, 1), throttleInput = Math.Clamp(lack * 0.4f, 0, 1),
            // Held on when it stands, the brake would drive it backwards.
            brakeInput = speed > 0.5f ? Math.Clamp(-lack * 0.4f, 0, 0.85f) : 0, handbrakeInput = wanted < 0.5f && speed < 1 ? 1 : 0,
        };
    }
}
