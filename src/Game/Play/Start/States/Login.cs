namespace Veyra.Play.Start;

/// <summary>State for a login with the player's account at the store. It lasts until the player continues into the city.</summary>
public class Login : GameState
{
    protected override async Task Work()
    {
        await Here(Update.AppPatchOperation.AskOnce());
        var server = PlatformService.Address;
        await Here(Enter());
        if (server != PlatformService.Address)
        {
            // The player has chosen another server in the meantime.
            LaunchManager.Leave();
            return;
        }
        HeartBeatManager.OpenPing();
        EventManager.SendEvent(StartEvents.LoginSuccess);
        if (!CheckException.IsTryingAgain)
            return;
        CheckException.IsTryingAgain = false;
        LaunchManager.Fire("LoginSuccess");
    }

    protected virtual Task Enter() => LoginManager.Login(LoginRoutine.TapTap);

    protected override void OnFault(Exception fault)
    {
        CheckException.IsTryingAgain = false;
        LaunchManager.Fire("LoginFail");
        EventManager.SendEvent(ConnectionEvents.LogoutSuccess);
        if (fault is MaintenanceException)
            EventManager.SendEvent(StartEvents.ServerMaintenance, fault.Message);
        else
            AskToTryAgain(fault.Message).Forget();
    }

    static async Task AskToTryAgain(string fault)
    {
        if (await SplashPopUpsPanel.Ask("登录失败", fault, "取消", "重试"))
            LaunchManager.Fire(LoginManager.CheckHasLoginInfo() == null ? "StartLogin" : "ReLogin");
    }
}
