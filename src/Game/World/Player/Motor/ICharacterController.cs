using System.Numerics;
using Engine.Physics;

namespace Veyra.World.Player;

/// <summary>Controls a motor. The methods are called in each physics step, in the order of their declaration.</summary>
public interface ICharacterController
{
    void BeforeCharacterUpdate(float deltaTime) { }

    /// <summary>Called after the ground below the capsule has been found.</summary>
    void PostGroundingUpdate(float deltaTime) { }

    /// <summary>Called on landing, with the height of the fall in metres.</summary>
    void OnLanded(float drop) { }

    /// <summary>Sets the rotation. An unchanged value stays as it is.</summary>
    void UpdateRotation(ref Quaternion rotation, float deltaTime);

    /// <summary>Sets the velocity. It comes in as it was after the last step's collisions.</summary>
    void UpdateVelocity(ref Vector3 velocity, float deltaTime);

    void AfterCharacterUpdate(float deltaTime);

    bool IsColliderValidForCollisions(Collider collider) => true;

    void OnGroundHit(Collider collider, Vector3 normal, Vector3 point, ref HitStabilityReport report) { }

    void OnMovementHit(Collider collider, Vector3 normal, Vector3 point, ref HitStabilityReport report) { }

    /// <summary>Can change the decision whether the capsule can stand at a point of contact.</summary>
    void ProcessHitStabilityReport(Collider collider, Vector3 normal, Vector3 point, Vector3 atPosition, Quaternion atRotation,
        ref HitStabilityReport report) { }

    /// <summary>Called when the capsule was pushed out of a collider.</summary>
    void OnDiscreteCollisionDetected(Collider collider) { }
}
