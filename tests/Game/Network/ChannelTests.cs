/*
 * Tests the client's network layer against a local TestServer over a real socket, with game time
 * driven by hand. The constructor builds a GameLoop on a ManualClock, starts the network and
 * heartbeat managers and connects. From then on nothing in the client advances unless a test runs
 * frames, through Step, WaitUntil or Wait. The tests prepare answers on the server, send requests
 * through NetCmd, and compare the replies, the server's record in Asked, or the connection events
 * gathered in the events list. The managers are static, so Dispose has to undo their state before
 * the next test starts.
 */
using System.Diagnostics;
using System.Reflection;
using Veyra.Protocol;

namespace GameTests.Network;

public sealed class ChannelTests : IDisposable
{
    readonly ManualClock clock = new();
    readonly GameLoop loop;
    readonly TestServer server = new();
    readonly List<Event> events = [];

    public ChannelTests()
    {
        loop = new GameLoop(clock);
        // The first connection made below raises none of these events: tests that never lose it
        // find the list empty.
        foreach (var name in new[]
            { ConnectionEvents.ConnectionLost, ConnectionEvents.ConnectionRecovered, ConnectionEvents.ConnectionSuccess })
            EventManager.Subscribe(name, () => events.Add(name));
        Wait(NetManager.CreateInstance());
        Wait(HeartBeatManager.CreateInstance());
        Assert.True(Wait(NetManager.Connect(server.Address)));
        NetManager.proof = new AuthenticateUserReq { UserId = 1 };
    }

    public void Dispose()
    {
        // NetManager and EventManager are static and outlive this instance. Without the reset, the
        // next test would start with a destroyed test's listeners and a stale isDisconnected flag.
        ManagerCenter.CreateInstance().Object.DestroyNow();
        EventManager.Clear();
        NetManager.isDisconnected = false;
        server.Dispose();
    }

    /// <summary>Runs frames until the condition holds. Game time passes ten times as fast as real time.</summary>
    void WaitUntil(Func<bool> isDone)
    {
        // Each pass advances the clock by ten times the real time since the last pass, so 20 ms
        // become 0.2 s of game time. The limit of 90 real seconds thus allows about 900 seconds of
        // game time before the assertion fails.
        var time = Stopwatch.StartNew();
        var last = TimeSpan.Zero;
        Assert.True(SpinWait.SpinUntil(() =>
        {
            var now = time.Elapsed;
            Step(10 * (now - last).TotalSeconds);
            last = now;
            return isDone();
        }, TimeSpan.FromSeconds(90)));
    }

    void Step(double seconds)
    {
        clock.Advance(seconds);
        loop.Step();
    }

    /// <summary>
    /// Reading Result straight away would block the thread that runs the frames, and the task might
    /// never complete. So frames run first, until the task is done.
    /// </summary>
    T Wait<T>(Task<T> task)
    {
        WaitUntil(() => task.IsCompleted);
        return task.Result;
    }

    [Fact]
    public void Requests_end_with_a_reply_or_the_servers_error()
    {
        // The prepared error comes back as its two parts, code 7 and text "full", while the reply
        // arrives as Data.
        server.Answer(ModuleCmd.Logic, 231, new SearchUserRes { UserList = { new PlayerInfo() } });
        server.Refuse(ModuleCmd.Logic, 171, 7, "full");

        var found = Wait(NetCmd.SearchUser(new SearchUserReq())).Data;
        var refusal = Wait(NetCmd.TeamAcceptInvite(new TeamAcceptInviteReq())).Error;
        Assert.Single(found.UserList);
        Assert.Equal((7, "full"), (refusal.code, refusal.msg));

        // The second request must get a reply object of its own, so that the first reply stays as it is.
        Assert.NotSame(found, Wait(NetCmd.SearchUser(new SearchUserReq())).Data);
    }

    [Fact]
    public void Messages_arrive_in_order_at_the_right_modules()
    {
        // The two GetAllMails overloads differ only in the message type, which selects 3/260 or
        // 255/5. Nothing is prepared as an answer, but the server records a message before it
        // looks for one.
        NetCmd.GetAllMails(new MailBoxReq(), null);
        NetCmd.GetAllMails(new InternalMailBoxReq(), null);
        NetCmd.AddFollow(new FollowReq(), null);
        NetCmd.DelFollow(new FollowReq(), null);
        NetCmd.Suicide(new SuicideReq());
        WaitUntil(() => server.Asked.Count == 5);
        Assert.Equal(["Request 3/260", "Request 255/5", "Request 3/220", "Request 3/221", "Push 2/102"], server.Asked);
    }

    [Fact]
    public void A_request_without_a_reply_times_out()
    {
        // The server has no answer for this command. After 110 steps of 0.25 s, which is 27.5 s,
        // the request must still be open; after 20 more, at 32.5 s, it must have ended with a
        // network error. The timeout therefore lies between these two.
        var request = NetCmd.GetFollowList(new NullReq());
        for (var i = 0; i < 110; i++)
            Step(0.25);
        Assert.False(request.IsCompleted);
        for (var i = 0; i < 20; i++)
            Step(0.25);
        Assert.True(Wait(request).IsNetError());
    }

    [Fact]
    public void Pushes_reach_all_their_listeners()
    {
        var heard = new List<string>();
        // Kept in a variable, because Unsubscribe below needs the same delegate again.
        Action<FrameDataUpdate> brief = frame => heard.Add($"brief {frame.Frame}");
        // This listener comes first and throws, so the later ones are heard only if its exception
        // is contained.
        NetManager.Subscribe(SceneCmd.UpdateFrameChange, static _ => throw new InvalidOperationException("a listener's fault"));
        NetManager.Subscribe(SceneCmd.UpdateFrameChange, brief);
        NetManager.Subscribe(SceneCmd.UpdateFrameChange, frame => heard.Add($"change {frame.Frame}"));
        NetManager.Subscribe(LogicCmd.PushSystemMessage, _ => heard.Add("message"));
        // The client can finish connecting before the server's accept callback has set Connection.
        WaitUntil(() => server.Connection != null);
        var frame = new FrameDataUpdate { Frame = 4 }.Marshal();
        // The second command is unknown, the third has no module, and the fourth has no listeners.
        foreach (var (module, command) in new (byte, ushort)[] { (2, 1012), (2, 9999), (9, 1), (2, 1013), (3, 102) })
            server.Connection!.Send(MessageKind.Push, module, command, 0, frame);
        // The message is sent last and pushes arrive in order, so once it is heard the four before
        // it have been dealt with.
        WaitUntil(() => heard.Contains("message"));
        Assert.Equal(["brief 4", "change 4", "message"], heard);

        NetManager.Unsubscribe(SceneCmd.UpdateFrameChange, brief);
        server.Connection!.Send(MessageKind.Push, 2, 1012, 0, frame);
        WaitUntil(() => heard.Count > 3);
        Assert.Equal("change 4", heard[^1]);
    }

    [Fact]
    public void The_client_reconnects_after_a_restart_of_the_server()
    {
        server.Answer(ModuleCmd.Gateway, 1, new GatewayLoginRes());
        server.Answer(ModuleCmd.Gateway, 50, new UserLogicData());
        // The test never enters a scene itself. Finding SceneUnique 5 in enterSceneRes at the end
        // shows that the reconnect did so.
        server.Answer(ModuleCmd.Logic, 201, new EnterSceneRes { SceneUnique = 5 });
        server.Answer(ModuleCmd.Scene, 103, new LoadingFinishRes());
        WaitUntil(() => server.Connection != null);
        var request = NetCmd.GetFollowList(new NullReq());

        server.Stop();
        // The open request has to end when the connection breaks, and not stay pending.
        Assert.False(Wait(request).IsOk());
        // The server stays down until the client has counted two attempts, so recovery is tested
        // after failed tries too.
        WaitUntil(() => NetManager.currentConnectAgainCount == 2);
        server.StartAgain();
        WaitUntil(() => !NetManager.isDisconnected);
        Assert.Equal(5ul, NetManager.enterSceneRes!.Data.SceneUnique);
        Assert.Equal([ConnectionEvents.ConnectionLost, ConnectionEvents.ConnectionRecovered, ConnectionEvents.ConnectionSuccess], events);
        Assert.True(NetManager.IsConnected);
    }

    [Fact]
    public void Closing_the_connection_is_not_reported_as_a_loss()
    {
        NetManager.Close();
        // Two seconds of game time give a wrongly reported loss the chance to appear.
        for (var i = 0; i < 20; i++)
            Step(0.1);
        Assert.False(Wait(NetCmd.GetFollowList(new NullReq())).IsOk());
        Assert.Empty(events);
    }

    [Fact]
    public void A_silent_server_counts_as_lost()
    {
        server.Answer(ModuleCmd.Gateway, 2, new Pong());
        HeartBeatManager.OpenPing();
        WaitUntil(() => server.Asked.Count > 5);
        Assert.Empty(events);

        // The pings still reach the server and are recorded, but no reply comes back. The socket
        // stays open, so only the missing answers can reveal the loss.
        server.Forget(ModuleCmd.Gateway, 2);
        WaitUntil(() => events.Count > 0);
        Assert.Equal(ConnectionEvents.ConnectionLost, events[0]);
    }

    [Fact]
    public void Heartbeats_allocate_nothing()
    {
        server.Answer(ModuleCmd.Gateway, 2, new Pong { Stamp = 5 });
        HeartBeatManager.OpenPing();
        // The first 200 answers are a warm-up, so that one-time allocations fall outside the
        // measured rounds.
        WaitUntil(() => server.Answered > 200);
        // The runtime allocates memory when two threads first compete for a lock. So it is enough if one of ten rounds allocates nothing.
        Assert.Contains(0, Enumerable.Range(0, 10).Select(_ => AllocatedWhileAnswered(200)));
    }

    long AllocatedWhileAnswered(int times)
    {
        var end = server.Answered + times;
        // The counter covers this thread only, which is the one that runs the client's frames.
        // WaitUntil is not used here, because its stopwatch and closures would be allocated on the
        // same thread and counted.
        var before = GC.GetAllocatedBytesForCurrentThread();
        while (server.Answered < end)
            Step(0);
        return GC.GetAllocatedBytesForCurrentThread() - before;
    }
}
