/*
 * Runs a GameServer with two players, ada and bo, and checks its limits on accounts, feedback,
 * teleports, invitations and floods. InitializeAsync starts the server, then both log in and enter
 * the city, so a test begins with two connected players. The server uses the clock of the test,
 * which makes time pass by turning it. Tell sends without waiting for an answer, while Ask and
 * AskRaw wait for one, so a ping after a Tell shows that the server has got that far.
 */
using System.Net;
using System.Net.Http.Headers;
using System.Text;
using Veyra.Protocol;
using Veyra.Server;

namespace ServerTests;

/// <summary>Abuse by a player with a valid connection. Other players must not notice.</summary>
public sealed class AbuseTests : IAsyncLifetime
{
    static readonly HttpClient http = new();

    readonly TurningClock clock = new();
    readonly ServerOptions options;
    GameServer server = null!;
    Player ada = null!, bo = null!;
    EnterSceneRes scene = null!, other = null!;

    /// <summary>
    /// With port 0 the system picks free ports, so the addresses must be read from the server. Only
    /// the parent of the data folder exists yet; the server creates the folder itself, with the
    /// permissions that a test checks.
    /// </summary>
    public AbuseTests() => options = new ServerOptions(Path.Combine(Directory.CreateTempSubdirectory("veyra-server").FullName, "data"))
        { GamePort = 0, WebPort = 0, Clock = clock, MostNewAccounts = 8 };

    public async ValueTask InitializeAsync()
    {
        server = await GameServer.Start(options);
        ada = await Player.Login(server, "ada");
        bo = await Player.Login(server, "bo");
        scene = await ada.EnterCity(await ada.Create("Ada"));
        other = await bo.EnterCity(await bo.Create("Bo"));
    }

    public async ValueTask DisposeAsync()
    {
        // A test may have disposed of ada already, or put a restarted server into the field. The
        // folder goes last, once the server has let go of it.
        ada.Dispose();
        bo.Dispose();
        await server.DisposeAsync();
        Directory.Delete(Path.GetDirectoryName(options.DataFolder)!, recursive: true);
    }

    [Fact]
    public async Task The_number_of_new_accounts_per_address_is_limited()
    {
        // Ada and Bo are two of the eight new accounts, so six more fit.
        for (var i = 2; i < 8; i++)
            Assert.Equal(0, await Code($"new {i}"));
        Assert.Equal((int)Refusal.TooOften, await Code("one too many"));
        Assert.Equal(0, await Code("ada"));
        // Ten minutes free one place, not all eight: the second new name is refused again.
        clock.Turn(TimeSpan.FromMinutes(10));
        Assert.Equal(0, await Code("later"));
        Assert.Equal((int)Refusal.TooOften, await Code("much later"));

        async Task<int> Code(string name) =>
            (int)(await Player.Post(server, "/taptap_login", new { kid = name, mac_key = $"key of {name}", unionid = name }))["code"]!;
    }

    /// <summary>
    /// Six accounts of one address write as often as they may. None may push out the feedback of others, and other users of the machine
    /// can't read it.
    /// </summary>
    [Fact]
    public async Task Nobody_can_push_out_or_read_the_feedback_of_others()
    {
        var folder = Path.Combine(options.DataFolder, "feedback");
        var taken = 0;
        // Together with ada and bo, these six use up the eight new accounts. They differ only by
        // their unionid.
        for (var i = 0; i < 6; i++)
        {
            var login = await Player.Post(server, "/taptap_login", new { kid = "k", mac_key = "m", unionid = $"writer {i}" });
            for (var times = 0; times < 10; times++)
                taken += await Write($"{login["user_id"]}:{login["token"]}") == HttpStatusCode.OK ? 1 : 0;
        }
        // Six equal shares can't make fifty, so the accounts run into a common limit, not one of
        // their own.
        Assert.Equal(50, taken);
        if (!OperatingSystem.IsWindows())
            Assert.Equal(UnixFileMode.UserRead | UnixFileMode.UserWrite | UnixFileMode.UserExecute,
                File.GetUnixFileMode(folder) | File.GetUnixFileMode(options.DataFolder));

        // The file takes no room on the disk, since nothing is written into it.
        using (var large = File.Create(Path.Combine(folder, "0001.json")))
            large.SetLength(4L << 30);
        // The new server starts with the large file in its folder. It also counts new accounts
        // afresh, or writer 6 would be the ninth and be refused.
        await server.DisposeAsync();
        server = await GameServer.Start(options);
        var again = await Player.Post(server, "/taptap_login", new { kid = "k", mac_key = "m", unionid = "writer 6" });
        Assert.Equal(HttpStatusCode.InsufficientStorage, await Write($"{again["user_id"]}:{again["token"]}"));
        // The fifty accepted texts and the large file: the refused one left nothing behind.
        Assert.Equal(51, Directory.GetFiles(folder).Length);

        async Task<HttpStatusCode> Write(string proof)
        {
            using var request = new HttpRequestMessage(HttpMethod.Post, server.WebAddress + "/platform/feedback/")
                { Content = new ByteArrayContent(Encoding.UTF8.GetBytes("""{ "Content": "!" }""")) };
            request.Headers.Authorization = new AuthenticationHeaderValue("Bearer", proof);
            using var answer = await http.SendAsync(request);
            return answer.StatusCode;
        }
    }

    [Fact]
    public async Task Players_can_teleport_only_with_a_reason_and_after_a_pause()
    {
        Assert.Equal(MessageKind.Error, (await ada.AskRaw(SceneCmd.TeleportToPoliceStation, new())).Kind);
        // The first time the police catches her, the second time she escapes.
        foreach (var (isCaught, answer) in new[] { (true, MessageKind.Reply), (false, MessageKind.Error) })
        {
            await ada.Ask(SceneCmd.SetCrimeWantedLevel, new SetCrimeWantedLevelReq { WantedLevel = 2 });
            await ada.Ask(SceneCmd.SetCrimeWantedLevel, new SetCrimeWantedLevelReq { IsCaught = isCaught });
            // Lets the pause since the last request run out, so that the refusal after the escape
            // points to the missing reason.
            clock.Turn(TimeSpan.FromSeconds(10));
            Assert.Equal(answer, (await ada.AskRaw(SceneCmd.TeleportToPoliceStation, new())).Kind);
            Assert.Equal(MessageKind.Error, (await ada.AskRaw(SceneCmd.TeleportToPoliceStation, new())).Kind);
        }

        Assert.Equal(MessageKind.Reply, (await ada.AskRaw(SceneCmd.TeleportToNearestRebornPoint, new())).Kind);
        Assert.Equal(MessageKind.Error, (await ada.AskRaw(SceneCmd.TeleportToNearestRebornPoint, new())).Kind);
        // Suicide shares its pause with the return to the nearest reborn point, so it is refused
        // with a tip here.
        ada.Tell(SceneCmd.Suicide, new SuicideReq());
        Assert.Equal((int)TipReason.TooOften, (await ada.Next(SceneCmd.Tip)).CfgId);
        await Rest();
        // The 61 seconds pass in two steps with pings between them, since both clients would seem
        // silent if the clock leapt over them at once.
        clock.Turn(TimeSpan.FromSeconds(55));
        await Rest();
        clock.Turn(TimeSpan.FromSeconds(6));
        ada.Tell(SceneCmd.Suicide, new SuicideReq());
        await ada.Next(SceneCmd.TeleportToPointNtf);
        // After a death the player may return at once, without the pause between two requests.
        var fall = new FallData { Entity = scene.EntityId, Damage = 200, Height = 9 };
        ada.Tell(SceneCmd.Action, new ActionReq { Action = new(), FallData = { fall } });
        Assert.Equal(MessageKind.Reply, (await ada.AskRaw(SceneCmd.Reborn, new())).Kind);

        // Keeps both players connected: the server disconnects silent clients.
        async Task Rest()
        {
            await ada.Ask(GatewayCmd.PingToGateway, new Ping());
            await bo.Ask(GatewayCmd.PingToGateway, new Ping());
        }
    }

    [Fact]
    public async Task A_team_invitation_ends_when_its_sender_leaves()
    {
        ada.Tell(LogicCmd.TeamInvite, new TeamInviteReq { TargetAccount = bo.Account });
        // The ping makes sure that the server has dealt with the invitation before its sender
        // leaves.
        await ada.Ask(GatewayCmd.PingToGateway, new Ping());
        ada.Dispose();
        // Without this wait, bo could accept while ada still counts as present.
        await bo.Wait(frame => frame.RemoveEntity.Contains(scene.EntityId));
        Assert.Equal(MessageKind.Error, (await bo.AskRaw(LogicCmd.TeamAcceptInvite, new() { SourceAccount = ada.Account })).Kind);
    }

    [Fact]
    public async Task Unknown_fields_of_a_message_are_not_passed_on()
    {
        // With this voice rule, a player speaks both to the team and to everybody nearby.
        var toAll = server.Tables.VoiceActionRule.Values.First(static rule =>
            rule.enableSend && rule.teamMode == Veyra.Config.ConfigEnum.VoiceAction.SNDBOTHRECBOTH);
        ada.Tell(LogicCmd.SetVoiceRule, new VoiceRuleProto { Rule = toAll.id });
        var voice = new VoiceProto();
        // Append field 15 with 1000 bytes.
        var known = new VoiceProto { Counter = 1, Packet = [1, 2] }.Marshal();
        // 0x85 0x1E is the key 0xF05, field 15 of kind 5, and 0xE8 0x07 is the length 104 + 7 *
        // 128 = 1000.
        byte[] body = [.. known, 0x85, 0x1E, 0xE8, 0x07, .. new byte[1000]];
        Assert.Equal(0, voice.Unmarshal(body, 0, body.Length));
        // Makes sure that the sent message really carries the extra field, or the test would prove
        // nothing.
        Assert.Equal(body.Length, voice.Size());
        ada.Tell(LogicCmd.SendVoice, voice);
        Assert.InRange((await bo.Next(LogicCmd.VoiceNtf)).Size(), known.Length, known.Length + 10);
    }

    [Fact]
    public async Task Reporting_a_loaded_scene_again_repeats_no_frame()
    {
        for (var i = 0; i < 5; i++)
            await ada.Ask(SceneCmd.LoadingFinish, new LoadingFinishReq());
        var last = 0ul;
        // The left side is evaluated before last is assigned, so it still holds the previous
        // frame. Starting from 0, the ten frames must be 1 to 10 without a gap or a repeat.
        for (var i = 0; i < 10; i++)
            Assert.Equal(last + 1, last = (await ada.Wait(static _ => true)).Frame);
    }

    [Fact]
    public async Task A_client_disconnected_for_flooding_must_wait_before_it_logs_in()
    {
        for (var i = 0; i < 3000; i++)
            ada.Walk(default);
        await ada.Closed;
        var login = new { kid = "ada", mac_key = "key of ada", unionid = "ada" };
        // The pause applies to the web login and to a new game connection alike, even with a token
        // that was valid before.
        Assert.Equal((int)Refusal.TooOften, (int)(await Player.Post(server, "/taptap_login", login))["code"]!);
        using (var again = await Player.Arrive(server.GameAddress, 10_000))
            Assert.False(await again.TryAuthenticate(ada.Account, ada.Token));
        clock.Turn(TimeSpan.FromSeconds(5));
        using (var again = await Player.Arrive(server.GameAddress, 10_000))
            Assert.True(await again.TryAuthenticate(ada.Account, ada.Token));
    }

    /// <summary>
    /// A player who was disconnected can log in again at once. If several connections log in at the same time, the last one stays.
    /// </summary>
    [Fact]
    public async Task The_newest_of_several_simultaneous_logins_stays_connected()
    {
        for (var round = 0; round < 30; round++)
        {
            // The numbers rise over all rounds: 1 to 8, then 9 to 16. The highest of a round
            // counts as the newest.
            var visits = await Task.WhenAll(Enumerable.Range(1, 8)
                .Select(number => Player.Arrive(server.GameAddress, (ulong)(round * 8 + number))));
            // Task.Run lets the eight logins overlap. Only the last answer is checked, as an
            // earlier visit may be let in or refused, depending on the timing.
            var answers = await Task.WhenAll(visits.Select(visit => Task.Run(() => visit.TryAuthenticate(bo.Account, bo.Token))));
            Assert.True(answers[^1], $"The newest connection was refused in round {round}.");
            // Another login could still displace an accepted one, so the ping checks that the
            // connection works after all eight have their answers.
            await visits[^1].Ask(GatewayCmd.PingToGateway, new Ping());
            Array.ForEach(visits, static visit => visit.Dispose());
        }
    }
}
