using Jitter2.Dynamics.Constraints;

namespace Engine.Physics;

/// <summary>
/// Connects the body of its object to another body or the world by a hinge, like a door. The angle is 0 in the pose in which the component
/// is enabled.
/// </summary>
public sealed class Hinge : Component
{
    HingeJoint? joint;

    /// <summary>The body to which the hinge is attached; null for the world.</summary>
    public RigidBody? Connected { get; set; }

    /// <summary>Position of the hinge in the local space of the object. The axis is in local space too.</summary>
    public Vector3 Anchor { get; set; }

    public Vector3 Axis { get; set; } = Vector3.UnitY;

    /// <summary>Smallest and largest angle in degrees.</summary>
    public float LowLimit { get; set; } = -180;

    public float HighLimit { get; set; } = 180;

    protected override void OnEnable()
    {
        if (Get<RigidBody>() is not { IsGone: false } own)
        {
            Log.Error($"The hinge of '{Object.Name}' has no effect: its object needs a rigid body.");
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
