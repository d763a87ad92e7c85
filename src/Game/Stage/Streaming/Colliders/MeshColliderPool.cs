/*
 * Shapes colliders from meshes that have to be loaded first. TryShape requests the mesh and
 * returns false until it has arrived, so the base pool takes the collider back and tries again in
 * a later Update.
 */
using Engine.Drawing;
using Engine.Physics;

namespace Veyra.Stage.Streaming;

sealed class MeshColliderPool() : ColliderPool<MeshCollider>(nameof(MeshCollider))
{
    const uint Priority = 102;

    /// <summary>
    /// Holds one counted reference per collider, including those whose mesh is still loading.
    /// </summary>
    readonly Dictionary<long, WrapData<Mesh>> usingWrapCollider = [];

    protected override bool IsNear(ColliderInstance record, Vector3 away) =>
        away.LengthSquared() - record.maxRadiusSqr <= StreamingSceneManager.meshColliderRadiusSqr;

    protected override bool TryShape(MeshCollider collider, ColliderInstance record)
    {
        if (!usingWrapCollider.TryGetValue(record.instanceId, out var mesh))
        {
            mesh = usingWrapCollider[record.instanceId] = StreamingSource.GetSceneMesh(record.meshGUID, Priority);
            mesh.AddRef();
        }
        collider.Mesh = mesh.GetValue();
        return mesh.IsDone;
    }

    /// <summary>
    /// The base pool calls this even if no collider is shown yet, so a mesh that is still loading
    /// is also released when the player moves away.
    /// </summary>
    protected override void LetGo(ColliderInstance record)
    {
        if (usingWrapCollider.Remove(record.instanceId, out var mesh))
            mesh.RemoveRef();
    }
}
