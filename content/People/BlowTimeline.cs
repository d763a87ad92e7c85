using System.Text.Json;

namespace People;

/// <summary>
/// Makes the timelines of fights with bare fists and with a bat: two blows and a swing that follow each other, and a push for running
/// players. Each blow begins at a full second of its timeline.
/// </summary>
static class BlowTimeline
{
    /// <summary>Distance in metres by which a bat reaches further than a fist.</summary>
    const float Bat = .4f;

    /// <summary>Id of the bat's row in the table AudioWeaponMelee, which names its sounds.</summary>
    const int BatId = 60001;

    static readonly Blow push = new("Push", .1f, .4f, .6f, null, Drive(1, true));

    static readonly Blow[] fists =
    [
        new("BlowLeft", .10f, .32f, .5f, "Right", Stagger("Attack1", 1.1f)),
        new("BlowRight", .10f, .32f, .5f, "Swing", Stagger("Attack2", 1.1f)),
        new("BlowSwing", .20f, .5f, .7f, null, Drive(1.3f, false)), push,
    ];

    static readonly Blow[] bat =
    [
        new("ClubDown", .14f, .38f, .55f, "Right", Stagger("Attack1", 1.1f + Bat)),
        new("ClubBack", .14f, .38f, .55f, "Swing", Stagger("Attack2", 1.1f + Bat)),
        new("ClubRound", .20f, .52f, .75f, null, Drive(1.3f + Bat, false)), push,
    ];

    static readonly string[] names = ["Left", "Right", "Swing", "Push"];

    internal static void Add(IOutput output)
    {
        Add(output, "Blows", fists, 0);
        Add(output, "BatBlows", bat, BatId);
    }

    static void Add(IOutput output, string name, Blow[] blows, int weapon) => output.AddText($"Animation/Melee/{name}.asset", Write(new
    {
        type = "TimelineAsset",
        Tracks = new[]
        {
            Track(blows, "AnimationTrack", "Player", (blow, at) => Clip(at, blow.Length, new Dictionary<string, object>
                { ["$type"] = "AnimationAsset", ["Clip"] = $"People/Man/{blow.Clip}.clip" }, fadeIn: .04f, fadeOut: .14f)),
            Track(blows, "KeyFrameEventTrack", "Fists", static (blow, at) => Clip(at + blow.Meets, .12f, blow.Effect)),
            Track(blows, "MeleeEventTrack", "Swing", (blow, at) => Clip(at + .02f, .1f, new Dictionary<string, object>
                { ["$type"] = "SwingSoundAsset", ["weaponId"] = weapon, ["isHeavy"] = blow.Next == null })),
            Track(blows, "MeleeEventTrack", "Further", static (blow, at) => blow.Next == null ? null
                : Clip(at + blow.Meets + .04f, blow.Length - blow.Meets - .06f,
                new Dictionary<string, object> { ["$type"] = "MeleeComboInputAsset", ["targetName"] = blow.Next })),
            Track(blows, "MeleeEventTrack", "Legs", static (blow, at) =>
                Clip(at + blow.Over, blow.Length - blow.Over, Of("MeleeMoveInputAsset"))),
            Track(blows, "TimelineEventTrack", "End", static (blow, at) => Clip(at + blow.Length - .04f, .04f, Of("TimelineEndAsset"))),
            Track(blows, "TimeControlTrack", "Places", (blow, at) => Clip(at, .1f, new Dictionary<string, object>
                { ["$type"] = "JumpTargetAsset", ["name"] = names[(int)at] })),
        },
    }), "data");

    static string Write(object timeline) => JsonSerializer.Serialize(timeline).Replace("\"type\":", "\"$type\":");

    static object Stagger(string frame, float reach) => new Dictionary<string, object>
        { ["$type"] = "KeyFrameEventCollisionAsset", ["keyFrameName"] = frame, ["reach"] = reach };

    static object Drive(float reach, bool isPush) => new Dictionary<string, object>
        { ["$type"] = "KeyFrameEventMeleeAsset", ["isPush"] = isPush, ["reach"] = reach };

    static object Of(string type) => new Dictionary<string, object> { ["$type"] = type };

    static Dictionary<string, object> Track(Blow[] blows, string type, string name, Func<Blow, float, object?> make) => new()
    {
        ["$type"] = type, ["Name"] = name, ["Clips"] = blows.Select((blow, at) => make(blow, at)).OfType<object>(),
    };

    static object Clip(float start, float length, object asset, float fadeIn = 0, float fadeOut = 0) =>
        new { Start = start, Length = length, FadeIn = fadeIn, FadeOut = fadeOut, Asset = asset };

    /// <summary>
    /// One blow. <c>Meets</c>, <c>Over</c> and <c>Length</c> are seconds from its start: until it hits, until the next blow can follow and
    /// the player can walk, and until its end.
    /// </summary>
    sealed record Blow(string Clip, float Meets, float Over, float Length, string? Next, object Effect);
}
