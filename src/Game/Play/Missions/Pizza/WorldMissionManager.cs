using Veyra.Config;
using Veyra.Protocol;
using static Veyra.Config.ConfigEnum;

namespace Veyra.Play.Missions;

/// <summary>Holds the delivery job that the player has accepted, as the server reports it: the doors, and how many are left.</summary>
public sealed class WorldMissionManager : BaseManager<WorldMissionManager>
{
    const int MapIcon = 10014;

    /// <summary>First id of the map marks for doors.</summary>
    const ulong FirstMark = 1000;

    /// <summary>First id of the map marks for places that offer jobs. Lower ids belong to missions.</summary>
    const ulong FirstGiver = 900;

    /// <summary>Reason why the player can't begin another job or mission.</summary>
    internal const string Busy = "#你正在做别的任务";

    /// <summary>Reason why a wanted player can't begin a job.</summary>
    const string Wanted = "#警察正在找你";

    readonly Dictionary<int, DeliveryPizzaArrivalTrigger?> points = [];
    readonly List<DeliveryPizzaTrigger> givers = [];
    WorldQuestProto? quest;

    /// <summary>Whether the player has a job or a mission. Shops and teleports are then unavailable.</summary>
    public static bool IsInWorldMission => p_instance?.quest != null || MissionManager.curMissionCfg != null;

    /// <summary>Returns true if the mark of a job or a mission belongs to the one that the player has.</summary>
    internal static bool IsOwn(MapLegendBase mark) => p_instance?.quest is { } quest ? mark.iconCfg!.worldMissionId == quest.QuestCfgId
        : MissionManager.curMissionCfg != null && mark.id == (ulong)MissionManager.curMissionId;

    public static void UpdateWorldMission(WorldQuestCompProto? info)
    {
        if (p_instance is { } manager && info?.QuestInfo is { QuestCfgId: not 0, QuestInfo.Pizza: not null } told)
            manager.Take(told);
    }

    public static async Task AcceptWorldMission(int id)
    {
        if (!(await NetCmd.AcceptWorldQuest(new AcceptWorldQuestReq { QuestCfgId = id })).IsOk())
            MLog.Info?.Log(LogModule.Mission + "[WorldMission] 接受任务失败：" + id);
    }

    public static void QuitWorldMission()
    {
        if (p_instance?.quest is { } open)
            NetCmd.FinishWorldQuest(new FinishWorldQuestReq { QuestCfgId = open.QuestCfgId }).Forget();
        else if (MissionManager.curMissionCfg != null)
            NetCmd.TreasureGiveUp(new TreasureGiveUpReq());
    }

    protected override Task OnInit()
    {
        Listen(HudEvents.ShowMainHud, () =>
        {
            // The server has reported the job before the HUD was open.
            if (quest != null)
                Show();
            ShowGivers().Forget();
        });
        return Task.CompletedTask;
    }

    protected override void OnUpdate(float deltaTime)
    {
        foreach (var giver in givers)
            if (giver.Alive() is { } there && there.Object.IsActive != (ClosedReason == ""))
                Show(there);
    }

    /// <summary>Reason why the player can't begin a job now; empty if he can.</summary>
    static string ClosedReason => IsInWorldMission ? Busy
        : DataManager.Player?.WantedStatusData is { WantedStatusLevel: > 0 } ? Wanted : "";

    static void Show(DeliveryPizzaTrigger giver)
    {
        giver.Object.IsActive = ClosedReason == "";
        if (ConfigLoader.MapIconMap.Values.FirstOrDefault(icon => icon.worldMissionId == giver.MissionId) is { } icon)
            MapManager.LegendControl.AddMissionLegend(FirstGiver + (ulong)giver.MissionId, icon.id, giver.Transform.Position,
                closedReason: ClosedReason);
    }

    internal static void Leave() => p_instance?.Clear();

    void Take(WorldQuestProto told)
    {
        var isNew = quest == null;
        if (told.State != WorldQuestState.Doing)
        {
            if (!isNew)
                Finish(told);
            return;
        }
        (quest ??= new()).CloneFrom(told);
        foreach (var place in quest.QuestInfo!.Pizza!.PizzaPositionList)
            if (place.IsArrived)
                Remove(place.CfgId);
            else if (points.TryAdd(place.CfgId, null))
                Place(place.CfgId).Forget();
            else if (points[place.CfgId].Alive() is { } waiting)
                waiting.Rearm();
        Show();
        if (isNew)
            Banner("#运送外卖", "#将外卖运送给顾客");
    }

    void Show()
    {
        var doors = quest!.QuestInfo!.Pizza!.PizzaPositionList;
        var arrived = doors.Count(static place => place.IsArrived);
        var money = ConfigLoader.DeliveryPizzaMap.GetValueOrDefault(quest.QuestCfgId)?.money ?? 0;
        if (UIManager.TryGetPanel<HudDefaultPanel>(PanelEnum.HudDefault, out var hud))
            hud!.ShowWorldMission($"{arrived}/{doors.Count}", MissionMoney.Format(arrived * money)).Forget();
    }

    /// <summary>Shows the result, and tells the server that the client has seen it.</summary>
    void Finish(WorldQuestProto told)
    {
        var doors = told.QuestInfo!.Pizza!.PizzaPositionList;
        var arrived = doors.Count(static place => place.IsArrived);
        Clear();
        NetCmd.EndWorldQuest(new EndWorldQuestReq { QuestCfgId = told.QuestCfgId }).Forget();
        Banner("#运送外卖", Phrase.Of(arrived == doors.Count ? "您送达了全部{0}份外卖" : "您送达了{0}份外卖", arrived));
    }

    void Clear()
    {
        quest = null;
        foreach (var point in points.Keys.ToArray())
            Remove(point);
        if (UIManager.IsInit && UIManager.TryGetPanel<HudDefaultPanel>(PanelEnum.HudDefault, out var hud))
            hud!.HideWorldMission();
    }

    static void Banner(string title, string subtitle)
    {
        if (UIManager.TryGetPanel<HudDefaultPanel>(PanelEnum.HudDefault, out var hud))
            hud!.ShowWorldMissionTip(title, subtitle).Forget();
    }

    async Task Place(int id)
    {
        if (!ConfigLoader.DeliverPizzaPositionMap.TryGetValue(id, out var door))
            return;
        MapManager.LegendControl.AddMissionLegend(FirstMark + (ulong)id, MapIcon, door.position);
        var ring = await LoaderManager.InstantiateAsync(MissionEntranceTrigger.PrefabPath, door.position, Angles.ToRotation(door.rotation),
            Vector3.One, MissionManager.entranceParent);
        if (ring == null || !points.TryGetValue(id, out var other) || other != null)
        {
            ring?.Destroy();
            return;
        }
        points[id] = ring.Add<DeliveryPizzaArrivalTrigger>();
        points[id]!.PizzaPositionId = id;
    }

    void Remove(int id)
    {
        if (!points.Remove(id, out var point))
            return;
        point.Alive()?.Object.Destroy();
        MapManager.LegendControl.RemoveMissionLegend(FirstMark + (ulong)id);
    }

    /// <summary>Creates the rings that offer jobs, once for each time that the city is loaded.</summary>
    async Task ShowGivers()
    {
        givers.RemoveAll(static giver => giver.Alive() == null);
        if (SceneManager.UniverseType != SceneTypeEnumProto.City)
            return;
        foreach (var giver in givers)
            Show(giver);
        if (givers.Count > 0)
            return;
        foreach (var row in ConfigLoader.WorldQuestMap.Values.Where(static row => row.worldQeustType == WorldQuestType.Pizza))
            if (await LoaderManager.InstantiateAsync(MissionEntranceTrigger.PrefabPath, row.acceptPosition,
                System.Numerics.Quaternion.Identity, Vector3.One, MissionManager.entranceParent) is { } ring)
            {
                var giver = ring.Add<DeliveryPizzaTrigger>();
                giver.MissionId = row.id;
                givers.Add(giver);
                Show(giver);
                await giver.ShowSceneInfo();
            }
    }
}
