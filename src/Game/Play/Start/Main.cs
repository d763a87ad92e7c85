using Core.Logging.Direct;

namespace Veyra.Play.Start;

/// <summary>Starts the game itself after its files have been updated.</summary>
public static class Main
{
    /// <summary>
    /// Creates the managers and starts the state machine. The callback removes the update screen, as soon as the title is visible.
    /// </summary>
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
