/*
 * Checks the routing in NetCmd and SceneClientHandler without any network. A Channel that only
 * takes notes replaces NetManager.Channel, so a test can compare module, command and message types
 * as text. For the opposite direction, a DispatchProxy stands behind the handler and notes which
 * service method a push ends in.
 */
using System.Reflection;
using Veyra.NetModule;

namespace GameTests.Network;

public class RequestTests
{
    /// Stands in for the connection: notes what is sent, and where.
    sealed class Channel : INetChannel
    {
        public readonly List<string> Sent = [];

        public Task<Result<TRes>> Call<TReq, TRes>(byte module, ushort cmd, TReq cookie)
            where TReq : class, PbObj where TRes : class, PbObj, new()
        {
            // A typical note is "3/220 FollowReq -> FollowRes". The types come from the type
            // arguments, so it also shows which reply type the caller expects.
            Sent.Add($"{module}/{cmd} {typeof(TReq).Name} -> {typeof(TRes).Name}");
            return Task.FromResult(new Result<TRes>(new TRes()));
        }

        public void Call<TReq, TRes>(byte module, ushort cmd, TReq cookie, Action<Result<TRes>>? callback)
            where TReq : class, PbObj where TRes : class, PbObj, new()
        {
            // The task is already complete, so Result does not block and the callback runs before
            // this method returns. Assertions inside a callback therefore run within the test.
            var reply = Call<TReq, TRes>(module, cmd, cookie);
            callback?.Invoke(reply.Result);
        }

        public void Push(byte module, ushort cmd, PbObj cookie) => Sent.Add($"{module}/{cmd} {cookie.GetType().Name}");

        public bool DeserializeAndCache<T>(byte module, ushort cmd, nint data, int length) where T : class, PbObj, new()
        {
            Sent.Add($"{module}/{cmd} {typeof(T).Name}");
            return false;
        }
    }

    /// Notes which method of a service a push reaches.
    public class Receiver : DispatchProxy
    {
        public readonly List<string> Reached = [];

        protected override object? Invoke(MethodInfo? method, object?[]? arguments)
        {
            // Expects a method with at least one argument that is not null. The null returned
            // below suits methods without a result.
            Reached.Add($"{method!.Name} {arguments![0]!.GetType().Name}");
            return null;
        }
    }

    readonly Channel _channel = new();

    /// <summary>
    /// The channel is static, so it is set anew for each test; one of them sets it to null.
    /// </summary>
    public RequestTests() => NetManager.Channel = _channel;

    [Fact]
    public async Task Operations_of_one_name_go_where_their_message_belongs()
    {
        await NetCmd.GetAllMails(new MailBoxReq());
        await NetCmd.GetAllMails(new InternalMailBoxReq());
        NetCmd.AddFollow(new FollowReq(), null);
        NetCmd.DelFollow(new FollowReq(), result => Assert.True(result.IsOk()));
        NetCmd.Suicide(new SuicideReq());
        Assert.Equal(
            [
                "3/260 MailBoxReq -> MailBoxRsp", "255/5 InternalMailBoxReq -> InternalMailBoxRsp",
                "3/220 FollowReq -> FollowRes", "3/221 FollowReq -> FollowRes", "2/102 SuicideReq",
            ], _channel.Sent);
    }

    [Fact]
    public async Task Without_a_channel_only_what_is_awaited_fails()
    {
        NetManager.Channel = null;
        // A push and a request with a callback are dropped silently, and the callback is not
        // called. Only the awaited form has a task through which it can report the failure.
        NetCmd.Suicide(new SuicideReq());
        NetCmd.AddFollow(new FollowReq(), _ => Assert.Fail("nobody answers"));
        await Assert.ThrowsAsync<InvalidOperationException>(() => NetCmd.AddFollow(new FollowReq()));
    }

    [Fact]
    public void Pushes_reach_the_method_of_their_command()
    {
        var service = DispatchProxy.Create<SceneClientService, Receiver>();
        var handler = new SceneClientHandler(service);

        // 1012 is passed on to the channel, whose false comes back as the result. 1112 gives true
        // and leaves no note, so it never got there. The null pointer and zero length do no harm,
        // since this channel does not read them.
        Assert.False(handler.OnPush(1012, 0, 0));
        Assert.True(handler.OnPush(1112, 0, 0));
        Assert.Equal(["2/1012 FrameDataUpdate"], _channel.Sent);

        handler.DispatchMessage(1012, new FrameDataUpdate());
        handler.DispatchMessage(1013, new FrameDataUpdate());
        // 1112 reaches no method of the service, so only two calls are noted.
        handler.DispatchMessage(1112, new FrameDataUpdate());
        // The proxy object implements SceneClientService and also derives from Receiver, which
        // makes this cast possible.
        Assert.Equal(["UpdateFrameChange FrameDataUpdate", "UpdateFrameAll FrameDataUpdate"], ((Receiver)(object)service).Reached);
    }
}
