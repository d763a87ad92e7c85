using System.Globalization;
using System.Net;
using System.Net.NetworkInformation;
using System.Text.Json;
using Engine.Interface;

namespace Veyra.Play.Feedback;

/// <summary>Sends reports and their pictures. Both feedback forms use it.</summary>
static class FeedbackSender
{
    internal const int MaxPhoneNumberLength = 11, MaxQQLength = 12;

    /// <summary>Number of lines from the end of the log that go with a report.</summary>
    const int LogLines = 400;

    const string Address = "/platform/feedback/";

    /// <summary>
    /// Sends a report with the end of the log, and uploads the record of the player's latest actions. Returns false if the server refuses
    /// the report.
    /// </summary>
    internal static async Task<bool> Send(int type, string content, string phone, string qq, IReadOnlyList<string> medias)
    {
        var user = DataManager.Player?.BaseInfo?.Id ?? 0;
        var version = Define.assetVersion == "" ? Define.appVersion : Define.assetVersion;
        if (ClientOperationUtility.SaveToFile())
            ClientOperationUtility.UploadFile(ClientOperationUtility.FilePath,
                (int)Define.platformType, DateTimeOffset.UtcNow.ToUnixTimeSeconds(),
                version, $"{user}").Forget();
        _ = long.TryParse(qq, NumberStyles.None, CultureInfo.InvariantCulture, out var number);
        var report = new Feedback((long)user, type, content, phone, "", number, medias, Trace.GetSystemInfo(), version, Trace.Info.ip,
            NetworkKind(), MLog.LastLines(LogLines));
        var status = await LogUploader.Send(Address, JsonSerializer.SerializeToUtf8Bytes(report));
        if (status == HttpStatusCode.OK)
            return true;
        MLog.Error?.Log(LogModule.UI + "反馈提交失败: " + (status?.ToString() ?? "no answer"));
        MuiUtil.Refuse(status == HttpStatusCode.TooManyRequests ? "#今天的反馈已经够多了" : "#反馈提交失败");
        return false;
    }

    /// <summary>
    /// Uploads a picture and returns its name on the server. Returns null, and logs the reason, if the server refuses it.
    /// </summary>
    internal static async Task<string?> SendPicture(string file, Action<float> progress)
    {
        var (status, answer) = await LogUploader.SendFile(Address + "upload", file, progress);
        if (status != HttpStatusCode.OK)
        {
            MLog.Error?.Log(LogModule.UI + "上传失败: " + (status?.ToString() ?? answer));
            return null;
        }
        var reply = JsonSerializer.Deserialize<HttpJson>(answer);
        if (reply is { code: 0, data.path: { } path })
            return path;
        MLog.Error?.Log(LogModule.UI + "上传失败: " + (reply?.msg ?? ""));
        return null;
    }

    /// <summary>Removes everything but digits from a text field while the player types, and limits their number.</summary>
    internal static void KeepDigits(MTextField field, int most) => field.On<ValueChangedEvent<string>>(change =>
    {
        var digits = string.Concat(change.New.Where(char.IsAsciiDigit).Take(most));
        if (digits != change.New)
            field.Value = digits;
    });

    static string NetworkKind()
    {
        foreach (var way in NetworkInterface.GetAllNetworkInterfaces())
            if (way is { OperationalStatus: OperationalStatus.Up, NetworkInterfaceType: not NetworkInterfaceType.Loopback })
                return way.NetworkInterfaceType is NetworkInterfaceType.Wwanpp or NetworkInterfaceType.Wwanpp2 ? "移动数据" : "WiFi";
        return "未知";
    }
}
