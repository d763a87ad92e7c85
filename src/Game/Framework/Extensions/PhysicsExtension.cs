/*
 * Adds a rigid body to a scene object and sets it up; an object that is null or no longer alive
 * gets none, and the result is null.
 */
using Engine;
using Engine.Physics;

namespace Veyra.Gameplay.Extension;

public static class PhysicsExtension
{
    public static RigidBody? AddRigibody(this SceneObject? target, bool useGravity, bool isKinematic)
    {
        if (target.Alive() is not { } alive)
            return null;
        var body = alive.Add<RigidBody>();
        (body.UsesGravity, body.IsKinematic) = (useGravity, isKinematic);
        return body;
    }
}
