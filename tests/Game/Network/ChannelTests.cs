using System.Diagnostics;
using System.Reflection;
using Engine;
using Veyra.Framework.Core;
using Veyra.Framework.Manager;
using Veyra.HeartBeatModule;
using Veyra.NetModule;

namespace GameTests.Network;

public sealed class ChannelTests : IDisposable
{
    readonly ManualClock _clock = new();
    readonly GameLoop _loop;
    readonly TestServer _server = new();
    readonly List<string> _events = [];

    public ChannelTests()
    {
        _loop = new GameLoop(_clock);
        foreach (var name in new[] { EventId.ConnectionLost, EventId.ConnectionRecovered, EventId.ConnectionSuccess })
            EventManager.Subscribe(name, () => _events.Add(name));
        Wait(NetManager.CreateInstance());
        Wait(HeartBeatManager.CreateInstance());
        Assert.True(Wait(NetManager.Connect(_server.Address)));
    }

    public void Dispose()
    {
        ManagerCenter.CreateInstance().Object.DestroyNow();
        EventManager.Clear();
        NetManager._isDisconnected = false;
        _server.Dispose();
    }

    /// Game time runs ten times as fast as the network's.
    void WaitUntil(Func<bool> isDone)
    {
        var (time, last) = (Stopwatch.StartNew(), TimeSpan.Zero);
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
        _clock.Advance(seconds);
        _loop.Step();
    }

    T Wait<T>(Task<T> task)
    {
        WaitUntil(() => task.IsCompleted);
        return task.Result;
    }

    [Fact]
    public void Requests_end_with_their_reply_or_the_server_s_reason()
    {
        _server.Answer(ModuleCmd.Logic, 231, new SearchUserRes { UserList = { new PlayerInfo() } });
        _server.Refuse(ModuleCmd.Logic, 171, 7, "full");

        var found = Wait(NetCmd.SearchUser(new SearchUserReq())).Data;
        var refusal = Wait(NetCmd.TeamAcceptInvite(new TeamAcceptInviteReq())).Error;
        Assert.Single(found.UserList);
        Assert.Equal((7, "full"), (refusal.code, refusal.msg));

        // The reply belongs to who asked: the next one doesn't touch it.
        Assert.NotSame(found, Wait(NetCmd.SearchUser(new SearchUserReq())).Data);
    }

    [Fact]
    public void Messages_arrive_in_the_order_of_the_calls_where_they_belong()
    {
        NetCmd.GetAllMails(new MailBoxReq(), null);
        NetCmd.GetAllMails(new InternalMailBoxReq(), null);
        NetCmd.AddFollow(new FollowReq(), null);
        NetCmd.DelFollow(new FollowReq(), null);
        NetCmd.Suicide(new SuicideReq());
        WaitUntil(() => _server.Asked.Count == 5);
        Assert.Equal(["Request 3/260", "Request 255/5", "Request 3/220", "Request 3/221", "Push 2/102"], _server.Asked);
    }

    [Fact]
    public void A_request_without_a_reply_fails_in_time()
    {
        var request = NetCmd.GetFollowList(new NullReq());
        for (var i = 0; i < 110; i++)
            Step(0.25);
        Assert.False(request.IsCompleted);
        for (var i = 0; i < 20; i++)
            Step(0.25);
        Assert.True(Wait(request).IsNetError());
    }

    public interface AllServices : SceneClientService, LogicClientService, GatewayClientService;

    [Fact]
    public void Pushes_reach_the_method_of_their_command()
    {
        var service = DispatchProxy.Create<AllServices, Receiver>();
        NetManager.InitHandlers(service);
        WaitUntil(() => _server.Connection != null);
        var frame = new FrameDataUpdate { Frame = 4 }.Marshal();
        foreach (var (module, command) in new (byte, ushort)[] { (2, 1012), (2, 1112), (9, 1), (2, 1013), (3, 102), (5, 52) })
            _server.Connection!.Send(MessageKind.Push, module, command, 0, frame);
        var reached = ((Receiver)(object)service).Reached;
        WaitUntil(() => reached.Count == 4);
        Assert.Equal(
            ["UpdateFrameChange FrameDataUpdate", "UpdateFrameAll FrameDataUpdate", "PushSystemMessage PushSystemMessageProto", "PushSystemMessage PushSystemMessageProto"],
            reached);
    }

    [Fact]
    public void After_a_restart_of_the_server_the_player_is_back()
    {
        _server.Answer(ModuleCmd.Gateway, 1, new GatewayLoginRes());
        _server.Answer(ModuleCmd.Gateway, 50, new UserLogicData());
        _server.Answer(ModuleCmd.Logic, 201, new EnterSceneRes { SceneUnique = 5 });
        _server.Answer(ModuleCmd.Scene, 103, new LoadingFinishRes());
        WaitUntil(() => _server.Connection != null);
        var request = NetCmd.GetFollowList(new NullReq());

        _server.Stop();
        Assert.False(Wait(request).IsOk());
        WaitUntil(() => NetManager._currentConnectAgainCount == 2);
        _server.StartAgain();
        WaitUntil(() => !NetManager._isDisconnected);
        Assert.Equal(5ul, NetManager.enterSceneRes!.Data.SceneUnique);
        Assert.Equal([EventId.ConnectionLost, EventId.ConnectionRecovered, EventId.ConnectionSuccess], _events);
        Assert.True(NetManager.IsConnected);
    }

    [Fact]
    public void Who_closes_himself_has_lost_nothing()
    {
        NetManager.Close();
        for (var i = 0; i < 20; i++)
            Step(0.1);
        Assert.False(Wait(NetCmd.GetFollowList(new NullReq())).IsOk());
        Assert.Empty(_events);
    }

    [Fact]
    public void A_silent_server_counts_as_lost()
    {
        _server.Answer(ModuleCmd.Gateway, 2, new Pong());
        HeartBeatManager.OpenPing();
        WaitUntil(() => _server.Asked.Count > 5);
        Assert.Empty(_events);

        _server.Forget(ModuleCmd.Gateway, 2);
        WaitUntil(() => _events.Count > 0);
        Assert.Equal(EventId.ConnectionLost, _events[0]);
    }

    [Fact]
    public void Asking_for_signs_of_life_allocates_nothing()
    {
        _server.Answer(ModuleCmd.Gateway, 2, new Pong { Stamp = 5 });
        HeartBeatManager.OpenPing();
        WaitUntil(() => _server.Answered > 200);
        // Two threads that meet at a lock for the first time cost something once.
        Assert.Contains(0, Enumerable.Range(0, 10).Select(_ => AllocatedWhileAnswered(200)));
    }

    long AllocatedWhileAnswered(int times)
    {
        var (end, before) = (_server.Answered + times, GC.GetAllocatedBytesForCurrentThread());
        while (_server.Answered < end)
            Step(0);
        return GC.GetAllocatedBytesForCurrentThread() - before;
    }
}
