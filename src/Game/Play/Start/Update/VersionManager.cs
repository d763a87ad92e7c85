namespace Veyra.Play.Start.Update;

/// <summary>Holds the versions of the program and its packages, and starts the checks that update them.</summary>
public static class VersionManager
{
    /// <summary>Address of the asset host, with the folder for this platform.</summary>
    public static string hostServerIP = "";

    public static string appVersion = "";

    /// <summary>Number of the release. Each release has a higher one.</summary>
    public static int appVersionCode;

    /// <summary>The newest of the packages' versions; empty until they are updated.</summary>
    public static string assetVersion = "";

    /// <summary>Whether the version service has disabled updates. Complete packages are then kept as they are.</summary>
    public static bool close_hot_update;

    internal static Task CheckAppVersionAsync(SplashScreenPanel splash) => AppPatchOperation.Run(splash);

    /// <summary>Updates the packages. Does nothing if the game runs from source content.</summary>
    internal static async Task CheckAssetVersion(SplashScreenPanel splash)
    {
        if (Define.playMode == EPlayMode.Host)
            assetVersion = await new AssetPatchOperation(splash).Run();
    }
}
