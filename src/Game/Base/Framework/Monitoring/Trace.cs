using System.Globalization;

namespace Veyra.Base.Framework;

/// <summary>
/// Reports usage events, which show how the game is played. Nothing is sent before the player has agreed, and then only to the server on
/// which the player plays. Main thread only.
/// </summary>
public static class Trace
{
    static string deviceSummary = "";

    public static TraceInfo Info { get; private set; } = new();

    public static bool IsSignedIn => Info.userId != "";

    /// <summary>Starts sending events. Called once the player has agreed.</summary>
    public static void Init(string channelId, string appVersion)
    {
        Info = Info with { channelId = channelId, appVersion = appVersion };
        LogUploader.Init();
    }

    /// <summary>
    /// Reports an event. The time is given in whole seconds since 1970; the default is now. The attributes must not be changed afterwards.
    /// </summary>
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

    /// <summary>Sets the information about the device. An empty value leaves the previous one unchanged.</summary>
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

    /// <summary>Sets the player's IP address, as seen by the server.</summary>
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

    /// <summary>Starts measuring the response time of this server. It is reported every <paramref name="interval"/> seconds.</summary>
    public static void ResetCls(string host, int port, int interval) => NetworkMonitor.Start(host, port, interval);

    /// <summary>Returns one line that describes the machine. It doesn't change during a run.</summary>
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
