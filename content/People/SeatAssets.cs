/*
 * Writes the data that links keys such as EnterVehicle to clips, for each figure, seat shape and
 * place in the vehicle. The outer Add runs through the combinations; the inner one writes an asset
 * per key, then the timelines, and last a configuration that lists the paths of both. Timeline,
 * Track and Clip build the nested dictionaries for the serializer. Clips are only named here, by
 * ClipOf, so these names must match the paths under which the clips are stored.
 */
using System.Text.Json;
using People.Moves;

namespace People;

/// <summary>
/// Makes the animations of people in vehicles: a set for each height of seats, for the driver, for the passenger behind, and for the seats
/// beside them.
/// </summary>
static class SeatAssets
{
    /// <summary>Animations by key. A star stands for the height of the seat; clips without one are the same for all heights.</summary>
    static readonly (string Key, string Clip, float Fade, Dictionary<string, float> Events)[] transitions =
    [
        ("SitInVehicle", "Sit*", .2f, []),
        ("ExitVehicle", "Exit*", 0, new() { ["ExitCar"] = .8f }),
        ("CloseVehicleDoorInside", "PullShut*", .12f, new() { ["CloseDoor"] = .34f }),
        ("CloseVehicleDoorOutside", "PushShut", .12f, new() { ["CloseDoor"] = .28f }),
        // The following animations are only for other players. The player's own body makes these movements in timelines.
        ("OpenVehicleDoorOutside", "OpenDoor", .14f, []),
        ("EnterVehicle", "Enter*", 0, []),
        ("OpenVehicleDoorOutsideFail", "TryDoor", .15f, []),
        ("OpenVehicleDoorOutsideReject", "TryDoor", .15f, []),
        ("PullPeopleFromVehicle", "DragOut", .12f, []),
        ("AttackDriver", "PushOut*", .1f, []),
        ("ChangeSeat", "SlideOver*", .1f, []),
        ("JumpOutOfVechicle", "JumpOut*", .06f, new() { ["ExitCar"] = .95f }),
    ];

    internal static void Add(IOutput output)
    {
        foreach (var figure in new[] { Figure.Man, Figure.Woman })
            foreach (var seat in SeatShape.All)
                foreach (var place in new[] { "Driver", "Behind", "Beside" })
                    Add(output, figure, seat, place);
    }

    /// <summary>Keys that saddles have. There are no doors, and nobody can be pulled out.</summary>
    static readonly string[] onSaddles = ["SitInVehicle", "ExitVehicle", "EnterVehicle"];

    static void Add(IOutput output, Figure figure, SeatShape seat, string place)
    {
        var height = seat.Name;
        // This local list hides the field of the same name. A saddle keeps 3 of the 12 entries,
        // and since the configuration is built from the same list, it names only assets that were
        // written.
        var transitions = SeatAssets.transitions.Where(entry => !seat.IsSaddle || onSaddles.Contains(entry.Key)).ToArray();
        var folder = $"Animation/Driving/{figure.Name}/{height}{place}";
        foreach (var (key, clip, fade, events) in transitions)
            output.AddText($"{folder}/{key}.asset", JsonSerializer.Serialize(new Dictionary<string, object>
            {
                ["$type"] = "Transition", ["FadeTime"] = fade, ["Events"] = events,
                ["Motions"] = new[] { new Dictionary<string, object> { ["Clip"] = ClipOf(clip) } },
            }), "data");
        // The values are the paths to write to, and the whole dictionary later goes into the
        // configuration.
        var timelines = new Dictionary<string, string> { ["EnterVehicle"] = $"{folder}/EnterTimeline.asset" };
        // The body moves during the whole clip. The event at 1.11 lasts .04 seconds, so it ends
        // with the timeline at 1.15.
        output.AddText(timelines["EnterVehicle"],
            Timeline(ClipOf("Enter*"), 1.15f, 0, ("MoveToTargetVehicleSeatAsset", 0, 1.15f), [("EnterCarEnd", 1.11f)]), "data");
        // Without this test a saddle's configuration would list timelines for doors and changing
        // seats, whose keys its transitions lack.
        if (!seat.IsSaddle)
        {
            timelines["OpenVehicleDoorOutside"] = $"{folder}/OpenDoorTimeline.asset";
            timelines["ChangeSeat"] = $"{folder}/ChangeSeatTimeline.asset";
            // The body moves only in the first .3 seconds. The last event again ends with the
            // clip, .62 + .04 = .66, and the fade of .14 equals that of the transition.
            output.AddText(timelines["OpenVehicleDoorOutside"], Timeline(ClipOf("OpenDoor"), .66f, .14f,
                ("MoveToEnterVehiclePointAsset", 0, .3f), [("OpenDoor", .17f), ("OpenDoorEnd", .62f)]), "data");
            // Without a movement, the timeline still gets its movement track, but with no clips in
            // it.
            output.AddText(timelines["ChangeSeat"], Timeline(ClipOf("SlideOver*"), .74f, .1f, null, [("ChangeSeatEnd", .70f)]), "data");
        }
        // ToDictionary throws on a repeated key, so the keys in the table of transitions must be
        // unique.
        output.AddText($"Config/AnimationConfig/Driving/{figure.Name}{height}{place}.asset",
            JsonSerializer.Serialize(new Dictionary<string, object>
        {
            ["$type"] = "StatusAnimationConfig",
            ["transitions"] = transitions.ToDictionary(static entry => entry.Key, entry => $"{folder}/{entry.Key}.asset"),
            ["timelines"] = timelines,
        }), "data");

        // A star gives way to height and place, so Sit* becomes Sit, the seat's name and Driver.
        // Without a star only Beside is appended: the driver and the passenger behind share
        // OpenDoor, while the seats beside use OpenDoorBeside.
        string ClipOf(string name) => $"People/{figure.Name}/"
            + (name.EndsWith('*') ? name[..^1] + height + place : place == "Beside" ? name + place : name) + ".clip";
    }

    /// <summary>Returns a timeline that plays a clip, moves the body meanwhile, and sends events at certain seconds.</summary>
    static string Timeline(string clip, float length, float fade, (string Asset, float Start, float Length)? carried,
        (string Event, float At)[] events) => JsonSerializer.Serialize(new Dictionary<string, object>
        {
            ["$type"] = "TimelineAsset",
            ["Tracks"] = new[]
            {
                Track("AnimationTrack", "Player Animation Track", Clip(0, length, fade, new()
                    { ["$type"] = "AnimationAsset", ["Clip"] = clip })),
                Track("TransformControlTrack", "Way",
                    carried is not { } way ? [] : [Clip(way.Start, way.Length, 0, new() { ["$type"] = way.Asset })]),
                Track("DrivingEventTrack", "Events", [.. events.Select(static told => Clip(told.At, .04f, 0, new()
                    { ["$type"] = "AnimationEventsAsset", ["animationEventType"] = told.Event }))]),
            },
        });

    static Dictionary<string, object> Track(string type, string name, params Dictionary<string, object>[] clips) =>
        new() { ["$type"] = type, ["Name"] = name, ["Clips"] = clips };

    static Dictionary<string, object> Clip(float start, float length, float fade, Dictionary<string, object> asset) =>
        new() { ["Start"] = start, ["Length"] = length, ["FadeIn"] = fade, ["Asset"] = asset };
}
