namespace Veyra.Play.Start.Update;

/// <summary>Names of the game's packages.</summary>
public static class UpdateConfig
{
    /// <summary>Package with the update screens, which is needed before the others are updated.</summary>
    public const string UpdatePackageName = "UpdatePackage";

    public const string GameplayPackageName = "GameplayPackage";

    public static readonly string[] PackageNames =
        [UpdatePackageName, GameplayPackageName, "GameplayAudioPackage", "GameplayScriptPackage"];
}
