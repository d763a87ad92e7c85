/*
 * Keeps one body in the scene for each record in DataManager.NetObject. While the player is
 * spawned, OnUpdate first drops bodies whose record has gone or changed, then lets SpawnNew start
 * a limited number of asynchronous Spawn calls. An id stays in spawning until its call ends, and a
 * finished body enters Objects only after it has been placed and initialised. Records can change
 * during each await, so Spawn repeatedly checks that its own record is still the current one.
 */
using System.Diagnostics.CodeAnalysis;
using Engine.Assets;
using Veyra.Base.Authored;
using Veyra.Config;
using Veyra.Protocol;

namespace Veyra.World.Interaction;

/// <summary>Creates and removes the bodies of the server's objects near the player.</summary>
public sealed class NetObjectManager : BaseManager<NetObjectManager>
{
    const int MostInFrame = 20;

    /// <summary>Seconds before another attempt to create an object that failed.</summary>
    const double Pause = 10;

    /// <summary>Height in metres at which new bodies are created, so that nothing collides with them before they are placed.</summary>
    const float Nowhere = 1000;

    /// <summary>
    /// Filled during the pass over Objects, so that removal and disposal run only after that pass.
    /// </summary>
    static readonly List<ulong> gone = [];
    static readonly HashSet<ulong> spawning = [];
    /// <summary>
    /// Maps an id to the unscaled time of its latest failure to find a template.
    /// </summary>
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

    /// <summary>
    /// Failures count as loaded, so a missing template can't hold this back: 48 bodies and 2
    /// failures satisfy 50 records.
    /// </summary>
    public static bool IsAllLoaded => Objects.Count + failed.Count >= DataManager.NetObject.Count;

    public static NetObject? Query(ulong netId) => Objects.GetValueOrDefault(netId);

    /// <summary>
    /// Unlike Query, this also returns false for an object that is still listed but already
    /// destroyed.
    /// </summary>
    public static bool TryQuery(ulong netId, [NotNullWhen(true)] out NetObject? thing) =>
        Objects.TryGetValue(netId, out thing) && thing.Alive() != null;

    /// <summary>Finds an object by the name that designers gave it in the scene. Returns false if it isn't there.</summary>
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

    /// <summary>
    /// Stops only new spawns. Those under way still finish, and outdated bodies are still removed.
    /// </summary>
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
        // A replaced record counts as gone too, so the body is rebuilt from the new data.
        foreach (var (id, thing) in Objects)
            if (!DataManager.NetObject.TryGetValue(id, out var data) || data != thing.Data || thing.IsDestroyed)
                gone.Add(id);
        foreach (var id in gone)
            if (Objects.Remove(id, out var thing))
                thing.Alive()?.Dispose();
        gone.Clear();
        // Skips the scan when each record has a body or a spawn under way. Failed ids are in
        // neither count, so the scan continues and can retry them.
        if (canSpawn && Objects.Count + spawning.Count < DataManager.NetObject.Count)
            SpawnNew();
    }

    static void SpawnNew()
    {
        var left = MostInFrame;
        // The test of spawning comes last because Add also reserves the id. Only started spawns
        // use up the limit, so 50 new records take three updates: 20, 20 and 10.
        foreach (var (id, data) in DataManager.NetObject)
            if (!Objects.ContainsKey(id) && (!failed.TryGetValue(id, out var since) || Time.UnscaledNow - since > Pause)
                && spawning.Add(id))
            {
                Spawn(id, data).Forget();
                if (--left == 0)
                    return;
            }
    }

    /// <summary>Creates the body of an object. Its record may disappear while the template loads.</summary>
    static async Task Spawn(ulong id, NetObjectData data)
    {
        try
        {
            var template = await FindTemplate(data);
            if (template == null)
            {
                // Logs each missing object only once.
                if (failed.TryAdd(id, Time.UnscaledNow))
                    MLog.Error?.Log(LogModule.Net + "NetObjectManager: no template for the object " + id + ", config " + data.SceneObjCfgId
                        + ", asset flag " + (data.EditorInfoData?.AssetFlag ?? 0));
                // TryAdd keeps an older time, so this overwrites it and the pause restarts after
                // each failed attempt.
                failed[id] = Time.UnscaledNow;
                return;
            }
            failed.Remove(id);
            if (!IsWanted() || await template.InstantiateAsync(Root) is not { } body)
                return;
            // The record may have changed during instantiation. The body isn't in Objects yet, so
            // nothing else here would remove it.
            if (!IsWanted())
            {
                body.Destroy();
                return;
            }
            body.Name = $"Thing_{id}";
            body.Transform.SetPose(data.Position, Angles.ToRotation(data.EulerAngle));
            var colliders = new List<Engine.Physics.Collider>();
            body.GetAllInChildren(colliders);
            // Runs after the pose is set, because the colliders were created high up under Root.
            foreach (var collider in colliders)
                collider.Refresh();
            var thing = body.GetOrAdd<NetObject>();
            await thing.Init(data);
            if (!IsWanted() || !Objects.TryAdd(id, thing))
                thing.Alive()?.Dispose();
        }
        finally
        {
            // Runs on every exit, exceptions included; otherwise the id would stay reserved and
            // never be tried again.
            spawning.Remove(id);
        }

        // Compares with the record that this spawn began with, so a replacement makes it false
        // just as a removal does.
        bool IsWanted() => DataManager.NetObject.GetValueOrDefault(id) == data;
    }

    /// <summary>
    /// Finds the template by asset flag, which may belong to an item; otherwise by the object's type or table row. Returns null if there is
    /// none.
    /// </summary>
    static async Task<Template?> FindTemplate(NetObjectData data)
    {
        if (data.EditorInfoData is { AssetFlag: > 0 and var flag })
        {
            flag = ConfigLoader.ItemBaseMap.GetValueOrDefault(flag)?.unitAssetFlag ?? flag;
            // A positive flag decides alone: if PrefabDB lacks it, the result is null, without
            // trying the type or the table.
            return FlagData.PrefabDB.TryGetValue(flag, out var known) ? await LoaderManager.LoadAssetAsync<Template>(known) : null;
        }
        if (await EditorConfigManager.LoadConfig<Character>(data.EditorInfoData?.EditorGuid) is { prefab: { } template })
            return template;
        return ConfigLoader.SceneObjectMap.GetValueOrDefault(data.SceneObjCfgId)?.asset is { Length: > 0 } path
            ? await LoaderManager.LoadAssetAsync<Template>(path) : null;
    }
}
