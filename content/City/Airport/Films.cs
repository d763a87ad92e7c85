/*
 * Lists the airport's films as data: timed steps, camera shots and extra tracks, most of them
 * placed around the Booth, Arch and Mirror of Hall. Arrive works back from the place of rest to
 * where the walk must start, and Stop adds only the braking after a walk. The numbers depend on
 * one another: a walk covers 1.4 metres a second, and the next step has to begin when and where
 * the last one ends.
 */
using City.Films;

namespace City.Airport;

/// <summary>The films of the airport in the order in which they play.</summary>
static class Films
{
    /// <summary>Walking speed in metres a second.</summary>
    const float Pace = 1.4f;

    /// <summary>Distance in metres in which a walking figure comes to rest.</summary>
    const float Braking = .378f;

    /// <summary>
    /// In SecurityCheck the walk starts 2.9 metres before the arch and reaches it after 2.9 / 1.4,
    /// about 2.07 seconds, so Red gives way to Green and the sound starts at 2.1. After 3.6
    /// seconds, or 5.04 metres, the figure is 2.14 past the arch, where braking begins; Idle takes
    /// over at 4.14. BeforeTakePhoto ends with the camera place and target with which TakePhoto
    /// begins, so change those together.
    /// </summary>
    internal static readonly Film[] All =
    [
        // The window shows the aeroplane rolling in.
        new("Landing", 4, [],
            [new(0, 4, new(-10.6f, 1.5f, 3.4f), new(-9.4f, 1.7f, 2.2f), new(-11, 1.9f, -6), 44, new(-9.6f, 2, -6))],
            Film.Track("TransformControlTrack", "Plane", Film.Clip(0, 4, new()
            {
                ["$type"] = "TransformAsset", ["from"] = new[] { -34, .2f, -24 }, ["to"] = new[] { -11, .2f, -24 },
            }))),
        new("ArriveAirport", 5, [new(0, 5, "Walk", new(-11.4f, 0, -1), 90)],
            [new(0, 2.4f, new(-7.2f, 1.3f, 1.9f), new(-6, 1.35f, 1.9f), new(-11.2f, 1.25f, -1), 34, new(-8.4f, 1.25f, -1)),
                new(2.4f, 2.6f, new(-6.6f, 1.7f, 3.4f), new(-3.4f, 1.6f, 3.2f), new(-7.6f, 1.1f, -1), 40, new(-4.4f, 1.1f, -1))]),
        new("BeforeTakePhoto", 3.4f, [.. Arrive(Hall.Booth, 1.5f), new(1.9f, 1.5f, "Idle", Hall.Booth, 0)],
            [new(0, 3.4f, new(1.3f, 1.55f, 3.6f), new(-.26f, 1.5f, 1.75f), new(0, 1.1f, -.6f), 36, new(-.26f, 1.4f, 0))]),
        new("TakePhoto", 3, [new(0, 3, "Idle", Hall.Booth, 0)],
            [new(0, 3, new(-.26f, 1.5f, 1.75f), new(0, 1.5f, 1.45f), new(-.26f, 1.4f, 0), 30, new(0, 1.44f, 0))],
            Film.Track("UIControlTrack", "Flash", Film.Clip(1.6f, .5f, new()
            {
                ["$type"] = "ScreenFadeInOutAsset", ["curve"] = new float[][] { [0, 0], [.1f, .95f], [1, 0] },
                    ["color"] = new { R = 1, G = 1, B = 1 },
            })), Film.Track("SoundTrack", "Shutter", Film.Clip(1.6f, .5f, new()
                { ["$type"] = "SoundClipAsset", ["startEvents"] = new[] { "UI_Loading_Cam_1" }, ["stopAtEnd"] = false }))),
        new("AfterTakePhoto", 3, [new(0, 3, "Walk", Hall.Booth + new Vector3(.2f, 0, 0), 90)],
            [new(0, 3, new(5.4f, 1.4f, 2.6f), new(6.2f, 1.4f, 2.4f), new(1.2f, 1.15f, 0), 36, new(4, 1.15f, 0))]),
        new("SecurityCheck", 5, [new(0, 3.6f, "Walk", Hall.Arch - new Vector3(2.9f, 0, 0), 90),
            .. Stop(3.6f, Hall.Arch + new Vector3(2.14f, 0, 0), 90),
                new(4.14f, .86f, "Idle", Hall.Arch + new Vector3(2.14f + Braking, 0, 0), 90)],
            [new(0, 5, Hall.Arch + new Vector3(3.9f, 1.7f, 3.6f), Hall.Arch + new Vector3(4.6f, 1.5f, 2.6f), Hall.Arch
                + new Vector3(-1, 1.1f, 0), 40,
                Hall.Arch + new Vector3(1.9f, 1.2f, 0))],
            Film.Track("ActivationTrack", "Red", Film.Clip(0, 2.1f, new() { ["$type"] = "ActivationAsset" })),
            Film.Track("ActivationTrack", "Green", Film.Clip(2.1f, 2.9f, new() { ["$type"] = "ActivationAsset" })),
            Film.Track("SoundTrack", "Pass", Film.Clip(2.1f, 1, new()
                { ["$type"] = "SoundClipAsset", ["startEvents"] = new[] { "UI_Success" }, ["stopAtEnd"] = false }))),
        new("AfterSecurityCheck", 4, [new(0, 4, "Walk", Hall.Mirror + new Vector3(.3f, 0, 0), 90)],
            [new(0, 4, Hall.Mirror + new Vector3(-1.6f, 1.5f, 2.4f), Hall.Mirror + new Vector3(-.6f, 1.6f, 1.6f), Hall.Mirror
                + new Vector3(1, 1.1f, 0), 42,
                Hall.Mirror + new Vector3(6, 1.2f, 0))],
            Film.Track("UIControlTrack", "Light", Film.Clip(2.8f, 1.2f, new()
                { ["$type"] = "ScreenFadeInOutAsset", ["curve"] = new float[][] { [0, 0], [.8f, 1], [1, 0] },
                    ["color"] = new { R = 1, G = 1, B = 1 } }))),
    ];

    /// <summary>Returns steps towards the camera that end at a place after a number of seconds.</summary>
    static Film.Step[] Arrive(Vector3 place, float after)
    {
        // The stop ends .4 seconds later than after says. For 1.5 the walk lasts 1.36 seconds and
        // the braking .54, so the figure rests at 1.9, when the Idle step of BeforeTakePhoto
        // begins.
        const float braking = .54f;
        var walking = after - braking + .4f;
        // Braking distance plus walked distance: .378 + 1.4 * 1.36 = 2.282 metres before the
        // place, so the walk ends exactly where the braking step starts.
        var start = place - new Vector3(0, 0, Braking + Pace * walking);
        return [new(0, walking, "Walk", start, 0), new(walking, braking, "WalkStopRight", place - new Vector3(0, 0, Braking), 0)];
    }

    /// <summary>
    /// Here the place is where braking begins; the figure comes to rest Braking metres further on.
    /// Arrive, in contrast, takes the place of rest.
    /// </summary>
    static Film.Step[] Stop(float start, Vector3 place, float turn) => [new(start, .54f, "WalkStopRight", place, turn)];
}
