using Engine;
using Engine.Physics;

namespace Veyra.WorldScene;

/// The colliders of one shape: those near the player are solid, the others only known.
abstract class ColliderPool<T>(string name) where T : Collider, new()
{
    readonly Dictionary<long, ColliderInstance> _usingColliderDatas = [];
    readonly Dictionary<long, T> _usingColliders = [];
    readonly Stack<T> _freeColliders = new();
    Transform? _parent;

    internal void PreloadPool(int count)
    {
        for (var i = 0; i < count; i++)
            _freeColliders.Push(NewCollider());
    }

    internal void Register(ColliderInstance record) => _usingColliderDatas.TryAdd(record.instanceId, record);

    internal void UnRegister(ColliderInstance record)
    {
        if (_usingColliderDatas.Remove(record.instanceId))
            Hide(record);
    }

    /// Everything that is near enough becomes solid, and what isn't any more stops being so.
    internal void Update()
    {
        var center = StreamingSceneManager.WorldColliderCenterPosition;
        foreach (var record in _usingColliderDatas.Values)
            if (IsNear(record, record.matrix.Translation - center))
                Show(record);
            else
                Hide(record);
    }

    internal void Clear()
    {
        foreach (var record in _usingColliderDatas.Values)
            Hide(record);
        _usingColliderDatas.Clear();
    }

    protected abstract bool IsNear(ColliderInstance record, Vector3 away);

    /// False while what it needs is still on the way.
    protected abstract bool TryShape(T collider, ColliderInstance record);

    protected virtual void LetGo(ColliderInstance record) { }

    void Show(ColliderInstance record)
    {
        if (_usingColliders.ContainsKey(record.instanceId))
            return;
        var collider = _freeColliders.TryPop(out var free) ? free : NewCollider();
        if (!TryShape(collider, record))
        {
            _freeColliders.Push(collider);
            return;
        }
        EntityPool.DecomposeMatrixSafe(record.matrix, out var position, out var rotation, out var scale);
        collider.Transform.SetLocalPose(position, rotation);
        collider.Transform.LocalScale = scale;
        (collider.Object.Layer, collider.Object.Tag) = (record.layer, record.tag);
        collider.Material ??= ColliderRender._physicMaterial;
        collider.IsEnabled = true;
        _usingColliders[record.instanceId] = collider;
    }

    void Hide(ColliderInstance record)
    {
        LetGo(record);
        if (!_usingColliders.Remove(record.instanceId, out var collider))
            return;
        collider.IsEnabled = false;
        _freeColliders.Push(collider);
    }

    /// It only joins the physics when it is in its place: there, a collider costs a tenth.
    T NewCollider()
    {
        if (_parent.Alive() == null)
            _parent = new SceneObject($"[{name}]").Transform;
        var holder = new SceneObject(name, _parent, active: false);
        var collider = holder.Add<T>();
        collider.IsEnabled = false;
        holder.IsActive = true;
        return collider;
    }
}
