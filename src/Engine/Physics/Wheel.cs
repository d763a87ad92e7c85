using Core;

namespace Engine.Physics;

/// <summary>
/// A wheel with suspension, drive, steering and brake that carries the <see cref="RigidBody"/> above it. The origin of its object is the
/// centre of the wheel with fully compressed spring. In the air the wheel hangs lower by the suspension distance. Torques and steering
/// angle stay set until they are changed.
/// </summary>
public sealed class Wheel : Component
{
    /// <summary>Smallest speed in metres per second that is used to calculate slip.</summary>
    const float SlowestForSlip = 2;

    /// <summary>
    /// Largest height in metres of the centre of mass above the point at which tyre forces act. It keeps tall vehicles from falling over.
    /// </summary>
    const float MostLever = 0.5f;

    RigidBody body = null!;

    /// <summary>Position in the local space of the body.</summary>
    Vector3 place;
    float spin, angle, earlierAngle, travel, earlierTravel, shownAngle, shownTravel, load;

    /// <summary>Contact point, point at which tyre forces act, and directions on the ground, all in world space.</summary>
    Vector3 point, grip, normal, forward, sideways;
    float forwardSlip, sidewaysSlip;

    public float Mass { get; set; } = 20;

    public float Radius { get; set; } = 0.34f;

    public float SuspensionDistance { get; set; } = 0.2f;

    /// <summary>Spring stiffness in newtons per metre.</summary>
    public float SpringStiffness { get; set; } = 35_000;

    public float SpringDamper { get; set; } = 4_500;

    /// <summary>Compression of the spring in the model: 1 is fully compressed, 0 fully extended.</summary>
    public float SpringTarget { get; set; } = 0.5f;

    public FrictionCurve ForwardFriction { get; set; } = new(0.4f, 1, 0.8f, 0.5f);

    public FrictionCurve SidewaysFriction { get; set; } = new(0.2f, 1, 0.5f, 0.75f);

    /// <summary>Rolling resistance in newton metres for each radian per second.</summary>
    public float Damping { get; set; } = 0.25f;

    /// <summary>Torque of the motor in newton metres. The brake torque has the same unit.</summary>
    public float MotorTorque { get; set; }

    public float BrakeTorque { get; set; }

    /// <summary>Steering angle in degrees, positive to the right.</summary>
    public float SteerAngle { get; set; }

    /// <summary>Revolutions per minute.</summary>
    public float Rpm => spin * (60 / MathF.Tau);

    public bool IsGrounded => Ground != null;

    /// <summary>Extension of the spring: 0 is fully compressed, 1 fully extended.</summary>
    public float Extension => travel / SuspensionDistance;

    /// <summary>The collider on which the wheel stands; null in the air.</summary>
    public Collider? Ground { get; private set; }

    /// <summary>Details about the contact with the ground; null in the air.</summary>
    public WheelHit? Hit => Ground == null ? null
        : new(Ground, point, normal, forward, sideways, load, forwardSlip, sidewaysSlip);

    /// <summary>Position and rotation of the visible wheel in world space, including steering and rolling.</summary>
    public (Vector3 Position, Quaternion Rotation) Pose => (Transform.ToWorld(new Vector3(0, -shownTravel, 0)),
        Transform.Rotation * Steer * Quaternion.CreateFromAxisAngle(Vector3.UnitX, shownAngle));

    Quaternion Steer => Quaternion.CreateFromAxisAngle(Vector3.UnitY, float.DegreesToRadians(SteerAngle));

    float Inertia => Mass * Radius * Radius / 2;

    protected override void OnEnable()
    {
        if (Object.GetInParents<RigidBody>() is not { } above)
        {
            Log.Error($"The wheel of '{Object.Name}' has no effect: there is no rigid body above it.");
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

    /// <summary>Finds the ground and calculates the force of the spring.</summary>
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
        // Tyre forces act at this point. Further down they would turn over tall vehicles.
        grip = point + up * Math.Max(0, Vector3.Dot(body.WorldCenterOfMass - point, up) - MostLever);
        load = Math.Max(0, SpringStiffness * (SuspensionDistance - travel) - SpringDamper * Vector3.Dot(body.VelocityAt(origin), normal));
    }

    /// <summary>
    /// Applies the force of the spring. Called after all wheels have measured theirs, so that the order of the wheels has no effect.
    /// </summary>
    internal void Press(float length)
    {
        if (load > 0 && !body.IsKinematic)
            body.Push(body.Up * load * length,
                body.Position + Vector3.Transform(place, body.Rotation));
    }

    /// <summary>Simulates a part of the step: motor and brake turn the wheel, and the tyre transfers forces to the road.</summary>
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
        // Each wheel corrects only half of the slip in each round, because the other wheels correct it as well.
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

    /// <summary>Calculates the slip from the state after the previous round.</summary>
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
