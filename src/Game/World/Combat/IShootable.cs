using Engine.Physics;

namespace Veyra.World.Combat;

/// Something at a collider that answers to bullets by itself.
public interface IShootable
{
    void TakeBullet(in Hit hit, Vector3 direction);
}
