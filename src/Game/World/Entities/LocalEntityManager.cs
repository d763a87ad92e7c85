using System.Diagnostics.CodeAnalysis;

namespace Veyra.World.Entities;

/// Numbers and ticks the entities that only this game knows.
[StandIn("the projectiles of the developer's console, which are the only such entities")]
public sealed class LocalEntityManager : BaseManager<LocalEntityManager>
{
    static readonly List<ulong> waitRemoveList = [];
    static ulong localGenerateId;

    public static Dictionary<ulong, LocalEntity> Entities { get; } = new(100);

    /// False for a number that is taken. Who has none gets one.
    public static bool Register(LocalEntity entity)
    {
        if (entity.LocalId == 0)
            entity.SetLocalId(++localGenerateId);
        return Entities.TryAdd(entity.LocalId, entity);
    }

    /// At the end of the frame, so that an entity can ask for it while all are ticked.
    public static void Unregister(ulong localId) => waitRemoveList.Add(localId);

    /// At once.
    public static bool RealUnregister(ulong localId)
    {
        if (!Entities.Remove(localId, out var entity))
            return false;
        entity.Dispose();
        return true;
    }

    public static LocalEntity? Query(ulong id) => Entities.GetValueOrDefault(id);

    public static bool TryQuery<T>(ulong id, [NotNullWhen(true)] out T? entity) where T : LocalEntity => (entity = Query(id) as T) != null;

    protected override void OnUpdate(float deltaTime)
    {
        foreach (var entity in Entities.Values)
            entity.Tick(deltaTime);
    }

    protected override void OnFixedUpdate()
    {
        foreach (var entity in Entities.Values)
            entity.FixedTick();
    }

    protected override void OnLateFixedUpdate()
    {
        foreach (var entity in Entities.Values)
            entity.LateFixedTick();
    }

    protected override void OnLateUpdate()
    {
        foreach (var entity in Entities.Values)
            entity.LateTick();
        foreach (var id in waitRemoveList)
            RealUnregister(id);
        waitRemoveList.Clear();
    }
}
