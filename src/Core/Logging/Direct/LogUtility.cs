/*
 * Keeps the optional error table of one run. Initialize deletes expired logs, closes a table that
 * is still open and, if requested, opens a new file, writes the header and then subscribes
 * LogCallBack to the engine's log. From then on, errors become rows of padded cells, until
 * ApplicationQuit unsubscribes and closes the file. The static logFile is null whenever no table
 * is open, and Write then does nothing.
 */
using System.Globalization;
using System.Text;

namespace Core.Logging.Direct;

/// <summary>
/// Writes the engine's errors to a table in a separate file, which begins with a description of the computer. Players can send it in.
/// </summary>
public static class LogUtility
{
    const int DaysToKeep = 3;
    const int StackTraceSpacing = 128;

    static LogFile? logFile;

    public static string DirectoryPath => Path.Combine(DataFolder.Path, "Log");

    /// <summary>Deletes old logs, and starts a new one if requested.</summary>
    public static void Initialize(bool isUseLogOnText)
    {
        CleanupOldLogs(DaysToKeep);
        // Without this, a second call would subscribe LogCallBack twice and write each error
        // twice.
        ApplicationQuit();
        if (!isUseLogOnText)
            return;
        logFile = new LogFile(Path.Combine(DirectoryPath, $"{DateTime.Now:yyyy_MM_dd_HH_mm_ss}.log"));
        Write(SystemInfo());
        Write(Cell("DATE", 14) + Cell("TIME", 12) + Cell("TYPE", 10) + Cell("STACK TRACE", StackTraceSpacing) + Cell("MESSAGE", 1));
        Log.Written += LogCallBack;
    }

    /// <summary>
    /// Goes by creation time, and also matches the files that Core.Logging.FileLog writes to this
    /// folder with the same extension.
    /// </summary>
    public static void CleanupOldLogs(int daysToKeep)
    {
        if (!Directory.Exists(DirectoryPath))
            return;
        foreach (var file in Directory.EnumerateFiles(DirectoryPath, "*.log"))
            if (File.GetCreationTime(file) < DateTime.Now.AddDays(-daysToKeep))
                try { File.Delete(file); }
                catch (IOException) { /* Another program has the file open. The next start tries again. */ }
    }

    public static void ApplicationQuit()
    {
        Log.Written -= LogCallBack;
        logFile?.Dispose();
        logFile = null;
    }

    /// <summary>
    /// Core.LogLevel is spelled out because this namespace has its own LogLevel, in which Error has
    /// a lower value than Info.
    /// </summary>
    static void LogCallBack(Core.LogLevel level, string text, Exception? exception)
    {
        if (level < Core.LogLevel.Error)
            return;
        var now = DateTime.Now;
        // The order matters: spaces go first, then line breaks become spaces, so that frames stay
        // apart. The frames "at A" and "at B" give "atA atB".
        var trace = (exception?.StackTrace ?? "").Replace(" ", "").Replace('\n', ' ');
        Write(Cell(now.ToString("yyyy/MM/dd", CultureInfo.InvariantCulture), 14) + Cell(now.ToString("T"), 12) + Cell(level.ToString(), 10)
            + Cell(trace[..Math.Min(trace.Length, StackTraceSpacing - 4)], StackTraceSpacing) + Cell(text, 1));
    }

    static void Write(string line) => logFile?.Write(line);

    /// <summary>
    /// The brackets and the space take three characters, so DATE with width 14 is padded to 11 and
    /// fills 14 before the tab. Longer text isn't cut but gets one space after it, so the caller
    /// shortens the trace to 124 to keep the column aligned.
    /// </summary>
    static string Cell(string text, int width) => $"[ {text.PadRight(Math.Max(width - 3, text.Length + 1))}]\t";

    static string SystemInfo()
    {
        var stars = new string('*', 105);
        var now = DateTime.Now;
        return new StringBuilder()
            .AppendLine($"{stars}start")
            .AppendLine($"By: {DeviceInfo.Name}")
            .AppendLine($"{now.Year}年{now.Month}月{now.Day}日  {now.Hour}:{now.Minute}:{now.Second}")
            .AppendLine()
            .AppendLine($"操作系统:  {DeviceInfo.OperatingSystem}")
            .AppendLine($"系统内存大小:  {DeviceInfo.MemoryMegabytes}")
            .AppendLine($"设备模型:  {DeviceInfo.Model}")
            .AppendLine($"设备唯一标识符:  {DeviceId.Value}")
            .AppendLine($"处理器数量:  {DeviceInfo.ProcessorCount}")
            .AppendLine($"处理器类型:  {DeviceInfo.Processor}")
            .AppendLine($"显卡标识符:  {DeviceInfo.GraphicsCardId}")
            .AppendLine($"显卡名称:  {DeviceInfo.GraphicsCard}")
            .AppendLine($"显卡厂商标识符:  {DeviceInfo.GraphicsVendorId}")
            .AppendLine($"显卡厂商:  {DeviceInfo.GraphicsVendor}")
            .AppendLine($"显卡版本:  {DeviceInfo.GraphicsVersion}")
            .AppendLine($"显存大小:  {DeviceInfo.GraphicsMemoryMegabytes}")
            .AppendLine($"显卡着色器级别:  {DeviceInfo.ShaderLevel}")
            .AppendLine("是否支持内置阴影:  True")
            .AppendLine($"{stars}end")
            .AppendLine()
            .ToString();
    }
}
