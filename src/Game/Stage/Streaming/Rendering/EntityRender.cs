using Engine.Drawing;

namespace Veyra.Stage.Streaming;

/// Draws the placed meshes of the streamed world, and moving parts that hand themselves in. Few of a kind are objects of
/// their own, many are drawn together.
public static class EntityRender
{
    /// By the number of materials.
    static readonly Dictionary<int, EntityPool> entityPool = [];

    public static void InitData()
    {
        PoolOf(1).PreloadPool(400, 500);
        for (var count = 2; count <= 8; count++)
            PoolOf(count).PreloadPool(4, 4);
    }

    /// An instance without a mesh is passed over, here and everywhere below.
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

    /// Whether mesh and materials are there, or will never be.
    public static bool IsLoaded(EntityInstance instance) =>
        !IsUsable(instance) || !entityPool.TryGetValue(instance.materialGUID.Length, out var pool)
        || pool.IsLoaded(instance.gpuInstanceId, instance.instanceId);

    public static bool IsEntityInstanceExists(EntityInstance instance) =>
        !IsUsable(instance) || entityPool.TryGetValue(instance.materialGUID.Length, out var pool)
        && pool.IsEntityInstanceExists(instance.gpuInstanceId);

    /// What is drawn together with others isn't affected.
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

    /// The object that shows an instance alone, where there is one.
    public static bool TryGetEntityData(int subMeshCount, long instanceId, out EntityData? entityData)
    {
        entityData = null;
        return entityPool.TryGetValue(subMeshCount, out var pool) && pool.TryGetEntityData(instanceId, out entityData);
    }

    /// For the main camera, right before it draws.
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
