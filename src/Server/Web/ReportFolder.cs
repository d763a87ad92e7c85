using Microsoft.AspNetCore.Http;

namespace Veyra.Server.Web;

/// <summary>
/// Stores what clients send as files in one folder, with names that begin with the time. When the folder is full, it deletes the oldest
/// files or refuses new ones.
/// </summary>
sealed class ReportFolder(TimeProvider clock, string folder)
{
    readonly Lock writing = new();
    long size = -1;
    int count;

    /// <summary>Maximum size of the folder in bytes.</summary>
    internal long Room { get; init; } = 500 << 20;

    /// <summary>
    /// True if a full folder refuses new files instead of deleting old ones, so that a stranger can't push out other players' reports.
    /// </summary>
    internal bool KeepsOld { get; init; }

    internal DateTimeOffset Now => clock.GetUtcNow();

    internal string NewName(string kind) => $"{Now:yyyy-MM-dd_HH-mm-ss}_{Interlocked.Increment(ref count)}.{kind}";

    internal static async Task<byte[]> Read(HttpContext context)
    {
        var body = new MemoryStream();
        await context.Request.Body.CopyToAsync(body, context.RequestAborted);
        return body.ToArray();
    }

    /// <summary>Appends to the file, or creates it. Returns false if it can't be stored.</summary>
    internal bool Keep(string name, byte[] report)
    {
        lock (writing)
            try
            {
                if (size < 0)
                    OwnFolder.Close(folder);
                else
                    OwnFolder.Make(folder);
                // The size is measured again when the folder seems full, because the owner may have deleted some files.
                if (size < 0 || size + report.Length > Room)
                    size = new DirectoryInfo(folder).GetFiles().Sum(static file => file.Length);
                if (KeepsOld && size + report.Length > Room)
                    return false;
                using (var file = new FileStream(Path.Combine(folder, name), FileMode.Append))
                    file.Write(report);
                size += report.Length;
                if (size > Room)
                    MakeRoom();
                return true;
            }
            catch (Exception fault) when (fault is IOException or UnauthorizedAccessException)
            {
                Log.Warning($"A report can't be stored: {fault.Message}");
                return false;
            }
    }

    void MakeRoom()
    {
        foreach (var file in new DirectoryInfo(folder).GetFiles().OrderBy(static file => file.Name, StringComparer.Ordinal))
        {
            if (size <= Room)
                return;
            size -= file.Length;
            file.Delete();
        }
    }
}
