/*
 * Walks through the pages of a loot run in the order a player meets them, feeding the managers
 * made-up server data before each group of pages. The bag and the match come first, then a won
 * settlement, then a lost one. The match and settlement objects are changed and handed in again,
 * so the order of the steps matters.
 */
using PicturesTests.Walking;
using Veyra.Config;
using Veyra.Play.Matches;
using Veyra.Protocol;

namespace PicturesTests;

/// <summary>All screens of a loot run outside the run itself: the choice, packing, and the pages after it.</summary>
public class LootRunScreens : MatchPages
{
    protected override void ShowAll()
    {
        // There are more things than the list can show at once.
        var bag = Finds.Bag([(3011, 1), (3023, 1), (202, 2), (3030, 1), (3005, 3), (201, 4),
            .. Enumerable.Range(3012, 10).Select(static find => (find, 1))]);
        // Sixteen kinds in all: six listed, and 3012 to 3021 from the range.
        StoreManager.Backpack.Op.UpdateFromNetData(bag);
        var match = new Veyra.Protocol.UserMatchData
            { DungeonId = 1, State = new MatchStateInfoProto { State = MatchStateProto.Matching } };
        match.CampInfo.Add(new MatchCampProto { CampId = 1, PlayerList = {
            new UserBaseProto { AccountId = 1, RoleId = 1, RoleName = "Leo" },
            new UserBaseProto { AccountId = 2, RoleId = 2, RoleName = "Mia 208" } } });
        StoreManager.MatchInfo.Op.ProcessNetData(match);
        Shoot(ModeSelectPanel.Open(1, ConfigEnum.GameLevel.Medium), PanelEnum.ModeSelect);
        // The same match is processed again, now with ready data for the packing page.
        match.ReadyInfo = new TreasureReadyInfo { GetItemCellList = { 0, 2, 3 } };
        StoreManager.MatchInfo.Op.ProcessNetData(match);
        Shoot(UIManager.Open<ConfigPanel>(), PanelEnum.Config);
        SceneManager.DungeonId = 1;
        var won = new TreasureSelfState { IsWin = true, AddExp = 240 };
        foreach (var item in new[] { 3011, 3023, 3030, 3005, 3016 })
            won.RewardList.Add(new ItemProto { Item = new NormalItemProto { PropId = item, Quantity = item == 3005 ? 3 : 1 } });
        TouchGoldManager.HandleSettle(won);
        TestGround.Hold("", 1);
        CutSceneManager.StopTimeline();
        // Nothing is opened here: the page is expected from HandleSettle, so a completed task is
        // passed.
        Shoot(Task.CompletedTask, PanelEnum.GameResult);
        Shoot(UIManager.Open<GameResultSuccessPanel>(), PanelEnum.GameResultSuccess);
        won.IsWin = false;
        won.Reason = PlaySettleReason.TimeOut;
        // Index 1 is item 3023, which also stays in the reward list.
        won.LoseItemList.Add(won.RewardList[1]);
        TouchGoldManager.HandleSettle(won);
        TestGround.Hold("", 0.5);
        // The second settlement is handled like the first, so its result page is closed before the
        // defeat page is shown.
        TestGround.WaitFor(UIManager.Close(PanelEnum.GameResult));
        Shoot(UIManager.Open<GameResultDefeatPanel>(), PanelEnum.GameResultDefeat);
        Shoot(UIManager.Open<ModeMapPanel>(), PanelEnum.ModeMap);
    }
}
