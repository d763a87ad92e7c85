namespace Veyra.Play.Start;

/// Something has failed on the way into the city. The player reads what, and tries again or stays at the title.
public sealed class CheckException : GameState
{
    internal static string Fault { get; set; } = "";

    /// After the next login he goes on into the city by himself.
    internal static bool IsTryingAgain { get; set; }

    protected override async Task Work()
    {
        // Whatever the server thinks of him, the next attempt begins anew.
        LoginManager.Logout(needClearLoginInfo: false);
        CursorManager.ForceShowCursor();
        IsTryingAgain = await Here(Update.SplashPopUpsPanel.Ask("没能进入城市", Fault, "重试", "返回登录"));
        Update.NeededAssets.TryAgain();
        LaunchManager.ChangeState<WaitingLogin>();
    }
}
