using System.Text.Json;

namespace Veyra.Base.Framework;

/// <summary>Reads the built-in text "appConfig", which holds the program's version and the asset servers of each region.</summary>
public sealed class AppConfigManager : BaseManager<AppConfigManager>
{
    static readonly JsonSerializerOptions options = new() { IncludeFields = true };

    AppConfig? appConfig;

    /// <summary>Returns a text that is built into the program, or null if there is none with this name.</summary>
    public static Func<string, string?> ReadBuiltInText { get; set; } = static _ => null;

    public static string AppVersion => Config.appVersion;

    public static RegionConfig InnerRegionConfig => Config.innerRegionConfig;

    public static RegionConfig OuterRegionConfig => Config.outerRegionConfig;

    static AppConfig Config => p_instance?.appConfig ?? throw new InvalidOperationException("The app configuration was not read.");

    protected override Task OnInit()
    {
        if (ReadBuiltInText("appConfig") is { } text)
            appConfig = JsonSerializer.Deserialize<AppConfig>(text, options);
        else
            MLog.Error?.Log(LogModule.Asset + "AppConfigManager OnInit: Resource/appConfig.txt is dont exist");
        return Task.CompletedTask;
    }

    public sealed class AppConfig
    {
        public RegionConfig innerRegionConfig = new();
        public RegionConfig outerRegionConfig = new();
        public string appVersion = "";
    }

    public sealed class RegionConfig
    {
        public string assetUrl = "";
    }
}
