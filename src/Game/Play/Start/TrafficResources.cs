using System.IO.Compression;

namespace Veyra.Play.Start;

/// Unpacks the traffic's files that came with the program, once. The folder has its name only when it is whole.
public static class TrafficResources
{
    const string Name = "traffic";

    public static string GetTrafficResourcesPath() => Path.Combine(DataFolder.Path, Name);

    /// What goes wrong is noted, and tried again next time.
    public static async Task DecompressTrafficResourcesAsync()
    {
        try
        {
            await Task.Run(() => ExtractZipFile(Path.Combine(AppContext.BaseDirectory, $"{Name}.zip"), GetTrafficResourcesPath()));
        }
        catch (Exception exception) when (exception is IOException or InvalidDataException or UnauthorizedAccessException)
        {
            MLog.Error?.Log(LogModule.Start + $"{Name}.zip can't be unpacked: {exception.Message}");
        }
    }

    /// Entries that lead out of the folder are refused, and nothing of such an archive stays.
    public static void ExtractZipFile(string zipFilePath, string extractPath)
    {
        if (Directory.Exists(extractPath))
            return;
        var half = $"{extractPath}.{Guid.NewGuid():N}";
        try
        {
            ZipFile.ExtractToDirectory(zipFilePath, half);
            Directory.Move(half, extractPath);
        }
        finally
        {
            if (Directory.Exists(half))
                Directory.Delete(half, recursive: true);
        }
    }
}
