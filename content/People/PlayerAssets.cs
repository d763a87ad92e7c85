/*
 * Writes the player's animation transitions, the configurations that list them, and the prefabs
 * for the player, other players, timelines and previews. Add drives all of it and also runs
 * NpcAssets and RagdollAssets. Two tables feed the animations: transitions is written once per
 * figure into that figure's folder, while byPath is written once with the man's clips. Files refer
 * to each other only by address, so PathOf serves both the writer of these transitions and the
 * configurations that list them. NpcAssets shares AddTransition but makes its own addresses.
 */
using System.Text.Json;

namespace People;

/// <summary>Makes the assets that the game loads under fixed names: the player's two bodies, and their animations for each key.</summary>
static class PlayerAssets
{
    /// <summary>
    /// Animations by key. For a mixer, each clip is followed by the parameter at which only this clip is visible. A star marks clips that
    /// keep their own speed.
    /// </summary>
    static readonly (string Key, float Fade, float Speed, string Clips)[] transitions =
    [
        ("BaseMove", .20f, 1, "*Idle:0,0 Walk:.3,0 Run:.7,0"),
        ("Sprint", .20f, 1, "Sprint"),
        ("BaseRunStartLeft", .10f, 1, "RunStartLeft"), ("BaseRunStartRight", .10f, 1, "RunStartRight"),
        ("BaseWalkStopLeft", .15f, 1, "WalkStopLeft"), ("BaseWalkStopRight", .15f, 1, "WalkStopRight"),
        ("BaseRunStopLeft", .15f, 1, "RunStopLeft"), ("BaseRunStopRight", .15f, 1, "RunStopRight"),
        ("JumpLaunchStand", .05f, 1.6f, "JumpStand"), ("JumpLaunchMove", .08f, 1, "JumpMove"),
        ("JumpLoopStand", .12f, 1, "AirStand"), ("JumpLoopMove", .06f, 1, "AirMove"), ("Falling", .25f, 1, "Fall"),
        ("JumpSituLand", .05f, 1, "LandStand"), ("JumpLandAdditive", .05f, 1, "LandMove"),
        ("BaseCrouchMove", .20f, 1, "*CrouchIdle:0,0 CrouchWalk:0,.5"),
        ("MoveWithGun", .15f, 1, "*GunIdle:0,0 GunAhead:0,1 GunRight:1,0 GunBack:0,-1 GunLeft:-1,0"),
        ("IdleRoll", .08f, 1, "Roll"),
        ("GetUpFront", .3f, 1, "GetUpFront"), ("GetUpBack", .3f, 1, "GetUpBack"), ("GetUpLeft", .3f, 1, "GetUpBack"),
        ("GetUpRight", .3f, 1, "GetUpBack"),
        ("AdditiveBodyInclineLeft", .25f, 1, "LeanLeft"), ("AdditiveBodyInclineRight", .25f, 1, "LeanRight"),
        ("SwimmingStart", .25f, 1, "Tread"), ("SwimmingIdle", .35f, 1, "Tread"), ("SwimmingRun", .35f, .8f, "Swim"),
        ("SwimmingSprint", .30f, 1.3f, "Swim"),
        ("Rigidize1", .05f, 1, "Stagger1"), ("Rigidize2", .05f, 1, "Stagger2"), ("Rigidize3", .05f, 1, "Stagger3"),
        ("ChangeWeapon", .08f, 1, "ChangeWeapon"),
    ];

    /// <summary>Animations that the game plays by their paths, shared by men and women.</summary>
    static readonly (string Key, float Fade, string Clip)[] byPath =
    [
        ("HoldExchange", .15f, "TakeOut"), ("HoldIdle", .2f, "Hold"), ("HoldDrink", .2f, "Drink"), ("HoldEat", .2f, "Eat"),
        ("HoldFan_Start", .1f, "RaiseFan"),
        ("HoldFan_Loop", .1f, "Fan"), ("HoldFan_End", .1f, "LowerFan"), ("Die", .1f, "Die"), ("AidRevive", .3f, "Revive"),
        ("AidMove", .45f, "Crawl"), ("Thrown", .15f, "Thrown"), ("ShovedFront", .05f, "ShovedFront"), ("ShovedBack", .05f, "ShovedBack"),
        ("ThrowReady", .12f, "ThrowReady"), ("ThrowForward", .04f, "ThrowAhead"), ("HoldUpLoop", .25f, "HoldUp"),
        ("SitIdle", .3f, "SitIdle"), ("SitDown", .15f, "SitDown"),
        ("StandUp", .15f, "StandUp"), ("SitMirror", .3f, "SitMirror"), ("SitShuffleLeft", .12f, "ShuffleLeft"),
        ("SitShuffleRight", .12f, "ShuffleRight"), ("SitTurnLeft", .12f, "TurnLeft"), ("SitTurnRight", .12f, "TurnRight"),
        ("SitCrossed", .4f, "SitCrossed"), ("SitForward", .4f, "SitForward"), ("SitBack", .4f, "SitBack"), ("SitPaddle", .4f, "SitPaddle"),
        ("SitSmoke", .3f, "SitSmoke"), ("SitType", .35f, "SitType"), ("SitThink", .4f, "SitThink"), ("UseGlass", .3f, "BarStand"),
        ("UseGlassSway", .35f, "BarSway"), ("UseGlassSip", .2f, "BarSip"), ("UseGlassToast", .2f, "BarToast"),
        ("UseDanceStep", .3f, "DanceStep"), ("UseDanceSway", .3f, "DanceSway"), ("UseDanceReach", .3f, "DanceReach"),
        ("UseDanceOn", .3f, "DanceOn"),
        ("UseShake", .2f, "Shake"), ("UseClimb", .15f, "Climb"),
        ("UseLieDown", .15f, "LieDown"), ("UseLie", .3f, "LieIdle"), ("UseLieUp", .2f, "LieUp"),
        ("UseHammer", .25f, "Hammer"), ("UsePress", 0, "Press"), ("UsePickUp", 0, "PickUp"),
        ("LookDown", .3f, "PoseLookDown"), ("ShowHead", .3f, "PoseShowHead"),
        ("ShowItem", .2f, "ShowItem"), .. Choreography.PoseNames.Select(static name => ($"Pose{name}", .25f, $"Pose{name}")),
    ];

    /// <summary>Events of animations, by the share of the clip at which they occur.</summary>
    static readonly Dictionary<string, Dictionary<string, float>> events = new()
    {
        ["JumpLaunchStand"] = new() { ["PlayJumpSound"] = .05f }, ["JumpLaunchMove"] = new() { ["PlayJumpSound"] = .05f },
        ["JumpSituLand"] = new() { ["PlayLandSound"] = 0 }, ["JumpLandAdditive"] = new() { ["PlayLandSound"] = 0 },
        ["UseClimb"] = new() { ["PlayClimbSound"] = .1f },
        ["IdleRoll"] = new() { ["PlayRollSound"] = .05f },
        ["SwimmingIdle"] = new() { ["PlaySwimIdleSound"] = .3f },
        ["HoldExchange"] = new() { ["PlayHoldExChangeSoundEvent"] = .2f, ["HoldExChangeEvent"] = .45f },
        ["HoldDrink"] = new() { ["PlayStartUseHoldSoundEvent"] = .3f, ["HoldHideEvent"] = .93f },
        ["HoldEat"] = new() { ["PlayStartUseHoldSoundEvent"] = .2f, ["HoldHideEvent"] = .76f },
        ["HoldFan_Start"] = new() { ["PlayStartUseHoldSoundEvent"] = .1f }, ["HoldFan_End"] = new() { ["PlayEndUseHoldSoundEvent"] = .1f },
        ["SwimmingRun"] = new() { ["SwimWalkSoundEvent"] = .1f, ["SwimRunSoundEvent"] = .6f },
        ["SwimmingSprint"] = new() { ["SwimWalkSoundEvent"] = .1f, ["SwimRunSoundEvent"] = .6f },
    };

    /// <summary>Layers of the ground: the default one, and 6 to 12 with ground, bridges, houses and cars.</summary>
    internal const int GroundLayers = 1 | 0x7F << 6;

    /// <summary>
    /// Player and Player_Female are at once folder names for transitions and file names for
    /// configurations, and Resting refers to those folders again, so these names have to change
    /// together.
    /// </summary>
    internal static void Add(IOutput output)
    {
        AddMoves(output, Figure.Man, "Player");
        AddMoves(output, Figure.Woman, "Player_Female");
        // Written once, with the man's clips and at speed 1, into the Player folder. The woman
        // gets no copies of her own, so a key that should differ between the two belongs in
        // transitions.
        foreach (var (key, fade, clip) in byPath)
            AddTransition(output, Figure.Man, "Player", key, fade, 1, clip);
        // Maps each address to itself. NpcAssets.Add is called inside this expression and writes
        // the neighbours' files as it goes, so removing it would lose those files as well as their
        // entries. ToDictionary throws on a repeated path, so two keys for which PathOf gives the
        // same address stop the build. From transitions, only the addresses in the Player folder
        // are listed; the woman's are in her own configuration.
        output.AddText("Config/AnimationConfig/AllAnimationConfig.asset", JsonSerializer.Serialize(new Dictionary<string, object>
        {
            ["$type"] = "CommonAnimationConfig",
            ["transitions"] = transitions.Select(static entry => entry.Key).Concat(byPath.Select(static entry => entry.Key))
            .Select(static key => PathOf("Player", key)).Concat(NpcAssets.Add(output)).ToDictionary(static path => path),
        }), "data");
        RagdollAssets.Add(output, "RagdollColliderData", Figure.Man);
        RagdollAssets.Add(output, "RagdollColliderData_Female", Figure.Woman);
        // Positions 0 and 5 of Outfit.All stand for the man and the woman in each pair below and
        // in the previews. The outfit also decides the skeleton, because Parts takes the figure
        // from it.
        AddBody(output, "PlayerPrefab", Outfit.All[0]);
        AddBody(output, "PlayerPrefab_Female", Outfit.All[5]);
        AddPed(output, "PedPrefab", Outfit.All[0]);
        AddPed(output, "PedPrefab_Female", Outfit.All[5]);
        AddActor(output, "Timeline_Player_Male", Outfit.All[0]);
        AddActor(output, "Timeline_Player_FeMale", Outfit.All[5]);
        AddPreviews(output);
    }

    /// <summary>Adds the animations of a figure. Men and women move differently, with legs of their own length.</summary>
    static void AddMoves(IOutput output, Figure figure, string name)
    {
        // Both figures use the same clip names, and Motion puts the figure's name into the
        // address, so each figure needs a clip for each name in the table.
        foreach (var (key, fade, speed, clips) in transitions)
            AddTransition(output, figure, name, key, fade, speed, clips);
        // Lists the addresses by key, made with the same PathOf call as the files above, for
        // example Sprint with Animation/Transitions/Player/Sprint.asset. A key that appears twice
        // in the table throws here.
        output.AddText($"Config/AnimationConfig/{name}.asset", JsonSerializer.Serialize(new Dictionary<string, object>
        {
            ["$type"] = "StatusAnimationConfig", ["transitions"] =
            transitions.ToDictionary(static entry => entry.Key, entry => PathOf(name, entry.Key)),
        }), "data");
    }

    /// <summary>
    /// Looks events up by key and not by clip: SwimmingStart and SwimmingIdle both play Tread, but
    /// only the second gets PlaySwimIdleSound. PathOf ignores the folder for Die, so that key must
    /// stay in byPath; in transitions, both figures would write to one address. PathOf also tries
    /// its cases from the top, so HoldUpLoop has to stand before the general Hold case.
    /// </summary>
    static void AddTransition(IOutput output, Figure figure, string folder, string key, float fade, float speed, string clips) =>
        AddTransition(output, figure, PathOf(folder, key), fade, speed, clips, events.GetValueOrDefault(key));

    /// <summary>
    /// Writes a transition with one motion for each clip, split at single spaces; a doubled space
    /// would yield a motion with an empty clip name. The parameter events hides the table of the
    /// same name, so a caller that passes nothing gets an empty set, whatever the table holds.
    /// </summary>
    internal static void AddTransition(IOutput output, Figure figure, string path, float fade, float speed, string clips,
        Dictionary<string, float>? events = null) =>
        output.AddText(path, JsonSerializer.Serialize(new Dictionary<string, object>
        {
            ["$type"] = "Transition", ["FadeTime"] = fade, ["Speed"] = speed,
            ["Motions"] = clips.Split(' ').Select(clip => Motion(figure, clip)), ["Events"] = events ?? [],
        }), "data");

    /// <summary>Returns the address of an animation. Some have fixed names that the game also uses.</summary>
    internal static string PathOf(string folder, string key) => "Animation/Transitions/" + key switch
    {
        "Die" => "Npc/Male/GroundPosture/anim_npc_male_die_ground",
        _ when key.StartsWith("Aid") => $"{folder}/Aid/anim_chr_aid_{key["Aid".Length..].ToLowerInvariant()}",
        _ when key.StartsWith("Swimming") => $"{folder}/Swimming/anim_chr_swimming_{key["Swimming".Length..].ToLowerInvariant()}",
        "HoldUpLoop" => $"{folder}/HoldUp/anim_chr_hold_up_loop",
        "StandUp" => $"{folder}/Interact/anim_chr_stand_up",
        _ when key.StartsWith("Sit") => $"{folder}/Interact/anim_chr_sit_{key["Sit".Length..].ToLowerInvariant()}",
        "ShowItem" => $"{folder}/Interact/anim_chr_show_item",
        _ when key.StartsWith("Use") => $"{folder}/Interact/anim_chr_use_{key["Use".Length..].ToLowerInvariant()}",
        _ when key.StartsWith("Throw") && key != "Thrown" => $"{folder}/Throw/anim_chr_throw_{key["Throw".Length..].ToLowerInvariant()}",
        _ when key.StartsWith("Shoved") => $"{folder}/Shove/anim_chr_shoved_{key["Shoved".Length..].ToLowerInvariant()}",
        _ when key.StartsWith("Pose") => $"{folder}/Pose/anim_chr_pose_{key["Pose".Length..].ToLowerInvariant()}",
        _ when key.StartsWith("Hold") => $"{folder}/Interact/anim_chr_hold_{key["Hold".Length..].ToLowerInvariant()}",
        _ => $"{folder}/{key}",
    } + ".asset";

    /// <summary>
    /// Reads one entry of a clip list. In "*Idle:0,0 Walk:.3,0" the first becomes Idle.clip at [0,
    /// 0] with IsFree set, and the second Walk.clip at [.3, 0] without it, since a star counts only
    /// for the entry it begins.
    /// </summary>
    static Dictionary<string, object> Motion(Figure figure, string text)
    {
        var parts = text.TrimStart('*').Split(':');
        // An entry without a colon, such as Sprint, sits at [0, 0]. The invariant culture keeps
        // the point as the decimal sign on machines whose language uses a comma, where .3 could be
        // misread or rejected.
        var at = parts.Length > 1 ? parts[1].Split(',')
            .Select(static number => float.Parse(number, System.Globalization.CultureInfo.InvariantCulture)).ToArray() : [0, 0];
        return new() { ["Clip"] = $"People/{figure.Name}/{parts[0]}.clip", ["At"] = at, ["IsFree"] = text.StartsWith('*') };
    }

    /// <summary>Adds small scenes with both bodies, from which the game takes pictures for screens and portraits.</summary>
    static void AddPreviews(IOutput output)
    {
        // Nine objects stand side by side: two models, three pairs of places for views and one
        // camera. The models are direct children of the root, so their paths need no prefix.
        output.AddText("Prefab/Character/Base/DressUpRole.prefab", PersonTemplate.Write(new
        {
            name = "DressUpRole", layer = "UI",
            children = (object[])[.. Models(""), .. Cameras("Male", 0), .. Cameras("Female", -.095f), .. Cameras("", 0), Camera("Camera")],
        }), "template");
        // The models are one level deeper here, under PlayerPrefab, and the prefix has to say so,
        // because Parts builds the bone paths of the renderers from it.
        output.AddText("Prefab/CreateRole/RoleHeadIconPrefab.prefab", PersonTemplate.Write(new
        {
            name = "RoleHeadIconPrefab", layer = "UI",
            children = new object[] { new { name = "PlayerPrefab", children = Models("PlayerPrefab/") }, Camera("HeadIconCamera") },
        }), "template");

        static object[] Models(string path) =>
            [Model("Model_Male", "Player", Outfit.All[0], path), Model("Model_Female", "Player_Female", Outfit.All[5], path)];

        // Both models start inactive, so one has to be switched on before it can be seen. The name
        // serves the object and its path alike, which keeps the bone paths right when it changes.
        static object Model(string name, string moves, Outfit outfit, string path) => new
        {
            name, active = false,
            components = Resting(moves),
            children = PersonTemplate.Parts(outfit, $"{path}{name}/"),
        };

        // These objects have no Camera component and only mark a place and a direction. They stand
        // in front of the body, at 1.35 and 4.1 along Z, and are turned by 180 degrees to look
        // back at it. For the woman, -.095 lowers the face view from 1.6 to 1.505 and the body
        // view from 1.05 to .955.
        static object[] Cameras(string body, float higher) =>
        [
            new { name = $"{body}FaceCam", position = new[] { 0, 1.6f + higher, 1.35f }, angles = new[] { 2, 180, 0 } },
            new { name = $"{body}BodyCam", position = new[] { 0, 1.05f + higher, 4.1f }, angles = new[] { 2, 180, 0 } },
        ];

        // The camera is added switched off and without a place, so it has to be enabled before it
        // draws. The mask 1 << 5 selects layer 5 and nothing else.
        static object Camera(string name) => new
        {
            name, components = new object[] { new Dictionary<string, object>
                { ["$type"] = "Camera", ["IsEnabled"] = false, ["FieldOfView"] = 30, ["Far"] = 20, ["Order"] = -1, ["Clear"] = "Color",
                    ["Background"] = "#2A3947", ["CullingMask"] = 1 << 5 } },
        };
    }

    /// <summary>Returns the components of a body that stands still to be looked at.</summary>
    static object[] Resting(string moves) =>
    [
        new Dictionary<string, object> { ["$type"] = "LayerPlayer" }, new Dictionary<string, object> { ["$type"] = "DefaultFace" },
        new Dictionary<string, object> { ["$type"] = "Stance", ["Movement"] = PathOf(moves, "BaseMove") },
    ];

    /// <summary>Adds a body for timelines. The code that places it also dresses it.</summary>
    static void AddActor(IOutput output, string name, Outfit outfit) =>
        output.AddText($"Prefab/Character/Base/{name}.prefab", PersonTemplate.Write(new
        {
            name,
            layer = "UI",
            components = Resting(outfit.Figure.IsWoman ? "Player_Female" : "Player"),
            children = PersonTemplate.Parts(outfit, ""),
        }), "template");

    /// <summary>Adds the body of another player.</summary>
    static void AddPed(IOutput output, string name, Outfit outfit) =>
        output.AddText($"Prefab/Character/Ped/{name}.prefab", PersonTemplate.Moved(name, "Ped", outfit, "PedController",
            new() { ["$type"] = "GroundIk", ["GroundLayers"] = GroundLayers }), "template");

    /// <summary>
    /// Composed here and not with PersonTemplate.Moved, because the player also needs a
    /// CharacterMotor, a CameraRoot beside the model and several Ik components on it. The capsule
    /// repeats the numbers in Moved, so a new size has to be entered in both places to keep the
    /// player and other people alike. The prefix Model/ must match the name of the child that holds
    /// the parts, or the bone paths would not lead to the bones. The two ArmIk entries differ only
    /// in IsLeft, which the second leaves unset.
    /// </summary>
    static void AddBody(IOutput output, string name, Outfit outfit) =>
        output.AddText($"Prefab/Character/Player/{name}.prefab", PersonTemplate.Write(new
        {
            name,
            tag = "Player",
            layer = "Player",
            components = new object[]
            {
                new Dictionary<string, object> { ["$type"] = "RigidBody", ["IsKinematic"] = true },
                new Dictionary<string, object>
                { ["$type"] = "CapsuleCollider", ["Radius"] = .3f, ["Height"] = 1.8f, ["Center"] = new[] { 0, .9f, 0 } },
                new Dictionary<string, object> { ["$type"] = "CharacterMotor" },
                new Dictionary<string, object> { ["$type"] = "LayerPlayer" },
                new Dictionary<string, object> { ["$type"] = "TimelinePlayer" },
                new Dictionary<string, object> { ["$type"] = "AnimationEvents" },
                new Dictionary<string, object> { ["$type"] = "AnimationEventSound" },
                new Dictionary<string, object> { ["$type"] = "PlayerController" },
            },
            children = new object[]
            {
                new { name = "CameraRoot", position = new[] { 0, 1.5f, 0 } },
                new
                {
                    name = "Model",
                    components = new object[]
                    {
                        new Dictionary<string, object> { ["$type"] = "BodyPartsMap" },
                        new Dictionary<string, object> { ["$type"] = "StandsOnGround" },
                        new Dictionary<string, object> { ["$type"] = "DefaultFace" },
                        new Dictionary<string, object> { ["$type"] = "FullBodyIk" },
                        new Dictionary<string, object> { ["$type"] = "GroundIk", ["GroundLayers"] = GroundLayers },
                        new Dictionary<string, object> { ["$type"] = "ArmIk", ["IsLeft"] = true },
                        new Dictionary<string, object> { ["$type"] = "ArmIk" },
                    },
                    children = PersonTemplate.Parts(outfit, "Model/"),
                },
            },
        }), "template");
}
