using Veyra.Config;
using Veyra.Protocol;

namespace Veyra.Base.Network;

/// <summary>State of the connection, shared by the channel, the heartbeat and the login.</summary>
public sealed partial class NetManager
{
    /// <summary>Seconds of an outage after which panels reload their data.</summary>
    public const double DISCONNECT_REFRESH_UI_THRESHOLD = 30;

    /// <summary>Seconds of an outage after which panels are closed.</summary>
    public const double DISCONNECT_CLOSE_UI_THRESHOLD = 60;

    public const string ConnectAgain = "#与服务器连接失败，是否再次尝试连接？";
    public const string TimeOut = "#与服务器连接超时，是否尝试重连？";
    public const string JoinGame = "#有行动正在进行中，是否要重新加入？\n(放弃行动会视为行动失败)";
    public const string PushAccount = "#检测到已在其他设备登录\n点击“确定”后返回登录界面";
    public const string IsLost = "#与服务器的连接已断开";
    public const string ServerMaintenance = "#服务器已开启维护\n点击“确定”后返回登录界面";

    /// <summary>Source of the time. Tests replace it.</summary>
    public static TimeProvider Clock = TimeProvider.System;

    /// <summary>When the outage began; null if there is none. A minimised window has no connection either.</summary>
    public static DateTimeOffset? disconnectTime;

    /// <summary>Whether the connection is lost and hasn't been restored yet.</summary>
    public static bool isDisconnected;

    public static bool isReconnecting;

    /// <summary>Whether the player is being asked if the game should continue to reconnect.</summary>
    public static bool isWaitingForReconnect;

    /// <summary>Whether the account was opened on another device. The game then doesn't reconnect.</summary>
    public static bool isPushSystem;

    /// <summary>Whether the player has logged out. The game then doesn't reconnect.</summary>
    public static bool isActiveQuit;

    /// <summary>Whether another scene is being loaded. The code that loads it tells the server when this is done.</summary>
    public static bool isSwitchingUniverse;

    public static int connectAgainCount = 5;

    /// <summary>Number of consecutive failed attempts to reconnect.</summary>
    public static int currentConnectAgainCount;

    /// <summary>The login data of the player. It is sent again after a lost connection.</summary>
    public static AuthenticateUserReq? proof;

    public static UserLogicData? userLogicData;

    /// <summary>The server's answer when the player last returned to the game after a lost connection.</summary>
    public static Result<UserLogicData>? returnGameRes;

    public static Result<EnterSceneRes>? enterSceneRes;

    /// <summary>Additional data for the reports of loading times.</summary>
    public static Dictionary<string, string> attributes = [];

    /// <summary>
    /// Returns whether the player is at the title screen or still loading. The login then reports a lost connection itself.
    /// </summary>
    public static bool CheckIsLogin() => !Define.isPlaying;

    /// <summary>Returns the reason why a request has failed, as a text for the player.</summary>
    public static string Explain(ErrorData error) => !IsConnected ? IsLost : error.replyCode switch
    {
        ReplyCode.OtherError => "#服务器没有回应",
        ReplyCode.LogicError => "#服务器的回答有误",
        _ => GetStringByServerErrorCode(error.code) ?? error.msg ?? "",
    };

    /// <summary>Returns an exception with a text for the player: the failed action and the reason.</summary>
    public static IOException Fault(string wanted, ErrorData error) =>
        new(Phrase.Of("{0}：{1}", Phrase.Of(wanted), Phrase.Of(Explain(error))));

    public static string? GetStringByServerErrorCode(int errorCode) => ConfigLoader.ErrorCodeMap.GetValueOrDefault(errorCode)?.text;

    /// <summary>
    /// Asks the player whether the game should continue to reconnect. <see cref="TryAgain"/> and <see cref="ReturnLoginUI"/> handle the
    /// answer.
    /// </summary>
    public static void ConnectAgainPanel(string message)
    {
        if (CheckIsLogin())
            return;
        MLog.Warning?.Log(LogModule.Reconnect + message);
        EventManager.SendEvent(ConnectionEvents.AskForReconnect, message);
    }

    /// <summary>Starts another series of attempts to reconnect.</summary>
    public static void TryAgain()
    {
        isWaitingForReconnect = false;
        currentConnectAgainCount = 0;
        EventManager.SendEvent(ConnectionEvents.ConnectionLost);
        HeartBeatManager.OpenPing();
    }

    /// <summary>Ends the outage, because the connection is restored or no longer needed.</summary>
    static void EndOutage()
    {
        isDisconnected = isWaitingForReconnect = false;
        disconnectTime = null;
        currentConnectAgainCount = 0;
        if (InputManager.IsInstanced)
            InputManager.ExitMode<ReconnectMode>();
        EventManager.SendEvent(ConnectionEvents.ConnectionSuccess);
    }

    /// <summary>Disconnects without reconnecting.</summary>
    public static void Leave()
    {
        isActiveQuit = true;
        proof = null;
        p_instance?.channel.Leave();
        EndOutage();
    }

    /// <summary>Disconnects and returns to the title screen.</summary>
    public static void ReturnLoginUI()
    {
        Leave();
        EventManager.SendEvent(ConnectionEvents.LogoutSuccess);
        MLog.Info?.Log(LogModule.Reconnect + "[清理数据] ReturnLoginUI");
    }
}
