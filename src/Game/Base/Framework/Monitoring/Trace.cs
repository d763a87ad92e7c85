using System.Globalization;

namespace Veyra.Base.Framework;

/// What happens to the player, for who wants to know how the game is played. Nothing of it leaves the machine before he has
/// agreed, and then only to the server on which he plays. Main thread only.
public static class Trace
{
    static string deviceSummary = "";

    public static TraceInfo Info { get; private set; } = new();

    public static bool IsSignedIn => Info.userId != "";

    /// The player has agreed.
    public static void Init(string channelId, string appVersion)
    {
        Info = Info with { channelId = channelId, appVersion = appVersion };
        LogUploader.Init();
    }

    /// The time in whole seconds since 1970; that of this machine when none is given. The attributes belong to the report from
    /// now on.
    public static void PostEvent(string eventName, string? ts = null, IReadOnlyDictionary<string, string>? attributes = null)
    {
        ts ??= DateTimeOffset.UtcNow.ToUnixTimeSeconds().ToString(CultureInfo.InvariantCulture);
        if (MLog.Info is { } log)
        {
            var line = LogModule.Global + "Trace: " + eventName + " " + ts;
            if (attributes != null)
                foreach (var (key, value) in attributes)
                    line = line + ", " + key + ": " + value;
            log.Log(line);
        }
        LogUploader.UploadLog(new TraceEvent(eventName, ts, attributes, Info));
    }

    /// What is empty stays as it was, here and below.
    public static void SetDeviceInfo(string userOS, string userNetwork, string userDeviceId) => Info = Info with
    {
        userOS = Or(userOS, Info.userOS), userNetwork = Or(userNetwork, Info.userNetwork), userDevice = GetSystemInfo(),
        userDeviceId = Or(userDeviceId, Info.userDeviceId),
    };

    public static void SetUserInfo(string userId, string userName, string gender, int age, string platform) => Info = Info with
    {
        userId = Or(userId, Info.userId), userName = Or(userName, Info.userName), userGender = Or(gender, Info.userGender),
        userAge = age == 0 ? Info.userAge : $"{age}", userPlatform = Or(platform, Info.userPlatform),
    };

    public static void SetRoleInfo(string roleName) => Info = Info with { roleName = Or(roleName, Info.roleName) };

    /// As the server sees it.
    public static void SetIP(string ip) => Info = Info with { ip = Or(ip, Info.ip) };

    public static void ProfileSignIn(string userId)
    {
        Info = Info with { userId = userId };
        PostEvent("ProfileSignIn");
    }

    public static void ProfileSignOff()
    {
        PostEvent("ProfileSignOff");
        Info = Info with { userId = "" };
    }

    /// How fast this server answers is told from now on, each time after so many seconds.
    public static void ResetCls(string host, int port, int interval) => NetworkMonitor.Start(host, port, interval);

    /// One line about the machine, the same for the whole run.
    public static string GetSystemInfo() => deviceSummary != "" ? deviceSummary : deviceSummary = string.Join('|',
        "设备型号:" + DeviceInfo.Model,
        "设备名称:" + DeviceInfo.Name,
        "设备类型:Desktop",
        "系统类型:" + (OperatingSystem.IsWindows() ? "Windows" : OperatingSystem.IsMacOS() ? "macOS" : "Linux"),
        "系统版本:" + DeviceInfo.OperatingSystem,
        $"内存容量:{DeviceInfo.MemoryMegabytes}MB",
        "CPU型号:" + DeviceInfo.Processor,
        $"CPU核心数:{DeviceInfo.ProcessorCount}核",
        FormattableString.Invariant($"CPU频率:{DeviceInfo.ProcessorFrequency:F0}MHz"),
        $"显存大小:{DeviceInfo.GraphicsMemoryMegabytes}MB",
        "显卡:" + DeviceInfo.GraphicsCard,
        "设备ID:" + DeviceId.Value);

    static string Or(string text, string known) => text == "" ? known : text;
}
