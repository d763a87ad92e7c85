using System.Text.Json;

namespace City.Interaction;

/// What is danced in clubs, one dance after the other, as long as their piece of music; and how one rests between.
static class StageTimelines
{
    /// Seconds of a bar, and those from one dance into the next.
    const float Bar = 4 * 60f / 122, Blend = 0.5f;

    static readonly (string Name, int Bars)[] dances = [("DanceSway", 8), ("DanceStep", 8), ("DanceReach", 8), ("DanceStep", 4), ("DanceSway", 4)];

    internal static void Add(IOutput output)
    {
        var clips = new List<object>();
        var start = 0f;
        foreach (var (name, bars) in dances)
        {
            // It goes on below the next one until that is seen in full. The last one is the first again.
            var isLast = clips.Count == dances.Length - 1;
            clips.Add(Movement(name, start, bars * Bar + (isLast ? 0 : Blend), clips.Count == 0 ? 0 : Blend));
            start += bars * Bar;
        }
        Write("Dances", clips);
        Write("Rest", [Movement("PoseBow", 0, 2.4f, 0.3f), Movement("Idle", 2.1f, 14, 0.3f)]);

        void Write(string name, IEnumerable<object> movements) => output.AddText($"Club/{name}.asset", JsonSerializer.Serialize(new Dictionary<string, object>
        {
            ["$type"] = "TimelineAsset",
            ["Tracks"] = new[] { new Dictionary<string, object> { ["$type"] = "AnimationTrack", ["Name"] = "Dancer", ["Clips"] = movements } },
        }), "data");
    }

    static Dictionary<string, object> Movement(string name, float start, float length, float fadeIn) => new()
    {
        ["Start"] = start, ["Length"] = length, ["FadeIn"] = fadeIn,
        ["Asset"] = new Dictionary<string, object> { ["$type"] = "AnimationAsset", ["Clip"] = $"People/Woman/{name}.clip" },
    };
}
