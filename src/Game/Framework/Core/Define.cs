using Veyra.Framework.UI;

namespace Veyra.Framework.Core;

/// The settings of this start. The program sets them before anything else of the game runs.
public static class Define
{
    public static EProjectType projectType;
    public static EPlatformType platformType = EPlatformType.Standalone;
    public static EPlayMode playMode;
    public static string defaultPackageName = "GameplayPackage";
    public static string audioPackageName = "GameplayAudioPackage";
    public static bool isGameInitialized;
    public static string appVersion = "";
    public static string assetVersion = "";
    public static bool openTraffic = true;
    public static EGameLanguage language = EGameLanguage.Auto;
    public static bool isPublisherAuditVersion;
}

public enum EProjectType { Editor, Bundle }

public enum EPlatformType { Standalone = 1, Mobile = 2, Web = 4 }

/// Where the asset packages come from.
public enum EPlayMode { EditorSimulate, Offline, Host, Web }
