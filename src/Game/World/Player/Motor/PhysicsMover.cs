using System.Numerics;
using Engine.Physics;

namespace Veyra.World.Player;

/// <summary>A moving platform that carries the characters on it. Its rigid body is kinematic.</summary>
public sealed class PhysicsMover : Component
{
    public IMoverController? MoverController { get; set; }

    /// <summary>True if the platform pushes other bodies on its way. Otherwise it jumps to its new position.</summary>
    public bool MoveWithPhysics { get; set; } = true;

    public Vector3 TransientPosition { get; private set; }

    public Quaternion TransientRotation { get; private set; }

    public Vector3 InitialTickPosition { get; private set; }

    public Quaternion InitialTickRotation { get; private set; }

    /// <summary>Position and rotation in the last rendered frame.</summary>
    public Vector3 LatestInterpolationPosition { get; internal set; }

    public Quaternion LatestInterpolationRotation { get; internal set; }

    public Vector3 PositionDeltaFromInterpolation { get; internal set; }

    public Quaternion RotationDeltaFromInterpolation { get; internal set; }

    internal RigidBody Body { get; private set; } = null!;

    /// <summary>Returns where a point on the platform is after this step.</summary>
    internal Vector3 Carry(Vector3 point) =>
        TransientPosition + Vector3.Transform(Vector3.Transform(point - InitialTickPosition, Quaternion.Conjugate(InitialTickRotation)),
            TransientRotation);

    internal Quaternion Turn => TransientRotation * Quaternion.Conjugate(InitialTickRotation);

    internal void BeginStep()
    {
        InitialTickPosition = TransientPosition;
        InitialTickRotation = TransientRotation;
    }

    internal void VelocityUpdate(float deltaTime)
    {
        if (MoverController == null)
            return;
        MoverController.UpdateMovement(out var position, out var rotation, deltaTime);
        TransientPosition = position;
        TransientRotation = rotation;
    }

    protected override void OnEnable()
    {
        Body = Object.GetOrAdd<RigidBody>();
        Body.IsKinematic = true;
        TransientPosition = Transform.Position;
        TransientRotation = Transform.Rotation;
        LatestInterpolationPosition = TransientPosition;
        LatestInterpolationRotation = TransientRotation;
        BeginStep();
        TavroManager.RegisterPhysicsMover(this);
    }

    protected override void OnDisable() => TavroManager.UnregisterPhysicsMover(this);
}
