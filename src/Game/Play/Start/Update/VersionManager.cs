namespace Veyra.Play.Start.Update;

/// Which version of the program and of its packages is played, and the checks that keep both up to date.
public static class VersionManager
{
    /// The asset host, with the folder of this platform.
    public static string hostServerIP = "";

    public static string appVersion = "";

    /// Counts up with each release.
    public static int appVersionCode;

    /// The newest of the packages' versions, once they are up to date.
    public static string assetVersion = "";

    /// The version service wants nothing to be downloaded that isn't needed.
    public static bool close_hot_update;

    internal static Task CheckAppVersionAsync(SplashScreenPanel splash) => AppPatchOperation.Run(splash);

    /// A game that runs from its sources has nothing newer to find.
    internal static async Task CheckAssetVersion(SplashScreenPanel splash)
    {
        if (Define.playMode == EPlayMode.Host)
            assetVersion = await new AssetPatchOperation(splash).Run();
    }
}
