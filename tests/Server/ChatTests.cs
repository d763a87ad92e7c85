/*
 * Checks the chat through real connections: who reads a message, how it is cleaned, how long it is
 * kept and when it is refused. The clients send without waiting for an answer, so a test learns
 * the result from the next chat message or tip that arrives. Limits depend on time, and the server
 * takes its time from a clock that the tests turn.
 */
using Veyra.Protocol;
using Veyra.Server;

namespace ServerTests;

public sealed class ChatTests : IDisposable
{
    /// <summary>
    /// Shared with the server through the options. Turning it lets a limit expire without a real
    /// pause.
    /// </summary>
    readonly TurningClock clock = new();
    readonly ServerOptions options;

    /// <summary>
    /// The options need the clock, and a field initializer can't refer to another field of the
    /// instance, so they are made here.
    /// </summary>
    public ChatTests() =>
        options = new ServerOptions(Directory.CreateTempSubdirectory("veyra-server").FullName) { GamePort = 0, WebPort = 0, Clock = clock };

    public void Dispose() => Directory.Delete(options.DataFolder, recursive: true);

    [Fact]
    public async Task Everyone_reads_a_public_message_and_newcomers_read_the_last_ones()
    {
        // Ada and Bo are in the city when the message is sent, while Cleo comes later and has to
        // ask for it.
        await using var server = await GameServer.Start(options);
        using var ada = await Player.Login(server, "ada");
        using var bo = await Player.Login(server, "bo");
        var role = await ada.Create("Ada");
        await ada.EnterCity(role);
        await bo.EnterCity(await bo.Create("Bo"));

        // Only the first few of the many accents on one letter are passed on.
        SayToAll(ada, $"  Hello{new string('\u0335', 700)}\n<b>city</b> \u200b#关注 ");
        foreach (var player in new[] { ada, bo })
        {
            Assert.Equal("Ada", (await player.Next(LogicCmd.ChatChannelNtf)).ChannelList[0].UserList[0].RoleInfo!.RoleName);
            // Of 700 accents three are left, the line break becomes a space, and the invisible
            // character and the outer spaces are gone. The tags stay as they were typed.
            Assert.Equal("Hello\u0335\u0335\u0335 <b>city</b> #关注", Text(await player.Next(LogicCmd.ChatMsgNtf)));
        }

        using var cleo = await Player.Login(server, "cleo");
        await cleo.EnterCity(await cleo.Create("Cleo"));
        cleo.Tell(LogicCmd.GetPublicChatChannel, new GetPublicChatChannelReq());
        // Lists Ada, Bo and Cleo, though only Ada has written.
        Assert.Equal(3, (await cleo.Next(LogicCmd.ChatChannelNtf)).ChannelList[0].UserList.Count);
        var before = (await cleo.Next(LogicCmd.ChatMsgNtf)).MsgList[0];
        Assert.Equal((role, "Hello\u0335\u0335\u0335 <b>city</b> #关注"), (before.MsgList[0].SenderRoleId, before.MsgList[0].Message));
    }

    [Fact]
    public async Task A_private_message_waits_for_its_recipient_across_a_restart()
    {
        ulong adaRole, boRole;
        // The block ends the first server before the second one opens the same folder, so the
        // message can only come from what was saved.
        await using (var server = await GameServer.Start(options))
        {
            using var ada = await Player.Login(server, "ada");
            using var bo = await Player.Login(server, "bo");
            adaRole = await ada.Create("Ada");
            boRole = await bo.Create("Bo");
            await ada.EnterCity(adaRole);
            // Bo has a role, but hasn't entered the game yet.
            SayTo(ada, boRole, "Are you there?");
            SayTo(ada, adaRole, "To myself");
            SayTo(ada, 4711, "To nobody");
            // Waiting for both answers also makes sure that the server has handled the messages
            // before it stops.
            Assert.Equal("Are you there?", Text(await ada.Next(LogicCmd.ChatMsgNtf)));
            Assert.Equal((int)TipReason.NobodyThere, (await ada.Next(SceneCmd.Tip)).CfgId);
        }
        await using var again = await GameServer.Start(options);
        using var late = await Player.Login(again, "bo");
        await late.EnterCity(boRole);
        late.Tell(LogicCmd.GetPrivateChatChannel, new GetPrivateChatChannelReq());
        var channel = (await late.Next(LogicCmd.ChatChannelNtf)).ChannelList[0];
        // The key of a private channel names the other side: Ada wrote to Bo's role, and Bo finds
        // the channel under hers.
        Assert.Equal(adaRole, channel.ChannelKey!.UniqueId);
        Assert.Equal(["Bo", "Ada"], channel.UserList.Select(static user => user.RoleInfo!.RoleName));
        var line = (await late.Next(LogicCmd.ChatMsgNtf)).MsgList[0].MsgList[0];
        Assert.Equal("Are you there?", line.Message);
        // The reader is first in the list, so this compares with Bo's own stamp. A line later than
        // it is unread.
        Assert.True(line.TimeStamp > channel.UserList[0].ReadStamp);

        late.Tell(LogicCmd.ReadChatChannel, new ReadChatChannelReq { Channel = channel.ChannelKey });
        // Reading the channel moves his stamp to the time of the last line.
        Assert.Equal(line.TimeStamp, (await late.Next(LogicCmd.ChatChannelNtf)).ChannelList[0].UserList[0].ReadStamp);
    }

    [Fact]
    public async Task Messages_are_limited_and_the_sender_reads_the_reason_once()
    {
        await using var server = await GameServer.Start(options);
        using var ada = await Player.Login(server, "ada");
        await ada.EnterCity(await ada.Create("Ada"));
        // Seven messages at once: three pass, the fourth brings the tip TooFast, and the rest are
        // dropped without another tip, even those that are too long or hold a refused word.
        foreach (var text in new[] { "1", "2", "3", "4", "5", new string('x', 51), "a-d-m-i-n" })
            SayToAll(ada, text);
        for (var i = 1; i <= 3; i++)
            Assert.Equal($"{i}", Text(await ada.Next(LogicCmd.ChatMsgNtf)));
        Assert.Equal((int)TipReason.TooFast, (await ada.Next(SceneCmd.Tip)).CfgId);

        // After ten seconds she may write again, so the next refusal is about the length and not
        // the pace.
        clock.Turn(TimeSpan.FromSeconds(10));
        SayToAll(ada, new string('x', 51));
        Assert.Equal((int)TipReason.TooLong, (await ada.Next(SceneCmd.Tip)).CfgId);
        clock.Turn(TimeSpan.FromSeconds(10));
        SayToAll(ada, "Speak to the a-d-m-i-n!");
        // Hyphens between the letters don't hide the word.
        Assert.Equal((int)TipReason.RefusedWord, (await ada.Next(SceneCmd.Tip)).CfgId);
        // Three tips in all, one for each reason, prove that the burst was explained only once.
        Assert.Equal((3, 3), (ada.Count(LogicCmd.ChatMsgNtf), ada.Count(SceneCmd.Tip)));
    }

    [Fact]
    public async Task A_player_can_write_to_only_a_few_strangers_per_hour()
    {
        await using var server = await GameServer.Start(options);
        using var ada = await Player.Login(server, "ada");
        await ada.EnterCity(await ada.Create("Ada"));
        // Each round writes to a new role. The second between two messages keeps TooFast from
        // being the first tip, and all eleven fall within the same hour, so ten pass and the last
        // is refused.
        for (var i = 0; i < 11; i++)
        {
            using var other = await Player.Login(server, $"other {i}");
            SayTo(ada, await other.Create($"Other {i}"), "Buy my hats!");
            clock.Turn(TimeSpan.FromSeconds(1));
        }
        Assert.Equal((int)TipReason.TooManyStrangers, (await ada.Next(SceneCmd.Tip)).CfgId);
        Assert.Equal(10, ada.Count(LogicCmd.ChatMsgNtf));
    }

    /// <summary>
    /// An empty channel key stands for the public channel.
    /// </summary>
    static void SayToAll(Player player, string text) =>
        player.Tell(LogicCmd.SendChatMsg, new SendChatMsgReq { Channel = new(), Message = text });

    /// <summary>
    /// The UniqueId of a private channel is the role of the recipient.
    /// </summary>
    static void SayTo(Player player, ulong role, string text) => player.Tell(LogicCmd.SendChatMsg,
        new SendChatMsgReq { Channel = new ChatChannelKeyProto { Channel = ChatChannelTypeProto.Private, UniqueId = role },
            Message = text });

    static string? Text(ChatMsgNtf heard) => heard.MsgList[0].MsgList[0].Message;
}
