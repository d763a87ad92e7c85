using Jitter2.Dynamics.Constraints;

namespace Engine.Physics;

/// Hangs the body of its object on another one, or on the world, like a door. Zero is how it hangs when it begins to run.
public sealed class Hinge : Component
{
    HingeJoint? joint;

    /// Null for the world.
    public RigidBody? Connected { get; set; }

    /// Both in the object.
    public Vector3 Anchor { get; set; }

    public Vector3 Axis { get; set; } = Vector3.UnitY;

    /// Degrees.
    public float LowLimit { get; set; } = -180;

    public float HighLimit { get; set; } = 180;

    protected override void OnEnable()
    {
        if (Get<RigidBody>() is not { IsGone: false } own)
        {
            Log.Error($"The hinge of '{Object.Name}' holds nothing: its object needs a rigid body.");
            return;
        }
        var other = Connected.Alive() is { IsGone: false } body ? body.Jitter : PhysicsWorld.World.NullBody;
        joint = new HingeJoint(PhysicsWorld.World, other, own.Jitter, Transform.ToWorld(Anchor).ToJitter(),
            Transform.DirectionToWorld(Vector3.Normalize(Axis)).ToJitter(),
            AngularLimit.FromDegree(LowLimit, HighLimit), JointDrive.None);
    }

    protected override void OnDisable()
    {
        if (joint is { HingeAngle.Handle.IsZero: false })
            joint.Remove();
        joint = null;
    }
}
