using System.Text.Json;
using Veyra.Protocol;

namespace Veyra.Play.Start;

/// From the login service to an open connection with the game server, and back to the title when the server ends it.
/// A login that fails throws with a text for the player.
public sealed class LoginManager : BaseManager<LoginManager>
{
    /// The service has its reasons for these; the second also ends the stored login.
    const int Maintenance = 2001, Closed = 3001;

    static readonly SecretFile loginInfo = new("LoginInfo");
    static bool isLoggingIn;

    public static Task Login(LoginRoutine routine) => Enter("/taptap_login", StoreAccount.For, routine);

    public static Task ReLogin(ReqReLoginJson record) => Enter("/re_login", _ => record, record.routine);

    /// What is left of the last login on this server; null when the next one begins at the store.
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

    /// Back at the title he logs in anew.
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

    /// What the service wants everybody in the city to read. Often nothing.
    public static async Task CheckIsShowFloatAnnouncement() =>
        EventManager.SendEvent(TipEvents.MarqueePushSystemMessageType, (await GetNotice()).marquee ?? "");

    internal static Task<Notice> GetNotice() => PlatformService.Ask<Notice>("/notice", "");

    /// Who looks into a fault may have this player's log tell all for a while.
    static void SwitchLog(AdminGMNtf request)
    {
        if (request.Cmd == "OpenLog")
            MLog.SetLogLevel(request.Parms == "1" ? Core.Logging.LogLevel.Debug : Core.Logging.LogLevel.Info);
    }

    /// The connection goes next, and must not come back by itself.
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
        // He may choose another one meanwhile.
        var server = PlatformService.Address;
        try
        {
            // Files, ciphers and the first use of a type take long.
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
            if (login.code != Maintenance)
                ClearLoginInfo();
            var reason = NetManager.GetStringByServerErrorCode(login.code) ?? (login.msg is { Length: > 0 } told ? told : "#登录被拒绝");
            throw login.code is Maintenance or Closed ? new MaintenanceException(reason) : new IOException(reason);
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

    /// Without room on the disk he only has to log in again next time.
    static void Remember(StoredLogin login)
    {
        try
        {
            loginInfo.Write(JsonSerializer.Serialize(login));
        }
        catch (Exception fault) when (fault is IOException or UnauthorizedAccessException)
        {
            MLog.Warning?.Log(LogModule.Login + "The login isn't kept: " + fault.Message);
        }
    }

    /// The server may have something to say from the first moment on.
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
