namespace Veyra.Base.Framework;

/// <summary>Settings of the running program. They are set at startup, before any other code of the game runs.</summary>
public static class Define
{
    public static EProjectType projectType;

    /// <summary>Graphics quality, as chosen in the settings.</summary>
    public static PresetQuality presetQuality;

    public static EPlatformType platformType = EPlatformType.Standalone;
    public static EPlayMode playMode;
    public static string defaultPackageName = "GameplayPackage";
    public static string audioPackageName = "GameplayAudioPackage";
    public static bool isGameInitialized;

    /// <summary>Whether the player is in the city, and not at the title screen or loading.</summary>
    public static bool isPlaying;

    public static string appVersion = "";
    public static string assetVersion = "";
    public static bool openTraffic = true;

    /// <summary>The language used until the player chooses one.</summary>
    public static EGameLanguage language = EGameLanguage.Auto;
    public static bool isPublisherAuditVersion;
}

public enum EProjectType { Editor, Bundle }

public enum EPlatformType { Standalone = 1, Mobile = 2, Web = 4 }

/// <summary>Source of the asset packages.</summary>
public enum EPlayMode { EditorSimulate, Offline, Host, Web }
