/*
 * Sorts colliders by type into four pools and gives those pools their turns to work. InitData
 * starts loading the shared physics material and fills the pools; Register and UnRegister then
 * pass a collider to the pool of its type. Update is meant to be called frame after frame, as one
 * call serves just one turn, which _flag remembers.
 */
using Engine.Assets;
using Engine.Physics;
using Veyra.Framework.Manager;

namespace Veyra.WorldScene;

/// Makes what stands near the player solid. The shapes take turns: each is looked through in every third frame.
public static class ColliderRender
{
    const string Material = "PhysicsMaterial/DraskelAsphaltPhysics.physicMaterial";

    static readonly BoxColliderPool _boxColliderPool = new();
    static readonly SphereColliderPool _sphereColliderPool = new();
    static readonly CapsuleColliderPool _capsuleColliderPool = new();
    static readonly MeshColliderPool _meshColliderPool = new();
    static int _flag;

    internal static PhysicsMaterial? _physicMaterial { get; private set; }

    public static void InitData()
    {
        // The load is asynchronous, so _physicMaterial can still be null when the pools are
        // already in use.
        LoaderManager.LoadAssetAsync<PhysicsMaterial>(Material, static material => _physicMaterial = material);
        _boxColliderPool.PreloadPool(100);
        _sphereColliderPool.PreloadPool(100);
        _capsuleColliderPool.PreloadPool(10);
        _meshColliderPool.PreloadPool(100);
    }

    public static void Register(ColliderInstance collider)
    {
        switch (collider.type)
        {
            case ColliderType.BoxCollider: _boxColliderPool.Register(collider); break;
            case ColliderType.SphereCollider: _sphereColliderPool.Register(collider); break;
            case ColliderType.CapsuleCollider: _capsuleColliderPool.Register(collider); break;
            case ColliderType.MeshCollider: _meshColliderPool.Register(collider); break;
        }
    }

    /// <summary>
    /// Picks the pool by type as Register does, so the type of a collider must not change between
    /// the two calls.
    /// </summary>
    public static void UnRegister(ColliderInstance collider)
    {
        switch (collider.type)
        {
            case ColliderType.BoxCollider: _boxColliderPool.UnRegister(collider); break;
            case ColliderType.SphereCollider: _sphereColliderPool.UnRegister(collider); break;
            case ColliderType.CapsuleCollider: _capsuleColliderPool.UnRegister(collider); break;
            case ColliderType.MeshCollider: _meshColliderPool.UnRegister(collider); break;
        }
    }

    public static void Update()
    {
        // Leaves before _flag moves on, so the same turn comes up once the radius is positive
        // again.
        if (StreamingSceneManager.colliderRadiusSqr <= 0)
            return;
        switch (_flag)
        {
            case 0: _meshColliderPool.Update(); break;
            case 1: _boxColliderPool.Update(); break;
            // Capsules and spheres share a turn, which makes three turns for four pools.
            case 2:
                _capsuleColliderPool.Update();
                _sphereColliderPool.Update();
                break;
        }
        _flag = (_flag + 1) % 3;
    }

    /// All at once: whoever arrives somewhere must not fall or stand in a wall.
    internal static void UpdateAll()
    {
        // Three calls pass through all values of _flag wherever it stands: from 2 it runs 2, 0, 1
        // and ends at 2 again.
        for (var i = 0; i < 3; i++)
            Update();
    }

    public static void Clear()
    {
        _boxColliderPool.Clear();
        _sphereColliderPool.Clear();
        _capsuleColliderPool.Clear();
        _meshColliderPool.Clear();
    }
}
