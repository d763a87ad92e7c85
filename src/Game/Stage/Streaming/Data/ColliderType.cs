/*
 * Shape of a collider, stored in tiles by number, so the order matters.
 */
namespace Veyra.Stage.Streaming;

public enum ColliderType
{
    BoxCollider,
    SphereCollider,
    CapsuleCollider,
    MeshCollider,
}
