using Engine.Input;
using Veyra.Play.Homes;
using Veyra.Play.Tips;
using Veyra.Protocol;

namespace FlowTests.Street;

public class FriendTests
{
    const int BlueLight = 3;

    const string Hint = "to move around";

    /// <summary>
    /// Another player adds the new player as a friend, who then tries to visit him. Each refusal must be shown at once, over the list of
    /// friends, and the hint for new players must not lie over that list.
    /// </summary>
    [Fact]
    public void A_friend_without_a_home_cant_be_visited() => SharedGame.Play((game, server) =>
    {
        // He gets the hints for new players again.
        NoviceManager.ResetNoviceProgress();
        NoviceManager.TriggerTipEvent<CharacterMoveTip>();
        using var bo = server.Join("Boris");
        bo.Ask(LogicCmd.AddFollow, new FollowReq { AccountId = 1 }).Forget();
        game.RestUntil(static () => PlayedGame.IsRead("Boris has added you as a friend. You can do the same under Friends."));
        game.RestUntil(static () => PlayedGame.IsRead(Hint));

        StoreManager.Social.Op.ToggleFollow(bo.Account, FollowEntry.Life);
        var told = bo.Next(SceneCmd.Tip);
        game.RestUntil(() => told is { IsCompleted: true, Result.CfgId: (int)Veyra.Server.TipReason.BefriendedToo });
        UIManager.Open<SocialPanel>().Forget();
        game.RestUntil(() => StoreManager.Social.Data.FollowDict.ContainsKey(bo.Account) && PlayedGame.IsSeen("btn-visit"));
        game.Run(0.3);
        Assert.False(PlayedGame.IsRead(Hint));
        game.ClickOn("btn-visit");
        game.RestUntil(static () => PlayedGame.IsRead("This player has no home."));
        Assert.True(PlayedGame.IsSeen("btn-visit"));

        HouseManager.GoIn(Veyra.Config.ConfigLoader.HouseMap.Values.First(static house => house.subSceneId > 0).id,
            StoreManager.Social.Data.FollowDict[bo.Account].UserBase!.RoleId).Forget();
        game.RestUntil(static () => PlayedGame.IsRead("Nobody is at home."));

        // The hint comes back after a while, so that it doesn't flash up between two screens.
        game.Click(Key.Escape);
        game.RestUntil(static () => !PlayedGame.IsSeen("btn-visit"));
        Assert.False(PlayedGame.IsRead(Hint));
        game.RestUntil(static () => PlayedGame.IsRead(Hint));
        PlayTogether(game, server, bo);
    });

    /// <summary>
    /// The leader of the team asks whether it is ready for a match. The player sees the question above the bag, too, where the same key
    /// answers it. It disappears with the answer, and when the leader goes back.
    /// </summary>
    [Fact]
    public void A_team_mate_can_answer_what_he_sees() => SharedGame.Play(static (game, server) =>
    {
        const int easy = 1, hard = 3;
        using var cleo = server.Join("Cleo");
        cleo.Tell(LogicCmd.TeamInvite, new TeamInviteReq { TargetAccount = 1 });
        game.RestUntil(() =>
        {
            NetCmd.TeamAcceptInvite(new TeamAcceptInviteReq { SourceAccount = cleo.Account }).Forget();
            return TeamManager.MemberList.Count == 2;
        });
        game.ClickUntil(static () => UIManager.HasFullScreen(), Key.B);
        cleo.Tell(LogicCmd.SelectPlay, new SelectPlayReq { PlayId = easy });
        game.RestUntil(static () => PlayedGame.IsSeen("btn-ready"));
        game.Click(Key.Y);
        game.RestUntil(static () => TeamManager.IsPlayerReady(1) && !PlayedGame.IsSeen("widget-matchingStatus"));
        // The answer can only be taken back where it is seen.
        game.Click(Key.N);
        game.Run(0.5);
        Assert.True(TeamManager.IsPlayerReady(1));
        game.ClickUntil(static () => PlayedGame.IsSeen("btn-cancelReady"), Key.Escape);
        game.Click(Key.N);
        game.RestUntil(static () => !TeamManager.IsPlayerReady(1) && PlayedGame.IsSeen("btn-ready"));

        // Another game is another question.
        game.ClickUntil(static () => UIManager.HasFullScreen(), Key.B);
        game.RestUntil(static () => !PlayedGame.IsSeen("btn-ready"));
        cleo.Tell(LogicCmd.SelectPlay, new SelectPlayReq { PlayId = hard });
        game.RestUntil(static () => PlayedGame.IsSeen("btn-ready"));
        cleo.Tell(LogicCmd.CancelPlay, new CancelPlayReq());
        game.RestUntil(static () => !PlayedGame.IsSeen("widget-matchingStatus"));
        game.ClickUntil(static () => !UIManager.HasFullScreen(), Key.Escape);
        Assert.False(PlayedGame.IsSeen("widget-matchingStatus"));

        // The page of a match is open to mates only while the leader offers it.
        cleo.Tell(LogicCmd.SelectPlay, new SelectPlayReq { PlayId = easy });
        game.RestUntil(static () => PlayedGame.IsSeen("btn-ready"));
        Veyra.Play.Matches.ModeSelectPanel.Open(entrance: 1).Forget();
        game.RestUntil(static () => PlayedGame.IsSeen("btn-select"));
        cleo.Tell(LogicCmd.CancelPlay, new CancelPlayReq());
        game.RestUntil(static () => !PlayedGame.IsSeen("btn-select"));

        // The question waits until the player has no job.
        var job = Veyra.Config.ConfigLoader.WorldQuestMap.Values.First();
        server.Teleport(job.acceptPosition);
        game.RestUntil(() => Vector3.Distance(PlayerManager.PlayerTransform!.Position, job.acceptPosition) < 2 && !InputManager.IsOff);
        WorldMissionManager.AcceptWorldMission(job.id).Forget();
        game.RestUntil(static () => WorldMissionManager.IsInWorldMission);
        cleo.Tell(LogicCmd.SelectPlay, new SelectPlayReq { PlayId = easy });
        game.RestUntil(static () => TeamManager.MatchData?.TargetDungeon == easy);
        game.Run(0.3);
        Assert.False(PlayedGame.IsSeen("btn-ready"));
        WorldMissionManager.QuitWorldMission();
        game.RestUntil(static () => PlayedGame.IsSeen("btn-ready"));
        cleo.Tell(LogicCmd.TeamQuit, new TeamQuitReq());
        game.RestUntil(static () => !TeamManager.IsInTeam);
    });

    /// <summary>The two form a team. The page of a mission lists both, and that of a match follows each change of the team.</summary>
    static void PlayTogether(PlayedGame game, NearServer server, ServerTests.Player bo)
    {
        // The menu of a player nearby closes after a choice, and a click on the player brings it back.
        UIManager.Open<NearbyPlayersPanel>().Forget();
        game.RestUntil(static () => PlayedGame.IsSeen("widget-playerQuickMenu"));
        UIManager.RootView.Walk().OfType<MButton>().First(static button => button.Name == "btn-interact" && PlayedGame.IsSeen(button)
            && button.Walk().OfType<MLabelPro>().Any(static label => label.value == "Invite to the team")).onClick!();
        game.Run(0.1);
        Assert.False(PlayedGame.IsSeen("widget-playerQuickMenu"));
        game.ClickOn("btn-playerProfile");
        game.RestUntil(static () => PlayedGame.IsSeen("widget-playerQuickMenu"));
        game.ClickUntil(static () => !UIManager.HasFullScreen(), Key.Escape);
        game.RestUntil(() =>
        {
            bo.Tell(LogicCmd.TeamAcceptInvite, new TeamAcceptInviteReq { SourceAccount = 1 });
            return TeamManager.MemberList.Count == 2;
        });

        // The ring is far from the place where the player has first seen his friend.
        var ring = MissionManager.entrancePrefab[BlueLight].Position + Vector3.UnitY * 0.05f;
        foreach (var account in new[] { bo.Account, 1ul })
            server.Meet(account, (_, citizen) =>
                citizen.Session.Push(SceneCmd.TeleportToPointNtf, citizen.Scene.Teleport(citizen, ring)));
        game.RestUntil(() => Vector3.Distance(PlayerManager.PlayerTransform!.Position, ring) < 1.5f && PlayedGame.IsSeen("btn-hint")
            && PedManager.PedList.Values.Any(friend => Vector3.Distance(friend.Transform.Position, ring) < 5));
        game.ClickUntil(static () => PlayedGame.IsSeen("btn-startTask"));
        game.RestUntil(static () => UIManager.RootView.Walk().OfType<MLabel>()
            .Any(static label => label is { Name: "txt-playerName", text: "Boris" }));
        game.ClickUntil(static () => !PlayedGame.IsSeen("btn-startTask"), Key.Escape);

        MLog.Init(true, Core.Logging.LogLevel.Error);
        Veyra.Play.Matches.ModeSelectPanel.Open(entrance: 2).Forget();
        game.RestUntil(static () => UIManager.RootView.Find("widget-matchPedInfo") != null);
        bo.Tell(LogicCmd.TeamQuit, new TeamQuitReq());
        game.RestUntil(static () => UIManager.RootView.Find("widget-matchPedInfo") == null);
        Assert.DoesNotContain(MLog.LastLines(50), static line => line.Contains("EventCenter"));
    }
}
