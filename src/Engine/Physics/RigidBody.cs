using Core;
using Jitter2.Dynamics;
using Jitter2.LinearMath;
using JitterBody = Jitter2.Dynamics.RigidBody;

namespace Engine.Physics;

/// <summary>
/// A movable body with all colliders on its object and below. A kinematic body moves only as code says and pushes others. Otherwise it is
/// moved by forces and collisions, and its object follows with interpolation between the physics steps.
/// </summary>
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

    /// <summary>True if something has woken the body since the last step.</summary>
    bool isWoken;

    Vector3 earlierVelocity, earlierAngularVelocity;

    internal JitterBody Jitter { get; private set; } = null!;

    internal bool IsGone => Jitter == null!;

    public bool IsKinematic { get; set => Change(ref field, value); }

    public bool UsesGravity { get; set => Change(ref field, value); } = true;

    /// <summary>If true, the body doesn't pass through thin objects at high speed. Used for fast cars.</summary>
    public bool IsContinuous { get; set => Change(ref field, value); }

    /// <summary>If true, the body turns only about the vertical axis.</summary>
    public bool KeepsUpright { get; set => Change(ref field, value); }

    public float Mass { get; set => Change(ref field, value); } = 1;

    /// <summary>Share of the velocity that is lost per second.</summary>
    public float Drag { get; set; }

    public float AngularDrag { get; set; } = 0.05f;

    /// <summary>Centre of mass in the local space of the object, in metres. Changing it discards the current contacts.</summary>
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

    /// <summary>Moments of inertia about the local axes in kg m². If it is zero, it is calculated from the colliders.</summary>
    public Vector3 Inertia { get; set => Change(ref field, value); }

    /// <summary>Largest angular velocity in radians per second.</summary>
    public float MaxAngularSpeed { get; set; } = 50;

    /// <summary>Bit mask of layers that the body passes through, in addition to the collision table of the layers.</summary>
    public int ExcludedLayers { get; set; }

    /// <summary>Position in the simulation. The transform of the object may be up to one step behind.</summary>
    public Vector3 Position => IsGone ? Transform.Position : WorldCenterOfMass - Vector3.Transform(CenterOfMass, Rotation);

    public Vector3 WorldCenterOfMass =>
        IsGone ? Transform.Position + Vector3.Transform(CenterOfMass, Transform.Rotation) : Jitter.Position.ToNumerics();

    public Quaternion Rotation => IsGone ? Transform.Rotation : Jitter.Orientation.ToNumerics();

    public Vector3 Velocity
    {
        get => IsGone ? default : Jitter.Velocity.ToNumerics();
        set
        {
            if (IsGone || !PhysicsWorld.IsSound(value))
                return;
            Jitter.Velocity = value.ToJitter();
            // Velocities of almost 0 wake no body.
            isWoken |= value.LengthSquared() > 1e-16f;
        }
    }

    /// <summary>Angular velocity in world space, in radians per second.</summary>
    public Vector3 AngularVelocity
    {
        get => IsGone ? default : Jitter.AngularVelocity.ToNumerics();
        set
        {
            if (!IsGone && PhysicsWorld.IsSound(value))
                Jitter.AngularVelocity = value.ToJitter();
        }
    }

    /// <summary>The body to which this one is connected by a joint. The two never collide, because they overlap at the joint.</summary>
    internal RigidBody? HangsOn { get; set; }

    /// <summary>The wheels that carry the body; null if it has none.</summary>
    internal WheelSet? Wheels { get; private set; }

    /// <summary>True if the body is at rest and isn't simulated until something pushes it.</summary>
    public bool IsAsleep => !IsGone && !Jitter.IsActive;

    /// <summary>Lets the body rest until something pushes it.</summary>
    public void Sleep()
    {
        isWoken = false;
        if (!IsGone)
            Jitter.SetActivationState(false);
    }

    internal void Wake()
    {
        isWoken = true;
        if (!IsGone)
            Jitter.SetActivationState(true);
    }

    /// <summary>Applies a force in newtons for the length of one step.</summary>
    public void AddForce(Vector3 force) => AddImpulse(force * Time.StepLength);

    public void AddForceAt(Vector3 force, Vector3 worldPoint) => AddImpulseAt(force * Time.StepLength, worldPoint);

    /// <summary>Applies a torque in world space, in newton metres, for the length of one step.</summary>
    public void AddTorque(Vector3 torque)
    {
        if (!IsGone && PhysicsWorld.IsSound(torque))
            AngularVelocity += Turned(torque * Time.StepLength);
    }

    public void AddImpulse(Vector3 impulse) => AddImpulseAt(impulse, WorldCenterOfMass);

    public void AddImpulseAt(Vector3 impulse, Vector3 worldPoint)
    {
        if (IsGone || impulse == default || !PhysicsWorld.IsSound(impulse) || !PhysicsWorld.IsSound(worldPoint))
            return;
        Jitter.ApplyImpulse(impulse.ToJitter(), worldPoint.ToJitter(), true);
        isWoken = true;
    }

    /// <summary>
    /// Applies one of many impulses within a step. Updating the bounds of the body is slow, so that is left to <see cref="EndPush"/>.
    /// </summary>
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
        Wake();
    }

    /// <summary>Moves a kinematic body in the next step and pushes what is in its way.</summary>
    public void MoveTo(Vector3 position, Quaternion rotation)
    {
        if (PhysicsWorld.IsSound(position, rotation))
            target = (position, rotation);
    }

    /// <summary>Direction in the simulation, which may be slightly ahead of the transform.</summary>
    public Vector3 Up => Vector3.Transform(Vector3.UnitY, Rotation);

    public Vector3 Forward => Vector3.Transform(Vector3.UnitZ, Rotation);

    /// <summary>Returns the velocity of a point of the body.</summary>
    public Vector3 VelocityAt(Vector3 worldPoint) => Velocity + Vector3.Cross(AngularVelocity, worldPoint - WorldCenterOfMass);

    /// <summary>Returns the velocity of a point before the last step. The difference shows the effect of collisions.</summary>
    internal Vector3 EarlierVelocityAt(Vector3 worldPoint) =>
        earlierVelocity + Vector3.Cross(earlierAngularVelocity, worldPoint - WorldCenterOfMass);

    /// <summary>Returns the impulse that the last step gave the body along a direction, without gravity, in newton seconds.</summary>
    internal float ImpulseAlong(Vector3 normal, float length) => IsKinematic ? 0
        : Mass * Math.Max(0, Vector3.Dot(Velocity - earlierVelocity - (UsesGravity ? PhysicsWorld.Gravity * length : default), normal));

    /// <summary>
    /// Returns by how much an impulse of one newton second at a point changes the velocity of this point, along the given direction.
    /// </summary>
    internal float Yield(Vector3 worldPoint, Vector3 direction)
    {
        if (IsKinematic)
            return 0;
        var arm = Vector3.Cross(worldPoint - WorldCenterOfMass, direction);
        return 1 / Mass + Vector3.Dot(arm, Turned(arm));
    }

    internal WheelSet GetWheels() => Wheels ??= new WheelSet(this);

    internal Touches GetTouches() => touches ??= new Touches(this);

    /// <summary>Returns the angular velocity that results from an angular impulse.</summary>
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
        // A body that was woken just before it would have fallen asleep has fallen asleep all the same.
        if (isWoken && !Jitter.IsActive)
            Jitter.SetActivationState(true);
        isWoken = false;
        var position = Position;
        var rotation = Rotation;
        if (!PhysicsWorld.IsSound(position, rotation))
        {
            Log.Error($"The body '{Object.Name}' moved to the invalid position {position} and is put back.");
            Place(to.Position, to.Rotation);
            Jitter.Velocity = default;
            Jitter.AngularVelocity = default;
            (position, rotation) = to;
        }
        from = to;
        to = (position, rotation);
    }

    /// <summary>Interpolates the object between the last two steps.</summary>
    internal void Show(float share)
    {
        Wheels?.Show(share);
        // If other code has moved the object, its position is kept and applied to the body in the next step.
        if (HasBeenMoved || isAtRest && from == to && carrier == null)
            return;
        isAtRest = from == to;
        Transform.SetPose(Vector3.Lerp(from.Position, to.Position, share), Quaternion.Slerp(from.Rotation, to.Rotation, share));
        RememberPose();
    }

    /// <summary>
    /// True if other code has moved the object. Below another rigid body only the local pose counts, because that body moves the object
    /// too.
    /// </summary>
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

    /// <summary>Stores the current pose of the object, so that it doesn't count as moved by other code.</summary>
    internal void RememberPose()
    {
        _ = Transform.World;
        seenVersion = Transform.Version;
        shownLocally = (Transform.LocalPosition, Transform.LocalRotation);
    }

    /// <summary>Moves the body to its object, which other code has moved.</summary>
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
            Log.Error($"'{Object.Name}' was moved to the invalid position {position}. Its body stays where it was.");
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
