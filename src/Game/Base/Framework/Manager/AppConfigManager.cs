using System.Text.Json;

namespace Veyra.Base.Framework;

/// The text "appConfig" that is built into the program: its version, and where each region takes its assets from.
public sealed class AppConfigManager : BaseManager<AppConfigManager>
{
    static readonly JsonSerializerOptions options = new() { IncludeFields = true };

    AppConfig? appConfig;

    /// Gives a text that is built into the program, or null.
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
