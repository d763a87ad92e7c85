using Veyra.Framework.Manager;
using Veyra.NetModule;

namespace Veyra.Gameplay.Flow;

/// Something has failed on the way into the city. The player reads what, and tries again or goes back to the title.
public sealed class CheckException : GameState
{
    internal static string Fault { get; set; } = "";

    protected override async Task Work()
    {
        CursorManager.ForceShowCursor();
        var tryAgain = await Here(Update.SplashPopUpsPanel.Ask("没能进入城市", Fault, "重试", "返回登录"));
        await Here(GameWorld.Clear());
        if (tryAgain && NetManager.IsConnected)
            LaunchManager.ChangeState<LoadRole>();
        else
            LaunchManager.ChangeState<WaitingLogin>();
    }
}
