namespace Veyra.World.Streaming;

public enum ColliderType
{
    BoxCollider,
    SphereCollider,
    CapsuleCollider,
    MeshCollider,
}
