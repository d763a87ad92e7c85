/*
 * Keeps the registered entities in one static dictionary by their NetId, which the queries read.
 * An entity has to have its number before Register and keep it until Unregister, since both look
 * it up by that.
 */
using System.Diagnostics.CodeAnalysis;
using Engine;
using Veyra.Framework.Core;

namespace Veyra.Gameplay.Modules.BigWorld;

/// Finds entities by the number that the server gave them.
public sealed class NetEntityManager : BaseManager<NetEntityManager>
{
    static readonly Dictionary<ulong, NetEntity> _entities = new(100);

    public override int Priority => ManagerPriority.Aoi;

    /// False for number 0 and for one that is taken.
    public static bool Register(NetEntity entity) => entity.NetId != 0 && _entities.TryAdd(entity.NetId, entity);

    /// <summary>
    /// Removes only the entity itself: if B was refused because A has number 7, unregistering B
    /// returns false and A stays.
    /// </summary>
    public static bool Unregister(NetEntity entity) => _entities.GetValueOrDefault(entity.NetId) == entity && _entities.Remove(entity.NetId);

    public static bool Contains(ulong id) => _entities.ContainsKey(id);

    public static NetEntity? Query(ulong id) => _entities.GetValueOrDefault(id);

    /// <summary>
    /// Null both for an unknown number and for an entity of another type.
    /// </summary>
    public static T? Query<T>(ulong id) where T : NetEntity => Query(id) as T;

    public static bool TryQuery<T>(ulong id, [NotNullWhen(true)] out T? entity) where T : NetEntity => (entity = Query<T>(id)) != null;

    public static bool TryQueryGameObject(ulong id, [NotNullWhen(true)] out SceneObject? sceneObject) =>
        (sceneObject = Query(id).Alive()?.Object.Alive()) != null;
}
