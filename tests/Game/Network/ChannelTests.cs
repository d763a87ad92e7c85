using System.Net;
using System.Reflection;
using Engine;
using Veyra.NetModule;

namespace GameTests.Network;

public class ChannelTests : IConnectionOwner, IDisposable
{
    readonly ManualClock _clock = new();
    readonly GameLoop _loop;
    readonly NetChannel _channel = new();
    readonly Listener _listener;
    Connection? _server;

    public ChannelTests()
    {
        _loop = new GameLoop(_clock);
        NetManager.Channel = _channel;
        _listener = new Listener(new IPEndPoint(IPAddress.Loopback, 0), null, (stream, remote) =>
        {
            _server = new Connection(stream, remote, this);
            _server.Start();
        });
        Assert.True(Wait(_channel.Connect($"localhost:{_listener.Port}")));
    }

    public void Dispose()
    {
        _channel.Dispose();
        _listener.Dispose();
    }

    /// The server: answers a search with its word, refuses teams, and leaves all else unanswered.
    void IConnectionOwner.Received(Connection connection, in MessageHeader header, ReadOnlySpan<byte> body)
    {
        if (header.Command == 231)
            connection.Send(MessageKind.Reply, 0, 0, header.CallbackId, new SearchUserRes { UserList = { new PlayerInfo() } }.Marshal());
        if (header.Command == 171)
            connection.Send(MessageKind.Error, 0, 0, header.CallbackId, [2, 7, 3, 4, .. "full"u8]);
        if (header.Command == 231)
            connection.Send(MessageKind.Reply, 0, 0, header.CallbackId, []);
    }

    void IConnectionOwner.Closed(Connection connection, string reason) { }

    void WaitUntil(Func<bool> isDone) => Assert.True(SpinWait.SpinUntil(() =>
    {
        _clock.Advance(0.001);
        _loop.Step();
        _channel.Update(0);
        return isDone();
    }, TimeSpan.FromSeconds(20)));

    T Wait<T>(Task<T> task)
    {
        WaitUntil(() => task.IsCompleted);
        return task.Result;
    }

    [Fact]
    public void Requests_end_with_their_reply_or_the_server_s_reason()
    {
        var found = Wait(NetCmd.SearchUser(new SearchUserReq())).Data;
        var refusal = Wait(NetCmd.TeamAcceptInvite(new TeamAcceptInviteReq())).Error;
        Assert.Single(found.UserList);
        Assert.Equal((7, "full"), (refusal.code, refusal.msg));

        // The reply belongs to who asked: the next one doesn't touch it.
        Assert.NotSame(found, Wait(NetCmd.SearchUser(new SearchUserReq())).Data);
    }

    [Fact]
    public void A_request_without_a_reply_fails_in_time()
    {
        var request = NetCmd.GetFollowList(new NullReq());
        _clock.Advance(0.2);
        WaitUntil(() => true);
        Assert.False(request.IsCompleted);
        for (var i = 0; i < 150; i++)
        {
            _clock.Advance(0.25);
            _loop.Step();
        }
        Assert.True(Wait(request).IsNetError());
    }

    [Fact]
    public void A_lost_connection_fails_what_is_asked_and_is_told_once()
    {
        var lost = 0;
        _channel.ConnectionLost += () => lost++;
        var request = NetCmd.GetFollowList(new NullReq());
        WaitUntil(() => _server != null);
        _server!.Close("the server stops");
        Assert.False(Wait(request).IsOk());
        WaitUntil(() => lost == 1 && _channel is { IsConnected: false, IsDisconnected: true });
        Assert.False(Wait(NetCmd.GetFollowList(new NullReq())).IsOk());

        Assert.True(Wait(_channel.Connect(_channel.ServerAddress)));
        _channel.Close();
        for (var i = 0; i < 20; i++)
            WaitUntil(() => true);
        Assert.Equal((1, false), (lost, _channel.IsDisconnected));
        _listener.Dispose();
        Assert.False(Wait(_channel.Connect(_channel.ServerAddress)));
    }

    public interface AllServices : SceneClientService, LogicClientService, GatewayClientService;

    [Fact]
    public void Pushes_reach_their_service_in_order()
    {
        var service = DispatchProxy.Create<AllServices, RequestTests.Receiver>();
        _channel.InitHandlers(service);
        WaitUntil(() => _server != null);
        _server!.Send(MessageKind.Push, 2, 1013, 0, new FrameDataUpdate { Frame = 4 }.Marshal());
        _server.Send(MessageKind.Push, 9, 1, 0, []);
        _server.Send(MessageKind.Push, 3, 102, 0, []);
        var reached = ((RequestTests.Receiver)(object)service).Reached;
        WaitUntil(() => reached.Count == 2);
        Assert.Equal(["UpdateFrameAll FrameDataUpdate", "PushSystemMessage PushSystemMessageProto"], reached);
    }
}
