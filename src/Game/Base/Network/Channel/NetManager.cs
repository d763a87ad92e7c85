using Veyra.Protocol;

namespace Veyra.Base.Network;

/// <summary>Owns the connection to the game server and restores it when it is lost. Main thread only.</summary>
public sealed partial class NetManager : BaseManager<NetManager>
{
    /// <summary>Seconds to wait before each attempt of a series, because a server needs some time to restart.</summary>
    static readonly double[] pauses = [0, 0.5, 1, 2, 4];

    readonly NetChannel channel = new();

    /// <summary>Certificates of known servers. A server uses the same one for the game and the web services.</summary>
    public static KnownServers KnownServers { get; } = new(Path.Combine(DataFolder.Path, "known-servers"));

    public override int Priority => ManagerPriority.Net;

    public static bool IsConnected => p_instance?.channel is { IsConnected: true, IsDisconnected: false };

    /// <summary>Whether the player is in a scene of the server: false until the end of an outage, also while the game reconnects.</summary>
    public static bool IsOnline => IsConnected && !isDisconnected;

    static NetChannel Channel => p_instance?.channel
        ?? throw new InvalidOperationException("There is no NetManager yet: create it before the first request.");

    /// <summary>Connects to a server and returns whether that worked. The address is "host:port".</summary>
    public static Task<bool> Connect(string address) => Channel.Connect(address);

    public static void Close() => p_instance?.channel.Close();

    /// <summary>
    /// Subscribes to a message that the server sends without a request. The message must not be used after the listener returns.
    /// </summary>
    public static void Subscribe<T>(Command<T> push, Action<T> listener) where T : class, PbObj, new() =>
        PushListeners.Of(push).Listeners += listener;

    public static void Unsubscribe<T>(Command<T> push, Action<T> listener) where T : class, PbObj, new() =>
        PushListeners.Of(push).Listeners -= listener;

    /// <summary>Subscribes to a message that can't wait for the next frame. The listener is called on the connection's thread.</summary>
    public static void HearAtOnce<T>(Command<T> push, Action<T> listener) where T : class, PbObj, new() =>
        PushListeners.Of(push).HearsAtOnce = listener;

    /// <summary>Sends a message at once. May be called from any thread, as long as it is always the same one.</summary>
    public static void SendAtOnce<T>(Command<T> what, T message) where T : PbObj =>
        p_instance?.channel.Push((byte)what.Module, what.Number, message);

    public static Task<Result<TRes>> Call<TReq, TRes>(byte module, ushort cmd, TReq cookie)
        where TReq : class, PbObj where TRes : class, PbObj, new() =>
        Channel.Call<TReq, TRes>(module, cmd, cookie);

    public static void Call<TReq, TRes>(byte module, ushort cmd, TReq cookie, Action<Result<TRes>>? callback)
        where TReq : class, PbObj where TRes : class, PbObj, new() =>
        Channel.Call(module, cmd, cookie, callback);

    internal static void Call<TRes>(RepeatedRequest<TRes> request) where TRes : class, PbObj, new() => Channel.Call(request);

    public static void Push(byte module, ushort cmd, PbObj cookie) => Channel.Push(module, cmd, cookie);

    protected override Task OnInit()
    {
        MLog.Info?.Log(LogModule.Net + "NetManager Init");
        Listen(ConnectionEvents.ConnectionLost, OnDisconnect);
        return Task.CompletedTask;
    }

    protected override void OnShutdown()
    {
        MLog.Info?.Log(LogModule.Net + "NetManager Shutdown");
        channel.Dispose();
    }

    protected override void OnUpdate(float deltaTime)
    {
        channel.Update(deltaTime);
        Update(deltaTime);
    }

    static void OnDisconnect()
    {
        disconnectTime ??= Clock.GetUtcNow();
        isDisconnected = true;
        // Movements during an outage wouldn't be visible to other players.
        if (CheckIsLogin())
            return;
        InputManager.EnterMode<ReconnectMode>();
        InputManager.ResetAllInput();
    }

    /// <summary>Reconnects: makes one attempt after another, until one works or the player must be asked.</summary>
    static void Update(float deltaTime)
    {
        if (!isDisconnected || isPushSystem || isActiveQuit || isReconnecting || isWaitingForReconnect)
            return;
        if (currentConnectAgainCount < connectAgainCount)
        {
            Reconnect().Forget();
            return;
        }
        isWaitingForReconnect = true;
        var isInDungeon = userLogicData?.SceneInfo?.NowSceneInfo?.SceneType == SceneTypeEnumProto.Dungeon;
        ConnectAgainPanel(isInDungeon ? TimeOut : ConnectAgain);
    }

    static async Task Reconnect()
    {
        isReconnecting = true;
        try
        {
            await Frame.DelayUnscaled(pauses[Math.Min(currentConnectAgainCount, pauses.Length - 1)]);
            // The player may have left for the title in the meantime, and logged in again.
            if (!isDisconnected)
                return;
            if (await Channel.Reconnect())
            {
                MLog.Info?.Log(LogModule.Reconnect + "Reconnect Success");
                Trace.PostEvent("ReconnectSuccess");
                await OnReconnect();
            }
            else
                MLog.Warning?.Log(LogModule.ReLogin + "Reconnect Fail！");
        }
        catch (Exception exception)
        {
            MLog.Error?.Log(LogModule.ReLogin + "Reconnect failed: " + exception.Message);
        }
        finally
        {
            isReconnecting = false;
        }
    }

    static async Task OnReconnect()
    {
        var outage = (Clock.GetUtcNow() - disconnectTime)?.TotalSeconds ?? 0;
        EventManager.SendEvent(outage < DISCONNECT_REFRESH_UI_THRESHOLD ? ConnectionEvents.ConnectionRecovered
            : outage < DISCONNECT_CLOSE_UI_THRESHOLD ? ConnectionEvents.ConnectionRecovered_Temporary
            : ConnectionEvents.ConnectionRecovered_LongTime);
        if (!await Channel.SendEnterGameReq() || !await Channel.ReturnNowScene() || !(isSwitchingUniverse || await Channel.FinishLoading())
            || !Channel.IsConnected)
        {
            // The server refused the player, or the connection was lost again. Both count as a failed attempt.
            Channel.Close();
            return;
        }
        HeartBeatManager.OpenPing();
        EndOutage();
    }
}
