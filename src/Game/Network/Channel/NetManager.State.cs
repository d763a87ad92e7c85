using Engine;
using Veyra.Framework.Manager;
using Veyra.Framework.UI;
using Veyra.HeartBeatModule;
using Veyra.Gameplay.Flow;
using Veyra.Gameplay.Modules.UI;
using Veyra.MLogRuntime;

namespace Veyra.NetModule;

/// What the channel, the heartbeat and the login share about the connection.
public sealed partial class NetManager
{
    /// Outages in seconds: from the first on, panels load anew; from the second on, they close.
    public const double DISCONNECT_REFRESH_UI_THRESHOLD = 30, DISCONNECT_CLOSE_UI_THRESHOLD = 60;

    public const string ConnectAgain = "与服务器连接失败，是否再次尝试连接？";
    public const string TimeOut = "与服务器连接超时，是否尝试重连？";
    public const string JoinGame = "有行动正在进行中，是否要重新加入？\n(放弃行动会视为行动失败)";
    public const string PushAccount = "检测到已在其他设备登录\n点击“确定”后返回登录界面";
    public const string IsLost = "与服务器的连接已断开 The connection is lost.";
    public const string ServerMaintenance = "服务器已开启维护\n点击“确定”后返回登录界面";

    /// Tests turn it by hand.
    public static TimeProvider Clock = TimeProvider.System;

    public static DateTimeOffset _disconnectTime;

    /// Lost, and not yet back.
    public static bool _isDisconnected;

    public static bool _isReconnecting;

    /// The player has been asked whether to go on trying.
    public static bool _isWaitingForReconnect;

    /// The account was opened on another device: nothing is tried any more.
    public static bool _isPushSystem;

    /// The player has logged out: likewise.
    public static bool _isActiveQuit;

    public static int _connectAgainCount = 5;

    /// Attempts in a row that were refused.
    public static int _currentConnectAgainCount;

    /// Whether to go on trying, while he is asked.
    static PopupInfoBase? _disconnectionPop;

    public static UserLogicData? userLogicData;

    /// Of the last entry after a lost connection.
    public static Result<UserLogicData>? _returnGameRes;

    public static Result<EnterSceneRes>? enterSceneRes;

    /// Goes with the reports of the loading screens.
    public static Dictionary<string, string> attributes = [];

    /// At the title or on the way into the city, where a lost connection is told by who logs in.
    public static bool CheckIsLogin() => !LaunchManager.IsPlaying;

    /// Why a request has failed, in words for the player.
    public static string Explain(ErrorData error) => !IsConnected ? IsLost : error.replyCode switch
    {
        ReplyCode.OtherError => "服务器没有回应 The server doesn't answer.",
        ReplyCode.LogicError => "服务器的回答有误 The server's answer makes no sense.",
        _ => error.msg ?? "",
    };

    /// Asks the player whether to go on trying.
    public static void ConnectAgainPanel(string message)
    {
        if (_disconnectionPop != null || CheckIsLogin())
            return;
        MLog.Warning?.Log(LogModule.Reconnect + message);
        // Nothing is tried while he is asked.
        UIManager.Close(PanelEnum.Reconnect).Forget();
        PopupManager.Show(_disconnectionPop = new PopupInfoConfirm(message, () => Answer(TryAgain), () => Answer(ReturnLoginUI)));

        static void Answer(System.Action action)
        {
            CloseQuestion();
            if (_isDisconnected)
                action();
        }
    }

    static void CloseQuestion()
    {
        if (_disconnectionPop != null)
            PopupManager.Withdraw(_disconnectionPop);
        _disconnectionPop = null;
    }

    /// The player wants a new row of attempts.
    static void TryAgain()
    {
        _isWaitingForReconnect = false;
        _currentConnectAgainCount = 0;
        EventManager.SendEvent(EventId.ConnectionLost);
        HeartBeatManager.OpenPing();
    }

    /// The connection is back, or nobody wants it any more: nothing is left of its loss.
    static void EndOutage()
    {
        _isDisconnected = _isWaitingForReconnect = false;
        _currentConnectAgainCount = 0;
        CloseQuestion();
        if (InputManager.IsInstanced)
            InputManager.ExitMode<ReconnectMode>();
        EventManager.SendEvent(EventId.ConnectionSuccess);
    }

    /// For good. It doesn't come back by itself.
    public static void Leave()
    {
        _isActiveQuit = true;
        Close();
        EndOutage();
    }

    /// Ends the stay in the city.
    public static void ReturnLoginUI()
    {
        Leave();
        EventManager.SendEvent(EventId.LogoutSuccess);
        MLog.Info?.Log(LogModule.Reconnect + "[清理数据] ReturnLoginUI");
    }
}
