using Jitter2.Dynamics;
using JitterBody = Jitter2.Dynamics.RigidBody;

namespace Engine.Physics;

/// What moves, with all colliders on its object and below. Kinematic: only as code says, and pushes others.
/// Otherwise forces and collisions move it, and its object follows smoothly between the steps.
public sealed class RigidBody : Component
{
    readonly List<Collider> colliders = [];
    (Vector3 Position, Quaternion Rotation) from, to;
    (Vector3 Position, Quaternion Rotation)? target;
    uint seenVersion;
    (Vector3 Position, Quaternion Rotation) shownLocally;
    RigidBody? carrier;
    bool isAtRest;

    internal JitterBody Jitter { get; private set; } = null!;

    internal bool IsGone => Jitter == null!;

    public bool IsKinematic { get; set => Change(ref field, value); }

    public bool UsesGravity { get; set => Change(ref field, value); } = true;

    /// Meets what it would otherwise jump over in one step. For bullets and fast cars.
    public bool IsContinuous { get; set => Change(ref field, value); }

    public bool KeepsUpright { get; set => Change(ref field, value); }

    public float Mass { get; set => Change(ref field, value); } = 1;

    /// Share of its speed that it loses in a second.
    public float Drag { get; set; }

    public float AngularDrag { get; set; } = 0.05f;

    /// Bits of layers that it passes through, whatever the table of layers says.
    public int ExcludedLayers { get; set; }

    /// Of the simulation. The object's transform follows up to one step later.
    public Vector3 Position => IsGone ? Transform.Position : Jitter.Position.ToNumerics();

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

    /// Before the last step: what a collision made of it shows in the difference.
    internal Vector3 EarlierVelocity { get; private set; }

    /// In newtons, for the next step only.
    public void AddForce(Vector3 force)
    {
        if (!IsGone && PhysicsWorld.IsSound(force))
            Jitter.AddForce(force.ToJitter(), true);
    }

    public void AddImpulse(Vector3 impulse)
    {
        if (!IsGone && PhysicsWorld.IsSound(impulse))
            Jitter.ApplyImpulse(impulse.ToJitter(), true);
    }

    /// Arrives with the next step and pushes what is in the way. For kinematic bodies.
    public void MoveTo(Vector3 position, Quaternion rotation)
    {
        if (PhysicsWorld.IsSound(position, rotation))
            target = (position, rotation);
    }

    /// How fast a point of it moves.
    public Vector3 VelocityAt(Vector3 worldPoint) => Velocity + Vector3.Cross(AngularVelocity, worldPoint - Position);

    protected override void OnEnable()
    {
        Jitter = PhysicsWorld.World.CreateRigidBody();
        Jitter.Tag = this;
        Jitter.Damping = (0, 0);
        Jitter.BeginCollide += arbiter => Collisions.Notice(this, arbiter);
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
        RefreshColliders();
    }

    internal void RefreshMass()
    {
        if (IsGone || IsKinematic || Jitter.Shapes.Count == 0)
            return;
        Jitter.SetMassInertia(Math.Max(Mass, 0.001f));
        if (KeepsUpright)
            Jitter.AllowedMotion = MotionAxes.Linear;
    }

    internal void BeforeStep(float length)
    {
        if (HasBeenMoved)
            TakeOverPose();
        EarlierVelocity = Velocity;
        if (IsKinematic)
            AimAtTarget(length);
        else if (Jitter.IsActive)
        {
            if (Drag > 0)
                Jitter.Velocity *= Math.Max(0, 1 - Drag * length);
            if (AngularDrag > 0)
                Jitter.AngularVelocity *= Math.Max(0, 1 - AngularDrag * length);
        }
    }

    internal void AfterStep()
    {
        var (position, rotation) = (Position, Rotation);
        if (!PhysicsWorld.IsSound(position, rotation))
        {
            Log.Error($"The body '{Object.Name}' flew off to {position} and is put back.");
            (Jitter.Position, Jitter.Orientation) = (to.Position.ToJitter(), to.Rotation.ToJitter());
            (Jitter.Velocity, Jitter.AngularVelocity) = (default, default);
            (position, rotation) = to;
        }
        (from, to) = (to, (position, rotation));
    }

    /// Shows it where it is at this share of the step that follows the last one.
    internal void Show(float share)
    {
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
        (seenVersion, shownLocally) = (Transform.Version, (Transform.LocalPosition, Transform.LocalRotation));
    }

    /// Somebody put the object elsewhere: the body is there at once.
    void TakeOverPose()
    {
        var (position, rotation) = (Transform.Position, Transform.Rotation);
        if (PhysicsWorld.IsSound(position, rotation))
        {
            (Jitter.Position, Jitter.Orientation) = (position.ToJitter(), rotation.ToJitter());
            from = to = (position, rotation);
        }
        else
            Log.Error($"'{Object.Name}' was moved to {position}; its body stays where it was.");
        RememberPose();
    }

    void AimAtTarget(float length)
    {
        var (position, rotation) = target ?? (Position, Rotation);
        target = null;
        Jitter.Velocity = ((position - Position) / length).ToJitter();
        var turn = rotation * Quaternion.Conjugate(Rotation);
        if (turn.W < 0)
            turn = -turn;
        var axis = new Vector3(turn.X, turn.Y, turn.Z);
        var sine = axis.Length();
        Jitter.AngularVelocity = sine < 1e-6f ? default : (axis / sine * (2 * MathF.Atan2(sine, turn.W) / length)).ToJitter();
    }

    void Change<T>(ref T field, T value)
    {
        field = value;
        if (!IsGone)
            Configure();
    }

    void Configure()
    {
        Jitter.MotionType = IsKinematic ? MotionType.Kinematic : MotionType.Dynamic;
        Jitter.AffectedByGravity = UsesGravity;
        Jitter.EnableCcd = IsContinuous;
        Jitter.AllowedMotion = KeepsUpright ? MotionAxes.Linear : MotionAxes.All;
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
