/*
 * Plays one long scenario with three clients against a real server, then starts a second server on
 * the same data folder to see what was stored. Enter logs a client in and creates its role only
 * the first time, so the ids in the shared array stay valid after the restart. Say sends chat,
 * while Read and Hear take the next messages of one kind from a client's queue. What they take is
 * gone, so each wait depends on the steps before it.
 */
using Veyra.Protocol;
using Veyra.Server;

namespace ServerTests;

/// <summary>Three friends chat, follow each other and form a team. Nothing may be lost, duplicated or sent to the wrong player.</summary>
public sealed class EveningTests : IDisposable
{
    static readonly string[] names = ["Ada", "Bo", "Cleo"];

    readonly TurningClock clock = new();
    readonly ServerOptions options;
    /// <summary>
    /// Has the same order as the names. A 0 means that the role doesn't exist yet, and Enter then
    /// creates it.
    /// </summary>
    readonly ulong[] roles = new ulong[3];

    public EveningTests() =>
        options = new ServerOptions(Directory.CreateTempSubdirectory("veyra-server").FullName) { GamePort = 0, WebPort = 0, Clock = clock };

    /// <summary>
    /// The servers are local to the test and have stopped by now, so none still uses the folder.
    /// </summary>
    public void Dispose() => Directory.Delete(options.DataFolder, recursive: true);

    [Fact]
    public async Task Chats_follows_and_teams_last_across_reconnects_and_restarts()
    {
        await using (var server = await GameServer.Start(options))
        {
            using var ada = await Enter(server, 0);
            using var bo = await Enter(server, 1);
            // Has no using, since the variable gets a second client after the lost connection.
            // Both clients are disposed by hand.
            var cleo = await Enter(server, 2);

            // Write to all, and to one player.
            Say(ada, 0, "Hello all");
            foreach (var player in new[] { ada, bo, cleo })
                Assert.Equal("Hello all", await Read(player));
            Say(ada, roles[1], "Only Bo");
            Say(bo, roles[0], "Only Ada");
            // The two messages come from different connections and may arrive in either order, so
            // they are sorted. Both players get both, because the sender of a private message
            // receives it too.
            foreach (var player in new[] { ada, bo })
                Assert.Equal(["Only Ada", "Only Bo"], new[] { await Read(player), await Read(player) }.Order());

            // Find Cleo by her name and follow her.
            var found = await ada.Ask(LogicCmd.SearchUser, new SearchUserReq { SearchWord = "cle" });
            Assert.Equal(cleo.Account, Assert.Single(found.UserList).Player!.UserBase!.AccountId);
            Assert.True((await ada.Ask(LogicCmd.AddFollow, new FollowReq { AccountId = cleo.Account })).IsFollow);

            // Bo refuses the invitation and accepts the next one, as does Cleo.
            ada.Tell(LogicCmd.TeamInvite, new TeamInviteReq { TargetAccount = bo.Account });
            // Bo must have the invitation before he refuses it. The two clients have separate
            // connections, so without this wait the refusal could overtake it.
            await Hear(bo, static data => data.GetInviteList.Count == 1);
            bo.Tell(LogicCmd.TeamRefuseInvite, new TeamRefuseInviteReq { SourceAccount = ada.Account });
            await Hear(ada, static data => data.SendInviteList.Exists(static one => one.InviteState == InviteState.Refused));
            // The next invitation to Bo comes 20 seconds later on the server's clock. The test
            // doesn't tell whether an immediate one would be accepted.
            clock.Turn(TimeSpan.FromSeconds(20));
            foreach (var guest in new[] { bo, cleo })
            {
                ada.Tell(LogicCmd.TeamInvite, new TeamInviteReq { TargetAccount = guest.Account });
                await Hear(guest, static data => data.GetInviteList.Count == 1);
                await guest.Ask(LogicCmd.TeamAcceptInvite, new TeamAcceptInviteReq { SourceAccount = ada.Account });
            }
            foreach (var player in new[] { ada, bo, cleo })
                await Hear(player, static data => data.TeamProto?.MemberList.Count == 3);

            // Cleo loses her connection. Private messages wait for her, public ones don't.
            cleo.Dispose();
            // The comparison with true also rejects data without a team, where the expression is
            // null. Likewise, the comparison with false below needs a team in which nobody is
            // offline.
            await Hear(ada, static data => data.TeamProto?.MemberList.Exists(static one => one.IsOffline) == true);
            Say(bo, roles[2], "Where are you?");
            // Bo's own copy shows that the server has handled the message while Cleo is still
            // away.
            Assert.Equal("Where are you?", await Read(bo));
            cleo = await Enter(server, 2);
            await Hear(ada, static data => data.TeamProto?.MemberList.Exists(static one => one.IsOffline) == false);
            cleo.Tell(LogicCmd.GetPrivateChatChannel, new GetPrivateChatChannelReq());
            Assert.Equal("Where are you?", await Read(cleo));
            // Ada got "Hello all" and two private messages, and Bo also his question to Cleo.
            // Cleo's new client got only that question, so "Hello all" wasn't repeated.
            Assert.Equal((3, 4, 1), (ada.Count(LogicCmd.ChatMsgNtf), bo.Count(LogicCmd.ChatMsgNtf), cleo.Count(LogicCmd.ChatMsgNtf)));
            cleo.Dispose();
        }

        // After a restart, the team, the followed player and the private messages are still there.
        await using var again = await GameServer.Start(options);
        var back = new List<Player>();
        for (var i = 0; i < 3; i++)
            back.Add(await Enter(again, i));
        foreach (var player in back)
        {
            player.Tell(LogicCmd.TeamInfoUpdate, new TeamInfoUpdateReq());
            await Hear(player, static data => data.TeamProto is { } team && team.MemberList.Count(static one => !one.IsOffline) == 3);
        }
        Assert.Equal("Cleo", Assert.Single((await back[0].Ask(LogicCmd.GetFollowList, new NullReq())).FollowList).UserBase!.RoleName);
        // Each player's letters, sent and received, in sorted order. "Hello all" is missing
        // because it was public.
        string[][] letters = [["Only Ada", "Only Bo"], ["Only Ada", "Only Bo", "Where are you?"], ["Where are you?"]];
        for (var i = 0; i < 3; i++)
        {
            back[i].Tell(LogicCmd.GetPrivateChatChannel, new GetPrivateChatChannelReq());
            var heard = new List<string?>();
            // One notification can hold several lines, and Bo's letters come in more than one, so
            // this collects lines until there are enough.
            while (heard.Count < letters[i].Length)
                heard.AddRange((await back[i].Next(LogicCmd.ChatMsgNtf))
                    .MsgList.SelectMany(static one => one.MsgList).Select(static line => line.Message));
            Assert.Equal(letters[i], heard.Order());
        }

        // Bo leaves, then Ada. A team can't have a single member, so it ends.
        back[1].Tell(LogicCmd.TeamQuit, new TeamQuitReq());
        await Hear(back[1], static data => data.TeamProto == null);
        await Hear(back[0], static data => data.TeamProto?.MemberList.Count == 2);
        back[0].Tell(LogicCmd.TeamQuit, new TeamQuitReq());
        await Hear(back[2], static data => data.TeamProto == null);
        // Counts notifications, not lines: one for each conversation. Bo has written with both
        // friends and so gets two.
        Assert.Equal([1, 2, 1], back.Select(static player => player.Count(LogicCmd.ChatMsgNtf)));
        back.ForEach(static player => player.Dispose());
    }

    static void Say(Player player, ulong toRole, string text) => player.Tell(LogicCmd.SendChatMsg, new SendChatMsgReq
    {
        Channel = toRole == 0 ? new() : new ChatChannelKeyProto { Channel = ChatChannelTypeProto.Private, UniqueId = toRole },
        Message = text,
    });

    static async Task<string?> Read(Player player) => (await player.Next(LogicCmd.ChatMsgNtf)).MsgList[0].MsgList[0].Message;

    /// <summary>Returns the next team data that match the condition.</summary>
    static async Task<SocialTeamData> Hear(Player player, Func<SocialTeamData, bool> wanted)
    {
        // Drops updates that have no team data or don't match yet, such as a team of two while
        // three are awaited.
        while (true)
            if ((await player.Next(LogicCmd.UpdateUserLogicData)).TeamData is { } data && wanted(data))
                return data;
    }

    async Task<Player> Enter(GameServer server, int who)
    {
        var player = await Player.Login(server, names[who]);
        if (roles[who] == 0)
            roles[who] = await player.Create(names[who]);
        await player.EnterCity(roles[who]);
        return player;
    }
}
