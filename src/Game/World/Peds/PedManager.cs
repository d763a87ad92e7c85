using System.Diagnostics.CodeAnalysis;

namespace Veyra.World.Peds;

/// <summary>Creates and removes the bodies of other players nearby. Spawns at most one per frame.</summary>
public sealed class PedManager : BaseManager<PedManager>
{
    const string MalePrefab = "Prefab/Character/Ped/PedPrefab.prefab", FemalePrefab = "Prefab/Character/Ped/PedPrefab_Female.prefab";

    /// <summary>Distance in metres beyond which slow components run every second frame.</summary>
    const float Near = 20;

    /// <summary>Distance in metres beyond which slow components run every third frame.</summary>
    const float Far = 50;

    static readonly List<ulong> gone = [];
    static readonly HashSet<ulong> spawning = [];
    static bool canSpawn = true;

    public static Dictionary<ulong, PedController> PedList { get; } = [];

    public static bool IsAllLoaded => PedList.Count >= DataManager.Peds.Count;

    /// <summary>True while all other players are hidden, including those who spawn later.</summary>
    public static bool IsRootHidden { get; private set; }

    public static bool Contains(ulong netId) => PedList.ContainsKey(netId);

    public static PedController? Query(ulong netId) => PedList.GetValueOrDefault(netId);

    public static bool TryQuery(ulong netId, [NotNullWhen(true)] out PedController? ped) => PedList.TryGetValue(netId, out ped);

    public static void CanSpawnNew(bool value) => canSpawn = value;

    /// <summary>Hides all other players during cutscenes and on certain screens.</summary>
    public static void HideRoot() => SetRootHidden(true);

    public static void ShowRoot() => SetRootHidden(false);

    /// <summary>Returns the entity id of the player with this role id, or 0 if there is none nearby.</summary>
    public static ulong GetPedNetIdByRoleId(ulong roleId)
    {
        foreach (var (id, ped) in PedList)
            if (ped.Data?.BaseInfo?.RoleId == roleId)
                return id;
        return 0;
    }

    public static string TryGetPedNameByRoleId(ulong roleId) => DataManager.TryQuery_RoleId(roleId, out var player) ? player.Name : "";

    public static void ClearAll()
    {
        foreach (var ped in PedList.Values)
            ped.Alive()?.Dispose();
        PedList.Clear();
    }

    protected override void OnUpdate(float deltaTime)
    {
        if (!PlayerManager.IsPlayerSpawned)
            return;
        foreach (var (id, ped) in PedList)
            if (!DataManager.Peds.ContainsKey(id) || ped.IsDestroyed)
                gone.Add(id);
            else
                ped.Tick(deltaTime);
        foreach (var id in gone)
            if (PedList.Remove(id, out var ped))
                ped.Alive()?.Dispose();
        gone.Clear();
        NetEntityManager.ClassifyEntitiesByDistance(PedList, Near * Near, Far * Far, frameCount: 10);
        if (canSpawn)
            SpawnNext();
    }

    protected override void OnFixedUpdate()
    {
        foreach (var ped in PedList.Values)
            ped.Alive()?.FixedTick();
    }

    protected override void OnLateUpdate()
    {
        foreach (var ped in PedList.Values)
            ped.Alive()?.LateTick();
    }

    protected override void OnLateFixedUpdate()
    {
        foreach (var ped in PedList.Values)
            ped.Alive()?.LateFixedTick();
    }

    static void SetRootHidden(bool value)
    {
        IsRootHidden = value;
        foreach (var ped in PedList.Values)
            ped.Alive()?.RefreshShown();
    }

    /// <summary>Starts to spawn the next player whose identity and position are known.</summary>
    static void SpawnNext()
    {
        if (PedList.Count + spawning.Count >= DataManager.Peds.Count)
            return;
        foreach (var (id, data) in DataManager.Peds)
            if (data is { BaseInfo: { RoleId: not 0, Id: not 0 }, Transform: not null } && !PedList.ContainsKey(id) && spawning.Add(id))
            {
                Spawn(id, data).Forget();
                return;
            }
    }

    /// <summary>Creates the body of another player. The record may disappear while the body loads.</summary>
    static async Task Spawn(ulong id, PlayerData data)
    {
        try
        {
            var place = data.Transform!;
            var body = await LoaderManager.InstantiateAsync(data.Gender == 1 ? MalePrefab : FemalePrefab, place.Position,
                Angles.ToRotation(place.EulerAngle), Vector3.One, null);
            if (body == null)
                return;
            if (DataManager.Peds.GetValueOrDefault(id) != data)
            {
                body.Destroy();
                return;
            }
            body.Name = $"Ped_{id}";
            var ped = body.GetOrAdd<PedController>();
            await ped.Init(data);
            if (DataManager.Peds.GetValueOrDefault(id) != data || !PedList.TryAdd(id, ped))
            {
                ped.Dispose();
                return;
            }
            MLog.Info?.Log(LogModule.Ped + data.Name + " has appeared");
        }
        finally
        {
            spawning.Remove(id);
        }
    }
}
