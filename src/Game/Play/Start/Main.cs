using Core.Logging.Direct;

namespace Veyra.Play.Start;

/// The game itself, once its files are up to date.
public static class Main
{
    /// The callback takes the update screen away, as soon as the game has a picture of its own.
    public static async Task Start(Func<Task> overCallback)
    {
        Define.assetVersion = Update.VersionManager.assetVersion;
        Core.Logging.Direct.MLog.Enable();
        Core.Logging.Direct.MLog.SetLogLevel(Core.Logging.Direct.LogLevel.Error);
        ManagerCenter.CreateInstance();
        await LaunchManager.CreateInstance();
        LaunchManager.Start(overCallback);
        LogUtility.Initialize(isUseLogOnText: true);
    }
}
