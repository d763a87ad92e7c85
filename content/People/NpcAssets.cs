/*
 * Writes the animation transitions, configurations and prefabs of neighbours to the output. Add
 * writes the bodies first, then the keys, then the two lists of animations played by path. These
 * groups are found in different ways: Add returns the addresses of byPath and idles, which
 * PlayerAssets lists in its common configuration, while those of keys and covers are reached
 * through npc_anim_group_map, which AddKeys writes last. PlayerAssets.AddTransition writes the
 * transitions themselves, and PersonTemplate.Moved composes the prefabs.
 */
using System.Text.Json;

namespace People;

/// <summary>
/// Makes the bodies of neighbours, and their animations for each key of the game. Men and women have their own ways of standing and
/// walking.
/// </summary>
static class NpcAssets
{
    const string Folder = "Animation/Transitions/Npc/";

    /// <summary>Animations by key. Women and men share a clip, unless each of them has one of their own.</summary>
    static readonly (string Key, float Fade, float Speed, string Clips)[] keys =
    [
        ("Move", .2f, 1, "*Idle:0,0 Walk:.5,0 Run:1,0"), ("SpecialIdle", .3f, 1, "Idle"), ("GetUpFront", .2f, 1, "GetUpFront"),
        ("ReactionWalkBack", .08f, 1, "StepBack"), ("ReactionJumpBack", .06f, 1, "JumpBack"), ("ReactionPounceFront", .06f, 1, "Dive"),
        ("ReactionPounceLeft", .06f, 1, "DiveLeft"), ("ReactionPounceRight", .06f, 1, "DiveRight"),
        ("ReactionDodgeLeft", .08f, 1, "WhirlLeft"),
        ("ReactionDodgeRight", .08f, 1, "WhirlRight"), ("ReactionFlashDodge", .05f, 1, "Dash"),
        ("ReactionJumpOverCar", .06f, 1, "LeapOver"),
        ("ReactionStopCar", .08f, 1, "HaltCar"), ("ShovedFront", .05f, 1, "ShovedFront"), ("ShovedBack", .05f, 1, "ShovedBack"),
        ("SitInVehicle", .2f, 1, "SitStandardDriver"), ("CloseVehicleDoorInside", .12f, 1, "PullShutStandardDriver"),
        ("DraggedOutOfVehicle", .1f, 1, "ShovedFront"), ("HitByCopilot", .1f, 1, "PushedOut"),
        ("AttackAsDriver", .1f, 1, "PushOutStandardDriver"),
    ];

    /// <summary>Animations behind cover. Each has four variants: low left, low right, high left and high right.</summary>
    static readonly (string Key, float Fade, string Clip)[] covers =
        [("EnterShelter", .12f, "Hide"), ("ShelterIdle", .25f, "Cover"), ("ShelterBlindShoot", .15f, "Blind")];

    /// <summary>Animations that the game plays by their paths, shared by all.</summary>
    static readonly (string Path, float Fade, float Speed, string Clip)[] byPath =
    [
        ("Npc/Male/GroundPosture/anim_npc_male_fallDown", .08f, 1.6f, "Die"),
        ("Npc/Male/GroundPosture/anim_npc_male_idle_ground", .3f, 1, "LieDazed"),
        ("Npc/Male/GroundPosture/anim_npc_male_aim_ground", .3f, 1, "AimLying"),
        ("Npc/Male/GroundPosture/anim_npc_male_getUp_ground", .3f, .8f, "GetUpDazed"),
        ("Npc/Male/GroundPosture/FinishedOff", .05f, 1, "FinishedOff"), ("Npc/Male/GroundPosture/StruckDown", .05f, 1, "StruckDown"),
        ("Npc/Male/Move/anim_npc_male_shake", .15f, 1, "Tremble"),
        ("Player/Interact/anim_npc_bebumped_front", .05f, 1, "BumpedFront"),
        ("Player/Interact/anim_npc_bebumped_back", .05f, 1, "BumpedBack"),
        ("Player/Interact/anim_npc_bebumped_left", .05f, 1, "BumpedLeft"),
        ("Player/Interact/anim_npc_bebumped_right", .05f, 1, "BumpedRight"),
        ("Player/Interact/anim_chr_handheld_get", .15f, 1, "Receive"), ("Player/Interact/anim_chr_handheld_give", .1f, 1, "Give"),
        .. new[] { "Greet", "Apologise", "ShakeHead", "Scold", "LookRound", "CallHelp", "Fright", "Refuse", "Guard", "Push",
            "SlowSwing", "Laugh" }
            .Select(static name => ($"Npc/Gesture/{name}", .15f, 1f, name)),
        .. new[] { "BlowLeft", "BlowRight", "BlowSwing" }.Select(static name => ($"Player/Melee/{name}", .04f, 1f, name)),
    ];

    /// <summary>Movements of neighbours who stand or sit in one place.</summary>
    static readonly string[] idles = ["Browse", "Listen", "Wait", "Laugh", "Chat", "SitOnBench", "DanceOn"];

    /// <summary>
    /// Looked up by clip name and not by path: the row ending in anim_chr_handheld_get plays
    /// Receive and so gets three events. Clips without an entry, such as Give, pass null, which
    /// AddTransition writes as an empty set.
    /// </summary>
    static readonly Dictionary<string, Dictionary<string, float>> events = new()
    {
        ["Receive"] = new() { ["NpcGetGiftStart"] = .1f, ["NpcGetGift"] = .42f, ["NpcGetGiftEnd"] = .95f },
        ["Refuse"] = new() { ["NpcRefuseGiftStart"] = .1f, ["NpcRefuseGiftEnd"] = .9f },
    };

    /// <summary>
    /// Adds the bodies and animations of neighbours. Returns the addresses of the animations that the game loads by their paths.
    /// </summary>
    internal static IEnumerable<string> Add(IOutput output)
    {
        // Outfits are picked by position, so a new order of Outfit.All would change who wears what
        // here and in PlayerAssets.
        AddBody(output, "NewNpcPrefab", Outfit.All[0]);
        AddBody(output, "NewNpcPrefab_Female", Outfit.All[5]);
        // The dancer bypasses AddBody, because it carries DancingGirl in place of AnimationEvents
        // and has no ui_status object.
        output.AddText("Prefab/Character/Npc/Dancer.prefab",
            PersonTemplate.Moved("Dancer", "Npc", Outfit.All[5], "DancingGirl", new() { ["$type"] = "LookAtIk" }), "template");
        AddKeys(output);
        var names = new List<string>();
        foreach (var (path, fade, speed, clip) in byPath)
        {
            names.Add($"Animation/Transitions/{path}.asset");
            PlayerAssets.AddTransition(output, Figure.Man, names[^1], fade, speed, clip, events.GetValueOrDefault(clip));
        }
        // Unlike the rows above, these are written for each body with its own clips: two bodies
        // and seven idles give 14 files.
        foreach (var (figure, body) in Bodies)
            foreach (var idle in idles)
            {
                names.Add($"{Folder}{body}/{idle}.asset");
                PlayerAssets.AddTransition(output, figure, names[^1], .35f, 1, idle);
            }
        return names;
    }

    /// <summary>
    /// The order counts: AddKeys takes the first address as Default and the second as Group1.
    /// </summary>
    static (Figure, string)[] Bodies => [(Figure.Man, "Male"), (Figure.Woman, "Female")];

    static void AddKeys(IOutput output)
    {
        var map = new Dictionary<string, string>();
        foreach (var (key, fade, speed, clips) in keys)
        {
            // ToArray runs the query at once, which writes a transition for the man and one for
            // the woman; both addresses are then needed by index below.
            var addresses = Bodies.Select(body =>
            {
                var address = $"{Folder}{body.Item2}/Keys/{key}.asset";
                PlayerAssets.AddTransition(output, body.Item1, address, fade, speed, clips);
                return address;
            }).ToArray();
            var config = new Dictionary<string, object>
            {
                ["$type"] = "NpcAnimationConfig",
                ["npcTransitions"] = new Dictionary<string, string> { ["Default"] = addresses[0], ["Group1"] = addresses[1] },
            };
            // Only this key also gets a timeline, and only under Default, with no entry for
            // Group1.
            if (key == "ReactionStopCar")
                config["npcTimelines"] = new Dictionary<string, string> { ["Default"] = AddShout(output) };
            map[key] = Write(output, key, config);
        }
        var slots = new Dictionary<string, string>();
        foreach (var (key, fade, clip) in covers)
            slots[key] = Write(output, key, new Dictionary<string, object>
            {
                ["$type"] = "NpcAnimConfig",
                ["slots"] = new[] { "LowLeft", "LowRight", "HighLeft", "HighRight" }.Select((place, slot) =>
                {
                    // This runs while Write serialises the configuration, so the four transitions
                    // reach the output just before the file that names them. The slot is the
                    // position in the list: for EnterShelter, slot 2 is HighLeft, with an address
                    // ending in EnterShelterHighLeft.asset and the clip HideHighLeft. Only the
                    // man's clips are used.
                    var address = $"{Folder}Cover/{key}{place}.asset";
                    PlayerAssets.AddTransition(output, Figure.Man, address, fade, 1, $"{clip}{place}");
                    return new { slot, transition = address };
                }),
            });
        // Written last, when both maps are full. Keys with one file per body and keys with cover
        // slots go into separate maps, since their configurations have different types.
        output.AddText("Config/AnimationConfig/Npc/npc_anim_group_map.asset", JsonSerializer.Serialize(new Dictionary<string, object>
            { ["$type"] = "NpcAnimationConfigMap", ["npcAnimationConfigMap"] = map, ["NewNpcAnimationConfigMap"] = slots }), "data");
    }

    /// <summary>Adds the timeline of a neighbour who stops a car with a raised hand and a shout.</summary>
    static string AddShout(IOutput output)
    {
        const string address = "Animation/Timelines/Npc/StopCar.asset";
        // The single voice clip starts at .1 and is .8 long, so it ends at .9.
        output.AddText(address, JsonSerializer.Serialize(new Dictionary<string, object>
        {
            ["$type"] = "TimelineAsset",
            ["Tracks"] = new[]
            {
                new Dictionary<string, object>
                {
                    ["$type"] = "SoundTrack", ["Name"] = "Voice",
                    ["Clips"] = new[] { new { Start = .1f, Length = .8f, Asset = new Dictionary<string, object>
                        { ["$type"] = "SoundClipAsset", ["startEvents"] = new[] { "Voice_Normal" }, ["emitter"] = "Body",
                            ["stopAtEnd"] = false } } },
                },
            },
        }), "data");
        return address;
    }

    /// <summary>
    /// Writes one configuration and returns its address for the map. Keys of both tables share this
    /// folder, so a key used in both would put two files at one address.
    /// </summary>
    static string Write(IOutput output, string key, Dictionary<string, object> config)
    {
        var address = $"Config/AnimationConfig/Npc/{key}.asset";
        output.AddText(address, JsonSerializer.Serialize(config), "data");
        return address;
    }

    /// <summary>
    /// The ui_status object stands beside Model under the root, at 2.05, which is above the 1.8
    /// height of the collider that Moved adds.
    /// </summary>
    static void AddBody(IOutput output, string name, Outfit outfit) =>
        output.AddText($"Prefab/Character/Npc/{name}.prefab",
            PersonTemplate.Moved(name, "Npc", outfit, "AnimationEvents", new() { ["$type"] = "LookAtIk" },
            new { name = "ui_status", position = new[] { 0, 2.05f, 0 } }), "template");
}
