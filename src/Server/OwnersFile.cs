/*
 * Keeps a settings object in step with its file by polling: Now compares the file's write time
 * with the last one seen, and calls Read only if they differ. The constructor writes the standard
 * content if nothing exists at the path.
 */
using System.Text.Encodings.Web;
using System.Text.Json;

namespace Veyra.Server;

/// <summary>A JSON file in the data folder that the server's owner edits. It is read again whenever it has changed.</summary>
sealed class OwnersFile<T> where T : class
{
    static readonly JsonSerializerOptions options = new()
    {
        WriteIndented = true, Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping,
        ReadCommentHandling = JsonCommentHandling.Skip, AllowTrailingCommas = true,
    };

    readonly Lock reading = new();
    readonly string file;
    readonly T standard;
    DateTime written;
    T said;

    internal OwnersFile(string file, T standard)
    {
        this.file = file;
        this.standard = said = standard;
        if (!Path.Exists(file))
            File.WriteAllText(file, JsonSerializer.Serialize(standard, options));
    }

    internal T Now
    {
        get
        {
            lock (reading)
            {
                // Any difference counts, so putting back an older copy is noticed too.
                if (File.GetLastWriteTimeUtc(file) is var time && time != written)
                    Read(time);
                return said;
            }
        }
    }

    void Read(DateTime time)
    {
        // Noted before parsing, so a broken file is logged once per change and not at every
        // access.
        written = time;
        try
        {
            // A file that holds just the JSON word null gives the standard content.
            said = JsonSerializer.Deserialize<T>(File.ReadAllText(file), options) ?? standard;
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException or JsonException)
        {
            Log.Warning($"{file} can't be read, so its last valid content stays in use: {exception.Message}");
        }
    }
}
