using System.Diagnostics.CodeAnalysis;
using Engine.Assets;
using Veyra.Base.Authored;
using Veyra.Config;
using Veyra.Protocol;

namespace Veyra.World.Interaction;

/// Makes a body for each thing that the server keeps near the player, and takes it away with its record.
public sealed class NetObjectManager : BaseManager<NetObjectManager>
{
    const int MostInFrame = 20;

    /// Seconds after which one that couldn't be made is tried again.
    const double Pause = 10;

    /// Metres above the city where new bodies come into being: nobody bumps into one before it stands in its place.
    const float Nowhere = 1000;

    static readonly List<ulong> gone = [];
    static readonly HashSet<ulong> spawning = [];
    static readonly Dictionary<ulong, double> failed = [];
    static bool canSpawn = true;
    static Transform? root;

    public static Dictionary<ulong, NetObject> Objects { get; } = [];

    static Transform Root
    {
        get
        {
            if (root.Alive() is { } known)
                return known;
            root = new Engine.SceneObject("[NetObjectManager]").Transform;
            root.Position = new Vector3(0, Nowhere, 0);
            return root;
        }
    }

    public static bool IsAllLoaded => Objects.Count + failed.Count >= DataManager.NetObject.Count;

    public static NetObject? Query(ulong netId) => Objects.GetValueOrDefault(netId);

    public static bool TryQuery(ulong netId, [NotNullWhen(true)] out NetObject? thing) =>
        Objects.TryGetValue(netId, out thing) && thing.Alive() != null;

    /// By the name that a designer has given it in its scene.
    public static bool GetIdByGuid(string guid, out ulong id)
    {
        id = 0;
        foreach (var (number, thing) in Objects)
            if (thing.Data?.EditorInfoData?.LevelVariableGuid == guid)
            {
                id = number;
                return true;
            }
        return false;
    }

    public static void CanSpawnNew(bool value) => canSpawn = value;

    public static void ClearAll()
    {
        foreach (var thing in Objects.Values)
            thing.Alive()?.Dispose();
        Objects.Clear();
        failed.Clear();
    }

    protected override Task OnInit()
    {
        Listen(SceneCmd.TriggerClientEventNtf, static told => Query(told.ReceiverEntity).Alive()?.Get<FSCHandler>()?.OnServerMessage(told));
        return Task.CompletedTask;
    }

    protected override void OnShutdown() => ClearAll();

    protected override void OnUpdate(float deltaTime)
    {
        if (!PlayerManager.IsPlayerSpawned)
            return;
        foreach (var (id, thing) in Objects)
            if (!DataManager.NetObject.TryGetValue(id, out var data) || data != thing.Data || thing.IsDestroyed)
                gone.Add(id);
        foreach (var id in gone)
            if (Objects.Remove(id, out var thing))
                thing.Alive()?.Dispose();
        gone.Clear();
        if (canSpawn && Objects.Count + spawning.Count < DataManager.NetObject.Count)
            SpawnNew();
    }

    static void SpawnNew()
    {
        var left = MostInFrame;
        foreach (var (id, data) in DataManager.NetObject)
            if (!Objects.ContainsKey(id) && (!failed.TryGetValue(id, out var since) || Time.UnscaledNow - since > Pause) && spawning.Add(id))
            {
                Spawn(id, data).Forget();
                if (--left == 0)
                    return;
            }
    }

    /// It may be gone before its body is there.
    static async Task Spawn(ulong id, NetObjectData data)
    {
        try
        {
            var template = await FindTemplate(data);
            if (template == null)
            {
                // Each is told of once.
                if (failed.TryAdd(id, Time.UnscaledNow))
                    MLog.Error?.Log(LogModule.Net + "NetObjectManager: nothing shows thing " + id + ", config " + data.SceneObjCfgId
                        + ", asset flag " + (data.EditorInfoData?.AssetFlag ?? 0));
                failed[id] = Time.UnscaledNow;
                return;
            }
            failed.Remove(id);
            if (!IsWanted() || await template.InstantiateAsync(Root) is not { } body)
                return;
            if (!IsWanted())
            {
                body.Destroy();
                return;
            }
            body.Name = $"Thing_{id}";
            body.Transform.SetPose(data.Position, Angles.ToRotation(data.EulerAngle));
            var colliders = new List<Engine.Physics.Collider>();
            body.GetAllInChildren(colliders);
            foreach (var collider in colliders)
                collider.Refresh();
            var thing = body.GetOrAdd<NetObject>();
            await thing.Init(data);
            if (!IsWanted() || !Objects.TryAdd(id, thing))
                thing.Alive()?.Dispose();
        }
        finally
        {
            spawning.Remove(id);
        }

        bool IsWanted() => DataManager.NetObject.GetValueOrDefault(id) == data;
    }

    /// By its asset flag, which may be that of an item, or else by its kind or its row.
    static async Task<Template?> FindTemplate(NetObjectData data)
    {
        if (data.EditorInfoData is { AssetFlag: > 0 and var flag })
        {
            flag = ConfigLoader.ItemBaseMap.GetValueOrDefault(flag)?.unitAssetFlag ?? flag;
            return FlagData.PrefabDB.TryGetValue(flag, out var known) ? await LoaderManager.LoadAssetAsync<Template>(known) : null;
        }
        if (await EditorConfigManager.LoadConfig<Character>(data.EditorInfoData?.EditorGuid) is { prefab: { } template })
            return template;
        return ConfigLoader.SceneObjectMap.GetValueOrDefault(data.SceneObjCfgId)?.asset is { Length: > 0 } path
            ? await LoaderManager.LoadAssetAsync<Template>(path) : null;
    }
}
