using Engine.Assets;
using Engine.Physics;

namespace Veyra.Stage.Streaming;

/// Makes what stands near the player solid. The shapes take turns: each is looked through in every third frame.
public static class ColliderRender
{
    const string Material = "PhysicsMaterial/DraskelAsphaltPhysics.physicMaterial";

    static readonly BoxColliderPool boxColliderPool = new();
    static readonly SphereColliderPool sphereColliderPool = new();
    static readonly CapsuleColliderPool capsuleColliderPool = new();
    static readonly MeshColliderPool meshColliderPool = new();
    static int flag;

    /// Things are solid around these places as well as around the player: where something moves without him, and where it will be soon.
    public static List<Vector3> Centers { get; } = [];

    internal static PhysicsMaterial? GroundMaterial { get; private set; }

    public static void InitData()
    {
        LoaderManager.LoadAssetAsync<PhysicsMaterial>(Material, static material => GroundMaterial = material);
        boxColliderPool.PreloadPool(100);
        sphereColliderPool.PreloadPool(100);
        capsuleColliderPool.PreloadPool(10);
        meshColliderPool.PreloadPool(100);
    }

    public static void Register(ColliderInstance collider)
    {
        switch (collider.type)
        {
            case ColliderType.BoxCollider: boxColliderPool.Register(collider); break;
            case ColliderType.SphereCollider: sphereColliderPool.Register(collider); break;
            case ColliderType.CapsuleCollider: capsuleColliderPool.Register(collider); break;
            case ColliderType.MeshCollider: meshColliderPool.Register(collider); break;
        }
    }

    public static void UnRegister(ColliderInstance collider)
    {
        switch (collider.type)
        {
            case ColliderType.BoxCollider: boxColliderPool.UnRegister(collider); break;
            case ColliderType.SphereCollider: sphereColliderPool.UnRegister(collider); break;
            case ColliderType.CapsuleCollider: capsuleColliderPool.UnRegister(collider); break;
            case ColliderType.MeshCollider: meshColliderPool.UnRegister(collider); break;
        }
    }

    public static void Update()
    {
        if (StreamingSceneManager.colliderRadiusSqr <= 0)
            return;
        switch (flag)
        {
            case 0: meshColliderPool.Update(); break;
            case 1: boxColliderPool.Update(); break;
            case 2:
                capsuleColliderPool.Update();
                sphereColliderPool.Update();
                break;
        }
        flag = (flag + 1) % 3;
    }

    /// Of what can be taken out, nothing is a mesh.
    internal static void Refresh(int number)
    {
        boxColliderPool.Refresh(number);
        capsuleColliderPool.Refresh(number);
    }

    /// All at once: whoever arrives somewhere must not fall or stand in a wall.
    internal static void UpdateAll()
    {
        for (var i = 0; i < 3; i++)
            Update();
    }

    public static void Clear()
    {
        boxColliderPool.Clear();
        sphereColliderPool.Clear();
        capsuleColliderPool.Clear();
        meshColliderPool.Clear();
    }
}
