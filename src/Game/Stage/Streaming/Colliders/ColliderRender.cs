using Engine.Assets;
using Engine.Physics;

namespace Veyra.Stage.Streaming;

/// <summary>
/// Creates the colliders around the player. Each update handles one group of shapes, so that all are updated every third frame.
/// </summary>
public static class ColliderRender
{
    const string Material = "PhysicsMaterial/DraskelAsphaltPhysics.physicMaterial";

    static readonly BoxColliderPool boxColliderPool = new();
    static readonly SphereColliderPool sphereColliderPool = new();
    static readonly CapsuleColliderPool capsuleColliderPool = new();
    static readonly MeshColliderPool meshColliderPool = new();
    static int flag;

    /// <summary>
    /// Additional positions that need colliders: moving vehicles without the player, and places that the player will reach soon.
    /// </summary>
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

    /// <summary>Updates the colliders of an object that was removed or restored. Such objects have no mesh colliders.</summary>
    internal static void Refresh(int number)
    {
        boxColliderPool.Refresh(number);
        capsuleColliderPool.Refresh(number);
    }

    /// <summary>Updates all shapes at once, so that a player who arrives doesn't fall through the ground or stand in a wall.</summary>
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
