using System.Text.Json;

namespace City.Interaction;

/// <summary>
/// Makes the timelines of the club's dancers: the dances, which follow each other for the length of their music, and the rest between two
/// rounds.
/// </summary>
static class StageTimelines
{
    /// <summary>Seconds of one bar of the music.</summary>
    const float Bar = 4 * 60f / 122;

    /// <summary>Seconds in which one dance blends into the next.</summary>
    const float Blend = 0.5f;

    static readonly (string Name, int Bars)[] dances = [("DanceSway", 8), ("DanceStep", 8), ("DanceReach", 8), ("DanceStep", 4),
        ("DanceSway", 4)];

    internal static void Add(IOutput output)
    {
        var clips = new List<object>();
        var start = 0f;
        foreach (var (name, bars) in dances)
        {
            // Each dance goes on until the next one is fully blended in. The last one is followed by the first.
            var isLast = clips.Count == dances.Length - 1;
            clips.Add(Movement(name, start, bars * Bar + (isLast ? 0 : Blend), clips.Count == 0 ? 0 : Blend));
            start += bars * Bar;
        }
        Write("Dances", clips);
        Write("Rest", [Movement("PoseBow", 0, 2.4f, 0.3f), Movement("Idle", 2.1f, 14, 0.3f)]);

        void Write(string name, IEnumerable<object> movements)
        {
            var track = new Dictionary<string, object> { ["$type"] = "AnimationTrack", ["Name"] = "Dancer", ["Clips"] = movements };
            output.AddText($"Club/{name}.asset", JsonSerializer.Serialize(new Dictionary<string, object>
                { ["$type"] = "TimelineAsset", ["Tracks"] = new[] { track } }), "data");
        }
    }

    static Dictionary<string, object> Movement(string name, float start, float length, float fadeIn) => new()
    {
        ["Start"] = start, ["Length"] = length, ["FadeIn"] = fadeIn,
        ["Asset"] = new Dictionary<string, object> { ["$type"] = "AnimationAsset", ["Clip"] = $"People/Woman/{name}.clip" },
    };
}
