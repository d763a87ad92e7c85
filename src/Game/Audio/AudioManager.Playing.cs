/*
 * Plays sounds at places in the world and loads the clips behind their names. Play3DAudioAt plays
 * at once when the clips are ready; otherwise LoadAndPlay waits for them and drops the sound if
 * that took too long. Find keeps one loading task per name, which Prepare can start ahead of need.
 * Footsteps arrive through the SteppedOn event, are turned into a name made of gait and ground,
 * and then take the same path.
 */
using Engine;
using Engine.Sound;
using Veyra.Framework.Manager;
using Veyra.Gameplay.Config;
using Veyra.Gameplay.Lib;
using Veyra.Gameplay.Modules.BigWorld;
using Veyra.MLogRuntime;
using SceneObject = Engine.SceneObject;

namespace Veyra.Gameplay.Manager;

public static partial class AudioManager
{
    /// Nobody's steps and strokes are heard further away, in metres.
    const float Earshot = 30;

    /// Metres a second.
    const float FastestWalk = 2;

    /// No two steps are alike: pitch and loudness vary by this share.
    const float Variation = 0.07f;

    /// Seconds after which a sound no longer fits to what is seen.
    const double LatestStart = 0.15;

    /// A name may stand for several sounds: Name_0, Name_1 and so on.
    static readonly Dictionary<string, Task<SoundClip[]>> known = [];

    /// <summary>
    /// Materials that aren't listed here sound like concrete; see PlayFootStepSound.
    /// </summary>
    static readonly Dictionary<AudioMaterialType, string> grounds = new()
    {
        [AudioMaterialType.Grass] = "Grass", [AudioMaterialType.Leaf] = "Grass", [AudioMaterialType.Sand] = "Grass", [AudioMaterialType.Dirt] = "Grass",
        [AudioMaterialType.Mud] = "Grass", [AudioMaterialType.Snow] = "Grass", [AudioMaterialType.Gravel] = "Grass", [AudioMaterialType.Water] = "Water",
        [AudioMaterialType.Wood] = "Wood", [AudioMaterialType.Metal] = "Metal", [AudioMaterialType.MetalHard] = "Metal", [AudioMaterialType.MetalWire] = "Metal",
    };

    /// <summary>
    /// Runs once, before the class is first used, so steps are heard only from then on. Each step
    /// uses the sounds of row 1.
    /// </summary>
    static AudioManager() => AudioComp.SteppedOn += static (controller, ground) => PlayFootStepSound(1, controller, ground, controller.Object);

    /// Where the object is now.
    public static void Play3DAudioAt(string? audioName, SceneObject targetObj, string eventId = "")
    {
        // An empty name is reported even when sound is off. Below, Result is read only from a task
        // that has completed, so it doesn't block.
        if (string.IsNullOrEmpty(audioName))
            MLog.Warning?.Log(LogModule.Audio + "[AudioManager] Playing3DAudioAt Error: Empty audioName");
        else if (Sounds.IsSilent)
            return;
        else if (known.TryGetValue(audioName, out var clips) && clips.IsCompletedSuccessfully)
            Play(clips.Result, targetObj);
        else
            LoadAndPlay(audioName, targetObj).Forget();
    }

    /// A step of somebody, as it sounds on what he steps on.
    public static void PlayFootStepSound(int characterId, Controller controller, SceneObject? steppedObject, SceneObject emitter)
    {
        if (!ConfigLoader.AudioAnimationMap.TryGetValue(characterId, out var sounds))
            return;
        // Water deeper than 0.02 wins over whatever material lies beneath it.
        var isInWater = controller.GetComp<WaterDetectionComp>() is { InWaterDepth: > 0.02f };
        var material = isInWater ? AudioMaterialType.Water : ConstDataManager.GetAudioMaterialType(steppedObject.Alive()?.Tag ?? "");
        // A player walks by his move state, standing included, and a pedestrian by his speed. Any
        // other controller gets the running sound.
        var walks = controller is PlayerController { InputComp.CurMoveState: PlayerInputComp.MoveState.Walk or PlayerInputComp.MoveState.Idle }
            or PedController { TransformComp.Speed: < FastestWalk };
        Play3DAudioAt(StepName(walks ? sounds.walkSound : sounds.runSound, grounds.GetValueOrDefault(material, "Concrete")), emitter);
    }

    /// <summary>
    /// Keeps the joined names, so that a new string isn't built at every step.
    /// </summary>
    static readonly Dictionary<(string, string), string> stepNames = [];

    static string StepName(string sound, string ground) =>
        stepNames.TryGetValue((sound, ground), out var name) ? name : stepNames[(sound, ground)] = $"{sound}_{ground}";

    static void Play(SoundClip[] clips, SceneObject target)
    {
        // The target is checked here because it may have been destroyed while the clips were
        // loading.
        if (clips.Length == 0 || target.Alive() == null)
            return;
        // With a variation of 0.07 the pitch lies between 0.93 and 1.07, and the volume between
        // 0.86 and 1.
        Sounds.Play(clips[Random.Shared.Next(clips.Length)], new SoundSettings
        {
            Position = target.Transform.Position, HeardWithin = Earshot, Group = GroupOf(VolumeType.SoundEffect),
            Pitch = 1 + Variation * (Random.Shared.NextSingle() * 2 - 1), Volume = 1 - 2 * Variation * Random.Shared.NextSingle(),
        });
    }

    /// Loads what will be needed, so that it is heard on time.
    public static Task Prepare(params ReadOnlySpan<string?> names)
    {
        var loads = new List<Task>();
        foreach (var name in names)
            if (!Sounds.IsSilent && !string.IsNullOrEmpty(name))
                loads.Add(Find(name));
        return Task.WhenAll(loads);
    }

    /// <summary>
    /// The task is stored before it ends, so callers that ask during the load share it. An empty
    /// result is kept too, so a missing sound is searched for and reported once.
    /// </summary>
    static Task<SoundClip[]> Find(string name) => known.TryGetValue(name, out var loading) ? loading : known[name] = Load(name);

    static async Task LoadAndPlay(string name, SceneObject target)
    {
        // A load of 0.1 seconds is still played, one of 0.2 is not. Its clips stay known either
        // way, so the next request is on time.
        var asked = Time.UnscaledNow;
        var clips = await Find(name);
        if (Time.UnscaledNow - asked < LatestStart)
            Play(clips, target);
    }

    static async Task<SoundClip[]> Load(string name)
    {
        var clips = new List<SoundClip>();
        if (await LoaderManager.LoadAssetAsync<SoundClip>($"Audio/{name}.sound") is { } only)
            clips.Add(only);
        // The count serves as the next number. Without a plain file it begins at 0, with one at 1.
        // The first gap ends the search: of _0, _1 and _3 only two are found.
        while (await LoaderManager.LoadAssetAsync<SoundClip>($"Audio/{name}_{clips.Count}.sound") is { } next)
            clips.Add(next);
        if (clips.Count == 0)
            MLog.Warning?.Log(LogModule.Audio + "[AudioManager] there is no sound " + name);
        return [.. clips];
    }
}
