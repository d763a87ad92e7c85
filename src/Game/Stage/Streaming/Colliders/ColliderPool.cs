using Engine.Physics;

namespace Veyra.Stage.Streaming;

/// <summary>Manages the colliders of one shape. Only those near the player exist in the physics world.</summary>
abstract class ColliderPool<T>(string name) where T : Collider, new()
{
    readonly Dictionary<long, ColliderInstance> usingColliderDatas = [];
    readonly Dictionary<long, T> usingColliders = [];
    readonly Stack<T> freeColliders = new();
    Transform? parent;

    internal void PreloadPool(int count)
    {
        for (var i = 0; i < count; i++)
            freeColliders.Push(NewCollider());
    }

    internal void Register(ColliderInstance record) => usingColliderDatas.TryAdd(record.instanceId, record);

    internal void UnRegister(ColliderInstance record)
    {
        if (usingColliderDatas.Remove(record.instanceId))
            Hide(record);
    }

    /// <summary>Creates the colliders that have come near and removes those that are now too far away.</summary>
    internal void Update()
    {
        foreach (var record in usingColliderDatas.Values)
            if (IsNearAny(record) && !TakenOut.Numbers.Contains(record.number))
                Show(record);
            else
                Hide(record);
    }

    internal void Refresh(int number)
    {
        foreach (var record in usingColliderDatas.Values)
            if (record.number == number && TakenOut.Numbers.Contains(number))
                Hide(record);
    }

    internal void Clear()
    {
        foreach (var record in usingColliderDatas.Values)
            Hide(record);
        usingColliderDatas.Clear();
    }

    protected abstract bool IsNear(ColliderInstance record, Vector3 away);

    /// <summary>Sets the collider's shape. Returns false while its mesh is still loading.</summary>
    protected abstract bool TryShape(T collider, ColliderInstance record);

    protected virtual void LetGo(ColliderInstance record) { }

    bool IsNearAny(ColliderInstance record)
    {
        if (IsNear(record, record.matrix.Translation - StreamingSceneManager.WorldColliderCenterPosition))
            return true;
        foreach (var center in ColliderRender.Centers)
            if (IsNear(record, record.matrix.Translation - center))
                return true;
        return false;
    }

    void Show(ColliderInstance record)
    {
        if (usingColliders.ContainsKey(record.instanceId))
            return;
        var collider = freeColliders.TryPop(out var free) ? free : NewCollider();
        if (!TryShape(collider, record))
        {
            freeColliders.Push(collider);
            return;
        }
        EntityPool.DecomposeMatrixSafe(record.matrix, out var position, out var rotation, out var scale);
        collider.Transform.SetLocalPose(position, rotation);
        collider.Transform.LocalScale = scale;
        collider.Object.Layer = record.layer;
        collider.Object.Tag = record.tag;
        collider.Material ??= ColliderRender.GroundMaterial;
        collider.IsEnabled = true;
        usingColliders[record.instanceId] = collider;
    }

    void Hide(ColliderInstance record)
    {
        LetGo(record);
        if (!usingColliders.Remove(record.instanceId, out var collider))
            return;
        collider.IsEnabled = false;
        freeColliders.Push(collider);
    }

    /// <summary>
    /// Creates a collider. It is only enabled after it has been placed, because moving an enabled collider is about ten times as expensive.
    /// </summary>
    T NewCollider()
    {
        if (parent.Alive() == null)
            parent = new SceneObject($"[{name}]").Transform;
        var holder = new SceneObject(name, parent, active: false);
        var collider = holder.Add<T>();
        collider.IsEnabled = false;
        holder.IsActive = true;
        return collider;
    }
}
