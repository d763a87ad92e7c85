/*
 * The shape of a collider, by which ColliderRender picks the pool.
 */
namespace Veyra.WorldScene;

public enum ColliderType
{
    BoxCollider,
    SphereCollider,
    CapsuleCollider,
    MeshCollider,
}
