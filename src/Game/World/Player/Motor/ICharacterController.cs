using System.Numerics;
using Engine.Physics;

namespace Veyra.World.Player;

/// Steers a motor: called in each of its steps, in the order of the members.
public interface ICharacterController
{
    void BeforeCharacterUpdate(float deltaTime) { }

    /// The ground under the feet is known.
    void PostGroundingUpdate(float deltaTime) { }

    /// It has ground again, so many metres below the highest point of its way through the air.
    void OnLanded(float drop) { }

    /// What is left as it was goes on as before.
    void UpdateRotation(ref Quaternion rotation, float deltaTime);

    /// Comes with the velocity that was left after the last step's collisions.
    void UpdateVelocity(ref Vector3 velocity, float deltaTime);

    void AfterCharacterUpdate(float deltaTime);

    bool IsColliderValidForCollisions(Collider collider) => true;

    void OnGroundHit(Collider collider, Vector3 normal, Vector3 point, ref HitStabilityReport report) { }

    void OnMovementHit(Collider collider, Vector3 normal, Vector3 point, ref HitStabilityReport report) { }

    /// Last word on whether one can stand there.
    void ProcessHitStabilityReport(Collider collider, Vector3 normal, Vector3 point, Vector3 atPosition, Quaternion atRotation,
        ref HitStabilityReport report) { }

    /// It was inside of this and has been pushed out.
    void OnDiscreteCollisionDetected(Collider collider) { }
}
