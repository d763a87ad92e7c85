/*
 * Hands a mesh to EntityRender for batched drawing while the component is enabled, and copies the
 * object's transform into the batch in each LateUpdate. ToEnable obtains the shared batch data and
 * this object's slot in it; OnSlotChanged keeps that slot current until ToDisable gives it back
 * and turns the object's own renderer on again.
 */
using Engine.Drawing;

namespace Veyra.Stage.Streaming;

/// <summary>Draws the mesh of a moving object together with all equal ones. Added next to its mesh renderer.</summary>
public class DynamicEntity : Behaviour
{
    /// <summary>Whether the position is updated in each frame.</summary>
    public bool audoUpdate = true;

    /// <summary>Minimum number of equal objects that are drawn as a batch. Values below 1 stand for the general setting.</summary>
    public int minInstancingCount = -1;

    /// <summary>
    /// Incremented before use, so each registration gets a new ID, even when the same object is
    /// enabled again.
    /// </summary>
    static long lastId = long.MinValue;

    EntityDirectInstance? instance;
    EntityInstancingData? entityInstancingData;
    int index;
    MeshRenderer? meshRenderer;

    protected override void OnEnable() => ToEnable();

    protected override void OnDisable() => ToDisable();

    protected override void LateUpdate() => ToUpdate();

    protected virtual void ToEnable()
    {
        meshRenderer = Get<MeshRenderer>();
        if (meshRenderer?.Mesh is not { } mesh)
        {
            MLog.Error?.Log(MLog.Module(nameof(DynamicEntity)) + $" BuildingPart {Object.Name} has no mesh");
            return;
        }
        if (meshRenderer.Materials.Length == 0)
        {
            MLog.Error?.Log(MLog.Module(nameof(DynamicEntity)) + $" BuildingPart {Object.Name} has no materials");
            return;
        }
        instance = new EntityDirectInstance
        {
            instanceId = ++lastId, mesh = mesh, materials = meshRenderer.Materials, matrix = Transform.World,
            minInstancingCount = minInstancingCount < 1 ? StreamingSceneManager.minInstancingCount : minInstancingCount,
        };
        EntityRender.Register(instance, out entityInstancingData, out index);
        entityInstancingData.instanceIdChangedHandler += OnSlotChanged;
        meshRenderer.IsEnabled = !audoUpdate;
    }

    protected virtual void ToUpdate()
    {
        // The batch data is null if ToEnable stopped because the mesh or materials were missing.
        if (!audoUpdate || entityInstancingData == null)
            return;
        entityInstancingData.matrixs[index] = Transform.World;
        // If EntityRender also has a separate object for this ID, that must be moved too, as it
        // doesn't read the batch's matrix.
        if (!EntityRender.TryGetEntityData(instance!.materials.Length, instance.instanceId, out var alone))
            return;
        EntityPool.DecomposeMatrixSafe(Transform.World, out var position, out var rotation, out var scale);
        alone!.gameObject.Transform.SetLocalPose(position, rotation);
        alone.gameObject.Transform.LocalScale = scale;
    }

    protected virtual void ToDisable()
    {
        if (instance == null)
            return;
        // Unsubscribes first, while the batch data is still known; the batch would otherwise keep
        // calling this component.
        entityInstancingData!.instanceIdChangedHandler -= OnSlotChanged;
        EntityRender.UnRegister(instance);
        instance = null;
        entityInstancingData = null;
        meshRenderer.Alive()!.IsEnabled = true;
    }

    void OnSlotChanged(long batch, int from, int to)
    {
        // The handler hears of moves of other entries too. If slot 7 moves to 2, only the
        // component holding 7 takes 2; a stale index would overwrite another object's matrix.
        if (index == from)
            index = to;
    }
}
