/*
 * Keeps the owner's notices in memory and reloads them when the file's write time changes. The
 * constructor writes the defaults if no file exists. Each use of Now checks the time under the
 * lock, so callers share one object between changes.
 */
using System.Text.Encodings.Web;
using System.Text.Json;
using Engine;

namespace Veyra.Server.Web;

sealed class NoticeBoard
{
    static readonly JsonSerializerOptions options = new() { WriteIndented = true, Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping, ReadCommentHandling = JsonCommentHandling.Skip, AllowTrailingCommas = true };

    readonly Lock door = new();
    readonly string file;
    /// <summary>
    /// Starts at DateTime.MinValue, so the first use of Now reads the file.
    /// </summary>
    DateTime written;
    Notices notices = new();

    internal NoticeBoard(string file)
    {
        this.file = file;
        if (!File.Exists(file))
            File.WriteAllText(file, JsonSerializer.Serialize(notices, options));
    }

    internal Notices Now
    {
        get
        {
            lock (door)
            {
                if (File.GetLastWriteTimeUtc(file) is var time && time != written)
                    Read(time);
                return notices;
            }
        }
    }

    void Read(DateTime time)
    {
        // Set before reading, so that a broken file is tried and logged once per change, not at
        // each request.
        written = time;
        try
        {
            notices = JsonSerializer.Deserialize<Notices>(File.ReadAllText(file), options) ?? new();
        }
        catch (Exception exception) when (exception is IOException or JsonException)
        {
            Log.Warning($"{file} can't be read, so what it said before holds on: {exception.Message}");
        }
    }
}
