/*
 * Hands the mesh of a moving object to EntityRender, which gives back the shared data and a slot
 * in it. ToUpdate writes the object's matrix into that slot after each frame's movement, and
 * ToDisable unregisters and switches the object's own renderer on again. The slot can change at
 * any time, so OnSlotChanged has to keep _index true.
 */
using Engine;
using Engine.Drawing;
using Veyra.MLogRuntime;

namespace Veyra.WorldScene;

/// Put beside the mesh renderer of a part that moves: the streamed world then draws it together with all of its kind.
public class DynamicEntity : Behaviour
{
    /// Follows its object in every frame.
    public bool audoUpdate = true;

    /// From so many on they are drawn together; below 1, the setting of the streamed world holds.
    public int minInstancingCount = -1;

    /// <summary>
    /// Counts up from the lowest long, so the ids given here are negative.
    /// </summary>
    static long lastId = long.MinValue;

    EntityDirectInstance? _instance;
    EntityInstancingData? _entityInstancingData;
    int _index;
    MeshRenderer? _meshRenderer;

    protected override void OnEnable() => ToEnable();

    protected override void OnDisable() => ToDisable();

    protected override void LateUpdate() => ToUpdate();

    protected virtual void ToEnable()
    {
        _meshRenderer = Get<MeshRenderer>();
        // Without a mesh or materials _instance stays null, and ToUpdate and ToDisable then do
        // nothing.
        if (_meshRenderer?.Mesh is not { } mesh)
        {
            MLog.Error?.Log(MLog.Module(nameof(DynamicEntity)) + $" BuildingPart {Object.Name} has no mesh");
            return;
        }
        if (_meshRenderer.Materials.Length == 0)
        {
            MLog.Error?.Log(MLog.Module(nameof(DynamicEntity)) + $" BuildingPart {Object.Name} has no materials");
            return;
        }
        _instance = new EntityDirectInstance
        {
            instanceId = ++lastId, mesh = mesh, materials = _meshRenderer.Materials, matrix = Transform.World,
            minInstancingCount = minInstancingCount < 1 ? StreamingSceneManager.minInstancingCount : minInstancingCount,
        };
        EntityRender.Register(_instance, out _entityInstancingData, out _index);
        // A missed move would make ToUpdate write into the matrix of another instance.
        _entityInstancingData.instanceIdChangedHandler += OnSlotChanged;
        _meshRenderer.IsEnabled = !audoUpdate;
    }

    protected virtual void ToUpdate()
    {
        if (!audoUpdate || _entityInstancingData == null)
            return;
        _entityInstancingData.matrixs[_index] = Transform.World;
        // When the instance is shown by an object of its own, the matrix in the slot does not move
        // that object, so it is placed here.
        if (!EntityRender.TryGetEntityData(_instance!.materials.Length, _instance.instanceId, out var alone))
            return;
        EntityPool.DecomposeMatrixSafe(Transform.World, out var position, out var rotation, out var scale);
        alone!.gameObject.Transform.SetLocalPose(position, rotation);
        alone.gameObject.Transform.LocalScale = scale;
    }

    protected virtual void ToDisable()
    {
        if (_instance == null)
            return;
        // Taken off first, so that moves caused by the unregistering no longer arrive here.
        _entityInstancingData!.instanceIdChangedHandler -= OnSlotChanged;
        EntityRender.UnRegister(_instance);
        (_instance, _entityInstancingData) = (null, null);
        _meshRenderer.Alive()!.IsEnabled = true;
    }

    void OnSlotChanged(long batch, int from, int to)
    {
        // The handler hears of other slots too. With _index at 7, a move from 7 to 3 makes it 3,
        // while one from 5 to 2 is ignored.
        if (_index == from)
            _index = to;
    }
}
