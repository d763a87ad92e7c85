using Jitter2.Dynamics.Constraints;

namespace Engine.Physics;

/// Hangs the body of its object on another one, as limbs hang: they stay together at the origin of the object, and turn
/// only within limits around the pose in which the joint begins to run. Axes are those of the object, limits are degrees.
public sealed class LimbJoint : Component
{
    readonly List<Constraint> parts = [];

    public RigidBody? Connected { get; set; }

    /// Along the limb.
    public Vector3 Axis { get; set; } = Vector3.UnitX;

    public Vector3 SwingAxis { get; set; } = Vector3.UnitY;

    public float LowTwist { get; set; } = -20;

    public float HighTwist { get; set; } = 20;

    /// To both sides about the swing axis.
    public float Swing1 { get; set; } = 30;

    /// To both sides about the third axis.
    public float Swing2 { get; set; } = 30;

    /// Takes over the limits; those that set them by hand call it once at the end.
    public void Refresh()
    {
        Part();
        if (IsRunning)
            Join();
    }

    protected override void OnEnable() => Join();

    protected override void OnDisable() => Part();

    void Join()
    {
        if (Get<RigidBody>() is not { IsGone: false } own || Connected.Alive() is not { IsGone: false } other
            || ReferenceEquals(own, other))
            return;
        var along = Transform.DirectionToWorld(Vector3.Normalize(Axis));
        var swing = Transform.DirectionToWorld(SwingAxis);
        var across = Vector3.Cross(swing, along);
        if (!(across.LengthSquared() > 1e-6f))
        {
            Log.Error($"The joint of '{Object.Name}' has no two different axes and is left out.");
            return;
        }
        var anchor = Transform.Position.ToJitter();
        var axis = along.ToJitter();
        own.HangsOn = other;
        Add<BallSocket>(own, other).Initialize(anchor);
        Add<EllipticalConeLimit>(own, other).Initialize(axis, Vector3.Normalize(across).ToJitter(), Cone(Swing1), Cone(Swing2));
        Add<TwistAngle>(own, other)
            .Initialize(axis, axis, AngularLimit.FromDegree(Math.Min(LowTwist, HighTwist), Math.Max(LowTwist, HighTwist)));
    }

    T Add<T>(RigidBody own, RigidBody other) where T : Constraint, new()
    {
        var part = PhysicsWorld.World.CreateConstraint<T>(other.Jitter, own.Jitter);
        parts.Add(part);
        return part;
    }

    /// A body that ends takes its joints along.
    void Part()
    {
        foreach (var part in parts)
            if (!part.Handle.IsZero)
                PhysicsWorld.World.Remove(part);
        parts.Clear();
        if (Get<RigidBody>() is { } own)
            own.HangsOn = null;
    }

    static AngularLimit Cone(float degrees) => AngularLimit.FromDegree(0, Math.Clamp(degrees, 1, 170));
}
