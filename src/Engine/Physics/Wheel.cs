using Core;

namespace Engine.Physics;

/// Carries the rigid body above it on a spring, drives it, steers it and brakes it. The origin of its object is the centre of the
/// wheel with the spring fully in; with nothing below it hangs one suspension distance lower. Torques and steering stay until changed.
public sealed class Wheel : Component
{
    /// Metres a second. Slower than that, slip is measured as if it were as fast.
    const float SlowestForSlip = 2;

    /// Metres. A higher centre of mass than this above the road doesn't lean more, or tall vehicles would fall over.
    const float MostLever = 0.5f;

    RigidBody body = null!;

    /// In the body.
    Vector3 place;
    float spin, angle, earlierAngle, travel, earlierTravel, shownAngle, shownTravel, load;

    /// On the ground below it.
    Vector3 point, grip, normal, forward, sideways;
    float forwardSlip, sidewaysSlip;

    public float Mass { get; set; } = 20;

    public float Radius { get; set; } = 0.34f;

    public float SuspensionDistance { get; set; } = 0.2f;

    /// Newtons a metre.
    public float SpringStiffness { get; set; } = 35_000;

    public float SpringDamper { get; set; } = 4_500;

    /// Where the body was modelled: 1 is with the spring fully in, 0 fully out.
    public float SpringTarget { get; set; } = 0.5f;

    public FrictionCurve ForwardFriction { get; set; } = new(0.4f, 1, 0.8f, 0.5f);

    public FrictionCurve SidewaysFriction { get; set; } = new(0.2f, 1, 0.5f, 0.75f);

    /// Newton metres that hold it back for each radian a second.
    public float Damping { get; set; } = 0.25f;

    /// Newton metres, as is the brake's.
    public float MotorTorque { get; set; }

    public float BrakeTorque { get; set; }

    /// Degrees, to the right.
    public float SteerAngle { get; set; }

    /// Turns a minute.
    public float Rpm => spin * (60 / MathF.Tau);

    public bool IsGrounded => Ground != null;

    /// How far the spring is out: 0 fully in, 1 hanging.
    public float Extension => travel / SuspensionDistance;

    /// What it stands on.
    public Collider? Ground { get; private set; }

    /// Null in the air.
    public WheelHit? Hit => Ground == null ? null
        : new(Ground, point, normal, forward, sideways, load, forwardSlip, sidewaysSlip);

    /// Where its centre is shown, steered and spun.
    public (Vector3 Position, Quaternion Rotation) Pose => (Transform.ToWorld(new Vector3(0, -shownTravel, 0)),
        Transform.Rotation * Steer * Quaternion.CreateFromAxisAngle(Vector3.UnitX, shownAngle));

    Quaternion Steer => Quaternion.CreateFromAxisAngle(Vector3.UnitY, float.DegreesToRadians(SteerAngle));

    float Inertia => Mass * Radius * Radius / 2;

    protected override void OnEnable()
    {
        if (Object.GetInParents<RigidBody>() is not { } above)
        {
            Log.Error($"The wheel of '{Object.Name}' carries nothing: there is no rigid body above it.");
            return;
        }
        body = above;
        place = body.Transform.ToLocal(Transform.Position);
        travel = earlierTravel = shownTravel = SuspensionDistance * (1 - SpringTarget);
        spin = Vector3.Dot(body.Velocity, body.Transform.Forward) / Radius;
        body.GetWheels().Add(this);
    }

    protected override void OnDisable()
    {
        body?.Wheels?.Remove(this);
        Ground = null;
        load = forwardSlip = sidewaysSlip = 0;
    }

    /// Looks for the ground, and how hard the spring presses against it.
    internal void Stand(float length)
    {
        earlierTravel = travel;
        earlierAngle = angle;
        var turn = body.Rotation;
        var origin = body.Position + Vector3.Transform(place, turn);
        var up = body.Up;
        spin *= Math.Max(0, 1 - Damping / Inertia * length);
        if (!PhysicsWorld.Ray(origin, -up, out var hit, SuspensionDistance + Radius, Layers.CollidingWith(body.Object.Layer),
            TriggerRule.Ignore, except: body))
        {
            Ground = null;
            travel = SuspensionDistance;
            load = forwardSlip = sidewaysSlip = 0;
            return;
        }
        Ground = hit.Collider;
        travel = Math.Clamp(hit.Distance - Radius, 0, SuspensionDistance);
        (point, normal) = (hit.Point, hit.Normal);
        sideways = Vector3.Normalize(Vector3.Cross(normal, Vector3.Transform(Vector3.UnitZ, turn * Steer)));
        forward = Vector3.Cross(sideways, normal);
        // Where tyre forces act: lower down they would turn over whatever is tall.
        grip = point + up * Math.Max(0, Vector3.Dot(body.WorldCenterOfMass - point, up) - MostLever);
        load = Math.Max(0, SpringStiffness * (SuspensionDistance - travel) - SpringDamper * Vector3.Dot(body.VelocityAt(origin), normal));
    }

    /// After all have looked: each would else find the body as the one before has left it, and it would lean.
    internal void Press(float length)
    {
        if (load > 0 && !body.IsKinematic)
            body.Push(body.Up * load * length,
                body.Position + Vector3.Transform(place, body.Rotation));
    }

    /// One of the rounds of a step: engine and brake turn the wheel, and the road holds it as well as it can.
    internal void Roll(float time, float step)
    {
        Slip(step, out var along, out var across);
        spin += MotorTorque * time / Inertia;
        var braked = BrakeTorque * time / Inertia;
        spin = Math.Abs(spin) <= braked ? 0 : spin - MathF.CopySign(braked, spin);
        angle += spin * time;
        if (Ground == null)
            return;
        var rolled = spin * Radius;
        if (body.IsKinematic)
        {
            spin = BrakeTorque > 0 && rolled == 0 ? 0 : along / Radius;
            return;
        }
        // Half of the body for each: the others pull as well.
        var isLocked = rolled == 0 && BrakeTorque > 0;
        var push = (rolled - along) / (2 * body.Yield(grip, forward) + (isLocked ? 0 : Radius * Radius / Inertia));
        var hold = -across / (2 * body.Yield(grip, sideways));
        var mostPush = load * time * ForwardFriction.GripAt(forwardSlip);
        var mostHold = load * time * SidewaysFriction.GripAt(sidewaysSlip);
        var wish = new Vector2(push / Math.Max(mostPush, 1e-6f), hold / Math.Max(mostHold, 1e-6f)).Length();
        if (wish > 1)
        {
            push /= wish;
            hold /= wish;
        }
        body.Push(forward * push + sideways * hold, grip);
        if (!isLocked || Math.Abs(push) * Radius > BrakeTorque * time)
            spin -= push * Radius / Inertia;
    }

    /// As the last round has left it: what engine and brake do in this one is not slip yet.
    void Slip(float step, out float along, out float across)
    {
        along = across = forwardSlip = sidewaysSlip = 0;
        if (Ground == null)
            return;
        var velocity = body.VelocityAt(point) - (Ground.Body?.VelocityAt(point) ?? default);
        if (!body.IsKinematic && body.UsesGravity)
            velocity += PhysicsWorld.Gravity * step;
        along = Vector3.Dot(velocity, forward);
        across = Vector3.Dot(velocity, sideways);
        var rolled = spin * Radius;
        forwardSlip = (rolled - along) / Math.Max(Math.Max(Math.Abs(along), Math.Abs(rolled)), SlowestForSlip);
        sidewaysSlip = across / Math.Max(Math.Abs(along), SlowestForSlip);
    }

    internal void Show(float share)
    {
        shownTravel = float.Lerp(earlierTravel, travel, share);
        shownAngle = float.Lerp(earlierAngle, angle, share);
    }
}
