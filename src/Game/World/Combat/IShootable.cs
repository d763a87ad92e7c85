using Engine.Physics;

namespace Veyra.World.Combat;

/// <summary>An object that reacts to bullets in its own way. Found on or above the collider that was hit.</summary>
public interface IShootable
{
    void TakeBullet(in Hit hit, Vector3 direction);
}
