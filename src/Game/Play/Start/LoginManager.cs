using System.Text.Json;
using Veyra.Protocol;

namespace Veyra.Play.Start;

/// <summary>
/// Logs the player in: asks the login service and connects to the game server. Returns to the title when the server ends the session. A
/// failed login throws an exception whose message the player can read.
/// </summary>
public sealed class LoginManager : BaseManager<LoginManager>
{
    /// <summary>Result code of the login service: closed. The saved login is deleted.</summary>
    const int Closed = 3001;

    static readonly SecretFile loginInfo = new("LoginInfo");
    static bool isLoggingIn;

    public static Task Login(LoginRoutine routine) => Enter("/taptap_login", StoreAccount.For, routine);

    public static Task ReLogin(ReqReLoginJson record) => Enter("/re_login", _ => record, record.routine);

    /// <summary>
    /// Returns the saved login for the chosen server; null if there is none, so that the player has to log in at the store.
    /// </summary>
    public static ReqReLoginJson? CheckHasLoginInfo()
    {
        try
        {
            return loginInfo.Read() is { } text
                && JsonSerializer.Deserialize<StoredLogin>(text) is { login: { user_id: not 0, access_token.Length: > 0 } record } stored
                && stored.server == KnownServers.NameOf(new Uri(PlatformService.Address)) ? record : null;
        }
        catch (Exception fault) when (fault is InvalidDataException or IOException or UnauthorizedAccessException or JsonException)
        {
            MLog.Warning?.Log(LogModule.Login + "The stored login can't be read: " + fault.Message);
            return null;
        }
    }

    public static void ClearLoginInfo() => loginInfo.Delete();

    public static void Logout(bool needClearLoginInfo)
    {
        if (Trace.IsSignedIn)
        {
            Trace.PostEvent("Logout", attributes: new Dictionary<string, string>
            {
                ["sceneId"] = $"{SceneManager.MainSceneCfgId}",
                ["position"] = PlayerManager.PlayerTransform.Alive()?.Position is { } place ? place.ToString() : "null",
            });
            Trace.ProfileSignOff();
        }
        NetManager.Leave();
        if (needClearLoginInfo)
            ClearLoginInfo();
    }

    /// <summary>Ends the session and returns to the title, where the player can log in again.</summary>
    public static void ReturnToWaitingLogin()
    {
        Logout(true);
        NetManager.isPushSystem = false;
        PopupManager.Hide();
        LaunchManager.ChangeState<WaitingLogin>();
        EventManager.SendEvent(ConnectionEvents.LogoutSuccess);
    }

    public static void HandlePushSystemData(PushSystemMessageProto data)
    {
        switch (data.MessageType)
        {
            case PushSystemMessageType.OtherLogin:
                End(NetManager.PushAccount);
                break;
            case PushSystemMessageType.Kick:
                End(data.MessageContent ?? "");
                break;
            case PushSystemMessageType.ServerMaintenance:
                End(NetManager.ServerMaintenance);
                break;
            case PushSystemMessageType.Marquee:
                EventManager.SendEvent(TipEvents.MarqueePushSystemMessageType, data.MessageContent ?? "");
                break;
        }
    }

    /// <summary>Shows the service's announcement for all players as a running line. It is often empty.</summary>
    public static async Task CheckIsShowFloatAnnouncement() =>
        EventManager.SendEvent(TipEvents.MarqueePushSystemMessageType, (await GetNotice()).marquee ?? "");

    internal static Task<Notice> GetNotice() => PlatformService.Ask<Notice>("/notice", "");

    /// <summary>Changes the level of this player's log at the request of an administrator.</summary>
    static void SwitchLog(AdminGMNtf request)
    {
        if (request.Cmd == "OpenLog")
            MLog.SetLogLevel(request.Parms == "1" ? Core.Logging.LogLevel.Debug : Core.Logging.LogLevel.Info);
    }

    /// <summary>Shows why the server ends the session. The server closes the connection next, and the client must not reconnect.</summary>
    static void End(string reason)
    {
        NetManager.isPushSystem = true;
        PopupManager.Show(new PopupInfoResult(reason, ReturnToWaitingLogin));
    }

    static async Task Enter<T>(string path, Func<string, T> account, LoginRoutine routine)
    {
        if (isLoggingIn)
            throw new InvalidOperationException("#登录中");
        isLoggingIn = true;
        var result = "LoginFailed";
        // The player can choose another server while the login is running.
        var server = PlatformService.Address;
        try
        {
            // Runs on another thread, because reading files, encryption and the first use of a JSON type are slow.
            var request = await Task.Run(() => JsonSerializer.Serialize(account(server)));
            await LoginHandle(server, await PlatformService.Ask<LoginRes>(path, request, server), routine);
            result = "LoginSuccess";
        }
        finally
        {
            isLoggingIn = false;
            Trace.PostEvent(result);
        }
    }

    static async Task LoginHandle(string server, LoginRes login, LoginRoutine routine)
    {
        if (login.code is not (0 or 1))
        {
            if (login.code != LoginCodes.Maintenance)
                ClearLoginInfo();
            var reason = NetManager.GetStringByServerErrorCode(login.code) ?? (login.msg is { Length: > 0 } told ? told : "#登录被拒绝");
            throw login.code is LoginCodes.Maintenance or Closed ? new MaintenanceException(reason) : new IOException(reason);
        }
        RoleManager.user_id = login.user_id;
        var account = NetManager.proof = new AuthenticateUserReq { UserId = login.user_id, Token = login.token ?? "" };
        PlatformService.LoggedIn(server, account);
        if (!await NetManager.Connect(login.addr ?? ""))
            throw new IOException(NetManager.KnownServers.TakeDoubt() ?? Phrase.Of("无法连接游戏服务器 {0}", login.addr));
        var proof = await NetCmd.AuthenticateUser(account);
        if (!proof.IsOk())
            throw NetManager.Fault("登录失败", proof.Error);
        Trace.SetUserInfo($"{login.user_id}", login.name ?? "", "", 0, $"{routine}");
        Trace.SetIP(proof.Data.Ip ?? "");
        Trace.ProfileSignIn($"{login.user_id}");
        await Task.Run(() => Remember(new StoredLogin(KnownServers.NameOf(new Uri(server)),
            new ReqReLoginJson(login.user_id, login.access_token ?? "", routine))));
        MLog.Info?.Log(LogModule.Login + "登录成功");
        AgeCheck.Watch().Forget();
    }

    /// <summary>Saves the login. If that fails, the player has to log in again next time.</summary>
    static void Remember(StoredLogin login)
    {
        try
        {
            loginInfo.Write(JsonSerializer.Serialize(login));
        }
        catch (Exception fault) when (fault is IOException or UnauthorizedAccessException)
        {
            MLog.Warning?.Log(LogModule.Login + "The login can't be saved: " + fault.Message);
        }
    }

    /// <summary>Registers the handlers for server messages, which can arrive as soon as there is a connection.</summary>
    protected override Task OnInit()
    {
        Listen(GatewayCmd.PushSystemMessage, HandlePushSystemData);
        Listen(LogicCmd.PushSystemMessage, HandlePushSystemData);
        Listen(LogicCmd.UpdateUserLogicData, UserRecords.UpdateUserLogicData);
        Listen(SceneCmd.UpdateUserData, UserRecords.UpdateUserData);
        Listen(LogicCmd.SwitchSceneNtf, SwitchScene.Start);
        Listen(SceneCmd.AdminGmNtf, SwitchLog);
        Listen(LogicCmd.NotifyMailboxState, RedDotManager.OnMailboxState);
        return Task.CompletedTask;
    }
}
