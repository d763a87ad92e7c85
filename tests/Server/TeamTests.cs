/*
 * Plays the team features through real logins: players invite, apply, accept, get ready, hand over
 * and quit, and the tests compare the team data that the server sends them. Tell only sends a
 * request, Ask also awaits the reply, and Hear reads updates until one fits. Hear therefore keeps
 * the order: a step that depends on another player's request must first hear its effect. The clock
 * isn't held, so it runs by itself and is turned only to reach time limits.
 */
using Veyra.Protocol;
using Veyra.Server;

namespace ServerTests;

public sealed class TeamTests : IDisposable
{
    readonly TurningClock clock = new();
    readonly ServerOptions options;

    /// <summary>
    /// Both servers of the restart test get these options, and with them the same data folder, so
    /// the second one can find what the first has stored.
    /// </summary>
    public TeamTests() =>
        options = new ServerOptions(Directory.CreateTempSubdirectory("veyra-server").FullName) { GamePort = 0, WebPort = 0, Clock = clock };

    public void Dispose() => Directory.Delete(options.DataFolder, recursive: true);

    /// <summary>Covers a team from the first invitation to its end, including a restart of the server.</summary>
    [Fact]
    public async Task A_team_is_founded_led_and_left()
    {
        string[] names = ["Ada", "Bo", "Cleo"];
        // Zero means that the player has no character yet. Enter creates one the first time and
        // uses the same one after the restart.
        var roles = new ulong[3];
        await using (var server = await GameServer.Start(options))
        {
            using var ada = await Enter(server, 0);
            using var bo = await Enter(server, 1);
            using var cleo = await Enter(server, 2);
            ada.Tell(LogicCmd.TeamInvite, new TeamInviteReq { TargetAccount = bo.Account });
            // Bo must have Ada's invitation before Cleo sends hers, or Cleo's could be the first
            // and wouldn't be answered with Busy.
            Assert.Equal("Ada", (await Hear(bo, static data => data.GetInviteList.Count == 1)).GetInviteList[0].SourceRoleName);
            // Bo already has an invitation.
            cleo.Tell(LogicCmd.TeamInvite, new TeamInviteReq { TargetAccount = bo.Account });
            Assert.Equal(InviteState.Busy, (await Hear(cleo, static data => data.SendInviteList.Count == 1)).SendInviteList[0].InviteState);

            await bo.Ask(LogicCmd.TeamAcceptInvite, new TeamAcceptInviteReq { SourceAccount = ada.Account });
            var team = (await Hear(ada, static data => data.TeamProto != null)).TeamProto!;
            Assert.Equal((ada.Account, 2), (team.TeamLeader, team.MemberList.Count));
            var people = await cleo.Ask(LogicCmd.GetAllScenePlayerInfo, new GetAllPlayerInfoReq());
            // The players are sorted by name because the order of the answer doesn't matter. Cleo
            // isn't in a team, so her number is 0.
            Assert.Equal([("Ada", team.TeamId), ("Bo", team.TeamId), ("Cleo", 0ul)],
                people.PlayerInfo.Select(static one => (one.BaseInfo!.Name!, one.TeamId)).Order());
            cleo.Tell(LogicCmd.TeamApply, new TeamApplyReq { TeamId = team.TeamId });
            await Hear(ada, static data => data.GetApplyList.Count == 1);
            // Only the leader can accept applications.
            bo.Tell(LogicCmd.TeamAcceptApply, new TeamAcceptApplyReq { SourceAccount = cleo.Account });
            // Ada must still be in the list of members below, although Bo tries to remove her
            // here.
            bo.Tell(LogicCmd.TeamKick, new TeamKickReq { AccountId = ada.Account });
            ada.Tell(LogicCmd.TeamAcceptApply, new TeamAcceptApplyReq { SourceAccount = cleo.Account });
            team = (await Hear(cleo, static data => data.TeamProto != null)).TeamProto!;
            Assert.Equal(["Ada 1", "Bo 2", "Cleo 3"], team.MemberList.Select(static one => $"{one.BaseInfo!.RoleName} {one.MemberNumber}"));
            // Cleo has joined by applying, so she has no invitation from Ada to accept, and she is
            // in the team already. AskRaw returns the refusal so that the test can look at it.
            var late = await cleo.AskRaw(LogicCmd.TeamAcceptInvite, new TeamAcceptInviteReq { SourceAccount = ada.Account });
            Assert.Equal((MessageKind.Error, 14), (late.Kind, late.Body[1]));
        }
        await using var again = await GameServer.Start(options);
        using var leader = await Enter(again, 0);
        using var second = await Enter(again, 1);
        leader.Tell(LogicCmd.TeamInfoUpdate, new TeamInfoUpdateReq());
        // The team has all three members after the restart. Waiting until number 2, Bo, is no
        // longer offline makes sure that the server has noticed his return.
        Assert.Equal(3, (await Hear(leader, static data => data.TeamProto?.MemberList.Find(static one => one.MemberNumber == 2)
            is { IsOffline: false })).TeamProto!.MemberList.Count);
        // Cleo isn't there, but the others can play without her.
        const int run = 1;
        leader.Tell(LogicCmd.SelectPlay, new SelectPlayReq { PlayId = run });
        await Hear(second, static data => data.TeamProto?.MatchInfo?.TargetDungeon == run);
        second.Tell(LogicCmd.TeamMatchReady, new TeamReadyReq { IsReady = true });
        await Hear(leader, static data => data.TeamProto?.MatchInfo?.ReadyList.Count == 1);
        await leader.Ask(LogicCmd.StartMatch, new StartMatchReq { DungeonCfgId = run });
        await leader.Ask(LogicCmd.StopMatch, new StopMatchReq());
        // Cleo doesn't come back, so the team loses her after a while.
        for (var i = 0; i < 7; i++)
        {
            // The server disconnects silent clients.
            await leader.Ask(LogicCmd.GetFollowList, new NullReq());
            await second.Ask(LogicCmd.GetFollowList, new NullReq());
            // Seven turns make 350 seconds. They are made in steps of 50 so that both players can
            // send something in between; one long turn would make them look silent as well.
            clock.Turn(TimeSpan.FromSeconds(50));
        }
        await Hear(leader, static data => data.TeamProto?.MemberList.Count == 2);
        // While the leader is away, another member leads.
        leader.Dispose();
        // Losing the connection doesn't remove the leader: the team still has two members, one of
        // them offline. The turn of 31 seconds below then gives Bo the lead.
        await Hear(second, static data => data.TeamProto?.MemberList is { Count: 2 } two && two.Exists(static one => one.IsOffline));
        await second.Ask(LogicCmd.GetFollowList, new NullReq());
        clock.Turn(TimeSpan.FromSeconds(31));
        await Hear(second, data => data.TeamProto?.TeamLeader == second.Account);
        using var back = await Enter(again, 0);
        second.Tell(LogicCmd.TeamQuit, new TeamQuitReq());
        // Ada would be alone after Bo has quit, so the team ends for her too.
        await Hear(back, static data => data.TeamProto == null);

        async Task<Player> Enter(GameServer server, int who)
        {
            var player = await Player.Login(server, names[who]);
            if (roles[who] == 0)
                roles[who] = await player.Create(names[who]);
            await player.EnterCity(roles[who]);
            return player;
        }
    }

    /// <summary>
    /// A leader asks the team whether it is ready for a game. The question ends whenever the leader can't begin that game.
    /// </summary>
    [Theory]
    [InlineData("leaves the page")]
    [InlineData("hands over")]
    [InlineData("quits the team")]
    public async Task Nobody_is_asked_for_a_game_that_the_leader_no_longer_offers(string what)
    {
        const int run = 1;
        await using var server = await GameServer.Start(options);
        using var ada = await Enter(server, "Ada");
        using var bo = await Enter(server, "Bo");
        using var cleo = await Enter(server, "Cleo");
        foreach (var mate in new[] { bo, cleo })
        {
            ada.Tell(LogicCmd.TeamInvite, new TeamInviteReq { TargetAccount = mate.Account });
            await Hear(mate, static data => data.GetInviteList.Count == 1);
            await mate.Ask(LogicCmd.TeamAcceptInvite, new TeamAcceptInviteReq { SourceAccount = ada.Account });
        }
        ada.Tell(LogicCmd.SelectPlay, new SelectPlayReq { PlayId = run });
        await Hear(bo, static data => data.TeamProto?.MatchInfo?.TargetDungeon == run);
        // A mate who looks at the page and goes back changes nothing.
        cleo.Tell(LogicCmd.CancelPlay, new CancelPlayReq());
        // Waits until the server has dealt with Cleo's request. Otherwise the next check could
        // succeed before the server had read it, and prove nothing.
        await cleo.Ping();
        bo.Tell(LogicCmd.TeamMatchReady, new TeamReadyReq { IsReady = true });
        await Hear(bo, static data => data.TeamProto?.MatchInfo is { TargetDungeon: run, ReadyList.Count: 1 });
        switch (what)
        {
            case "leaves the page":
                ada.Tell(LogicCmd.CancelPlay, new CancelPlayReq());
                break;
            case "hands over":
                ada.Tell(LogicCmd.TeamChangeLeader, new TeamChangeLeaderReq { AccountId = cleo.Account });
                break;
            case "quits the team":
                ada.Tell(LogicCmd.TeamQuit, new TeamQuitReq());
                break;
        }
        // Bo is the one to listen because he stays in the team in each of the three cases. Both
        // the chosen game and his own consent must be gone.
        await Hear(bo, static data => data.TeamProto?.MatchInfo is { TargetDungeon: 0, ReadyList.Count: 0 });
    }

    static async Task<Player> Enter(GameServer server, string name)
    {
        var player = await Player.Login(server, name);
        await player.EnterCity(await player.Create(name));
        return player;
    }

    /// <summary>Otherwise the game would show the invitation to somebody who is in a team already.</summary>
    [Fact]
    public async Task An_open_invitation_is_refused_when_the_player_joins_another_team()
    {
        await using var server = await GameServer.Start(options);
        using var ada = await Enter(server, "Ada");
        using var bo = await Enter(server, "Bo");
        using var cleo = await Enter(server, "Cleo");
        cleo.Tell(LogicCmd.TeamInvite, new TeamInviteReq { TargetAccount = ada.Account });
        await Hear(ada, static data => data.GetInviteList.Count == 1);
        ada.Tell(LogicCmd.TeamInvite, new TeamInviteReq { TargetAccount = bo.Account });
        await Hear(bo, static data => data.GetInviteList.Count == 1);
        await bo.Ask(LogicCmd.TeamAcceptInvite, new TeamAcceptInviteReq { SourceAccount = ada.Account });
        // One acceptance has two effects: Cleo's invitation is gone from Ada's list when her team
        // appears, and Cleo reads that it was refused.
        Assert.Empty((await Hear(ada, static data => data.TeamProto != null)).GetInviteList);
        await Hear(cleo, static data => data.SendInviteList.Exists(static asked => asked.InviteState == InviteState.Refused));
    }

    [Fact]
    public async Task Players_are_found_by_a_part_of_the_name_and_by_number()
    {
        await using var server = await GameServer.Start(options);
        using var ada = await Player.Login(server, "ada");
        using var bo = await Player.Login(server, "bo");
        await ada.EnterCity(await ada.Create("Ada_Lane"));
        // Bo has a character but doesn't enter the city, and must be found nevertheless.
        var bos = await bo.Create("Bo Lane");
        // The search ignores case and takes a part of the name. A percent sign is an ordinary
        // character and finds nobody, an account number finds its player, and a lone space finds
        // nobody although Bo's name contains one.
        foreach (var (word, found) in new[] { ("lane", "Bo Lane Ada_Lane"), ("a_l", "Ada_Lane"),
            ("%", ""), ($"{bo.Account}", "Bo Lane"), (" ", "") })
        {
            var answer = await ada.Ask(LogicCmd.SearchUser, new SearchUserReq { SearchWord = word });
            Assert.Equal(found, string.Join(' ', answer.UserList.Select(static one => one.Player!.UserBase!.RoleName)));
            clock.Turn(TimeSpan.FromSeconds(2));
        }
        Assert.Equal("Bo Lane", (await ada.Ask(LogicCmd.GetUser, new UserReq { RoleId = bos })).User!.Name);
    }

    /// <summary>Returns the next team data that match the condition.</summary>
    static async Task<SocialTeamData> Hear(Player player, Func<SocialTeamData, bool> wanted)
    {
        // Updates without team data, or with data that don't fit, are dropped for good. Waiting
        // for a state that has been read past already doesn't end until the server sends it again.
        while (true)
            if ((await player.Next(LogicCmd.UpdateUserLogicData)).TeamData is { } data && wanted(data))
                return data;
    }
}
