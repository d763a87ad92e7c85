namespace Veyra.Base.Framework;

/// The settings of this start. The program sets them before anything else of the game runs.
public static class Define
{
    public static EProjectType projectType;

    /// How good the picture is. The settings choose it.
    public static PresetQuality presetQuality;

    public static EPlatformType platformType = EPlatformType.Standalone;
    public static EPlayMode playMode;
    public static string defaultPackageName = "GameplayPackage";
    public static string audioPackageName = "GameplayAudioPackage";
    public static bool isGameInitialized;

    /// In the city, not at the title or on the way.
    public static bool isPlaying;

    public static string appVersion = "";
    public static string assetVersion = "";
    public static bool openTraffic = true;

    /// Of who never chose one.
    public static EGameLanguage language = EGameLanguage.Auto;
    public static bool isPublisherAuditVersion;
}

public enum EProjectType { Editor, Bundle }

public enum EPlatformType { Standalone = 1, Mobile = 2, Web = 4 }

/// Where the asset packages come from.
public enum EPlayMode { EditorSimulate, Offline, Host, Web }
