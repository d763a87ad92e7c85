/*
 * Runs a real server with three players and counts the VoiceNtf messages that reach each listener.
 * Enter logs a player in, Choose sets a voice rule, and Hears sends one packet and compares the
 * listener's count before and after. Tell gives no answer to wait for, so an Ask on the same
 * connection marks the point where earlier messages have been handled.
 */
using Veyra.Protocol;
using Veyra.Server;

namespace ServerTests;

public sealed class VoiceTests : IDisposable
{
    /// <summary>
    /// Choose compares these numbers with the button columns of VoiceActionRule, so Team must stay
    /// 2 and Off 3.
    /// </summary>
    enum Button { All = 1, Team, Off }

    readonly TurningClock clock = new();
    readonly ServerOptions options;
    /// <summary>
    /// Each Enter overwrites this, so it ends up as the place where Cleo, the last to enter, came
    /// in.
    /// </summary>
    Vector3 start;
    int counter;

    public VoiceTests() =>
        options = new ServerOptions(Directory.CreateTempSubdirectory("veyra-server").FullName) { GamePort = 0, WebPort = 0, Clock = clock };

    public void Dispose() => Directory.Delete(options.DataFolder, recursive: true);

    /// <summary>
    /// Ada speaks. Bo is in her team, Cleo isn't. Covers each pair of their voice settings, with the listeners nearby and far away.
    /// </summary>
    [Fact]
    public async Task Voice_reaches_exactly_the_players_who_may_hear_it()
    {
        await using var server = await GameServer.Start(options);
        using var ada = await Enter(server, "Ada");
        using var bo = await Enter(server, "Bo");
        using var cleo = await Enter(server, "Cleo");
        ada.Tell(LogicCmd.TeamInvite, new TeamInviteReq { TargetAccount = bo.Account });
        // Waiting for this answer puts the invitation in place before Bo accepts it.
        await ada.Ask(LogicCmd.GetFollowList, new NullReq());
        await bo.Ask(LogicCmd.TeamAcceptInvite, new TeamAcceptInviteReq { SourceAccount = ada.Account });
        foreach (var isFar in new[] { false, true })
        {
            // Only the far round walks: five steps of 20 along Z and 1.8 along X, with three
            // seconds on the clock before each. Ada stays behind.
            for (var way = 20; isFar && way <= 100; way += 20)
            {
                clock.Turn(TimeSpan.FromSeconds(3));
                foreach (var listener in new[] { bo, cleo })
                {
                    // No house stands in this direction.
                    listener.Walk(start + new Vector3(0.09f * way, 0, way));
                    await listener.Ask(LogicCmd.GetFollowList, new NullReq());
                }
            }
            foreach (var send in Enum.GetValues<Button>())
                foreach (var hear in Enum.GetValues<Button>())
                {
                    await Choose(server, ada, send, Button.All, isInTeam: true);
                    await Choose(server, bo, Button.Off, hear, isInTeam: true);
                    await Choose(server, cleo, Button.Off, hear, isInTeam: false);
                    clock.Turn(TimeSpan.FromSeconds(1));
                    // Team mates hear each other near or far unless one side is Off; others need
                    // All on both sides and must be near. With send Team and hear All, Bo gets the
                    // packet and Cleo doesn't.
                    Assert.Equal(send != Button.Off && hear != Button.Off, await Hears(ada, bo));
                    Assert.Equal(send == Button.All && hear == Button.All && !isFar, await Hears(ada, cleo));
                }
        }

        // Pretend to be another speaker, send too many packets, and send one that is too large.
        await Choose(server, ada, Button.All, Button.All, isInTeam: true);
        await Choose(server, bo, Button.Off, Button.All, isInTeam: true);
        clock.Turn(TimeSpan.FromSeconds(2));
        var before = bo.Count(LogicCmd.VoiceNtf);
        ada.Tell(LogicCmd.SendVoice, new VoiceProto { Counter = ++counter, Speaker = cleo.Account, Packet = new byte[251] });
        for (var i = 0; i < 80; i++)
            ada.Tell(LogicCmd.SendVoice, new VoiceProto { Counter = ++counter, Speaker = cleo.Account, Packet = [1, 2] });
        await Settle(ada, bo);
        // Of the 81 packets sent without turning the clock, only some may arrive, so the range
        // leaves a little room around the limit.
        Assert.InRange(bo.Count(LogicCmd.VoiceNtf) - before, 50, 56);
        VoiceProto last;
        // Hears only counts, so its three-byte packets may still be waiting ahead of the two-byte
        // ones from the burst.
        do
            last = await bo.Next(LogicCmd.VoiceNtf);
        while (last.Packet!.Length != 2);
        Assert.Equal((ada.Account, true), (last.Speaker, last.IsTeam));
    }

    async Task<Player> Enter(GameServer server, string name)
    {
        var player = await Player.Login(server, name);
        var scene = await player.EnterCity(await player.Create(name));
        start = scene.SelfInfo!.Transform!.Position is { } place ? new Vector3(place.X, place.Y, place.Z) : default;
        return player;
    }

    static async Task Choose(GameServer server, Player player, Button send, Button hear, bool isInTeam)
    {
        // Single throws unless exactly one rule matches, so a gap or duplicate in the table fails
        // the test here.
        var rule = server.Tables.VoiceActionRule.Values.Single(rule => (int)rule.voiceButtonSEND == (int)send
            && (int)rule.voiceButtonREC == (int)hear && rule.stemState == isInTeam);
        player.Tell(LogicCmd.SetVoiceRule, new VoiceRuleProto { Rule = rule.id });
        await player.Ask(LogicCmd.GetFollowList, new NullReq());
    }

    async Task<bool> Hears(Player speaker, Player listener)
    {
        var before = listener.Count(LogicCmd.VoiceNtf);
        speaker.Tell(LogicCmd.SendVoice, new VoiceProto { Counter = ++counter, Packet = [1, 2, 3] });
        await Settle(speaker, listener);
        return listener.Count(LogicCmd.VoiceNtf) > before;
    }

    /// <summary>Returns after the listener has received everything that the speaker sent.</summary>
    static async Task Settle(Player speaker, Player listener)
    {
        // The speaker goes first: once she is answered, the server has passed her packets, and the
        // listener's answer then comes behind the notifications they caused.
        await speaker.Ask(LogicCmd.GetFollowList, new NullReq());
        await listener.Ask(LogicCmd.GetFollowList, new NullReq());
    }
}
