/*
 * Fills the game's static stores with invented contacts, teams and mission data, and shoots the
 * panels that open on them. The order matters because the stores are shared: the race's pages come
 * first, then ShowTeams puts a team mission in place of the race, and the title comes last because
 * it needs the HUD layer hidden. Where a panel needs data of its own, it is opened and filled
 * before Shoot, which then gets a completed task or the call that shows it.
 */
using PicturesTests.Walking;
using Veyra.Config;
using Veyra.Play.Activities;
using Veyra.Play.Hud;
using Veyra.Play.Matches;
using Veyra.Play.Tips;
using Veyra.Protocol;

namespace PicturesTests;

/// <summary>The screens of a race and of the club: the ranking, the pages after the race, and the dancers.</summary>
public class NightScreens : MatchPages
{
    protected override void ShowAll()
    {
        // One contact, 11, knows two dancers; the ids 31 and 32 are what the club's panels can
        // refer to, and 31 is chosen below.
        var known = new ContactProto { ContactInfo = { new ContactInfoProto { ContactId = 11 } } };
        known.ContactRelationInfo.Add(new ContactRelationProto { ContactId = 31, Favorability = 62 });
        known.ContactRelationInfo.Add(new ContactRelationProto { ContactId = 32, Favorability = 18 });
        StoreManager.Contact.Op.UpdateFromNetData(known);
        Shoot(UIManager.Open<ClubChooseDancerPanel>(), PanelEnum.ClubChooseDancer);
        // Opened without being shown, so that the dancer is set before the panel appears.
        var floor = UIManager.Open<ClubSupportPanel>(showPanel: false);
        TestGround.WaitFor(floor);
        floor.Result!.DancerId = 31;
        Shoot(UIManager.Show(PanelEnum.ClubSupport), PanelEnum.ClubSupport);
        Shoot(UIManager.Open<ClubSupport2Panel>(), PanelEnum.ClubSupport2);

        var own = DataManager.PlayerEntityId;
        var teams = new PBList<GameTeamProto>();
        // Each player is a team of his own. Money and experience fall with the rank by whole
        // division: rank 3 gets 13333 and 46. Leo is the local player, and the others get ids from
        // their ranks, 901 and 903.
        foreach (var (name, rank, time) in new[] { ("Leo", 2, 128_400), ("Mia 208", 1, 121_900), ("Victor", 3, 0) })
            teams.Add(new GameTeamProto { Rank = rank, PlayerList = { new GamePlayerProto
                {
                    Name = name, Rank = rank, Money = 40000 / rank, Exp = 140 / rank, ExtraParam2 = time,
                    EntityId = name == "Leo" ? own : (ulong)(900 + rank),
                } } });
        // The running game and the settlement are separate stores, so the same teams go into both.
        MissionManager.gameInfo.UpdateData(1, teams);
        MissionManager.gameSettle.UpdateData(1, teams);
        MissionManager.UpdateCurMissionData(31, "",
            new Veyra.Base.Authored.MissionProperties { missionType = Veyra.Base.Authored.MissionType.Race });
        var hud = UIManager.Open<GameplayHudPanel>();
        TestGround.WaitFor(hud);
        hud.Result!.ShowMissionData([new MissionUiPanelData
            {
                // One value for each player, in the order in which the teams were added: Leo is
                // second, Mia first, Victor third, as in their Rank.
                variableGuid = "rank", UiShowType = MissionUiShowType.RacePlayerRank, IntList = [2, 1, 3],
                VariableType = TriggerVariableType.IntList,
            },
            new MissionUiPanelData
            {
                variableGuid = "count", UiShowType = MissionUiShowType.Fraction, TextContent = "#Race_Gates",
                CfgIntValue = 6, IntList = [4, 5, 2], VariableType = TriggerVariableType.IntList,
            }]);
        // The panel is already open and filled, so there is nothing left to wait for.
        Shoot(Task.CompletedTask, PanelEnum.GameplayHud);
        Shoot(UIManager.Open<AchieveRankingPanel>(), PanelEnum.AchieveRanking);
        Shoot(UIManager.Open<IndividualSettlementPanel>(), PanelEnum.IndividualSettlement);
        Shoot(UIManager.Open<FinishBannerPanel>(), PanelEnum.FinishBanner);
        Shoot(UIManager.Open<DungeonFailedPanel>(), PanelEnum.DungeonFailed);
        ShowTeams(own);
        // The title belongs to a cut scene, which hides the HUD.
        UIManager.HideLayer(UIEnum.UILayer.Hud, UIEnum.UIRoot.Plane);
        var title = UIManager.Open<RaceModeTitlePanel>();
        TestGround.WaitFor(title);
        title.Result!.SetTitleCfg(ConfigLoader.CutsceneTitleMap[1]);
        Shoot(Task.CompletedTask, PanelEnum.RaceModeTitle);
    }

    /// <summary>Two teams deliver against each other, each with money of its own.</summary>
    void ShowTeams(ulong own)
    {
        var teams = new PBList<GameTeamProto>();
        foreach (var names in new[] { new[] { "Leo", "Mia 208" }, ["Anna", "Ben"] })
        {
            var team = new GameTeamProto();
            // Ids come from the length of the name: 807, 804 and 803. They differ only because the
            // lengths do, so a new name needs a length of its own.
            foreach (var name in names)
                team.PlayerList.Add(new GamePlayerProto { Name = name, EntityId = name == "Leo" ? own : (ulong)(800 + name.Length) });
            teams.Add(team);
        }
        // Replaces the race's teams and mission before the HUD is opened again, so that it finds a
        // team mission.
        MissionManager.gameInfo.UpdateData(1, teams);
        MissionManager.UpdateCurMissionData(33, "",
            new Veyra.Base.Authored.MissionProperties { taskClassification = Veyra.Base.Authored.TaskClassification.Team });
        var hud = UIManager.Open<GameplayHudPanel>();
        TestGround.WaitFor(hud);
        hud.Result!.ShowMissionData([
            new()
            {
                // Values are still listed by player, so each team's value stands twice: Leo and
                // Mia share rank 2 and 9000, Anna and Ben rank 1 and 21000.
                variableGuid = "rank", UiShowType = MissionUiShowType.RacePlayerRank, IntList = [2, 2, 1, 1],
                VariableType = TriggerVariableType.IntList,
            },
            new()
            {
                variableGuid = "money", UiShowType = MissionUiShowType.Money, TextContent = "#Mission_Pay",
                IntList = [9000, 9000, 21000, 21000], VariableType = TriggerVariableType.IntList,
            },
        ]);
        Shoot(Task.CompletedTask, PanelEnum.GameplayHud);
    }
}
