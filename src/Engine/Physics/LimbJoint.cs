using Jitter2.Dynamics.Constraints;

namespace Engine.Physics;

/// <summary>
/// Connects the body of its object to another body like a limb. They stay together at the origin of the object and turn only within limits
/// around the pose in which the joint is enabled. Axes are in the local space of the object, limits in degrees.
/// </summary>
public sealed class LimbJoint : Component
{
    readonly List<Constraint> parts = [];

    public RigidBody? Connected { get; set; }

    /// <summary>Axis along the limb.</summary>
    public Vector3 Axis { get; set; } = Vector3.UnitX;

    public Vector3 SwingAxis { get; set; } = Vector3.UnitY;

    public float LowTwist { get; set; } = -20;

    public float HighTwist { get; set; } = 20;

    /// <summary>Limit to both sides about <see cref="SwingAxis"/>.</summary>
    public float Swing1 { get; set; } = 30;

    /// <summary>Limit to both sides about the third axis.</summary>
    public float Swing2 { get; set; } = 30;

    /// <summary>Applies changed limits. Call it once after setting them.</summary>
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
            Log.Error($"The joint of '{Object.Name}' needs two different axes and is ignored.");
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

    /// <summary>Removes the joint. Constraints of destroyed bodies are already gone.</summary>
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
