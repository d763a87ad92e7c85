using Veyra.Protocol;

namespace Veyra.Base.Network;

/// <summary>
/// The game's connection to its server. Messages are sent in the order of the calls. Received messages are read on the connection's thread
/// and delivered once per frame on the main thread. All other members are main thread only.
/// </summary>
public sealed partial class NetChannel : IConnectionOwner
{
    const float ConnectLimit = 5;

    /// <summary>Seconds between two reports of the response time.</summary>
    const int MonitoringInterval = 300;

    /// <summary>Seconds after which a request without a reply fails.</summary>
    const double ReplyLimit = 30;

    const string Failed = "net response code error ";

    const string ClosedByGame = "Closed by the game.";

    /// <summary>Time that the last messages may take when the player leaves the game.</summary>
    static readonly TimeSpan longestFarewell = TimeSpan.FromSeconds(0.2);

    readonly Lock requestLock = new();
    readonly Dictionary<ulong, PendingRequest> requests = [];
    readonly PbObjPool pool = new(4096, 64);
    readonly Action<Message> dispatch;
    Connection? connection;
    CancellationTokenSource? attempt;
    ulong callbackId;

    public NetChannel() => dispatch = Dispatch;

    public bool IsConnected => connection != null;

    /// <summary>Whether the last connection was lost and hasn't been replaced.</summary>
    public bool IsDisconnected { get; private set; }

    /// <summary>Address of the latest connection attempt.</summary>
    public string ServerAddress { get; private set; } = "";

    /// <summary>
    /// Connects to a server and returns whether that worked. The address is "host:port". If several attempts overlap, only the last one
    /// counts.
    /// </summary>
    public async Task<bool> Connect(string address)
    {
        Close();
        IsDisconnected = false;
        ServerAddress = address;
        MLog.Info?.Log(LogModule.Net + "Connect address: " + address);
        var attempt = this.attempt = new CancellationTokenSource();
        var dialing = Task.Run(() => Dial(address, attempt.Token));
        for (var end = Time.Now + ConnectLimit; !dialing.IsCompleted; await Frame.Next())
            if (Time.Now >= end && !attempt.IsCancellationRequested)
            {
                attempt.Cancel();
                MLog.Warning?.Log(LogModule.Net + "NetChannel.Connect 连接超时");
                NetManager.ConnectAgainPanel(NetManager.ConnectAgain);
                return false;
            }
        var opened = await dialing;
        if (attempt.IsCancellationRequested)
        {
            opened?.Close("It was given up meanwhile.");
            return false;
        }
        this.attempt = null;
        connection = opened;
        opened?.Start();
        if (opened == null)
        {
            NetManager.currentConnectAgainCount++;
            MLog.Warning?.Log(LogModule.Net + "[断线重连] NetChannel.Connect 失败！ 失败次数:" + NetManager.currentConnectAgainCount);
        }
        if (address.Split(':') is [var host, var port] && int.TryParse(port, out var number))
            Trace.ResetCls(host, number, MonitoringInterval);
        return IsConnected;
    }

    /// <summary>Opens a connection. Returns null if the server can't be reached or the attempt was cancelled.</summary>
    async Task<Connection?> Dial(string address, CancellationToken cancel)
    {
        try
        {
            return await Dialer.Connect(address, NetManager.KnownServers, this, cancel).ConfigureAwait(false);
        }
        catch (Exception exception) when (exception is IOException or OperationCanceledException)
        {
            Log.Warning($"No connection: {exception.Message}");
            return null;
        }
    }

    public Task<Result<TRes>> Call<TReq, TRes>(byte module, ushort cmd, TReq cookie)
        where TReq : class, PbObj where TRes : class, PbObj, new()
    {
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
        lock (requestLock)
        {
            requests.Remove(request.CallbackId);
            request.CallbackId = ++callbackId;
            request.Deadline = Time.UnscaledNow + ReplyLimit;
            request.IsAnswered = false;
            request.SentAt = GameLoop.Current.ClockTime;
            requests.Add(request.CallbackId, request);
        }
        if (connection?.Send(MessageKind.Request, request.Module, request.Cmd, request.CallbackId, Encode(cookie)) != true)
            OnReply(request.CallbackId, [], isError: true);
    }

    public void Push(byte module, ushort cmd, PbObj cookie) => connection?.Send(MessageKind.Push, module, cmd, 0, Encode(cookie));

    /// <summary>Delivers the received messages and fails overdue requests. Called once per frame.</summary>
    public void Update(float deltaTime)
    {
        DispatchMessage();
        FailRequests(Time.UnscaledNow);
    }

    public void DispatchMessage() => pool.ProcessInUseInstances(dispatch);

    /// <summary>Closes the connection and cancels a running attempt to connect.</summary>
    public void Close()
    {
        TakeConnection()?.Close(ClosedByGame);
        FailRequests(isWanted: true);
    }

    /// <summary>
    /// Closes the connection because the player leaves the game. The server is told first, so that others don't wait for the player before
    /// a match. The task ends when that is sent.
    /// </summary>
    public Task Leave()
    {
        if (IsConnected)
            NetCmd.StopMatch(new StopMatchReq(), null);
        var sending = TakeConnection()?.Finish(ClosedByGame, longestFarewell) ?? Task.CompletedTask;
        FailRequests(isWanted: true);
        return sending;
    }

    Connection? TakeConnection()
    {
        attempt?.Cancel();
        attempt = null;
        if (connection is not { } taken)
            return null;
        connection = null;
        IsDisconnected = false;
        MLog.Warning?.Log(LogModule.Net + "NetChannel.Close 连接断开");
        return taken;
    }

    public void Dispose()
    {
        MLog.Warning?.Log(LogModule.Net + "[断线重连] Dispose 断掉网络,time:" + DateTime.Now.ToString("MM/dd/yyyy hh:mm:ss tt"));
        Leave().Wait(longestFarewell);
        FailRequests();
    }

    static ReadOnlySpan<byte> Encode(PbObj message)
    {
        var buffer = message.GetBuffer();
        return buffer.AsSpan(0, message.MarshalTo(buffer, 0));
    }

    void IConnectionOwner.Received(Connection from, in MessageHeader header, ReadOnlySpan<byte> body)
    {
        if (from != connection)
            return;
        if (header.Kind == MessageKind.Push)
            PushListeners.Find(header.Module, header.Command)?.Read(pool, header, body);
        else if (header.Kind != MessageKind.Request) // The server asks nothing.
            OnReply(header.CallbackId, body, header.Kind == MessageKind.Error);
    }

    void IConnectionOwner.Closed(Connection connection, string reason)
    {
        Log.Info($"The connection to {connection.Remote} ended: {reason}");
        HandleLoss(connection).Forget();
    }

    /// <summary>Handles a reply. Unexpected and repeated replies are dropped.</summary>
    void OnReply(ulong callbackId, ReadOnlySpan<byte> body, bool isError)
    {
        PendingRequest? request;
        lock (requestLock)
        {
            if (!requests.TryGetValue(callbackId, out request) || request.IsAnswered)
                return;
            request.IsAnswered = true;
            request.AnsweredAt = GameLoop.Current.ClockTime;
        }
        if (!isError)
            request.Read(pool, callbackId, body);
        else if (body.Length > 0)
            pool.DeserializeAndCacheForError(callbackId, body);
        else
            pool.DeserializeAndCacheForOtherError(callbackId, Failed);
    }

    /// <summary>Handles the loss of a connection, unless the game closed it itself.</summary>
    async Task HandleLoss(Connection lost)
    {
        await Frame.ToMainThread();
        if (lost != connection)
            return;
        IsDisconnected = true;
        connection = null;
        // If the connection is lost while the game is reconnecting, this is another failed attempt, which the code that reconnects handles.
        var isReturning = NetManager.isReconnecting;
        FailRequests();
        if (isReturning)
            return;
        NetManager.currentConnectAgainCount = 0;
        if (!NetManager.isActiveQuit && !NetManager.isPushSystem)
            EventManager.SendEvent(ConnectionEvents.ConnectionLost);
    }

    void Dispatch(Message message)
    {
        if (message.Type == MsgType.Push)
            PushListeners.Find(message.Module, message.Cmd)?.Tell(message.Data);
        else
            Complete(message);
    }

    void Complete(Message message, bool isWanted = false)
    {
        PendingRequest? request;
        lock (requestLock)
            if (!requests.Remove(message.CallbackId, out request))
                return;
        if (message.IsError && !isWanted)
        {
            var error = (ErrorData)message.Data;
            MLog.Error?.Log(LogModule.Net + "[net] 返回错误信息 errorData:" + request.Module + " " + request.Cmd + " " + message.CallbackId + " "
                + error.msg);
            // Errors caused by a lost connection aren't shown here, because the player is told about the loss itself.
            if (IsConnected)
                EventManager.SendEvent(ConnectionEvents.RequestRefused, (uint)error.code, error.msg ?? "", request.Module, request.Cmd);
        }
        request.Complete(message);
    }

    /// <summary>
    /// Fails all requests whose deadline has passed at the given time, or all if none is given. If <paramref name="isWanted"/> is set, no
    /// errors are shown to the player.
    /// </summary>
    void FailRequests(double time = double.PositiveInfinity, bool isWanted = false)
    {
        List<ulong>? failed = null;
        lock (requestLock)
            foreach (var (id, request) in requests)
                if (request.Deadline <= time)
                    (failed ??= []).Add(id);
        if (failed == null)
            return;
        foreach (var id in failed)
            try
            {
                Complete(new Message(new ErrorData { msg = Failed, replyCode = ReplyCode.OtherError }) { CallbackId = id, IsError = true },
                    isWanted);
            }
            catch (Exception exception)
            {
                MLog.Exception(exception);
            }
    }
}
