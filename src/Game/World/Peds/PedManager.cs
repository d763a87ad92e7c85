using System.Diagnostics.CodeAnalysis;

namespace Veyra.World.Peds;

/// The other players around: one body for each record of theirs. At most one comes in a frame.
public sealed class PedManager : BaseManager<PedManager>
{
    const string MalePrefab = "Prefab/Character/Ped/PedPrefab.prefab", FemalePrefab = "Prefab/Character/Ped/PedPrefab_Female.prefab";

    /// Metres. Beyond, their slower components run in every second and every third frame.
    const float Near = 20, Far = 50;

    static readonly List<ulong> gone = [];
    static readonly HashSet<ulong> spawning = [];
    static bool canSpawn = true;

    public static Dictionary<ulong, PedController> PedList { get; } = [];

    public static bool IsAllLoaded => PedList.Count >= DataManager.Peds.Count;

    /// Also holds for who comes while it lasts.
    public static bool IsRootHidden { get; private set; }

    public static bool Contains(ulong netId) => PedList.ContainsKey(netId);

    public static PedController? Query(ulong netId) => PedList.GetValueOrDefault(netId);

    public static bool TryQuery(ulong netId, [NotNullWhen(true)] out PedController? ped) => PedList.TryGetValue(netId, out ped);

    public static void CanSpawnNew(bool value) => canSpawn = value;

    /// For screens and films in which nobody else has a place.
    public static void HideRoot() => SetRootHidden(true);

    public static void ShowRoot() => SetRootHidden(false);

    /// 0 when nobody here has this role.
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

    /// Nobody is shown before it is known who he is and where.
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

    /// He may be gone again before his body is there, and his record with him.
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
            MLog.Info?.Log(LogModule.Ped + data.Name + " is here");
        }
        finally
        {
            spawning.Remove(id);
        }
    }
}
