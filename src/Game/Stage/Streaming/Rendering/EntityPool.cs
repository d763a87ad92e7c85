/*
 * Keeps instances in batches by ID and shows each batch in one of two ways: drawn with one call
 * per material, or as one scene object per instance. Registering and unregistering note how the
 * batch was shown, change it, and let Settle create or retire objects if
 * EntityInstancingData.IsDrawnTogether has flipped. While a batch isn't drawn together, its
 * instances have entries in usingEntities. Update has to run regularly: it completes loading
 * batches, assigns light maps, returns retired objects to the pool and draws. Batches and objects
 * are reused through two stacks.
 */
using System.Numerics;
using Engine.Drawing;

namespace Veyra.Stage.Streaming;

/// <summary>
/// Manages the instances of all meshes with the same number of materials: the batches, and the objects that show single instances.
/// </summary>
public sealed class EntityPool(int subMeshCount)
{
    readonly Dictionary<long, EntityData> usingEntities = [];
    readonly Stack<EntityData> freeEntities = new();
    /// <summary>
    /// Retired objects, which keep their mesh and stay visible until freeTime exceeds
    /// StreamingSceneManager.poolFreeTime.
    /// </summary>
    readonly List<EntityData> waitingFreeEntities = [];
    readonly Dictionary<long, EntityInstancingData> usingInstancingEntities = [];
    readonly List<EntityInstancingData> loadingBatches = [];
    readonly Stack<EntityInstancingData> freeInstancingEntities = new();
    readonly Dictionary<long, EntityLightMap> lightMaps = [];
    int minInstancingCount = StreamingSceneManager.minInstancingCount;
    Transform? parent;

    public void PreloadPool(int entityCount, int instancingCount)
    {
        for (var i = 0; i < entityCount; i++)
            FreeEntityData(NewEntityData());
        for (var i = 0; i < instancingCount; i++)
            freeInstancingEntities.Push(new EntityInstancingData());
    }

    /// <summary>
    /// The first instance with a gpuInstanceId determines the batch's mesh and materials; later
    /// ones only join it. The returned index holds until a removal moves the last instance.
    /// </summary>
    public EntityInstancingData Register(EntityInstance instance, uint priority, out int index)
    {
        if (!usingInstancingEntities.TryGetValue(instance.gpuInstanceId, out var batch))
        {
            batch = NewBatch(instance.gpuInstanceId, minInstancingCount);
            batch.meshWrap = StreamingSource.GetSceneMesh(instance.meshGUID, priority);
            // The batch holds its own references to the assets, however many instances it has.
            // EntityInstancingData.Clear gives them back.
            batch.meshWrap.AddRef();
            batch.materialWrap = Array.ConvertAll(instance.materialGUID,
                name => StreamingSource.GetSceneMaterial(name, instance.defaultMaterial));
            foreach (var wrap in batch.materialWrap)
                wrap.AddRef();
            if (!TryFinish(batch))
                loadingBatches.Add(batch);
        }
        batch.shadowTags = instance.shadowTag;
        // Read before lightMapCount changes, because a light map can end batch drawing. With a
        // minimum of 3 and three instances, a fourth with a light map gives true here and false
        // after Add, so all four get objects.
        var wasTogether = batch.IsDrawnTogether;
        if (instance.lightMapInfo is { enableCustomLightMap: true, texturePath.Length: > 0, dirTexturePath.Length: > 0 } info
            && !lightMaps.ContainsKey(instance.instanceId))
        {
            lightMaps[instance.instanceId] = new EntityLightMap(info, priority);
            // The count rises only with a new entry in lightMaps, which matches the decrement in
            // UnRegister.
            batch.lightMapCount++;
        }
        return Add(batch, instance.instanceId, instance.matrix, wasTogether, out index);
    }

    public EntityInstancingData Register(EntityDirectInstance instance, out int index)
    {
        if (!usingInstancingEntities.TryGetValue(instance.BatchId, out var batch))
        {
            batch = NewBatch(instance.BatchId, instance.minInstancingCount);
            batch.mesh = instance.mesh;
            batch.materials = instance.materials;
            batch.IsLoaded = true;
        }
        return Add(batch, instance.instanceId, instance.matrix, batch.IsDrawnTogether, out index);
    }

    public void UnRegister(long id, long instanceId)
    {
        // Only the first totalCount entries are searched, as the array can have spare room behind
        // them.
        if (!usingInstancingEntities.TryGetValue(id, out var batch)
            || Array.IndexOf(batch.instanceIds, instanceId, 0, batch.totalCount) is var slot && slot < 0)
            return;
        var wasTogether = batch.IsDrawnTogether;
        batch.RemoveAt(slot);
        if (lightMaps.Remove(instanceId, out var lightMap))
        {
            lightMap.Release();
            batch.lightMapCount--;
        }
        // RemoveAt has taken the instance out of the batch, so Settle can't reach its object any
        // more.
        if (!wasTogether)
            RemoveEntityData(instanceId);
        Settle(batch, wasTogether);
        if (batch.totalCount > 0)
            return;
        usingInstancingEntities.Remove(id);
        // The batch must leave loadingBatches before Clear sets meshWrap to null, because
        // TryFinish reads it.
        loadingBatches.Remove(batch);
        batch.Clear();
        freeInstancingEntities.Push(batch);
    }

    /// <summary>
    /// An unknown batch counts as loaded, and so does an instance without a light map, so callers
    /// don't wait for something that isn't registered.
    /// </summary>
    public bool IsLoaded(long id, long instanceId) =>
        (!usingInstancingEntities.TryGetValue(id, out var batch) || batch.IsLoaded)
        && (!lightMaps.TryGetValue(instanceId, out var lightMap) || lightMap.IsDone);

    public bool IsEntityInstanceExists(long id) => usingInstancingEntities.ContainsKey(id);

    public bool TryGetEntityData(long instanceId, out EntityData? entityData) => usingEntities.TryGetValue(instanceId, out entityData);

    public void Update()
    {
        for (var i = loadingBatches.Count - 1; i >= 0; i--)
            if (TryFinish(loadingBatches[i]))
                loadingBatches.RemoveAt(i);
        // Assigned on every update, because the light map may finish loading later and an instance
        // may get another object in the meantime.
        foreach (var (id, lightMap) in lightMaps)
            if (usingEntities.TryGetValue(id, out var data))
                data.meshRenderer.Values = lightMap.Values;
        for (var i = waitingFreeEntities.Count - 1; i >= 0; i--)
        {
            var data = waitingFreeEntities[i];
            data.freeTime += Time.Delta;
            if (data.freeTime <= StreamingSceneManager.poolFreeTime)
                continue;
            FreeEntityData(data);
            waitingFreeEntities.RemoveAt(i);
        }
        foreach (var batch in usingInstancingEntities.Values)
            if (batch.IsDrawnTogether && batch.mesh is { } mesh)
                Draw(batch, mesh);
        if (minInstancingCount != StreamingSceneManager.minInstancingCount)
            ChangeInstancingCount(StreamingSceneManager.minInstancingCount);
    }

    public void ChangeInstancingCount(int count)
    {
        foreach (var batch in usingInstancingEntities.Values)
        {
            // Batches of direct instances have no meshWrap and keep the minimum they were created
            // with.
            if (batch.meshWrap == null)
                continue;
            var wasTogether = batch.IsDrawnTogether;
            batch.minInstancingCount = count;
            Settle(batch, wasTogether);
        }
        minInstancingCount = count;
    }

    public void Clear()
    {
        foreach (var data in waitingFreeEntities)
            FreeEntityData(data);
        waitingFreeEntities.Clear();
    }

    /// <summary>Splits a matrix into position, rotation and scale. For a mirrored matrix, one axis gets a negative scale.</summary>
    public static void DecomposeMatrixSafe(in Matrix4x4 matrix, out Vector3 position, out Quaternion rotation, out Vector3 scale)
    {
        position = matrix.Translation;
        var (x, y, z) = (Axis(matrix.X), Axis(matrix.Y), Axis(matrix.Z));
        scale = new Vector3(x.Length(), y.Length(), z.Length());
        rotation = Quaternion.Identity;
        // An axis of almost no length has no usable direction, so the rotation stays the identity.
        // Position and scale are set already.
        if (MathF.Min(scale.X, MathF.Min(scale.Y, scale.Z)) < 1e-7f)
            return;
        (x, y, z) = (x / scale.X, y / scale.Y, z / scale.Z);
        // A negative triple product means that the axes are mirrored, which no rotation can
        // express, so one axis and its scale change sign. The axis least aligned with its own
        // coordinate axis is chosen, and X wins ties: for a matrix that scales by (1, 1, -1), all
        // three values are 1, so X is flipped, and the result is the scale (-1, 1, 1) with half a
        // turn around Y.
        if (Vector3.Dot(Vector3.Cross(x, y), z) < 0)
        {
            var alongX = MathF.Abs(x.X);
            var alongY = MathF.Abs(y.Y);
            var alongZ = MathF.Abs(z.Z);
            if (alongX <= alongY && alongX <= alongZ)
                (x, scale.X) = (-x, -scale.X);
            else if (alongY <= alongZ)
                (y, scale.Y) = (-y, -scale.Y);
            else
                (z, scale.Z) = (-z, -scale.Z);
        }
        rotation = Angles.Looking(z, y);

        static Vector3 Axis(Vector4 row) => new(row.X, row.Y, row.Z);
    }

    static void Draw(EntityInstancingData batch, Mesh mesh)
    {
        for (var part = 0; part < batch.materials.Length; part++)
        {
            batch.InvokeDrawing(part);
            Graphics.DrawInstanced(mesh, part, batch.materials[part], batch.matrixs.AsSpan(0, batch.totalCount), null,
                batch.shadowTags == (int)ShadowType.BySelf);
        }
    }

    EntityInstancingData NewBatch(long id, int minInstancingCount)
    {
        var batch = freeInstancingEntities.TryPop(out var free) ? free : new EntityInstancingData();
        batch.gpuInstanceId = id;
        // EntityInstancingData.Clear doesn't reset the minimum, so a reused batch needs it here.
        batch.minInstancingCount = minInstancingCount;
        return usingInstancingEntities[id] = batch;
    }

    EntityInstancingData Add(EntityInstancingData batch, long instanceId, in Matrix4x4 matrix, bool wasTogether, out int index)
    {
        index = batch.Add(instanceId, matrix);
        // With a minimum of 3 and no light maps, the first two instances get objects. The third
        // gets none, and Settle retires the other two.
        if (!batch.IsDrawnTogether)
            AddToEntityData(batch, index);
        Settle(batch, wasTogether);
        return batch;
    }

    /// <summary>
    /// Must follow each change to the count, the light maps or the minimum, with the state from
    /// before the change. Nothing happens unless the state has flipped.
    /// </summary>
    void Settle(EntityInstancingData batch, bool wasTogether)
    {
        if (wasTogether == batch.IsDrawnTogether)
            return;
        if (wasTogether)
            AddAllEntityData(batch);
        else
            RemoveAllEntityData(batch);
    }

    /// <summary>
    /// Completes a batch when its mesh and materials have loaded, and returns whether they have. Missing assets count as loaded; they are
    /// left out or replaced by a placeholder.
    /// </summary>
    bool TryFinish(EntityInstancingData batch)
    {
        if (!batch.meshWrap!.IsDone || !Array.TrueForAll(batch.materialWrap, static wrap => wrap.IsDone))
            return false;
        batch.mesh = batch.meshWrap.GetValue();
        batch.materials = Array.ConvertAll(batch.materialWrap, static wrap => wrap.GetValue() ?? Material.Missing);
        batch.IsLoaded = true;
        // Objects that were created while the assets were loading have no mesh yet.
        for (var slot = 0; slot < batch.totalCount; slot++)
            if (usingEntities.TryGetValue(batch.instanceIds[slot], out var data))
                Dress(data, batch);
        return true;
    }

    static void Dress(EntityData data, EntityInstancingData batch)
    {
        var renderer = data.meshRenderer;
        renderer.Mesh = batch.mesh;
        renderer.Materials = batch.materials;
        renderer.Shadows = batch.shadowTags == (int)ShadowType.BySelf ? ShadowMode.Cast : ShadowMode.None;
    }

    void AddToEntityData(EntityInstancingData batch, int slot)
    {
        // AddAllEntityData also reaches the instance that Add has just given an object.
        if (usingEntities.ContainsKey(batch.instanceIds[slot]))
            return;
        var data = freeEntities.TryPop(out var free) ? free : NewEntityData();
        DecomposeMatrixSafe(batch.matrixs[slot], out var position, out var rotation, out var scale);
        var transform = data.gameObject.Transform;
        transform.SetLocalPose(position, rotation);
        transform.LocalScale = scale;
        // Otherwise the object stays without a mesh until TryFinish dresses it.
        if (batch.IsLoaded)
            Dress(data, batch);
        usingEntities[batch.instanceIds[slot]] = data;
    }

    EntityData NewEntityData()
    {
        if (parent.Alive() == null)
            parent = new SceneObject($"[EntityRender_{subMeshCount}]").Transform;
        var renderer = new SceneObject("Entity", parent).Add<MeshRenderer>();
        renderer.Shadows = ShadowMode.None;
        return new EntityData(renderer);
    }

    /// <summary>Removes an object with a short delay, so that its replacement is visible first.</summary>
    void RemoveEntityData(long id)
    {
        if (usingEntities.Remove(id, out var data))
            waitingFreeEntities.Add(data);
    }

    void RemoveAllEntityData(EntityInstancingData batch)
    {
        for (var slot = 0; slot < batch.totalCount; slot++)
            RemoveEntityData(batch.instanceIds[slot]);
    }

    void AddAllEntityData(EntityInstancingData batch)
    {
        for (var slot = 0; slot < batch.totalCount; slot++)
            AddToEntityData(batch, slot);
    }

    /// <summary>
    /// Without a mesh the object shows nothing. The light map values, the culling flag and the time
    /// are reset too, or the next instance would inherit them.
    /// </summary>
    void FreeEntityData(EntityData data)
    {
        data.meshRenderer.Mesh = null;
        data.meshRenderer.Values = null;
        data.meshRenderer.IsOutOfSight = false;
        data.freeTime = 0;
        freeEntities.Push(data);
    }
}
