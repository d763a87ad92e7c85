using CitySim.Crowd;
using Veyra.Config;

namespace Veyra.World.Npcs;

/// The city's own people around the player: a body for each record of theirs. At most one comes in a frame.
public sealed class MonsterManager : BaseManager<MonsterManager>
{
    /// Metres. Beyond, their slower components run in every second and every third frame.
    const float Near = 20, Far = 50;

    /// Metres around who appears, in which nobody of the crowd may stand or sit.
    const float Room = 0.8f;

    static readonly List<ulong> gone = [];
    static readonly HashSet<ulong> spawning = [], homeless = [];
    static bool canSpawn = true;

    /// Who is still on his way when the scene is cleared belongs to the old one.
    static int generation;

    public static Dictionary<ulong, MonsterController> MonsterMap { get; } = [];

    public static bool IsAllLoaded => MonsterMap.Count + homeless.Count >= DataManager.Npcs.Count;

    /// In a film nobody has a place but who plays in it. Also holds for who comes meanwhile.
    public static bool IsRootHidden
    {
        get;
        set
        {
            field = value;
            foreach (var npc in MonsterMap.Values)
                npc.Alive()?.RefreshShown();
        }
    }

    public static void CanSpawnNew(bool value) => canSpawn = value;

    /// Appends all who are nearer than so many metres.
    public static void GetNearby(Vector3 position, float distance, List<MonsterController> list)
    {
        foreach (var npc in MonsterMap.Values)
            if (npc.Alive() != null && Vector3.DistanceSquared(npc.Transform.Position, position) < distance * distance)
                list.Add(npc);
    }

    /// One of them stands or sits there.
    public static bool IsAnyoneAt(Vector3 place)
    {
        const float near = 0.5f;
        foreach (var npc in MonsterMap.Values)
            if (npc.Alive() != null && Vector3.DistanceSquared(npc.Transform.Position with { Y = place.Y }, place) < near * near)
                return true;
        return false;
    }

    public static void ClearAll()
    {
        generation++;
        foreach (var npc in MonsterMap.Values)
            npc.Alive()?.Dispose();
        MonsterMap.Clear();
        spawning.Clear();
        homeless.Clear();
    }

    protected override void OnUpdate(float deltaTime)
    {
        if (!PlayerManager.IsPlayerSpawned)
            return;
        foreach (var (id, npc) in MonsterMap)
            if (!DataManager.Npcs.ContainsKey(id) || npc.IsDestroyed)
                gone.Add(id);
            else
                npc.Tick(deltaTime);
        foreach (var id in gone)
            if (MonsterMap.Remove(id, out var npc))
                npc.Alive()?.Dispose();
        gone.Clear();
        NetEntityManager.ClassifyEntitiesByDistance(MonsterMap, Near * Near, Far * Far, frameCount: 10);
        if (canSpawn)
            SpawnNext();
    }

    protected override void OnFixedUpdate()
    {
        foreach (var npc in MonsterMap.Values)
            npc.Alive()?.FixedTick();
    }

    protected override void OnLateUpdate()
    {
        foreach (var npc in MonsterMap.Values)
            npc.Alive()?.LateTick();
    }

    static bool IsComplete(NpcData data) => !data.IsDisposed && data is
    {
        MonsterInfo: not null, Transform: not null, GASData: not null, BaseInfo: not null, BaseStatus: not null, PersonStatus: not null,
        ServerAnimStateData: not null,
    };

    static void SpawnNext()
    {
        if (MonsterMap.Count + spawning.Count + homeless.Count >= DataManager.Npcs.Count)
            return;
        foreach (var (id, data) in DataManager.Npcs)
            if (IsComplete(data) && !MonsterMap.ContainsKey(id) && !homeless.Contains(id) && spawning.Add(id))
            {
                Spawn(id, data).Forget();
                return;
            }
    }

    /// He may be gone again before his body is there, and his record with him.
    static async Task Spawn(ulong id, NpcData data)
    {
        var scene = generation;
        try
        {
            if (!ConfigLoader.MonsterPrefabMap.TryGetValue(data.MonsterInfo!.MonsterAppearance, out var row))
            {
                MLog.Error?.Log(LogModule.Monster + "MonsterManager: there is no body for the appearance " + data.MonsterInfo.MonsterAppearance);
                homeless.Add(id);
                return;
            }
            var body = await LoaderManager.InstantiateAsync(row.model, data.Transform!.Position, Angles.ToRotation(data.Transform.EulerAngle),
                Vector3.One, null);
            if (body == null)
            {
                homeless.Add(id);
                return;
            }
            if (IsGone())
            {
                body.Destroy();
                return;
            }
            body.Name = $"Monster_{id}";
            var npc = body.GetOrAdd<MonsterController>();
            await npc.Init(data);
            if (IsGone() || !MonsterMap.TryAdd(id, npc))
                npc.Dispose();
            else
                DefaultWorldUtils.DefaultWorld?.System<PedestrianSpawnerSystem>().SendAway(npc.Transform.Position, Room);
        }
        finally
        {
            if (scene == generation)
                spawning.Remove(id);
        }

        bool IsGone() => scene != generation || DataManager.Npcs.GetValueOrDefault(id) != data || !IsComplete(data);
    }
}
