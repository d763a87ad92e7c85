using System.Text.Json;
using Engine;
using Veyra.Framework.Core;
using Veyra.MLogRuntime;
using Veyra.NetModule;

namespace Veyra.Gameplay.Flow;

/// From the login service to an open connection with the game server. Every failure comes back as a text for the player.
[StandIn("announcements, the age check and kicks")]
public sealed class LoginManager : BaseManager<LoginManager>
{
    /// The service has its reasons for these; the second also ends the stored login.
    const int Maintenance = 2001, Closed = 3001;

    static readonly SecretFile loginInfo = new("LoginInfo");
    static bool _isLoggingIn;

    public static bool CheckHasLoginInfo() => Stored() != null;

    public static void ClearLoginInfo() => loginInfo.Delete();

    /// With the login of the last start when there is one. Null when it worked.
    public static async Task<string?> Login()
    {
        if (_isLoggingIn)
            return "登录中 Still logging in";
        _isLoggingIn = true;
        try
        {
            return Stored() is { } stored
                ? await Ask("/re_login", JsonSerializer.Serialize(stored))
                : await Ask("/taptap_login", JsonSerializer.Serialize(StoreAccount.Get()));
        }
        catch (Exception exception)
        {
            MLog.Exception(exception, "Login");
            return exception.Message;
        }
        finally
        {
            _isLoggingIn = false;
        }
    }

    /// The next start begins at the login again.
    public static void Logout(bool needClearLoginInfo)
    {
        NetManager.Close();
        if (needClearLoginInfo)
            ClearLoginInfo();
    }

    static ReqReLoginJson? Stored() => loginInfo.Read() is { } text && JsonSerializer.Deserialize<ReqReLoginJson>(text) is { user_id: not 0, access_token.Length: > 0 } record ? record : null;

    static async Task<string?> Ask(string path, string body)
    {
        var login = await PlatformService.Ask<LoginRes>(path, body);
        if (login.code is not (0 or 1))
        {
            if (login.code != Maintenance)
                ClearLoginInfo();
            return login.msg is { Length: > 0 } ? login.msg : "登录被拒绝 The login was refused";
        }
        NetManager.Login = (login.user_id, login.token ?? "");
        if (!await NetManager.Connect(login.addr ?? ""))
            return "连接网关失败 The game server can't be reached";
        var proof = await NetCmd.AuthenticateUser(new AuthenticateUserReq { UserId = login.user_id, Token = login.token });
        if (!proof.IsOk())
            return "登录鉴权失败 " + proof.Error.msg;
        loginInfo.Write(JsonSerializer.Serialize(new ReqReLoginJson(login.user_id, login.access_token ?? "", LoginRoutine.TapTap)));
        MLog.Info?.Log(LogModule.Login + "登录成功");
        return null;
    }
}
