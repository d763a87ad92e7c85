namespace Veyra.Play.Start.Update;

/// The packages of which the game consists.
public static class UpdateConfig
{
    /// What is seen and heard before the others are up to date.
    public const string UpdatePackageName = "UpdatePackage";

    public const string GameplayPackageName = "GameplayPackage";

    public static readonly string[] PackageNames =
        [UpdatePackageName, GameplayPackageName, "GameplayAudioPackage", "GameplayScriptPackage"];
}
