using CitySim.Crowd;
using Veyra.Config;

namespace Veyra.World.Npcs;

/// <summary>Creates and removes the bodies of the server's NPCs near the player. Spawns at most one per frame.</summary>
public sealed class MonsterManager : BaseManager<MonsterManager>
{
    /// <summary>Distance in metres beyond which slow components run every second frame.</summary>
    const float Near = 20;

    /// <summary>Distance in metres beyond which slow components run every third frame.</summary>
    const float Far = 50;

    /// <summary>Radius in metres around a new NPC from which pedestrians of the crowd are removed.</summary>
    const float Room = 0.8f;

    static readonly List<ulong> gone = [];
    static readonly HashSet<ulong> spawning = [], homeless = [];
    static bool canSpawn = true;

    /// <summary>Incremented when the scene is cleared, so that NPCs that were still loading are dropped.</summary>
    static int generation;

    public static Dictionary<ulong, MonsterController> MonsterMap { get; } = [];

    public static bool IsAllLoaded => MonsterMap.Count + homeless.Count >= DataManager.Npcs.Count;

    /// <summary>Hides all NPCs, also those that spawn later. Used during cutscenes.</summary>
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

    /// <summary>Appends all NPCs within this distance in metres to the list.</summary>
    public static void GetNearby(Vector3 position, float distance, List<MonsterController> list)
    {
        foreach (var npc in MonsterMap.Values)
            if (npc.Alive() != null && Vector3.DistanceSquared(npc.Transform.Position, position) < distance * distance)
                list.Add(npc);
    }

    /// <summary>Returns true if an NPC is within half a metre of the position, ignoring height.</summary>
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

    /// <summary>Creates the body of an NPC. Its record may disappear while the body loads.</summary>
    static async Task Spawn(ulong id, NpcData data)
    {
        var scene = generation;
        try
        {
            if (!ConfigLoader.MonsterPrefabMap.TryGetValue(data.MonsterInfo!.MonsterAppearance, out var row))
            {
                MLog.Error?.Log(LogModule.Monster + "MonsterManager: no body for the appearance " + data.MonsterInfo.MonsterAppearance);
                homeless.Add(id);
                return;
            }
            var body = await LoaderManager.InstantiateAsync(row.model, data.Transform!.Position,
                Angles.ToRotation(data.Transform.EulerAngle),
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
