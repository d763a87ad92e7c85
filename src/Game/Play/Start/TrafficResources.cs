using System.IO.Compression;

namespace Veyra.Play.Start;

/// <summary>
/// Extracts the traffic's files from the program's archive on the first start. The folder only gets its final name when it is complete.
/// </summary>
public static class TrafficResources
{
    const string Name = "traffic";

    public static string GetTrafficResourcesPath() => Path.Combine(DataFolder.Path, Name);

    /// <summary>Extracts the files. A fault is logged, and the next start tries again.</summary>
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

    /// <summary>
    /// Extracts an archive, unless the folder exists already. Throws if an entry points outside of the folder; then nothing is extracted.
    /// </summary>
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
