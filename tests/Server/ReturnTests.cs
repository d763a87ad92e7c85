/*
 * Runs the game's own network code against a real server in the same process, through a cable that
 * a test can pull, plug in or slow down. The constructor starts both sides and lets Play log in,
 * so each test begins with a player in the city. The client advances only while WaitUntil steps
 * the game loop, so its tasks must be waited for with Wait. Keep and Appear record the frames and
 * the latest scene, from which the tests tell whether anything was lost.
 */
using System.Diagnostics;
using Veyra.Protocol;
using Veyra.Server;

namespace ServerTests;

/// <summary>The game's connection after interruptions: it reconnects, every request ends, and nothing is lost or duplicated.</summary>
public sealed class ReturnTests : IDisposable
{
    readonly TurningClock clock = new();
    readonly ManualClock frames = new();
    readonly GameLoop loop;
    readonly string folder = Directory.CreateTempSubdirectory("veyra-server").FullName;
    /// <summary>
    /// The frames since the player last entered a scene, in order of arrival.
    /// </summary>
    readonly List<FrameDataUpdate> seen = [];
    readonly ServerOptions options;
    readonly Cable cable;
    GameServer server;
    /// <summary>
    /// Each entry brings a new object, so comparing references shows whether the player has
    /// reconnected.
    /// </summary>
    EnterSceneRes? scene;

    public ReturnTests()
    {
        // The loop must exist before the first Wait, which steps it.
        loop = new GameLoop(frames);
        // The port is fixed because a test restarts the server with the same options, and the
        // cable still leads to the old address.
        options = new ServerOptions(folder) { GamePort = Ports.Next(), WebPort = 0, Clock = clock, PackageFolder = folder };
        server = Wait(GameServer.Start(options));
        cable = new Cable(server.GameAddress);
        Wait(NetManager.CreateInstance());
        Wait(HeartBeatManager.CreateInstance());
        EventManager.Subscribe(ConnectionEvents.ReturnToScene, Appear);
        NetManager.Subscribe(SceneCmd.UpdateFrameAll, Keep);
        NetManager.Subscribe(SceneCmd.UpdateFrameChange, Keep);
        Wait(Play());
    }

    public void Dispose()
    {
        // The client goes first, then the cable and the server, and the folder last, since the
        // server keeps its data there. The subscriptions were made through static members and
        // would otherwise outlive this test.
        ManagerCenter.CreateInstance().Object.DestroyNow();
        EventManager.Clear();
        NetManager.Unsubscribe(SceneCmd.UpdateFrameAll, Keep);
        NetManager.Unsubscribe(SceneCmd.UpdateFrameChange, Keep);
        cable.Dispose();
        Stop();
        Directory.Delete(folder, recursive: true);
    }

    /// <summary>Logs in, enters the city and moves three metres.</summary>
    async Task<bool> Play()
    {
        var login = await Player.Post(server, "/taptap_login", new { kid = "a", mac_key = "b", unionid = "c" });
        NetManager.proof = new AuthenticateUserReq { UserId = (ulong)login["user_id"]!, Token = (string)login["token"]! };
        Assert.True(await NetManager.Connect(cable.Address));
        Assert.True((await NetCmd.AuthenticateUser(NetManager.proof)).IsOk());
        var made = await NetCmd.AvatarEdit(new AvatarEditReq { Avatar = new Avatar { Name = "Ada", Gender = 2 } });
        await NetCmd.EnterGame(new EnterGameReq { RoleId = made.Data.Avatar!.AvatarId });
        // The first entry comes as an answer, so Appear is called by hand; later entries reach it
        // through the event.
        Appear((await NetCmd.TmpFirstEnterScene(new EnterCityReq())).Data);
        await NetCmd.LoadingFinish(new LoadingFinishReq());
        var place = scene!.SelfInfo!.Transform!;
        // This changes the stored scene itself, so the test can later read the expected place from
        // it.
        place.Position!.X += 3;
        NetCmd.MoveReq(new MoveReq { MoveInfo = place });
        HeartBeatManager.OpenPing();
        return true;
    }

    void Keep(FrameDataUpdate frame)
    {
        var copy = new FrameDataUpdate();
        copy.CloneFrom(frame);
        seen.Add(copy);
    }

    void Appear(EnterSceneRes entered)
    {
        scene = entered;
        // Frame numbers start again from 1 with each entry, so older frames would spoil the
        // comparison with 1, 2, 3 and so on.
        seen.Clear();
    }

    [Theory]
    [InlineData("the cable is pulled")]
    [InlineData("the server is killed")]
    [InlineData("the client sleeps for a minute")]
    public void A_reconnected_player_stands_where_he_stood(string day)
    {
        WaitUntil(() => seen.Count > 2);
        var before = scene;
        var place = scene!.SelfInfo!.Transform!.Position!.X;
        // The answer arrives after the server has processed the movement.
        Wait(NetCmd.UserAvatar(new UserAvatarReq()));
        // Left open on purpose: the interruption hits while it may be under way, and it must have
        // ended by the time the player is back.
        var request = NetCmd.GetFollowList(new NullReq());
        switch (day)
        {
            case "the cable is pulled":
                cable.Pull();
                WaitUntil(() => !NetManager.IsConnected);
                cable.PlugIn();
                break;
            case "the server is killed":
                Stop();
                server = Wait(GameServer.Start(options));
                break;
            default:
                // This spins without stepping the game loop, so the client stays silent while the
                // server's clock runs on.
                Assert.True(SpinWait.SpinUntil(SleepsOn, TimeSpan.FromSeconds(60)));
                break;
        }
        WaitUntil(() => scene != before && seen.Count > 2);
        Assert.True(request.IsCompleted);
        // The city began on 1 May at noon, and its clock never goes back.
        Assert.InRange(scene!.NowTime!.NowDayTime, Math.Max(before!.NowTime!.NowDayTime, 121.5 * 86400), 123 * 86400);
        Assert.Equal(place, scene!.SelfInfo!.Transform!.Position!.X);
        Assert.Single(Wait(NetCmd.UserAvatar(new UserAvatarReq())).Data.UserAvatar!.AvatarList);
        // The numbers must be exactly 1 to the count, so a lost, repeated or swapped frame fails
        // the test.
        Assert.Equal(Enumerable.Range(1, seen.Count).Select(static number => (ulong)number), seen.Select(static frame => frame.Frame));
    }

    /// <summary>
    /// Lets a minute pass. Returns true if the server has disconnected the player, which takes longer if a request was still on its way.
    /// </summary>
    bool SleepsOn()
    {
        clock.Turn(TimeSpan.FromSeconds(61));
        return server.Online.IsEmpty;
    }

    [Fact]
    public void A_slow_connection_loses_nothing()
    {
        cable.Delay = TimeSpan.FromMilliseconds(300);
        var before = scene;
        var count = seen.Count;
        // ToArray sends all twenty requests before the first answer is awaited.
        var requests = Enumerable.Range(0, 20).Select(static _ => NetCmd.UserAvatar(new UserAvatarReq())).ToArray();
        Assert.All(Wait(Task.WhenAll(requests)), static result => Assert.Single(result.Data.UserAvatar!.AvatarList));
        WaitUntil(() => seen.Count > count + 30);
        // The same scene object means that the delay didn't cause a reconnection.
        Assert.Same(before, scene);
        Assert.True(NetManager.IsConnected);
        Assert.Equal(Enumerable.Range(1, seen.Count).Select(static number => (ulong)number), seen.Select(static frame => frame.Frame));
    }

    void Stop()
    {
        // Waiting through WaitUntil keeps the client running while the server shuts down.
        var stopping = server.DisposeAsync().AsTask();
        WaitUntil(() => stopping.IsCompleted);
    }

    /// <summary>Runs the game until the condition holds. Game time passes four times as fast as the server's.</summary>
    void WaitUntil(Func<bool> isDone)
    {
        var time = Stopwatch.StartNew();
        var last = TimeSpan.Zero;
        Assert.True(SpinWait.SpinUntil(() =>
        {
            var now = time.Elapsed;
            // Only the time since the last step counts: after 10 ms, the game advances by 40 ms.
            // The limit of 90 seconds below is real time.
            frames.Advance(4 * (now - last).TotalSeconds);
            last = now;
            loop.Step();
            return isDone();
        }, TimeSpan.FromSeconds(90)));
    }

    T Wait<T>(Task<T> task)
    {
        WaitUntil(() => task.IsCompleted);
        // Rethrows a failed task's own exception, not one wrapped in an AggregateException.
        return task.GetAwaiter().GetResult();
    }
}
