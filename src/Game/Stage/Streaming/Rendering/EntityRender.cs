using Engine.Drawing;

namespace Veyra.Stage.Streaming;

/// <summary>
/// Draws the meshes of the streamed world, and moving objects that are registered here. Meshes with few instances are separate scene
/// objects; those with many are drawn in batches.
/// </summary>
public static class EntityRender
{
    /// <summary>Pools by the number of materials.</summary>
    static readonly Dictionary<int, EntityPool> entityPool = [];

    public static void InitData()
    {
        PoolOf(1).PreloadPool(400, 500);
        for (var count = 2; count <= 8; count++)
            PoolOf(count).PreloadPool(4, 4);
    }

    /// <summary>Adds an instance. Instances without a mesh are ignored.</summary>
    public static void Register(EntityInstance instance, uint priority, out EntityInstancingData? entityInstancingData, out int index)
    {
        entityInstancingData = null;
        index = 0;
        if (IsUsable(instance))
            entityInstancingData = PoolOf(instance.materialGUID.Length).Register(instance, priority, out index);
    }

    public static void Register(EntityDirectInstance instance, out EntityInstancingData entityInstancingData, out int index) =>
        entityInstancingData = PoolOf(instance.materials.Length).Register(instance, out index);

    public static void UnRegister(EntityInstance instance)
    {
        if (IsUsable(instance) && entityPool.TryGetValue(instance.materialGUID.Length, out var pool))
            pool.UnRegister(instance.gpuInstanceId, instance.instanceId);
    }

    public static void UnRegister(EntityDirectInstance instance)
    {
        if (entityPool.TryGetValue(instance.materials.Length, out var pool))
            pool.UnRegister(instance.BatchId, instance.instanceId);
    }

    /// <summary>Returns whether the mesh and the materials are loaded, or can't be loaded.</summary>
    public static bool IsLoaded(EntityInstance instance) =>
        !IsUsable(instance) || !entityPool.TryGetValue(instance.materialGUID.Length, out var pool)
        || pool.IsLoaded(instance.gpuInstanceId, instance.instanceId);

    public static bool IsEntityInstanceExists(EntityInstance instance) =>
        !IsUsable(instance) || entityPool.TryGetValue(instance.materialGUID.Length, out var pool)
        && pool.IsEntityInstanceExists(instance.gpuInstanceId);

    /// <summary>Hides an instance while it is out of view. Instances in batches aren't affected.</summary>
    public static void SetBeCulling(EntityInstance instance, bool beCulling)
    {
        if (IsUsable(instance) && TryGetEntityData(instance.materialGUID.Length, instance.instanceId, out var data))
            data!.meshRenderer.IsOutOfSight = beCulling;
    }

    public static bool GetBounds(EntityInstance instance, out Bounds bounds)
    {
        bounds = Bounds.Empty;
        if (!IsUsable(instance) || !TryGetEntityData(instance.materialGUID.Length, instance.instanceId, out var data))
            return false;
        bounds = data!.meshRenderer.WorldBounds;
        return true;
    }

    public static void GetMeshRenderers(EntityInstance instance, List<MeshRenderer> meshRenderers)
    {
        if (IsUsable(instance) && TryGetEntityData(instance.materialGUID.Length, instance.instanceId, out var data))
            meshRenderers.Add(data!.meshRenderer);
    }

    /// <summary>Finds the scene object of an instance. Returns false if the instance is drawn in a batch.</summary>
    public static bool TryGetEntityData(int subMeshCount, long instanceId, out EntityData? entityData)
    {
        entityData = null;
        return entityPool.TryGetValue(subMeshCount, out var pool) && pool.TryGetEntityData(instanceId, out entityData);
    }

    /// <summary>Updates all instances. Called immediately before the main camera renders.</summary>
    public static void Update()
    {
        foreach (var pool in entityPool.Values)
            pool.Update();
    }

    public static void Clear()
    {
        foreach (var pool in entityPool.Values)
            pool.Clear();
    }

    static bool IsUsable(EntityInstance instance) => instance.meshGUID.Length > 0 && instance.materialGUID.Length > 0;

    static EntityPool PoolOf(int subMeshCount) =>
        entityPool.TryGetValue(subMeshCount, out var pool) ? pool : entityPool[subMeshCount] = new EntityPool(subMeshCount);
}
