using Veyra.Config;
using Veyra.Protocol;

namespace Veyra.Play.Matches;

/// <summary>Holds the player's loot run as the server reports it, and the match that he has chosen.</summary>
public sealed class TouchGoldManager : BaseManager<TouchGoldManager>
{
    const string LastDungeonIdKey = "LastDungeonId";

    readonly TreasureHuntProto now = new();
    readonly TreasureSelfState settlement = new();
    readonly GetTreasureRewardValueRes loot = new();
    readonly HashSet<int> toldFloors = [];

    /// <summary>The screens on which the player prepares for a match, one after the other.</summary>
    static readonly PanelEnum[] preparation = [PanelEnum.MatchSuccessful, PanelEnum.Config, PanelEnum.RentVehicle];

    Task preparing = Task.CompletedTask;

    /// <summary>Number of the last run whose start was reported. Returning to it after a lost connection isn't a start.</summary>
    ulong reportedRun;

    /// <summary>The present loot run. Outside of one it is empty, and its PlayCfgId is 0.</summary>
    public static TreasureHuntProto CurData => p_instance!.now;

    public static bool IsInRun => IsInstanced && CurData.PlayCfgId != 0;

    public static TreasureSelfState SettleData => p_instance!.settlement;

    /// <summary>Whether an incomplete team is filled with other players.</summary>
    public static bool IsAutoCompleteTeam { get; set; } = true;

    public static TreasureHuntPlay? Rules => ConfigLoader.TreasureHuntPlayMap.GetValueOrDefault(CurData.PlayCfgId);

    public static int LootMaxNum => Rules?.lootMaxNum ?? 0;

    public static TreasurePlayerProto? SelfTreasurePlayer => CurData.PlayerList.Find(static player => player.RoleId == OwnRole);

    /// <summary>Whether a player is on the same floor of the store. Always true outside of a loot run.</summary>
    public static bool IsOnOwnFloor(ulong role) => !IsInstanced || FloorOf(role) == FloorOf(OwnRole);

    static int FloorOf(ulong role)
    {
        foreach (var player in CurData.PlayerList)
            if (player.RoleId == role)
                return player.NowFloorId;
        return 0;
    }

    /// <summary>All players of the run except the player himself.</summary>
    public static IEnumerable<TreasurePlayerProto> OtherPlayers => CurData.PlayerList.Where(static player => player.RoleId != OwnRole);

    public static bool IsAlarmFull => CurData.EmemyInfo is { MaxNum: > 0 } alarm && alarm.NowNum >= alarm.MaxNum;

    public static IEnumerable<ItemProto> OwnLoot =>
        p_instance!.loot.RewardList.Find(static reward => reward.RoleId == OwnRole)?.ItemList ?? [];

    /// <summary>Id of the chosen match: the choice of the team's leader, or the player's own.</summary>
    public static int ChooseDungeonId =>
        TeamManager.IsInTeam && !TeamManager.IsLeader && TeamManager.MatchData is { TargetDungeon: > 0 and var target }
        ? target : PlayerPrefsUtil.GetIntValue(LastDungeonIdKey, 1);

    /// <summary>Whether the player's car is on the same floor.</summary>
    internal static bool IsCarHere => VehicleManager.VehiclesList.Values.Any(static car =>
        car.Alive()?.Data?.VehicleOwner?.OwnerId == OwnRole && PlayerManager.PlayerTransform is { } player
        && Vector3.Distance(car.Transform.Position, player.Position) < LootRunRules.FloorSize);

    internal static IEnumerable<Inventory.Item> LootIn(StoreBackpackData bag) =>
        bag.Items.Values.Where(static item => item.ItemBase?.itemFlags.Contains(ConfigConst.GameplayFlag.ENTITY_ITEM_TREASURE) == true);

    static ulong OwnRole => DataManager.Player?.BaseInfo?.RoleId ?? 0;

    public static void SetChooseDungeonId(int dungeon)
    {
        PlayerPrefsUtil.SetIntValue(LastDungeonIdKey, dungeon);
        if (TeamManager.IsLeader)
            NetCmd.SelectPlay(new SelectPlayReq { PlayId = dungeon });
        EventManager.SendEvent(MatchEvents.ChooseDungeon);
    }

    /// <summary>Returns the number of a floor as the lift shows it, starting with 1; 0 if it doesn't exist.</summary>
    public static int GetFloor(int floorId) => (Rules?.floorList.IndexOf(floorId) ?? -1) + 1;

    public static int ValueOf(ItemProto item) => item.Item is { } heap ? MuiUtil.GetItemPriceFromTable(heap.PropId) * heap.Quantity : 0;

    protected override Task OnInit()
    {
        Listen(SceneEvents.Game, UpdateData);
        Listen(LogicCmd.UpdateUserLogicData, static news =>
        {
            if (news.MatchInfo != null)
                StoreManager.MatchInfo.Op.ProcessNetData(news.MatchInfo);
        });
        Listen(MatchEvents.MatchStateChanged, _ =>
        {
            if (StoreManager.MatchInfo.Data.AwaitsPlayer)
                Prepare();
        });
        Listen(PlaceEvents.EnterScene, _ => Clear());
        // Players who join late or reconnect don't see the arrival.
        Listen(StartEvents.EnterDungeonScene, dungeon =>
        {
            if (now.Stage != PlayStage.Going)
                RunFilms.ShowWayIn(dungeon).Forget();
        });
        Listen(ConnectionEvents.LogoutSuccess, Clear);
        return Task.CompletedTask;
    }

    /// <summary>
    /// Opens the preparation for a match again if something has closed it, such as an arrest or a lost connection. The others would
    /// wait for the player.
    /// </summary>
    protected override void OnUpdate(float deltaTime)
    {
        if (StoreManager.MatchInfo.Data.AwaitsPlayer && preparing.IsCompleted && !InputManager.IsOff
            && MuiPanelOpenTool.IsMainHudShown && !Array.Exists(preparation, UIManager.IsOpen))
            Prepare();
    }

    /// <summary>Opens the preparation in place of all other screens, which would cover it.</summary>
    void Prepare()
    {
        MuiPanelOpenTool.CloseScreens();
        (preparing = UIManager.Open<MatchSuccessfulPanel>()).Forget();
    }

    /// <summary>Handles the end of the player's run, for whatever reason.</summary>
    public static void HandleSettle(TreasureSelfState message)
    {
        p_instance!.settlement.CloneFrom(message);
        Trace.PostEvent("TouchGoldSettle", $"{DayTimeManager.GetServerTimeSeconds()}", new Dictionary<string, string>
        {
            ["instanceId"] = $"{SceneManager.DungeonId}", ["sceneId"] = $"{SceneManager.MainSceneCfgId}", ["IsWin"] = $"{message.IsWin}",
            ["SettleReason"] = $"{message.Reason}",
        });
        ShowResult(message.IsWin).Forget();
    }

    /// <summary>Shows the result of the loot run. If the player has won, the departure by helicopter is shown first.</summary>
    static async Task ShowResult(bool isWin)
    {
        await Start.LoadingNewPanel.Passed();
        MuiPanelOpenTool.CloseScreens();
        if (isWin)
        {
            // The character is hidden until the player returns to the city, where he gets a new one.
            PlayerManager.Controller.Alive()?.SetHidden(p_instance!, true);
            await RunFilms.ShowWayOut();
        }
        await UIManager.Open<GameResultPanel>();
    }

    void Clear()
    {
        now.Clear();
        loot.Clear();
        toldFloors.Clear();
    }

    void UpdateData(TreasureHuntProto message)
    {
        var (stage, value, wasFull) = (now.Stage, now.TotalRewardValue, IsAlarmFull);
        var alarm = (now.EmemyInfo?.NowNum, now.EmemyInfo?.StopInfo?.EndStamp);
        var isFirst = now.PlayCfgId == 0;
        now.CloneFrom(message);
        if (stage == PlayStage.Ready && now.Stage == PlayStage.Going)
            RunTalk.Say(ConfigEnum.DungeonPhase.Start).Forget();
        if (now.Stage == PlayStage.Going && SceneManager.SceneTypeProto?.DungeonInfo is { RoomId: var run } && run != reportedRun)
        {
            reportedRun = run;
            ReportStart();
        }
        TellOfKeys(isFirst);
        // Players who have escaped are still in the scene with their results, but must not be visible on the roof.
        foreach (var player in OtherPlayers)
            if (player.SettleResult == PlaySettleResult.Success
                && PedManager.TryQuery(PedManager.GetPedNetIdByRoleId(player.RoleId), out var flown))
                flown.SetIsHidden(true);
        if (isFirst || value != now.TotalRewardValue)
        {
            EventManager.SendEvent(MatchEvents.TreasureHuntGoalUpdate);
            GetLatestLoot().Forget();
        }
        if (alarm != (now.EmemyInfo?.NowNum, now.EmemyInfo?.StopInfo?.EndStamp))
            EventManager.SendEvent(MatchEvents.TreasureHuntEnemyInfoUpdate);
        if (IsAlarmFull && !wasFull)
        {
            AudioManager.Play2DAudio("Alarm");
            EventManager.SendEvent(MatchEvents.PauseReinforcement);
            EventManager.SendEvent(MatchEvents.PlayDungeonAudio, SceneManager.DungeonId);
        }
        EventManager.SendEvent(MatchEvents.TreasurePlayerDataChange);
    }

    void ReportStart()
    {
        var facts = new Dictionary<string, string>
        {
            ["instanceId"] = $"{SceneManager.DungeonId}", ["sceneId"] = $"{SceneManager.MainSceneCfgId}",
            ["EnterType"] = TeamManager.IsInTeam ? "Team" : "Single", ["Difficulty"] = $"{now.AlterLevel}",
        };
        if (TeamManager.IsInTeam)
            facts["TeamMembers"] = string.Join(',', TeamManager.MemberList.Select(static member => member.BaseInfo?.AccountId));
        Trace.PostEvent("TouchGoldStart", $"{DayTimeManager.GetServerTimeSeconds()}", facts);
    }

    /// <summary>Announces each key to a floor once. Those that were found before the player joined aren't announced.</summary>
    void TellOfKeys(bool isFirst)
    {
        foreach (var floor in now.FloorList)
            if (floor.UnlockRole != 0 && toldFloors.Add(floor.FloorId) && !isFirst)
                EventManager.SendEvent(HudEvents.ShowDynamicMessage, floor.UnlockRole == OwnRole
                    ? Phrase.Of("你找到了{0}楼的电梯钥匙", GetFloor(floor.FloorId))
                    : Phrase.Of("{0}找到了{1}楼的电梯钥匙", NameOf(floor.UnlockRole), GetFloor(floor.FloorId)), 0, 8);
    }

    internal static string NameOf(ulong role) =>
        DataManager.Peds.Values.FirstOrDefault(ped => ped.BaseInfo?.RoleId == role)?.Name ?? Phrase.Of("队友");

    async Task GetLatestLoot()
    {
        if (await NetCmd.GetTreasureRewardValue(new GetTreasureRewardValueReq()) is not { } answer || !answer.IsOk())
            return;
        loot.CloneFrom(answer.Data);
        EventManager.SendEvent(MatchEvents.TreasureHuntLootUpdate);
    }
}
