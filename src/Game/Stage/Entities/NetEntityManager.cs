using System.Diagnostics.CodeAnalysis;

namespace Veyra.Stage.Entities;

/// <summary>Finds entities by the ID assigned by the server.</summary>
public sealed class NetEntityManager : BaseManager<NetEntityManager>
{
    static readonly Dictionary<ulong, NetEntity> entities = new(100);

    public override int Priority => ManagerPriority.Aoi;

    protected override Task OnInit()
    {
        Listen(SceneEvents.Kill, static kill =>
            Query(kill.DeadEntity)?.Comps?.Get<EventComp>()?.SendEvent(EntityEventId.OnDead, kill.FinalHitData));
        return Task.CompletedTask;
    }

    /// <summary>Adds an entity. Returns false if its ID is 0 or already in use.</summary>
    public static bool Register(NetEntity entity) => entity.NetId != 0 && entities.TryAdd(entity.NetId, entity);

    public static bool Unregister(NetEntity entity) => entities.GetValueOrDefault(entity.NetId) == entity && entities.Remove(entity.NetId);

    public static bool Contains(ulong id) => entities.ContainsKey(id);

    public static NetEntity? Query(ulong id) => entities.GetValueOrDefault(id);

    public static Transform? GetTransformByNetId(ulong netId) => Query(netId).Alive()?.Transform;

    public static T? Query<T>(ulong id) where T : NetEntity => Query(id) as T;

    public static bool TryQuery<T>(ulong id, [NotNullWhen(true)] out T? entity) where T : NetEntity => (entity = Query<T>(id)) != null;

    /// <summary>
    /// Updates the entities' distance levels. Each frame processes a part of them, so that all are updated after <paramref
    /// name="frameCount"/> frames.
    /// </summary>
    public static void ClassifyEntitiesByDistance<TKey, T>(Dictionary<TKey, T> entities, float closeThresholdSqr, float mediumThresholdSqr,
        int frameCount)
        where TKey : notnull where T : NetEntity
    {
        if (LocalPlayer.Transform is not { } player)
            return;
        var count = 0;
        foreach (var entity in entities.Values)
            if (entity.Alive() != null && Time.Frame % frameCount == ++count % frameCount)
            {
                var distance = Vector3.DistanceSquared(player.Position, entity.Transform.Position);
                entity.DistanceLevel = distance <= closeThresholdSqr ? 0 : distance <= mediumThresholdSqr ? 1 : 2;
            }
    }

    public static bool TryQueryGameObject(ulong id, [NotNullWhen(true)] out SceneObject? sceneObject) =>
        (sceneObject = Query(id).Alive()?.Object.Alive()) != null;
}
