using Veyra.Config;
using Veyra.Protocol;

namespace Veyra.Base.Network;

/// What the channel, the heartbeat and the login share about the connection.
public sealed partial class NetManager
{
    /// Outages in seconds: from the first on, panels load anew; from the second on, they close.
    public const double DISCONNECT_REFRESH_UI_THRESHOLD = 30, DISCONNECT_CLOSE_UI_THRESHOLD = 60;

    public const string ConnectAgain = "#与服务器连接失败，是否再次尝试连接？";
    public const string TimeOut = "#与服务器连接超时，是否尝试重连？";
    public const string JoinGame = "#有行动正在进行中，是否要重新加入？\n(放弃行动会视为行动失败)";
    public const string PushAccount = "#检测到已在其他设备登录\n点击“确定”后返回登录界面";
    public const string IsLost = "#与服务器的连接已断开";
    public const string ServerMaintenance = "#服务器已开启维护\n点击“确定”后返回登录界面";

    /// Tests turn it by hand.
    public static TimeProvider Clock = TimeProvider.System;

    public static DateTimeOffset disconnectTime;

    /// Lost, and not yet back.
    public static bool isDisconnected;

    public static bool isReconnecting;

    /// The player has been asked whether to go on trying.
    public static bool isWaitingForReconnect;

    /// The account was opened on another device: nothing is tried any more.
    public static bool isPushSystem;

    /// The player has logged out: likewise.
    public static bool isActiveQuit;

    /// Another scene is on its way: who loads it tells the server when that is done.
    public static bool isSwitchingUniverse;

    public static int connectAgainCount = 5;

    /// Attempts in a row that were refused.
    public static int currentConnectAgainCount;

    /// Who has logged in, and his proof. A lost connection comes back with it.
    public static AuthenticateUserReq? proof;

    public static UserLogicData? userLogicData;

    /// Of the last entry after a lost connection.
    public static Result<UserLogicData>? returnGameRes;

    public static Result<EnterSceneRes>? enterSceneRes;

    /// Goes with the reports of the loading screens.
    public static Dictionary<string, string> attributes = [];

    /// At the title or on the way into the city, where a lost connection is told by who logs in.
    public static bool CheckIsLogin() => !Define.isPlaying;

    /// Why a request has failed, in words for the player.
    public static string Explain(ErrorData error) => !IsConnected ? IsLost : error.replyCode switch
    {
        ReplyCode.OtherError => "#服务器没有回应",
        ReplyCode.LogicError => "#服务器的回答有误",
        _ => GetStringByServerErrorCode(error.code) ?? error.msg ?? "",
    };

    /// With what the player wanted, and why it has failed.
    public static IOException Fault(string wanted, ErrorData error) =>
        new(Phrase.Of("{0}：{1}", Phrase.Of(wanted), Phrase.Of(Explain(error))));

    public static string? GetStringByServerErrorCode(int errorCode) => ConfigLoader.ErrorCodeMap.GetValueOrDefault(errorCode)?.text;

    /// Has the player asked whether to go on trying: TryAgain and ReturnLoginUI are the answers.
    public static void ConnectAgainPanel(string message)
    {
        if (CheckIsLogin())
            return;
        MLog.Warning?.Log(LogModule.Reconnect + message);
        EventManager.SendEvent(ConnectionEvents.AskForReconnect, message);
    }

    /// The player wants a new row of attempts.
    public static void TryAgain()
    {
        isWaitingForReconnect = false;
        currentConnectAgainCount = 0;
        EventManager.SendEvent(ConnectionEvents.ConnectionLost);
        HeartBeatManager.OpenPing();
    }

    /// The connection is back, or nobody wants it any more: nothing is left of its loss.
    static void EndOutage()
    {
        isDisconnected = isWaitingForReconnect = false;
        currentConnectAgainCount = 0;
        if (InputManager.IsInstanced)
            InputManager.ExitMode<ReconnectMode>();
        EventManager.SendEvent(ConnectionEvents.ConnectionSuccess);
    }

    /// For good. It doesn't come back by itself.
    public static void Leave()
    {
        isActiveQuit = true;
        Close();
        EndOutage();
    }

    /// Ends the stay in the city.
    public static void ReturnLoginUI()
    {
        Leave();
        EventManager.SendEvent(ConnectionEvents.LogoutSuccess);
        MLog.Info?.Log(LogModule.Reconnect + "[清理数据] ReturnLoginUI");
    }
}
