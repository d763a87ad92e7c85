using System.Diagnostics.CodeAnalysis;
using Veyra.Protocol;

namespace Veyra.Stage.Entities;

/// <summary>
/// Stores the server's data about all entities in the scene, including the local player. The managers of players, objects and vehicles
/// check it in each frame for new and removed entities. A record must not be used after its removal from here.
/// </summary>
public sealed class DataManager : BaseManager<DataManager>
{
    static readonly Dictionary<ulong, ulong> accounts = [];
    static readonly EntityStore<PlayerData, PlayerDataUpdate> peds = new(static message => message.EntityId, ForgetAccount);
    static readonly EntityStore<NpcData, NpcDataUpdate> npcs = new(static message => message.EntityId);
    static readonly EntityStore<NetObjectData, SceneObjectUpdate> netObjects = new(static message => message.EntityId);
    static readonly EntityStore<VehicleData, VehicleDataUpdate> vehicles = new(static message => message.EntityId);
    static readonly EntityStore<AreaTriggerData, AreaTriggerUpdate> areaTriggers = new(static message => message.EntityId);
    static readonly EntityStore<HouseData, HouseUpdate> houses = new(static message => message.EntityId);

    readonly FrameIntake frames = new();

    public override int Priority => ManagerPriority.Data;

    /// <summary>ID of the current scene. Data of other scenes is ignored.</summary>
    public static ulong SceneUnique { get; private set; }

    public static ulong PlayerEntityId { get; private set; }

    /// <summary>Data of the local player.</summary>
    public static PlayerData? Player { get; private set; }

    /// <summary>Data of the other players.</summary>
    public static Dictionary<ulong, PlayerData> Peds => peds.Records;

    public static Dictionary<ulong, NpcData> Npcs => npcs.Records;

    public static Dictionary<ulong, NetObjectData> NetObject => netObjects.Records;

    public static Dictionary<ulong, VehicleData> Vehicles => vehicles.Records;

    public static Dictionary<ulong, AreaTriggerData> AreaTriggers => areaTriggers.Records;

    public static Dictionary<ulong, HouseData> Houses => houses.Records;

    public static TimeInterpolation Interpolation { get; } = new();

    /// <summary>Time of the server when the scene was entered, in seconds.</summary>
    public static double StartRemoteTime { get; private set; }

    /// <summary>Whether the first data of this scene has arrived.</summary>
    public static bool IsUpdatingFrame { get; set; }

    public static List<PlaceItemProto> PlaceItemList { get; } = [];

    public static List<PointProto> PlacePointList { get; } = [];

    public static void SetSceneUnique(ulong id)
    {
        SceneUnique = id;
        IsUpdatingFrame = false;
    }

    public static void EnterScene(EnterSceneRes res)
    {
        PlayerEntityId = res.EntityId;
        if (res.SelfInfo != null)
            Player_Update(res.SelfInfo);
        Interpolation.Init();
        StartRemoteTime = TimeInterpolation.ToRemoteTime(res.ServerStartStamp);
    }

    public static void PlayerSwitchScene(PlayerDataUpdate selfInfo)
    {
        PlayerEntityId = selfInfo.EntityId;
        Player_Update(selfInfo);
    }

    /// <summary>
    /// Applies the server's data. If <paramref name="isAll"/> is set, it lists all characters, and those that are missing are removed.
    /// </summary>
    public static void UpdateFrameData(FrameDataUpdate frame, bool isAll)
    {
        Interpolation.Add(frame.NowServerStamp);
        netObjects.Take(frame.ObjectList);
        for (var i = 0; i < frame.Players.Count; i++)
            Player_Update(frame.Players[i]);
        npcs.Take(frame.Npcs);
        if (isAll)
            npcs.MarkAllBut(frame.Npcs);
        vehicles.Take(frame.Vehicles);
        areaTriggers.Take(frame.AreaTriggerList);
        houses.Take(frame.HouseList);
    }

    public static void Player_Update(PlayerDataUpdate message)
    {
        if (message.EntityId != PlayerEntityId)
            peds.Take(message);
        else if (Player != null)
            Player.UpdateData(message);
        else
        {
            Player = IData.Create<PlayerData>();
            Player.InitData(message);
        }
        if (message.BaseInfo is { } info)
            accounts[info.Id] = message.EntityId;
    }

    /// <summary>
    /// Removes entities. Vehicles and objects are removed at once, all others at the end of the frame, so that they can still be found
    /// until then.
    /// </summary>
    public static void UpdateFrameRemoveEntity(FrameDataUpdate frame)
    {
        if (frame.RemoveEntity.Count == 0)
            return;
        peds.MarkRemoved(frame.RemoveEntity);
        npcs.MarkRemoved(frame.RemoveEntity);
        vehicles.MarkRemoved(frame.RemoveEntity);
        netObjects.MarkRemoved(frame.RemoveEntity);
        areaTriggers.MarkRemoved(frame.RemoveEntity);
        houses.MarkRemoved(frame.RemoveEntity);
        vehicles.RemoveMarked();
        netObjects.RemoveMarked();
    }

    public static bool TryQuery(ulong id, [NotNullWhen(true)] out PlayerData? record) => Peds.TryGetValue(id, out record);

    public static bool TryQuery(ulong id, [NotNullWhen(true)] out NpcData? record) => Npcs.TryGetValue(id, out record);

    public static bool TryQuery(ulong id, [NotNullWhen(true)] out NetObjectData? record) => NetObject.TryGetValue(id, out record);

    public static bool TryQuery(ulong id, [NotNullWhen(true)] out VehicleData? record) => Vehicles.TryGetValue(id, out record);

    public static bool TryQuery(ulong id, [NotNullWhen(true)] out AreaTriggerData? record) => AreaTriggers.TryGetValue(id, out record);

    public static bool TryQuery(ulong id, [NotNullWhen(true)] out HouseData? record) => Houses.TryGetValue(id, out record);

    public static bool TryQuery_RoleId(ulong roleId, [NotNullWhen(true)] out PlayerData? record)
    {
        foreach (var player in Peds.Values)
            if (player.BaseInfo?.RoleId == roleId)
            {
                record = player;
                return true;
            }
        record = null;
        return false;
    }

    /// <summary>Finds another player by account. The local player is never returned.</summary>
    public static bool QueryDataByAccountId(ulong accountId, [NotNullWhen(true)] out PlayerData? record)
    {
        record = null;
        return accounts.TryGetValue(accountId, out var entity) && Peds.TryGetValue(entity, out record);
    }

    /// <summary>Removes all entities except the local player.</summary>
    public static void ClearAll()
    {
        peds.Clear();
        npcs.Clear();
        vehicles.Clear();
        netObjects.Clear();
        areaTriggers.Clear();
        houses.Clear();
        accounts.Clear();
    }

    public static void RemoveMainPlayer()
    {
        Player?.Dispose();
        Player = null;
        PlayerEntityId = 0;
    }

    public static async Task UpdatePlaceItemList()
    {
        var result = await NetCmd.GetAllPlace(new GetAllPlaceReq());
        if (result.IsOk())
            RefreshPlaceItemList(result.Data.ItemList, result.Data.PointList);
    }

    /// <summary>Replaces the placed items by copies of the given ones, because the message object is reused.</summary>
    public static void RefreshPlaceItemList(IEnumerable<PlaceItemProto> items, IEnumerable<PointProto> points)
    {
        PlaceItemList.Clear();
        PlacePointList.Clear();
        foreach (var item in items)
        {
            PlaceItemList.Add(new());
            PlaceItemList[^1].CloneFrom(item);
        }
        foreach (var point in points)
        {
            PlacePointList.Add(new());
            PlacePointList[^1].CloneFrom(point);
        }
    }

    protected override Task OnInit()
    {
        Listen(SceneCmd.UpdateFrameAll, frame => frames.UpdateFrame(frame, true));
        Listen(SceneCmd.UpdateFrameChange, frame => frames.UpdateFrame(frame, false));
        return Task.CompletedTask;
    }

    protected override void OnUpdate(float deltaTime)
    {
        Interpolation.Update();
        Player?.Update(deltaTime);
        foreach (var player in Peds.Values)
            player.Update(deltaTime);
    }

    protected override void OnLateUpdate()
    {
        peds.RemoveMarked();
        npcs.RemoveMarked();
        netObjects.RemoveMarked();
        vehicles.RemoveMarked();
        areaTriggers.RemoveMarked();
        houses.RemoveMarked();
    }

    protected override void OnShutdown()
    {
        ClearAll();
        RemoveMainPlayer();
    }

    static void ForgetAccount(PlayerData data)
    {
        if (data.BaseInfo != null)
            accounts.Remove(data.BaseInfo.Id);
    }
}
