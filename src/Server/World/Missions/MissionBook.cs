using System.Text.Json;
using System.Text.Json.Serialization;
using Veyra.Server.Authored;

namespace Veyra.Server.World;

/// <summary>
/// All missions by number, as the builder has written them. The file is read again when it changes; missions already being played keep
/// their old version.
/// </summary>
sealed class MissionBook(string file)
{
    static readonly JsonSerializerOptions options = new()
    {
        IncludeFields = true, AllowOutOfOrderMetadataProperties = true,
        Converters = { new JsonStringEnumConverter(), new VectorConverter() },
    };

    byte[] text = [];
    DateTime written;

    internal Dictionary<int, MissionFile> All { get; private set; } = [];

    /// <summary>Reads the file if it has changed. Returns true if the missions are different now.</summary>
    internal bool Look()
    {
        if (File.GetLastWriteTimeUtc(file) is var time && time == written || !File.Exists(file))
            return false;
        try
        {
            var now = File.ReadAllBytes(file);
            written = time;
            if (now.AsSpan().SequenceEqual(text))
                return false;
            All = JsonSerializer.Deserialize<MissionFile[]>(now, options)!.ToDictionary(static mission => mission.Number);
            text = now;
            return true;
        }
        catch (Exception exception) when (exception is IOException or JsonException or ArgumentException)
        {
            Log.Warning($"{file} can't be read, so the earlier missions stay in use: {exception.Message}");
            return false;
        }
    }
}
