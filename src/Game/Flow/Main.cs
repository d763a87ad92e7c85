using Veyra.Framework.Core;
using Veyra.Gameplay.Flow;

namespace Veyra.Gameplay;

/// The game itself, once its files are up to date.
public static class Main
{
    /// The callback takes the update screen away, as soon as the game has a picture of its own.
    public static async Task Start(Func<Task> overCallback)
    {
        Define.assetVersion = Update.VersionManager.assetVersion;
        ManagerCenter.CreateInstance();
        await LaunchManager.CreateInstance();
        LaunchManager.Start(overCallback);
    }
}
