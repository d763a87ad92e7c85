/*
 * Checks what a running server makes of the movements, actions and scene changes that clients
 * report. xUnit builds a new instance for each test and awaits InitializeAsync, which starts a
 * server in a temporary folder and brings first Bo and then Ada into the city. A test mostly sends
 * as Ada and waits for frames as Bo, or reads the server's state directly. The field scene holds
 * Ada's last answer on entering, and both Start and MoveIn depend on it. Tests jump ahead in time
 * with clock.Turn.
 */
using Veyra.Protocol;
using Veyra.Server;
using static Veyra.Config.ConfigConst.GameplayFlag;

namespace ServerTests;

/// <summary>Ada's client reports movements; Bo's shows what the server accepts.</summary>
public sealed class MoveTests : IAsyncLifetime
{
    const int Running = GAS_ATTRIBUTE_UNIT_GROWTH_STAMINA, Shooting = GAS_ATTRIBUTE_UNIT_GROWTH_SHOOT;

    readonly TurningClock clock = new();
    readonly string folder = Directory.CreateTempSubdirectory("veyra-server").FullName;
    GameServer server = null!;
    Player ada = null!, bo = null!;
    EnterSceneRes scene = null!;

    public async ValueTask InitializeAsync()
    {
        server = await GameServer.Start(new ServerOptions(folder) { GamePort = 0, WebPort = 0, Clock = clock });
        ada = await Player.Login(server, "ada");
        bo = await Player.Login(server, "bo");
        await bo.EnterCity(await bo.Create("Bo"));
        scene = await ada.EnterCity(await ada.Create("Ada"));
    }

    /// <summary>
    /// The server goes before the folder, because it was started on that folder. A test may have
    /// disposed of Ada already, so her Dispose must bear a second call.
    /// </summary>
    public async ValueTask DisposeAsync()
    {
        ada.Dispose();
        bo.Dispose();
        await server.DisposeAsync();
        Directory.Delete(folder, recursive: true);
    }

    /// <summary>
    /// Read anew from scene at each use, so assigning scene moves the start as well.
    /// </summary>
    Vector3 Start => Of(scene.SelfInfo!);

    [Fact]
    public async Task Entering_a_scene_again_does_not_make_a_player_faster()
    {
        var start = Start;
        var place = Start;
        // Each round claims a step of 50 from where the server last put Ada. If entering again
        // renewed her allowance, 100 rounds would carry her 5000 away; the test permits 1000.
        for (var i = 0; i < 100; i++)
        {
            place.X -= 50;
            ada.Walk(place);
            scene = await ada.Ask(LogicCmd.ReturnNowScene, new ReturnNowSceneReq());
            await ada.Ask(SceneCmd.LoadingFinish, new LoadingFinishReq());
            place = Start;
        }
        // Ada may get as far as two seconds of movement allow, plus the distance that she can run during the test.
        Assert.InRange(Vector3.Distance(start, place), 0, 1000);
    }

    /// <summary>Twenty minutes of running are the first of five steps. The skill is kept when the player enters another scene.</summary>
    [Fact]
    public async Task Running_improves_a_skill_unless_the_reported_time_has_not_passed()
    {
        for (var passed = 0; passed < 1200; passed += 20)
        {
            // 60 rounds of 20 seconds make 1200 seconds. The repeated report, the negative one and
            // the 5 seconds of shooting claim time that the first report of the round has already
            // used, so they must add nothing.
            foreach (var (skill, seconds) in new[] { (Running, 20), (Running, 20), (Running, -20), (Shooting, 5) })
                ada.Tell(SceneCmd.UploadAttributeAction, new UploadAttributeActionReq { AttributeKey = skill, DurationTime = seconds });
            // The answer shows that this round's reports have been handled before the clock moves
            // on.
            await ada.Ping();
            clock.Turn(TimeSpan.FromSeconds(20));
        }
        await ada.Ask(LogicCmd.ReturnNowScene, new ReturnNowSceneReq());
        var page = await ada.Ask(LogicCmd.GetUser, new UserReq { RoleId = scene.PlayerId });
        var skills = page.GrowthAttributeList.ToDictionary(static skill => skill.Key, static skill => skill.CurrentValue);
        Assert.InRange(skills[Running], 3999, 4100);
        Assert.Equal(1, skills[Shooting]);
    }

    /// <summary>Friends who teleport to the same place stand side by side.</summary>
    [Fact]
    public async Task Players_do_not_arrive_inside_each_other()
    {
        var (to, target) = server.Tables.Teleport.First();
        foreach (var player in new[] { ada, bo })
            await player.Ask(SceneCmd.Teleport, new TeleportReq { CfgId = to });
        // Read from the server's own state. Both players chose the same target, so a distance of
        // at least 1 means that somebody was moved aside.
        var places = new[] { ada, bo }.Select(player => server.Online[player.Account].Citizen!.Role.Place).ToArray();
        Assert.InRange(Vector3.Distance(places[0], places[1]), 1, 2);
        Assert.All(places, place => Assert.InRange(Vector3.Distance(target.position, place), 0, 2));
    }

    /// <summary>Sends many movements with the same time, then those of a connection that was interrupted for three seconds.</summary>
    [Fact]
    public async Task Movements_never_get_times_in_the_future()
    {
        for (var i = 0; i < 1000; i++)
            Walk(i / 1000f, 0);
        clock.Turn(TimeSpan.FromSeconds(3));
        // These 121 movements, 25 milliseconds apart, lead from 1 to 2 beyond the start: time
        // -3000 gives 2 - 1 = 1, and time 0 gives exactly 2. The last one can therefore be found
        // below by comparing floats for equality.
        for (var time = -3000; time <= 0; time += 25)
            Walk(2 + time / 3000f, time);
        var frame = await bo.Wait(frame => MoveIn(frame) is { } move && move.Transform!.Position!.X == Start.X + 2);
        Assert.InRange(MoveIn(frame)!.MoveTimeStamp, frame.NowServerStamp - 500, frame.NowServerStamp + 100);
        // An answer shows that the burst has not cost Ada her connection.
        await ada.Ask(GatewayCmd.PingToGateway, new Ping());

        void Walk(float way, int time) => ada.Tell(SceneCmd.MoveReq, new MoveReq
        {
            MoveInfo = new TransformSnapShot { Position = new() { X = Start.X + way, Y = Start.Y, Z = Start.Z }, Rotate = new() },
            MoveStamp = clock.GetUtcNow().ToUnixTimeMilliseconds() + time,
        });
    }

    /// <summary>
    /// Players come into view at a certain distance, and leave it at a slightly larger one. Up to there their movements must arrive.
    /// </summary>
    [Fact]
    public async Task A_player_who_walks_away_is_seen_moving_until_out_of_sight()
    {
        // No house stands in this direction.
        var ahead = Vector3.Normalize(new(0.09f, 0, 1));
        await bo.Wait(frame => frame.Players.Exists(player => player.EntityId == scene.EntityId));
        // No step is longer than 50, and six seconds pass before each, which leaves time for the
        // distance. Ada must still be seen at 215 and be gone at 230.
        foreach (var way in new[] { 50, 100, 150, 199, 215 })
        {
            clock.Turn(TimeSpan.FromSeconds(6));
            ada.Walk(Start + ahead * way);
            await bo.Wait(frame => MoveIn(frame)?.Transform!.Position!.Z == (Start + ahead * way).Z);
        }
        clock.Turn(TimeSpan.FromSeconds(6));
        ada.Walk(Start + ahead * 230);
        await bo.Wait(frame => frame.RemoveEntity.Contains(scene.EntityId));
    }

    [Fact]
    public async Task A_client_that_floods_the_server_is_disconnected()
    {
        await bo.Wait(frame => frame.Players.Exists(player => player.EntityId == scene.EntityId));
        // The server may close the connection while this loop is still sending, so Walk must bear
        // that.
        for (var i = 0; i < 60_000; i++)
            ada.Walk(Start);
        await ada.Closed;
        await bo.Wait(frame => frame.RemoveEntity.Contains(scene.EntityId));
    }

    [Fact]
    public async Task Invalid_numbers_are_not_passed_on()
    {
        // Three values in ten places make 30 actions, each with a single bad number, so a field
        // that goes unchecked fails on its own. StateId 1 marks the action, which must be dropped
        // as a whole.
        foreach (var none in new[] { float.NaN, float.PositiveInfinity, float.NegativeInfinity })
            foreach (var action in new Veyra.Protocol.Action[]
            {
                new() { Speed = none }, new() { StateTime = { 1, none } }, new() { LayerWeight = { none } },
                new() { InputXy = new() { X = none } }, new() { InputXy = new() { Y = none } },
                new() { WeaponXy = new() { X = none } }, new() { WeaponXy = new() { Y = none } },
                new() { ClimbPoint = new() { X = none } }, new() { ClimbPoint = new() { Y = none } },
                new() { ClimbPoint = new() { Z = none } },
            })
            {
                action.StateId = 1;
                ada.Tell(SceneCmd.Action, new ActionReq { Action = action });
                // Server time after the action was handled. A frame more than 40 later ends the
                // wait; an earlier one that shows StateId 1 throws and so fails the test.
                var told = (await ada.Ask(GatewayCmd.PingToGateway, new Ping())).Stamp;
                // Wait for two more frames: they would contain the invalid number.
                await bo.Wait(frame => frame.NowServerStamp > told + 40
                    || (frame.Players.Exists(static player => player.Action?.StateId == 1)
                        ? throw new InvalidDataException("The invalid number was passed on.") : false));
            }
    }

    [Fact]
    public async Task A_new_player_is_announced_once()
    {
        // Frees the place where players arrive.
        bo.Walk(Start + new Vector3(0, 0, 30));
        await ada.Ask(SceneCmd.TeleportToNearestRebornPoint, new TeleportToNearestRebornPointReq());
        for (var i = 0; i < 3; i++)
            await ada.Ask(LogicCmd.ReturnNowScene, new ReturnNowSceneReq());
        ada.Dispose();
        using var again = await Player.Login(server, "ada");
        await again.EnterCity(0);
        // Once Bo's ping is answered, earlier announcements have reached him and can be counted.
        // The teleport, the three scene entries and the second login must leave the count at one.
        await bo.Ask(GatewayCmd.PingToGateway, new Ping());
        Assert.Equal(1, bo.Count(SceneCmd.WorldMsgNtf));
    }

    /// <summary>
    /// Null if Ada is not in the frame or has no MoveInfo there; the conditions of the waits are
    /// then false and the next frame is tried. A MoveList that is present must not be empty.
    /// </summary>
    MoveProto? MoveIn(FrameDataUpdate frame) => frame.Players.Find(player => player.EntityId == scene.EntityId)?.MoveInfo?.MoveList[0];

    /// <summary>
    /// Without a position the result is the zero vector; a missing Transform throws.
    /// </summary>
    static Vector3 Of(PlayerDataUpdate player) =>
        player.Transform!.Position is { } place ? new Vector3(place.X, place.Y, place.Z) : default;
}
