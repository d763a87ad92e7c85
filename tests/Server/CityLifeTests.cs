/*
 * Starts a server inside the test process and plays clients against it, checking what survives a
 * restart, what other accounts are denied and when the peaceful mode is refused. Each test logs
 * players in, sends commands and then examines either the direct answer or the frames that a
 * player receives. Checks on frames wait for a matching one, since the change may not be in the
 * next frame. The clock is shared by the tests, while the data folder belongs to one test.
 */
using Veyra.Protocol;
using Veyra.Server;

namespace ServerTests;

public sealed class CityLifeTests : IDisposable
{
    /// <summary>
    /// Static, so time turned in one test carries over to the next: tests may rely on elapsed time,
    /// but not on an absolute hour.
    /// </summary>
    static readonly TurningClock clock = new();

    /// <summary>
    /// xUnit creates this class anew for each test, which gives each its own folder with freshly
    /// written tables. Port 0 lets the system pick free ports, so clients have to take the address
    /// from the started server.
    /// </summary>
    readonly ServerOptions options = new ServerOptions(Directory.CreateTempSubdirectory("veyra-server").FullName)
        { GamePort = 0, WebPort = 0, Clock = clock }.WithClothes();

    public void Dispose() => Directory.Delete(options.DataFolder, recursive: true);

    [Fact]
    public async Task A_player_finds_everything_again_after_a_restart()
    {
        string access;
        ulong account, role;
        Vector3 place;
        // This server must end before the second one opens the same data folder; what is found
        // afterwards has therefore outlived the first server.
        await using (var server = await GameServer.Start(options))
        {
            using var ada = await Player.Login(server, "ada");
            using var bo = await Player.Login(server, "bo");
            account = ada.Account;
            access = ada.AccessToken;
            Assert.Empty((await ada.Ask(LogicCmd.UserAvatar, new UserAvatarReq())).UserAvatar!.AvatarList);
            role = await ada.Create("Ada");
            await bo.Create("ADA", 2);
            var scene = await ada.EnterCity(role);
            var other = await bo.EnterCity(await bo.Create("Bo"));
            Assert.Equal((scene.EntityId, "Ada", 2u),
                (scene.SelfInfo!.EntityId, scene.SelfInfo.BaseInfo!.Name, scene.SelfInfo.BaseInfo.Gender));

            await ada.Wait(frame => frame.Players.Any(seen => seen.EntityId == other.EntityId && seen.BaseInfo?.Name == "Bo"));
            var people = await bo.Ask(LogicCmd.GetAllScenePlayerInfo, new GetAllPlayerInfoReq());
            Assert.Equal(["Ada", "Bo"], people.PlayerInfo.Select(static person => person.BaseInfo!.Name).Order());
            var start = scene.SelfInfo.Transform!.Position!;
            // A step of 3 and 4 is 5 units long. The jump to 900 sent right after it must not
            // count, as the position found after the restart is still this one.
            place = new Vector3(start.X + 3, start.Y, start.Z + 4);
            ada.Walk(place);
            ada.Walk(new Vector3(900, 0, 900));
            var seen = await bo.Wait(frame => frame.Players.Any(player => player.EntityId == scene.EntityId && player.MoveInfo != null));
            Assert.Equal(place.X,
                seen.Players.Find(player => player.EntityId == scene.EntityId)!.MoveInfo!.MoveList[0].Transform!.Position!.X);

            ada.Tell(SceneCmd.Action, new ActionReq { Action = new() { Speed = float.NaN } });
            var told = (await ada.Ask(GatewayCmd.PingToGateway, new Ping())).Stamp;
            // Wait for two more frames: they would contain the invalid action.
            await bo.Wait(frame => !frame.Players.Any(static player => float.IsNaN(player.Action?.Speed ?? 0)) ? frame.NowServerStamp > told
                + 40 : throw new InvalidDataException("The invalid action was passed on."));

            await ada.Ask(LogicCmd.AvatarEdit, new AvatarEditReq { EditType = EditAvatarType.Modify,
                Avatar = Cloakroom.Wearing(role, (3, Cloakroom.Anything(3))) });
            await bo.Wait(frame => frame.Players.Any(player => player is { BaseInfo.PartList.Count: 1 }));
            // Ada leaves while the server still runs, so that Bo can see her removed. The using
            // declaration disposes her again at the end of the block, so Player has to accept a
            // second call.
            ada.Dispose();
            await bo.Wait(frame => frame.RemoveEntity.Contains(scene.EntityId));
        }
        await using (var server = await GameServer.Start(options))
        {
            var answer = await Player.Post(server, "/re_login", new { user_id = account, access_token = access, routine = 3 });
            using var ada = await Player.Connect(answer);
            var scene = await ada.EnterCity(role);
            var found = scene.SelfInfo!.Transform!.Position!;
            Assert.Equal(place, new Vector3(found.X, found.Y, found.Z));
            Assert.Equal(Cloakroom.Anything(3), scene.SelfInfo.BaseInfo!.PartList[0].ItemId);
            // The previous token stays valid until its successor has been used, since the answer with the successor may have been lost.
            var again = await Player.Post(server, "/re_login", new { user_id = account, access_token = access, routine = 3 });
            // The successor must come first, because its use is what ends the older token.
            // Math.Min folds positive error codes into 1: a 5 would become 1, while success stays
            // 0.
            foreach (var (token, code) in new[] { ((string)again["access_token"]!, 0), (access, 1) })
                Assert.Equal(code, Math.Min(1,
                    (int)(await Player.Post(server, "/re_login", new { user_id = account, access_token = token, routine = 3 }))["code"]!));
        }
    }

    [Fact]
    public async Task A_client_cannot_act_for_another_account()
    {
        await using var server = await GameServer.Start(options);
        using var ada = await Player.Login(server, "ada");
        var stranger = await Player.Post(server, "/taptap_login", new { kid = "ada", mac_key = "guessed", unionid = "ada" });
        Assert.Equal((0ul, ""), ((ulong)stranger["user_id"]!, (string)stranger["token"]!));
        using var eve = await Player.Login(server, "eve");
        var role = await ada.Create("Ada");
        Assert.Equal(MessageKind.Error, (await eve.AskRaw(GatewayCmd.EnterGame, new EnterGameReq { RoleId = role })).Kind);
        using var thief = new Player();
        await thief.Open(server.GameAddress);
        // Eve's token is genuine but comes with Ada's account number, so the server has to check
        // the pair and not the token alone.
        Assert.Equal(MessageKind.Error,
            (await thief.AskRaw(GatewayCmd.AuthenticateUser, new AuthenticateUserReq { UserId = ada.Account, Token = eve.Token })).Kind);
        // Ada's connection has to survive this refusal, since she must still hear about the second
        // login.
        Assert.Equal(MessageKind.Error, (await ada.AskRaw(new Command<Ping>(ModuleCmd.Scene, 4000), new Ping())).Kind);
        // A second login of the account ends the first.
        using var again = await Player.Login(server, "ada");
        Assert.Equal(PushSystemMessageType.OtherLogin, (await ada.Hear()).Item1);
        clock.Turn(TimeSpan.FromSeconds(3));
        await ada.Closed;
    }

    [Fact]
    public async Task The_peaceful_mode_needs_a_pause_and_is_refused_to_wanted_players()
    {
        await using var server = await GameServer.Start(options);
        using var ada = await Player.Login(server, "ada");
        var scene = await ada.EnterCity(await ada.Create("Ada"));
        Assert.Equal(MessageKind.Reply, await Ask(true));
        await ada.Wait(frame =>
            frame.Players.Any(player => player.EntityId == scene.EntityId && player.WantedStatusInfo is { PassiveMode: true }));
        Assert.Equal(MessageKind.Reply, await Ask(false));
        Assert.Equal(MessageKind.Error, await Ask(true));
        // The loop runs 20 times and turns ten minutes in all. The ping in each step keeps Ada
        // from being silent for that whole time.
        for (var minute = 0.0; minute < 10; minute += 0.5)
        {
            clock.Turn(TimeSpan.FromMinutes(0.5));
            await ada.Ask(GatewayCmd.PingToGateway, new Ping());
        }
        Assert.False((await Want(6)).SetSuccessFlag);
        Assert.True((await Want(2)).SetSuccessFlag);
        await ada.Wait(frame => frame.Players.Any(player => player.EntityId == scene.EntityId
            && player.WantedStatusInfo is { WantedLevel: 2 }));
        // The pause is over by now, so the wanted level explains this refusal: once it is 0, the
        // same request succeeds without another turn of the clock.
        Assert.Equal(MessageKind.Error, await Ask(true));
        await Want(0);
        Assert.Equal(MessageKind.Reply, await Ask(true));
        // A player's wanted level is still there after logging out.
        await Want(3);
        ada.Dispose();
        using var again = await Player.Login(server, "ada");
        Assert.Equal(3u, (await again.EnterCity(scene.SelfInfo!.BaseInfo!.RoleId)).SelfInfo!.WantedStatusInfo?.WantedLevel);

        Task<SetCrimeWantedLevelRes> Want(int level) =>
            ada.Ask(SceneCmd.SetCrimeWantedLevel, new SetCrimeWantedLevelReq { WantedLevel = level });

        async Task<MessageKind> Ask(bool isOn) =>
            (await ada.AskRaw(SceneCmd.ChangePassiveMode, new ChangePassiveModeReq { Active = isOn })).Kind;
    }
}
