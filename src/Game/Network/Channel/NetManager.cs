/*
 * Gives the game static access to its one channel and leads the way back after a lost connection.
 * ConnectionLost runs OnDisconnect, which marks the outage; from then on Update starts one
 * Reconnect after the other. When the limit of refused attempts is reached, it asks the player
 * instead, and his answer begins a new row or ends the stay. A connection alone isn't enough:
 * OnReconnect must also get him back into his scene before EndOutage clears the marks. These marks
 * are static and shared with the channel.
 */
using Engine;
using NetLibrary.Runtime;
using Veyra.Framework.Core;
using Veyra.Framework.Manager;
using Veyra.Gameplay.Flow;
using Veyra.Gameplay.Modules.UI;
using Veyra.HeartBeatModule;
using Veyra.MLogRuntime;

namespace Veyra.NetModule;

/// Owns the channel, and brings the player back when the connection is lost. All but DeserializeAndCache is for the main thread.
public sealed partial class NetManager : BaseManager<NetManager>
{
    /// Before each attempt of a row, in seconds: a server needs a while to start again.
    static readonly double[] _pauses = [0, 0.5, 1, 2, 4];

    readonly NetChannel _channel = new();

    public override int Priority => ManagerPriority.Net;

    /// <summary>
    /// False as well while there is no manager, so it can be asked at any time.
    /// </summary>
    public static bool IsConnected => p_instance?._channel is { IsConnected: true, IsDisconnected: false };

    /// <summary>
    /// Sending without a manager is a mistake of the caller and throws, whereas Close does nothing
    /// then.
    /// </summary>
    static NetChannel Channel => p_instance?._channel
        ?? throw new InvalidOperationException("There is no NetManager yet: create it before the first request.");

    /// `address` is host and port, with a colon between them.
    public static Task<bool> Connect(string address) => Channel.Connect(address);

    public static void Close() => p_instance?._channel.Close();

    /// After each successful login.
    public static void InitHandlers<T>(T service) where T : SceneClientService, LogicClientService, GatewayClientService =>
        Channel.InitHandlers(service);

    public static Task<Result<TRes>> Call<TReq, TRes>(byte module, ushort cmd, TReq cookie)
        where TReq : class, PbObj where TRes : class, PbObj, new() =>
        Channel.Call<TReq, TRes>(module, cmd, cookie);

    public static void Call<TReq, TRes>(byte module, ushort cmd, TReq cookie, Action<Result<TRes>>? callback)
        where TReq : class, PbObj where TRes : class, PbObj, new() =>
        Channel.Call(module, cmd, cookie, callback);

    internal static void Call<TRes>(RepeatedRequest<TRes> request) where TRes : class, PbObj, new() => Channel.Call(request);

    public static void Push(byte module, ushort cmd, PbObj cookie) => Channel.Push(module, cmd, cookie);

    /// On the transport's thread.
    public static bool DeserializeAndCache<T>(byte module, ushort cmd, nint data, int length) where T : class, PbObj, new() =>
        p_instance?._channel.DeserializeAndCache<T>(module, cmd, data, length) ?? false;

    protected override Task OnInit()
    {
        MLog.Info?.Log(LogModule.Net + "NetManager Init");
        // Undone in OnShutdown; a handler left behind would go on reacting for a manager that is
        // gone.
        EventManager.Subscribe(EventId.ConnectionLost, OnDisconnect);
        return Task.CompletedTask;
    }

    protected override void OnShutdown()
    {
        MLog.Info?.Log(LogModule.Net + "NetManager Shutdown");
        EventManager.Unsubscribe(EventId.ConnectionLost, OnDisconnect);
        _channel.Dispose();
    }

    protected override void OnUpdate(float deltaTime)
    {
        // The channel goes first, so that Update below decides on the state that this frame's
        // answers have left.
        _channel.Update(deltaTime);
        Update(deltaTime);
        // One server a frame. The queue is only touched once popups exist, so earlier entries wait
        // in it.
        if (PopupManager.IsInstanced && NetPlugin.KnownServers.New.TryDequeue(out var server))
            ShowServer(server.Address, server.Fingerprint);
    }

    static void ShowServer(string address, string fingerprint) => PopupManager.Show(new PopupInfoResultTitle(
        "新服务器 New server",
        $"{address}\n请与服务器显示的指纹核对，以后只信任它。\nCompare this with what the server prints. From now on only this one is trusted.\n{fingerprint}",
        PopupManager.Hide));

    static void OnDisconnect()
    {
        // TryAgain sends the same event, so the outage is measured from the latest of them.
        _disconnectTime = Clock.GetUtcNow();
        _isDisconnected = true;
        // Where he would go now, nobody else would see him.
        if (!CheckIsLogin())
            InputManager.EnterMode<ReconnectMode>();
    }

    /// One attempt after the other, until it works or the player must be asked.
    static void Update(float deltaTime)
    {
        // _isReconnecting keeps it to one attempt at a time, _isWaitingForReconnect keeps still
        // until the player has answered; the other two end the trying altogether.
        if (!_isDisconnected || _isPushSystem || _isActiveQuit || _isReconnecting || _isWaitingForReconnect)
            return;
        // With a limit of 5, attempts start at the counts 0 to 4.
        if (_currentConnectAgainCount < _connectAgainCount)
        {
            Reconnect().Forget();
            return;
        }
        // Set before asking, or the next frame would come here again. TryAgain and EndOutage take
        // it back.
        _isWaitingForReconnect = true;
        var isInDungeon = userLogicData?.SceneInfo?.NowSceneInfo?.SceneType == SceneTypeEnumProto.Dungeon;
        ConnectAgainPanel(isInDungeon ? TimeOut : ConnectAgain);
    }

    static async Task Reconnect()
    {
        // Set before the first wait, so the next frame's Update already sees it.
        _isReconnecting = true;
        try
        {
            // The count picks the pause: none at 0, one second after two refusals, and four
            // seconds from the fourth on, however high the limit is.
            await Frame.DelayUnscaled(_pauses[Math.Min(_currentConnectAgainCount, _pauses.Length - 1)]);
            if (await Channel.Reconnect())
            {
                MLog.Info?.Log(LogModule.Reconnect + "Reconnect Success");
                await OnReconnect();
            }
            else
                MLog.Warning?.Log(LogModule.ReLogin + "Reconnect Fail！");
        }
        catch (Exception exception)
        {
            // The error ends here, since nobody awaits this task. The outage stays marked, so the
            // trying goes on.
            MLog.Error?.Log(LogModule.ReLogin + "Reconnect failed: " + exception.Message);
        }
        finally
        {
            // Also after an exception; otherwise Update would never start another attempt.
            _isReconnecting = false;
        }
    }

    [StandIn("scenes of another kind than the one that he was in")]
    static async Task OnReconnect()
    {
        // The length picks one event: 29 seconds give ConnectionRecovered, 30 to just under 60 the
        // temporary one, 60 the one for a long time.
        var outage = (Clock.GetUtcNow() - _disconnectTime).TotalSeconds;
        EventManager.SendEvent(outage < DISCONNECT_REFRESH_UI_THRESHOLD ? EventId.ConnectionRecovered
            : outage < DISCONNECT_CLOSE_UI_THRESHOLD ? EventId.ConnectionRecovered_Temporary
            : EventId.ConnectionRecovered_LongTime);
        // The steps run in this order and the first failure skips the rest. The last check catches
        // a connection lost during the waits.
        if (!await Channel.SendEnterGameReq() || !await Channel.ReturnNowScene() || !await Channel.FinishLoading() || !Channel.IsConnected)
        {
            // Not let in, or lost once more: that is a failed attempt too.
            Channel.Close();
            // _isDisconnected is still set, so Update tries again once Reconnect has ended.
            return;
        }
        UserRecords.UpdateUserLogicData(_returnGameRes!.Data);
        HeartBeatManager.OpenPing();
        // Comes last, because it clears the mark that makes Update retry; an exception in the
        // lines above still leaves the outage open.
        EndOutage();
    }
}
