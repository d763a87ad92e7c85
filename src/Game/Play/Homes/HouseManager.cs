using Veyra.Config;
using Veyra.Protocol;

namespace Veyra.Play.Homes;

/// <summary>
/// Handles the doors and shelves of homes. In the street, the player can enter a home or view the ones for sale; inside, the player can
/// leave and put found items on the shelves.
/// </summary>
public sealed class HouseManager : BaseManager<HouseManager>
{
    const string HomeIcon = "UI/Signs/house.sign", ExitIcon = "UI/Signs/exit.sign", FindIcon = "UI/Signs/star.sign";

    /// <summary>Text of an invitation to a home.</summary>
    const string AskedIn = "#请你来家里做客";

    /// <summary>Maximum distance to a door in metres.</summary>
    const float DoorReach = 2.6f;

    /// <summary>Maximum distance to a shelf in metres.</summary>
    const float ShelfReach = 1.6f;

    /// <summary>Position of the door inside of a home.</summary>
    static readonly Vector3 roomDoor = new(0, 0, -2.9f);

    readonly Finds finds = new();
    readonly LastingOffer buying = new(), entering = new(), leaving = new(), placing = new();
    readonly Action look, enter;

    /// <summary>Plot whose door the player is near.</summary>
    int plot = StoreHouseOperation.None;

    int[] own = [];
    bool isForSale, isShown;

    public HouseManager()
    {
        look = () => Look(plot).Forget();
        enter = () => Enter(own).Forget();
    }

    /// <summary>The home in which the player is, regardless of its owner, or null.</summary>
    public static PossessionSceneProto? Here => SceneManager.SceneTypeProto is { SceneType: SceneTypeEnumProto.Possession } scene
        ? scene.PossessionInfo : null;

    public static bool IsAtHome => Here is { } home && home.OwnerRole == DataManager.Player?.BaseInfo?.RoleId;

    /// <summary>Returns the ID of the garage that belongs to the current home, or 0 if there is none.</summary>
    public static int GetCurGarageCfgId() => Here is { } home ? ConfigLoader.HouseMap.GetValueOrDefault(home.HouseCfgId)?.garageId ?? 0 : 0;

    /// <summary>Enters one of the player's homes, or that of another player.</summary>
    public static async Task GoIn(int house, ulong owner = 0)
    {
        var answer = await NetCmd.StartEnterPossession(new EnterPossessionReq { RoleId = owner, PossessionCfgId = house });
        if (!answer.IsOk())
            MuiUtil.Refuse(NetManager.Explain(answer.Error));
    }

    /// <summary>Shows the homes of another player, to visit one. Most homes only admit visitors while their owner is there.</summary>
    public static async Task Visit(ulong role, string name)
    {
        if (WorldMissionManager.IsInWorldMission)
        {
            MuiUtil.Refuse(WorldMissionManager.Busy);
            return;
        }
        var answer = await NetCmd.GetUser(new UserReq { RoleId = role });
        if (!answer.IsOk())
        {
            MuiUtil.Refuse(NetManager.Explain(answer.Error));
            return;
        }
        var homes = answer.Data.HouseList.Select(static house => house.HouseId).ToArray();
        if (homes.Length == 0)
            MuiUtil.Refuse("#该玩家未拥有房产，无法拜访");
        else
            (await UIManager.Open<PropertyStoreSwitchPanel>())?.InitVisit(role, name, homes);
    }

    /// <summary>Invites a player. The invitation is valid for half a minute.</summary>
    public static async Task Invite(ulong account, string name)
    {
        if ((await NetCmd.InviteOtherIntoHouse(new InviteOtherIntoHouseReq { TargetAccount = account })).IsOk())
            MuiUtil.ShowNotification(Phrase.Of("已邀请[{0}]来做客", name), true);
    }

    /// <summary>Updates the items on the shelves of the current home.</summary>
    internal static void Show(GetAllPlaceRes placed) => p_instance!.finds.Show(placed);

    protected override Task OnInit()
    {
        Listen(PlaceEvents.EnterScene, _ =>
        {
            // The offers are made anew in each scene, and after each reconnection.
            foreach (var offer in new[] { buying, entering, leaving, placing })
                offer.Forget();
            finds.Clear();
            isShown = false;
        });
        // Update the garages after a change of homes, because a new home may include a garage.
        Listen(HomeEvents.HomesChanged, () =>
        {
            Approach(StoreHouseOperation.None);
            if (MuiPanelOpenTool.IsMainHudShown)
                StoreManager.Garage.Op.Fetch().Forget();
        });
        Listen(LogicCmd.UpdateUserLogicData, news =>
        {
            if (news.Residence != null)
                Hear(news.Residence);
        });
        return Task.CompletedTask;
    }

    /// <summary>Shows invitations from friends, and refusals of the player's invitations.</summary>
    static void Hear(LogicResidenceProto news)
    {
        foreach (var asked in news.GetList)
        {
            var host = asked.SourceAccount;
            InvitePopups.Add(host, asked.SourceRoleName, asked.ValidStamp, AskedIn, () => Reply(host, true).Forget(),
                () => Reply(host, false).Forget());
        }
        foreach (var refused in news.RefusedList)
            MuiUtil.ShowNotification(Phrase.Of("[{0}]现在来不了", refused.RoleName ?? ""), true);

        static async Task Reply(ulong host, bool isComing)
        {
            if (!(await NetCmd.ReplyInviteInfo(new ReplyInviteInfoReq { SourceAccount = host, IsAccept = isComing })).IsOk() && isComing)
                InvitePopups.Return(host, AskedIn);
        }
    }

    protected override void OnUpdate(float deltaTime)
    {
        if (PlayerManager.Controller.Alive() is not { } player || !MuiPanelOpenTool.IsMainHudShown)
            return;
        var isFree = player.FsmComp.CurrentState is MoveState;
        var place = player.Transform.Position;
        var isInside = Here != null;
        if (isInside && !isShown)
        {
            isShown = true;
            finds.Fetch().Forget();
        }
        Approach(isFree && !isInside ? FindPlot(place) : StoreHouseOperation.None);
        buying.Set(isForSale, "查看房产", HomeIcon, look, OfferKind.HomeDoor);
        entering.Set(own.Length > 0 && !WorldMissionManager.IsInWorldMission, "回家", HomeIcon, enter, OfferKind.HomeDoor);
        leaving.Set(isFree && isInside && Vector3.Distance(place, roomDoor) < DoorReach, "出门", ExitIcon,
            static () => NetCmd.LeavePossession(new LeavePossessionReq()).Forget());
        placing.Set(isFree && IsAtHome && finds.IsNear(place, ShelfReach), "摆放发现", FindIcon,
            static () => UIManager.Open<PlaceTreasurePanel>().Forget());
    }

    void Approach(int reached)
    {
        if (reached == plot)
            return;
        plot = reached;
        own = plot == StoreHouseOperation.None ? [] : OwnOn(plot);
        isForSale = plot != StoreHouseOperation.None && StoreManager.House.Op.GetHouseIdsByPlotId(plot).Count > own.Length;
    }

    protected override void OnShutdown() => finds.Clear();

    internal static async Task Look(int plot) => (await UIManager.Open<PropertyStorePanel>())?.Init(plot);

    internal static async Task Enter(int[] own)
    {
        if (own.Length == 1)
            await GoIn(own[0]);
        else
            (await UIManager.Open<PropertyStoreSwitchPanel>())?.Init(own);
    }

    internal static int[] OwnOn(int plot) =>
        [.. StoreManager.House.Op.GetHouseIdsByPlotId(plot).Intersect(StoreManager.House.Data.OwnHouseIds)];

    static int FindPlot(Vector3 place)
    {
        foreach (var door in DataManager.Houses.Values)
            if (door is { TransformData: { } at, HouseInfo: { } house }
                && Vector3.DistanceSquared(at.Position, place) < DoorReach * DoorReach)
                return ConfigLoader.HouseMap[house.CfgId].plotId;
        return StoreHouseOperation.None;
    }
}
