using System.Numerics;
using Engine.Physics;

namespace Veyra.World.Player;

/// <summary>
/// Moves an upright capsule that climbs steps, follows slopes, slides along walls and rides on platforms. Gravity must come from its
/// controller.
/// </summary>
public sealed partial class CharacterMotor : Component
{
    /// <summary>Gap in metres between the capsule and other colliders.</summary>
    const float Gap = 0.01f;

    Capsule capsule = new(0.3f, 1.8f);
    float centerY = 0.9f;
    float ungroundedFor, highest;
    bool collides = true, solvesGround = true, solvesMovement = true;

    public ICharacterController? CharacterController { get; set; }

    /// <summary>Steepest slope in degrees on which the capsule can stand.</summary>
    public float MaxSlope { get; set; } = 50;

    public float MaxStep { get; set; } = 0.35f;

    /// <summary>Layers on which the capsule can stand.</summary>
    public int StableGroundLayers { get; set; } = Layers.All;

    /// <summary>Position in the simulation. The transform follows with up to one physics step of delay.</summary>
    public Vector3 TransientPosition { get; private set; }

    public Quaternion TransientRotation { get; private set; } = Quaternion.Identity;

    public Vector3 InitialTickPosition { get; private set; }

    public Quaternion InitialTickRotation { get; private set; } = Quaternion.Identity;

    /// <summary>Velocity after the collisions of the last step.</summary>
    public Vector3 Velocity { get; private set; }

    public GroundingReport GroundingStatus { get; private set; }

    public void SetPosition(Vector3 position, bool bypassInterpolation = true) =>
        SetPositionAndRotation(position, TransientRotation, bypassInterpolation);

    public void SetRotation(Quaternion rotation, bool bypassInterpolation = true) =>
        SetPositionAndRotation(TransientPosition, rotation, bypassInterpolation);

    public void SetPositionAndRotation(Vector3 position, Quaternion rotation, bool bypassInterpolation = true)
    {
        if (!IsSound(position) || !float.IsFinite(rotation.LengthSquared()) || rotation == default)
        {
            Log.Error($"'{Object.Name}' can't be moved to {position} and stays at {TransientPosition}.");
            return;
        }
        TransientPosition = position;
        TransientRotation = Quaternion.Normalize(rotation);
        highest = position.Y;
        if (!bypassInterpolation)
            return;
        BeginStep();
        Transform.SetPose(position, TransientRotation);
    }

    public void SetCapsuleCollisionsActivation(bool active) => collides = active;

    public void SetGroundSolvingActivation(bool active) => solvesGround = active;

    public void SetMovementCollisionsSolvingActivation(bool active) => solvesMovement = active;

    public void SetCapsuleDimensions(float radius, float height, float centerOffset)
    {
        capsule = new Capsule(radius, height);
        centerY = centerOffset;
    }

    /// <summary>Ignores the ground for this many seconds.</summary>
    public void ForceUnground(float seconds = 0.1f)
    {
        ungroundedFor = Math.Max(ungroundedFor, seconds);
        GroundingStatus = default;
    }

    /// <summary>Finds the colliders that the capsule would touch at this position. Returns their number.</summary>
    public int Overlap(Vector3 position, Span<Collider> found) => Overlap(position, capsule.Radius, capsule.Height, centerY, found);

    /// <summary>Finds the colliders that a capsule of another size would touch at this position. Returns their number.</summary>
    public int Overlap(Vector3 position, float radius, float height, float centerOffset, Span<Collider> found)
    {
        var other = new Capsule(radius, height);
        var center = position + Vector3.UnitY * centerOffset;
        surroundings.Gather(other.At(center), CollisionLayers, except: Object);
        return surroundings.Overlap(other, center, found);
    }

    protected override void OnEnable()
    {
        SetPositionAndRotation(Transform.Position, Transform.Rotation);
        TavroManager.RegisterCharacterMotor(this);
    }

    protected override void OnDisable() => TavroManager.UnregisterCharacterMotor(this);

    internal void BeginStep()
    {
        InitialTickPosition = TransientPosition;
        InitialTickRotation = TransientRotation;
    }

    /// <summary>Begins a physics step: pushes the capsule out of colliders that it overlaps, then finds the ground below.</summary>
    internal void UpdatePhase1(float deltaTime)
    {
        CharacterController?.BeforeCharacterUpdate(deltaTime);
        ungroundedFor = Math.Max(ungroundedFor - deltaTime, 0);
        Gather(Velocity * deltaTime);
        if (collides)
            LeaveOverlaps();
        GroundingStatus = solvesGround && ungroundedFor == 0 ? ProbeGround(wasStable: GroundingStatus.IsStableOnGround) : default;
        NoteLanding();
        CharacterController?.PostGroundingUpdate(deltaTime);
    }

    internal void UpdatePhase2(float deltaTime)
    {
        RideAlong();
        var rotation = TransientRotation;
        CharacterController?.UpdateRotation(ref rotation, deltaTime);
        if (rotation.LengthSquared() is > 1e-6f and < float.PositiveInfinity)
            TransientRotation = Quaternion.Normalize(rotation);

        var velocity = Velocity;
        CharacterController?.UpdateVelocity(ref velocity, deltaTime);
        if (!IsSound(velocity))
            velocity = default;
        if (solvesMovement)
            Velocity = Move(velocity, deltaTime);
        else
        {
            TransientPosition += velocity * deltaTime;
            Velocity = velocity;
        }
        CharacterController?.AfterCharacterUpdate(deltaTime);
    }

    /// <summary>Reports the height of a fall when the motor lands. Swimming and being carried don't count as falling.</summary>
    void NoteLanding()
    {
        var height = TransientPosition.Y;
        var drop = highest - TransientPosition.Y;
        highest = GroundingStatus.FoundAnyGround || !solvesGround ? height : Math.Max(highest, height);
        if (GroundingStatus.FoundAnyGround && drop > 0)
            CharacterController?.OnLanded(drop);
    }

    /// <summary>Moves along with the platform below the feet.</summary>
    void RideAlong()
    {
        if (GroundingStatus.GroundCollider?.Body?.Get<PhysicsMover>() is not { IsRunning: true } mover)
            return;
        TransientPosition = mover.Carry(TransientPosition);
        var forward = Vector3.Transform(Vector3.UnitZ, mover.Turn);
        TransientRotation = Quaternion.Normalize(Quaternion.CreateFromAxisAngle(Vector3.UnitY, MathF.Atan2(forward.X, forward.Z))
            * TransientRotation);
    }

    static bool IsSound(Vector3 vector) => vector.LengthSquared() < 1e10f;
}
