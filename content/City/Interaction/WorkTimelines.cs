using System.Text.Json;

namespace City.Interaction;

/// <summary>Makes the timelines of players who force things open. They work, mostly on one knee, until the key game is won.</summary>
static class WorkTimelines
{
    const string Events = "Things/Events";

    /// <summary>Seconds of the movement, which repeats.</summary>
    const float Round = 1.2f;

    /// <summary>Seconds from kneeling down to the start of the key game.</summary>
    const float Before = 0.6f;

    /// <summary>Seconds from the end of the game until the player stands again.</summary>
    const float After = 0.5f;

    /// <summary>Seconds from the start of a movement to its sound.</summary>
    const float Stroke = 0.3f;

    /// <summary>Sounds of the thing, by the animation of the player.</summary>
    static readonly Dictionary<string, string> sounds = new()
        { ["Prying"] = "Work_Pry", ["Forcing"] = "Work_Force", ["Chopping"] = "Work_Chop" };

    /// <summary>Seconds that a player needs to place a charge.</summary>
    const float Blast = 3.2f;

    static readonly Dictionary<int, string> games = new() { [22] = "QTEMultiTouch", [30] = "QTELongPress", [31] = "QTESequenceClicks" };

    internal static void Add(IOutput output)
    {
        output.AddText($"{Events}/End.asset", """{ "$type": "TimelineEventParam", "eventType": "InteractEnd" }""", "data");
        foreach (var game in games.Values)
            foreach (var step in new[] { "OpenInteractUI", "InteractQte", "CloseInteractUI" })
                output.AddText($"{Events}/{step}{game}.asset",
                    $$"""{ "$type": "TimelineEventParam", "eventType": "{{step}}", "interactType": "{{game}}" }""", "data");
        foreach (var kind in ThingKind.All)
            if (Array.Find(kind.Flags, games.ContainsKey) is > 0 and var game && kind.Parts.Length > 0)
                output.AddText($"Things/{kind.Name}Work.asset", Make(games[game], $"People/Man/{kind.Work}.clip",
                    sounds.GetValueOrDefault(kind.Actor ?? "", "Work_Open")), "data");
        output.AddText("Things/StrongboxWork.asset", MakeBlast($"People/Man/{ThingKind.Of("Strongbox").Work}.clip"), "data");
    }

    /// <summary>Makes the timeline of placing a charge. It has no key game: the movement repeats until the time is up.</summary>
    static string MakeBlast(string movement) => JsonSerializer.Serialize(new Dictionary<string, object>
    {
        ["$type"] = "TimelineAsset",
        ["Tracks"] = new[]
        {
            Track("AnimationTrack", "Player", Movement(movement, 0, Round, 0, fadeIn: 0.35f), Movement(movement, Round, Round, 0),
                Movement(movement, 2 * Round, Blast - 2 * Round, 0, fadeOut: 0.4f)),
            Track("EventTrack", "Events", Event(Blast - 0.06f, 0.06f, "End")),
        },
    });

    static string Make(string game, string movement, string sound)
    {
        const float end = Before + Round;
        return JsonSerializer.Serialize(new Dictionary<string, object>
        {
            ["$type"] = "TimelineAsset",
            ["Tracks"] = new[]
            {
                Track("AnimationTrack", "Player",
                    Movement(movement, 0, Before, Round - Before, fadeIn: 0.35f), Movement(movement, Before, Round, 0),
                    Movement(movement, end, After, 0, fadeOut: 0.4f)),
                Track("PlaySoundWithInteractObjTrack", "Sound", Sound()),
                Track("EventTrack", "Events", Event(0.3f, 0.1f, "OpenInteractUI" + game), Event(Before, Round, "InteractQte" + game),
                    Event(end, 0.1f, "CloseInteractUI" + game), Event(end + After - 0.06f, 0.06f, "End")),
            },
        });

        // Each repetition of the movement has one sound.
        Dictionary<string, object> Sound() => new()
        {
            ["Start"] = Before, ["Length"] = Round,
            ["Asset"] = new Dictionary<string, object>
                { ["$type"] = "PlaySoundWithInteractObjClip", ["soundName"] = sound, ["startFrame"] = (int)((Before + Stroke) * 60) },
        };
    }

    static Dictionary<string, object> Movement(string movement, float start, float length, float from, float fadeIn = 0,
        float fadeOut = 0) => new()
    {
        ["Start"] = start, ["Length"] = length, ["FadeIn"] = fadeIn, ["FadeOut"] = fadeOut,
        ["Asset"] = new Dictionary<string, object> { ["$type"] = "AnimationAsset", ["Clip"] = movement, ["From"] = from },
    };

    static Dictionary<string, object> Event(float start, float length, string name) => new()
    {
        ["Start"] = start, ["Length"] = length,
        ["Asset"] = new Dictionary<string, object> { ["$type"] = "EventClip", ["eventParam"] = $"{Events}/{name}.asset" },
    };

    static Dictionary<string, object> Track(string type, string name, params Dictionary<string, object>[] clips) =>
        new() { ["$type"] = type, ["Name"] = name, ["Clips"] = clips };
}
