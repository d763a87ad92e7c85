using Core;
using Jitter2.Dynamics;
using Jitter2.LinearMath;
using JitterBody = Jitter2.Dynamics.RigidBody;

namespace Engine.Physics;

/// What moves, with all colliders on its object and below. Kinematic: only as code says, and pushes others.
/// Otherwise forces and collisions move it, and its object follows smoothly between the steps.
public sealed class RigidBody : Component
{
    const MotionAxes Upright = MotionAxes.Linear | MotionAxes.AngularY;

    readonly List<Collider> colliders = [];
    (Vector3 Position, Quaternion Rotation) from, to;
    (Vector3 Position, Quaternion Rotation)? target;
    uint seenVersion;
    (Vector3 Position, Quaternion Rotation) shownLocally;
    RigidBody? carrier;
    Touches? touches;
    bool isAtRest, isPushed;
    Vector3 earlierVelocity, earlierAngularVelocity;

    internal JitterBody Jitter { get; private set; } = null!;

    internal bool IsGone => Jitter == null!;

    public bool IsKinematic { get; set => Change(ref field, value); }

    public bool UsesGravity { get; set => Change(ref field, value); } = true;

    /// Meets what it would otherwise jump over in one step. For bullets and fast cars.
    public bool IsContinuous { get; set => Change(ref field, value); }

    /// It only turns about the vertical.
    public bool KeepsUpright { get; set => Change(ref field, value); }

    public float Mass { get; set => Change(ref field, value); } = 1;

    /// Share of its speed that it loses in a second.
    public float Drag { get; set; }

    public float AngularDrag { get; set; } = 0.05f;

    /// Metres from the origin of its object. Moving it while it runs costs its contacts.
    public Vector3 CenterOfMass
    {
        get;
        set
        {
            if (field == value || !PhysicsWorld.IsSound(value))
                return;
            var moved = value - field;
            field = value;
            if (!IsGone)
                ShiftCenter(moved);
        }
    }

    /// How hard it is to turn about each of its own axes, in kg m²; zero leaves that to its colliders.
    public Vector3 Inertia { get; set => Change(ref field, value); }

    /// Radians a second.
    public float MaxAngularSpeed { get; set; } = 50;

    /// Bits of layers that it passes through, whatever the table of layers says.
    public int ExcludedLayers { get; set; }

    /// Of the simulation. The object's transform follows up to one step later.
    public Vector3 Position => IsGone ? Transform.Position : WorldCenterOfMass - Vector3.Transform(CenterOfMass, Rotation);

    public Vector3 WorldCenterOfMass =>
        IsGone ? Transform.Position + Vector3.Transform(CenterOfMass, Transform.Rotation) : Jitter.Position.ToNumerics();

    public Quaternion Rotation => IsGone ? Transform.Rotation : Jitter.Orientation.ToNumerics();

    public Vector3 Velocity
    {
        get => IsGone ? default : Jitter.Velocity.ToNumerics();
        set
        {
            if (!IsGone && PhysicsWorld.IsSound(value))
                Jitter.Velocity = value.ToJitter();
        }
    }

    /// Radians a second about each axis.
    public Vector3 AngularVelocity
    {
        get => IsGone ? default : Jitter.AngularVelocity.ToNumerics();
        set
        {
            if (!IsGone && PhysicsWorld.IsSound(value))
                Jitter.AngularVelocity = value.ToJitter();
        }
    }

    /// The two overlap at their joint, so they never collide.
    internal RigidBody? HangsOn { get; set; }

    /// Those that carry it, if it has any.
    internal WheelSet? Wheels { get; private set; }

    /// It stands, and costs nothing until something pushes it.
    public bool IsAsleep => !IsGone && !Jitter.IsActive;

    /// Where it was put it stays, until something pushes it.
    public void Sleep()
    {
        if (!IsGone)
            Jitter.SetActivationState(false);
    }

    /// In newtons, for the length of one step.
    public void AddForce(Vector3 force) => AddImpulse(force * Time.StepLength);

    public void AddForceAt(Vector3 force, Vector3 worldPoint) => AddImpulseAt(force * Time.StepLength, worldPoint);

    /// In newton metres about each axis of the world, for the length of one step.
    public void AddTorque(Vector3 torque)
    {
        if (!IsGone && PhysicsWorld.IsSound(torque))
            AngularVelocity += Turned(torque * Time.StepLength);
    }

    public void AddImpulse(Vector3 impulse) => AddImpulseAt(impulse, WorldCenterOfMass);

    public void AddImpulseAt(Vector3 impulse, Vector3 worldPoint)
    {
        if (!IsGone && impulse != default && PhysicsWorld.IsSound(impulse) && PhysicsWorld.IsSound(worldPoint))
            Jitter.ApplyImpulse(impulse.ToJitter(), worldPoint.ToJitter(), true);
    }

    /// One of many impulses within a step. Only after EndPush does the physics find it where it goes now: that takes longest.
    internal void Push(Vector3 impulse, Vector3 worldPoint)
    {
        if (impulse == default || !PhysicsWorld.IsSound(impulse) || !PhysicsWorld.IsSound(worldPoint))
            return;
        ref var data = ref Jitter.Data;
        var push = impulse.ToJitter();
        data.Velocity += JVector.Multiply(push, data.InverseMassVector);
        data.AngularVelocity += JVector.Transform((worldPoint.ToJitter() - Jitter.Position) % push, data.InverseInertiaWorld);
        isPushed = true;
    }

    internal void EndPush()
    {
        if (!isPushed)
            return;
        isPushed = false;
        var velocity = Jitter.Velocity;
        Jitter.Data.Velocity = default;
        Jitter.Velocity = velocity;
        Jitter.SetActivationState(true);
    }

    /// Arrives with the next step and pushes what is in the way. For kinematic bodies.
    public void MoveTo(Vector3 position, Quaternion rotation)
    {
        if (PhysicsWorld.IsSound(position, rotation))
            target = (position, rotation);
    }

    /// Of the simulation, as are its place and turn.
    public Vector3 Up => Vector3.Transform(Vector3.UnitY, Rotation);

    public Vector3 Forward => Vector3.Transform(Vector3.UnitZ, Rotation);

    /// How fast a point of it moves.
    public Vector3 VelocityAt(Vector3 worldPoint) => Velocity + Vector3.Cross(AngularVelocity, worldPoint - WorldCenterOfMass);

    /// Before the last step: what a collision made of it shows in the difference.
    internal Vector3 EarlierVelocityAt(Vector3 worldPoint) =>
        earlierVelocity + Vector3.Cross(earlierAngularVelocity, worldPoint - WorldCenterOfMass);

    /// The impulse, in newton seconds, that the last step gave it along this direction beside its weight.
    internal float ImpulseAlong(Vector3 normal, float length) => IsKinematic ? 0
        : Mass * Math.Max(0, Vector3.Dot(Velocity - earlierVelocity - (UsesGravity ? PhysicsWorld.Gravity * length : default), normal));

    /// How much faster a point of it moves along a direction for each newton second that pushes it there.
    internal float Yield(Vector3 worldPoint, Vector3 direction)
    {
        if (IsKinematic)
            return 0;
        var arm = Vector3.Cross(worldPoint - WorldCenterOfMass, direction);
        return 1 / Mass + Vector3.Dot(arm, Turned(arm));
    }

    internal WheelSet GetWheels() => Wheels ??= new WheelSet(this);

    internal Touches GetTouches() => touches ??= new Touches(this);

    /// The turning speed that an angular impulse gives it.
    Vector3 Turned(Vector3 angularImpulse) => JVector.Transform(angularImpulse.ToJitter(), Jitter.Data.InverseInertiaWorld).ToNumerics();

    protected override void OnEnable()
    {
        Jitter = PhysicsWorld.World.CreateRigidBody();
        Jitter.Tag = this;
        Jitter.Damping = (0, 0);
        carrier = Transform.Parent?.Object.GetInParents<RigidBody>();
        TakeOverPose();
        Configure();
        PhysicsWorld.Moving.Add(this);
        RefreshColliders();
    }

    protected override void OnDisable()
    {
        PhysicsWorld.Moving.Remove(this);
        PhysicsWorld.World.Remove(Jitter);
        Jitter = null!;
        touches = null;
        RefreshColliders();
    }

    internal void RefreshMass()
    {
        if (IsGone || IsKinematic || Jitter.Shapes.Count == 0)
            return;
        if (Inertia == default)
            Jitter.SetMassInertia(Math.Max(Mass, 0.001f));
        else
            Jitter.SetMassInertia(JSymmetricMatrix.CreateScale(Inertia.ToJitter()), Math.Max(Mass, 0.001f));
        if (KeepsUpright)
            Jitter.AllowedMotion = Upright;
    }

    internal void BeforeStep(float length)
    {
        if (HasBeenMoved)
            TakeOverPose();
        if (IsKinematic)
            AimAtTarget(length);
        else if (Jitter.IsActive)
        {
            if (Drag > 0)
                Jitter.Velocity *= Math.Max(0, 1 - Drag * length);
            if (AngularDrag > 0)
                Jitter.AngularVelocity *= Math.Max(0, 1 - AngularDrag * length);
        }
        Wheels?.Solve(length);
        if (AngularVelocity.LengthSquared() > MaxAngularSpeed * MaxAngularSpeed)
            AngularVelocity = Vector3.Normalize(AngularVelocity) * MaxAngularSpeed;
        earlierVelocity = Velocity;
        earlierAngularVelocity = AngularVelocity;
    }

    internal void AfterStep()
    {
        var position = Position;
        var rotation = Rotation;
        if (!PhysicsWorld.IsSound(position, rotation))
        {
            Log.Error($"The body '{Object.Name}' flew off to {position} and is put back.");
            Place(to.Position, to.Rotation);
            Jitter.Velocity = default;
            Jitter.AngularVelocity = default;
            (position, rotation) = to;
        }
        from = to;
        to = (position, rotation);
    }

    /// Shows it where it is at this share of the step that follows the last one.
    internal void Show(float share)
    {
        Wheels?.Show(share);
        // Whoever has moved the object meanwhile is right; the next step takes that over.
        if (HasBeenMoved || isAtRest && from == to && carrier == null)
            return;
        isAtRest = from == to;
        Transform.SetPose(Vector3.Lerp(from.Position, to.Position, share), Quaternion.Slerp(from.Rotation, to.Rotation, share));
        RememberPose();
    }

    /// By anybody but the physics. Below another moving body only the own place counts: that one drags the object along.
    bool HasBeenMoved
    {
        get
        {
            if (carrier is { IsGone: false, IsKinematic: false })
                return shownLocally != (Transform.LocalPosition, Transform.LocalRotation);
            _ = Transform.World;
            return Transform.Version != seenVersion;
        }
    }

    /// The object is where the physics wants it, whoever put it there.
    internal void RememberPose()
    {
        _ = Transform.World;
        seenVersion = Transform.Version;
        shownLocally = (Transform.LocalPosition, Transform.LocalRotation);
    }

    /// Somebody put the object elsewhere: the body is there at once.
    void TakeOverPose()
    {
        var position = Transform.Position;
        var rotation = Transform.Rotation;
        if (PhysicsWorld.IsSound(position, rotation))
        {
            Place(position, rotation);
            from = to = (position, rotation);
        }
        else
            Log.Error($"'{Object.Name}' was moved to {position}; its body stays where it was.");
        RememberPose();
    }

    void Place(Vector3 position, Quaternion rotation)
    {
        Jitter.Position = (position + Vector3.Transform(CenterOfMass, rotation)).ToJitter();
        Jitter.Orientation = rotation.ToJitter();
    }

    void ShiftCenter(Vector3 moved)
    {
        foreach (var shape in Jitter.Shapes)
            ((PartShape)shape).Translation -= moved.ToJitter();
        Jitter.Position += Vector3.Transform(moved, Rotation).ToJitter();
        RefreshMass();
    }

    void AimAtTarget(float length)
    {
        var (position, rotation) = target ?? (Position, Rotation);
        target = null;
        Jitter.Velocity = ((position + Vector3.Transform(CenterOfMass, rotation) - WorldCenterOfMass) / length).ToJitter();
        var turn = rotation * Quaternion.Conjugate(Rotation);
        if (turn.W < 0)
            turn = -turn;
        var axis = new Vector3(turn.X, turn.Y, turn.Z);
        var sine = axis.Length();
        Jitter.AngularVelocity = sine < 1e-6f ? default : (axis / sine * (2 * MathF.Atan2(sine, turn.W) / length)).ToJitter();
    }

    void Change<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value))
            return;
        field = value;
        if (!IsGone)
            Configure();
    }

    void Configure()
    {
        Jitter.MotionType = IsKinematic ? MotionType.Kinematic : MotionType.Dynamic;
        Jitter.AffectedByGravity = UsesGravity;
        Jitter.EnableCcd = IsContinuous;
        Jitter.AllowedMotion = KeepsUpright ? Upright : MotionAxes.All;
        RefreshMass();
    }

    void RefreshColliders()
    {
        colliders.Clear();
        Object.GetAllInChildren(colliders);
        foreach (var collider in colliders)
            if (collider.IsRunning)
                collider.Refresh();
    }
}
