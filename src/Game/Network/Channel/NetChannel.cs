/*
 * Sends requests and pushes to the server and brings the answers back to whoever asked. Send files
 * a request under a new id and passes it to the plugin; OnReply, on the connection's thread, only
 * reads the answer into _pool. Update then empties the pool on the main thread, where Dispatch
 * gives pushes to the module's handler and Complete ends requests. The same Update fails requests
 * whose time is up. _requests is shared between the threads and is touched only under
 * _requestLock.
 */
using Engine;
using NetLibrary.Runtime;
using Veyra.Framework.Manager;
using Veyra.Gameplay.Modules.UI;
using Veyra.MLogRuntime;

namespace Veyra.NetModule;

/// The game's one channel to its server. Messages go out in the order of the calls. What comes in is read on the
/// connection's thread and handed out once a frame, on the main thread, where all else here runs too.
public sealed partial class NetChannel
{
    public const int NoConnection = -1;

    const float ConnectLimit = 5;

    /// A request without a reply fails after so many seconds.
    const double ReplyLimit = 30;

    const string Failed = "net response code error ";

    /// The connection knows no channels, so it calls the last one made.
    static NetChannel? _instance;

    readonly Lock _requestLock = new();
    /// <summary>
    /// By callback id. An entry stays after its answer has been read and goes only in Complete, so
    /// nothing can end a request twice.
    /// </summary>
    readonly Dictionary<ulong, PendingRequest> _requests = [];
    readonly PbObjPool _pool = new(4096, 64);
    /// <summary>
    /// Made once, so that no delegate is allocated per frame.
    /// </summary>
    readonly Action<Message> _dispatch;
    /// <summary>
    /// One slot for each value of a byte, so a module number can't fall outside.
    /// </summary>
    Handler?[] _handlerMap = new Handler?[256];
    ulong _callbackId;
    /// <summary>
    /// Lets Connect notice a connection that was closed before it could be taken over: if 7 is
    /// closed while ConnectId is still -1, only this remembers it, and Connect then returns false.
    /// </summary>
    int _lastClosed = NoConnection;

    public NetChannel()
    {
        _dispatch = Dispatch;
        // The plugin is given its callbacks once. They look up _instance when called, so a later
        // channel takes over without registering again.
        if (_instance == null)
        {
            NetPluginWrap.RegisterPush(static (module, cmd, data, len) => _instance!.OnPush(module, cmd, data, (int)len));
            NetPluginWrap.RegisterCall(
                static (byte module, ushort cmd, nint data, uint len, out uint outLen, out bool ok) => _instance!.OnCall(module, cmd, data, (int)len, out outLen, out ok),
                static (callbackId, data, len, isError) => _instance!.OnReply(callbackId, data, len, isError));
            NetPluginWrap.RegisterClose(static id => _instance!.OnClose(id).Forget());
        }
        _instance = this;
    }

    public int ConnectId { get; private set; } = NoConnection;

    public bool IsConnected => ConnectId >= 0;

    /// The last connection was lost, and none has been opened since.
    public bool IsDisconnected { get; private set; }

    /// The last one that was asked for.
    public string ServerAddress { get; private set; } = "";

    /// `address` is host and port, with a colon between them.
    public async Task<bool> Connect(string address)
    {
        Close();
        IsDisconnected = false;
        ServerAddress = address;
        MLog.Info?.Log(LogModule.Net + "Connect address: " + address);
        var (timedOut, id) = await NetPluginWrap.ConnectTo(address, ConnectLimit);
        if (timedOut)
        {
            MLog.Warning?.Log(LogModule.Net + "NetChannel.Connect 连接超时");
            // A timeout doesn't raise the count of refused attempts; the player is asked at once,
            // unless he is at the login or already being asked.
            NetManager.ConnectAgainPanel(NetManager.ConnectAgain);
            return false;
        }
        if (id < 0)
        {
            // NetManager compares this count with its limit to decide when to stop trying.
            NetManager._currentConnectAgainCount++;
            MLog.Warning?.Log(LogModule.Net + "[断线重连] NetChannel.Connect NetPlugin.connect_to(address) 失败！ 失败次数:" + NetManager._currentConnectAgainCount);
        }
        // It may have been closed before this frame came.
        ConnectId = id == _lastClosed ? NoConnection : id;
        return IsConnected;
    }

    /// The pushes go to new receivers from now on.
    public void InitHandlers<T>(T service) where T : SceneClientService, LogicClientService, GatewayClientService
    {
        // A new table is filled first and then swapped in whole, as the connection's thread may be
        // reading the old one. Handlers from AddHandler aren't carried over, so they must be added
        // afterwards.
        var handlers = new Handler?[256];
        foreach (var handler in new Handler[] { new SceneClientHandler(service), new LogicClientHandler(service), new GatewayClientHandler(service) })
            handlers[handler.Module()] = handler;
        _handlerMap = handlers;
        MLog.Debug?.Log(LogModule.Net + "NetChannel.InitHandlers");
    }

    public void AddHandler(byte module, Handler handler) => _handlerMap[module] = handler;

    public Task<Result<TRes>> Call<TReq, TRes>(byte module, ushort cmd, TReq cookie)
        where TReq : class, PbObj where TRes : class, PbObj, new()
    {
        // SetResult would throw the second time; Complete takes the request out before it calls
        // back, which keeps it to one. Code awaiting the task may run on right inside that call.
        var completion = new TaskCompletionSource<Result<TRes>>();
        Call<TReq, TRes>(module, cmd, cookie, completion.SetResult);
        return completion.Task;
    }

    public void Call<TReq, TRes>(byte module, ushort cmd, TReq cookie, Action<Result<TRes>>? callback)
        where TReq : class, PbObj where TRes : class, PbObj, new() =>
        Send(new SingleRequest<TRes>(module, cmd, callback), cookie);

    internal void Call<TRes>(RepeatedRequest<TRes> request) where TRes : class, PbObj, new() => Send(request, request.Question);

    void Send(PendingRequest request, PbObj cookie)
    {
        lock (_requestLock)
        {
            // A repeated request comes here again with its old id. That entry goes first, so a
            // late answer to the earlier sending finds nothing and is dropped.
            _requests.Remove(request.CallbackId);
            (request.CallbackId, request.Deadline, request.IsAnswered) = (++_callbackId, Time.UnscaledNow + ReplyLimit, false);
            // Filed before it is sent, because the answer may arrive on the other thread before
            // the plugin's call returns.
            _requests.Add(request.CallbackId, request);
        }
        // A failed sending takes the way of an answer, so the caller hears of it in a later
        // dispatch and not in the middle of his own call.
        if (!NetPluginWrap.Call(request.Module, request.Cmd, Encode(cookie), request.CallbackId))
            OnReply(request.CallbackId, 0, 0, isError: true);
    }

    public void Push(byte module, ushort cmd, PbObj cookie) => NetPluginWrap.Push(module, cmd, Encode(cookie));

    public bool DeserializeAndCache<T>(byte module, ushort cmd, nint data, int length) where T : class, PbObj, new() =>
        _pool.DeserializeAndCache<T>(module, cmd, data, length) != null;

    /// Once a frame.
    public void Update(float deltaTime)
    {
        // Answers go first, so one that has already come in still counts in the frame in which its
        // deadline passes. A request sent at second 100 fails in the first frame at 130 or later.
        DispatchMessage();
        FailRequests(Time.UnscaledNow);
    }

    public void DispatchMessage() => _pool.ProcessInUseInstances(_dispatch);

    public void Close()
    {
        // Without a connection nothing happens, and open requests are left to their deadlines.
        if (!IsConnected)
            return;
        // Cleared before the plugin closes, so that the close message no longer matches and isn't
        // taken for a loss.
        ConnectId = NoConnection;
        IsDisconnected = false;
        NetPluginWrap.CloseConnect();
        MLog.Warning?.Log(LogModule.Net + "NetChannel.Close 连接断开");
        FailRequests(isWanted: true);
    }

    public void Dispose()
    {
        MLog.Warning?.Log(LogModule.Net + "[断线重连] Dispose 断掉网络,time:" + DateTime.Now.ToString("MM/dd/yyyy hh:mm:ss tt"));
        Close();
        _handlerMap = new Handler?[256];
        // Close returns early when there is no connection; this ends the requests left over in
        // that case.
        FailRequests();
    }

    static ReadOnlySpan<byte> Encode(PbObj message)
    {
        // The span lies over the message's own buffer, cut to the length that MarshalTo returns,
        // so it must be used up before that buffer is written again.
        var buffer = message.GetBuffer();
        return buffer.AsSpan(0, message.MarshalTo(buffer, 0));
    }

    /// <summary>
    /// A push to a module without a handler is reported as dealt with.
    /// </summary>
    bool OnPush(byte module, ushort cmd, nint data, int length) => _handlerMap[module]?.OnPush(cmd, data, length) ?? true;

    nint OnCall(byte module, ushort cmd, nint data, int length, out uint outLen, out bool ok)
    {
        outLen = 0;
        ok = true;
        return _handlerMap[module]?.OnCall(cmd, data, length, ref outLen, ref ok) ?? 0;
    }

    /// An answer that nobody waits for, or the second one to a request, is dropped.
    bool OnReply(ulong callbackId, nint data, int length, bool isError)
    {
        PendingRequest? request;
        lock (_requestLock)
        {
            if (!_requests.TryGetValue(callbackId, out request) || request.IsAnswered)
                return true;
            // Only marked here, since the entry is still needed by Complete on the main thread;
            // the mark keeps out a second answer until then.
            request.IsAnswered = true;
        }
        // An error with content brings the server's own code and text; one without gets the
        // general text.
        if (!isError)
            request.Read(_pool, callbackId, data, length);
        else if (length > 0)
            _pool.DeserializeAndCacheForError(callbackId, data, length);
        else
            _pool.DeserializeAndCacheForOtherError(callbackId, Failed);
        return true;
    }

    async Task OnClose(int connectId)
    {
        // The state of the connection is changed on the main thread only, so the message has to
        // change over first.
        await Frame.ToMainThread();
        HandleCloseMsg(connectId);
    }

    void HandleCloseMsg(int connectId)
    {
        MLog.Debug?.Log(LogModule.Net + "HandleCloseMsg:" + connectId);
        // Noted before the comparison, as Connect needs it just when the id isn't the current one
        // yet.
        _lastClosed = connectId;
        if (connectId != ConnectId)
            return;
        IsDisconnected = true;
        ConnectId = NoConnection;
        // On the way back it is one more attempt that has failed, and which ends with this.
        var isReturning = NetManager._isReconnecting;
        // The flag is read before this, because the failed requests may include those of the
        // running reconnection, whose end resets it. Read afterwards, the loss would look like a
        // new one.
        FailRequests();
        if (isReturning)
            return;
        // A fresh loss starts a full row of attempts.
        NetManager._currentConnectAgainCount = 0;
        if (!NetManager._isActiveQuit && !NetManager._isPushSystem)
            EventManager.SendEvent(EventId.ConnectionLost);
    }

    void Dispatch(Message message)
    {
        if (message.Type == MsgType.Push)
            _handlerMap[message.Module]?.DispatchMessage(message.Cmd, message.Data);
        else
            Complete(message);
    }

    void Complete(Message message, bool isWanted = false)
    {
        PendingRequest? request;
        // The callback runs outside the lock and after the removal, so it may send the same
        // request again. A request already ended by its deadline isn't found, and its late message
        // is dropped.
        lock (_requestLock)
            if (!_requests.Remove(message.CallbackId, out request))
                return;
        if (message.IsError && !isWanted)
        {
            var error = (ErrorData)message.Data;
            MLog.Error?.Log(LogModule.Net + "[net] 返回错误信息 errorData:" + request.Module + " " + request.Cmd + " " + message.CallbackId + " " + error.msg);
            // That the connection is lost, he is told elsewhere.
            if (IsConnected)
                NetTipManager.TryShowTip((uint)error.code, error.msg ?? "", request.Module, request.Cmd);
        }
        request.Complete(message);
    }

    /// All whose deadline has passed at `time`; without one, all. Nobody is told of what was given up by closing.
    void FailRequests(double time = double.PositiveInfinity, bool isWanted = false)
    {
        // The ids are gathered first, because Complete changes _requests and the callbacks may add
        // to it. Requests that they send meanwhile aren't in the list and live on.
        List<ulong>? failed = null;
        lock (_requestLock)
            foreach (var (id, request) in _requests)
                if (request.Deadline <= time)
                    (failed ??= []).Add(id);
        if (failed == null)
            return;
        foreach (var id in failed)
            try
            {
                Complete(new Message(new ErrorData { msg = Failed, replyCode = ReplyCode.OtherError }) { CallbackId = id, IsError = true }, isWanted);
            }
            catch (Exception exception)
            {
                // One callback that throws must not keep the others from hearing of their failure.
                MLog.Exception(exception);
            }
    }
}
