namespace Veyra.Play.Start;

/// <summary>State after a fault on the way into the city. The player reads the reason, and tries again or returns to the title.</summary>
public sealed class CheckException : GameState
{
    internal static string Fault { get; set; } = "";

    /// <summary>Whether the next login continues into the city without a click.</summary>
    internal static bool IsTryingAgain { get; set; }

    protected override async Task Work()
    {
        // Ends the session on the server, so that the next attempt starts from the beginning.
        LoginManager.Logout(needClearLoginInfo: false);
        CursorManager.ForceShowCursor();
        IsTryingAgain = await Here(Update.SplashPopUpsPanel.Ask("没能进入城市", Fault, "重试", "返回登录"));
        Update.NeededAssets.TryAgain();
        LaunchManager.ChangeState<WaitingLogin>();
    }
}
