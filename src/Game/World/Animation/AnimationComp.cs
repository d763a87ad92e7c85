/*
 * Base for components that animate an entity's body. Calls that take a name are passed to
 * AnimationManager together with this component, while calls that take a layer act on LayerPlayer
 * directly. SetLayerWeight only stores a target, and OnUpdate then moves the layer towards it
 * frame by frame. OnAdd has to run first, since it obtains the players and starts loading the
 * blending speeds; until those arrive, the standard ones apply.
 */
using System.Numerics;
using Engine.Animation;
using Veyra.Base.Authored;
using Veyra.Config;
using SceneObject = Engine.SceneObject;

namespace Veyra.World.Animation;

/// <summary>Plays animations and timelines on an entity's body by name, and blends the weights of its layers.</summary>
public abstract class AnimationComp : Comp, IUpdate
{
    /// <summary>Length in seconds of a frame at 60 frames per second, for which the blending factors are set.</summary>
    const float FrameLength = 1 / 60f;

    /// <summary>
    /// Added to a seat's group for women: seat 2 at height value 1 is group 5 + 3 + 1 = 9, or 39
    /// for a woman.
    /// </summary>
    const int FemaleSeats = 30;

    /// <summary>
    /// Shared by all components whose own settings haven't loaded, so it must not be modified.
    /// </summary>
    static readonly AnimLayerWeightConfig standard = new();

    /// <summary>
    /// Layers that are still blending, with the weight each is heading for. A new request for the
    /// same layer replaces the old target.
    /// </summary>
    readonly Dictionary<int, float> targetLayerWeight = [];
    /// <summary>
    /// Layers that reached their target during the current update; filled and emptied within
    /// OnUpdate.
    /// </summary>
    readonly List<int> removeTargetList = [];
    AnimLayerWeightConfig config = standard;

    /// <summary>
    /// Hides the base property with a typed one. It is null after OnClear, which LoadConfig relies
    /// on to notice a removal.
    /// </summary>
    public new NetEntity? Owner { get; private set; }

    public LayerPlayer LayerPlayer { get; private set; } = null!;

    public TimelinePlayer? TimelinePlayer { get; private set; }

    public PlayState? Play(string key, AnimLayers layer = AnimLayers.Base) => AnimationManager.Play(this, LayerPlayer, key, (int)layer);

    /// <summary>Blends the layer to this weight over the next frames.</summary>
    public void SetLayerWeight(AnimLayers layer, float weight) => SetLayerWeight((int)layer, weight);

    public void SetLayerWeight(int layer, float weight) => targetLayerWeight[layer] = weight;

    public void ForceSetLayerWeight(AnimLayers layer, float weight)
    {
        // A pending blend has to go first, or the next update would pull the weight back towards
        // the old target.
        targetLayerWeight.Remove((int)layer);
        LayerPlayer.Layer((int)layer).Weight = weight;
    }

    public float GetLayerWeight(AnimLayers layer) => LayerPlayer.Layer((int)layer).Weight;

    /// <summary>Stops the layer and all animations on it.</summary>
    public void Stop(AnimLayers layer) => LayerPlayer.Layer((int)layer).Stop();

    public void Pause() => LayerPlayer.Speed = 0;

    /// <summary>
    /// Sets normal speed, whatever the speed was before Pause.
    /// </summary>
    public void Resume() => LayerPlayer.Speed = 1;

    public void SetParameter(string key, Vector2 param) => AnimationManager.SetParameters(this, key, param);

    public Vector2 GetParameter(string key) => AnimationManager.GetParameter(this, key);

    public float GetNormalizedTime(string key) => AnimationManager.GetNormalizedTime(this, key);

    public void SetNormalizedTime(string key, float value) => AnimationManager.SetNormalizedTime(this, key, value);

    public void Stop(string key) => AnimationManager.Stop(this, key);

    public void SetSpeed(string key, float value, int index) => AnimationManager.SetSpeed(this, key, value, index);

    public bool IsPlaying(string transitionName) => AnimationManager.IsPlaying(this, transitionName);

    public bool HasFaded(string key) => AnimationManager.HasFaded(this, key);

    public void SetTransitionEndEvent(string key, Action? callback) => AnimationManager.SetTransitionEndEvent(this, key, callback);

    public void AddTransitionEventCallback(string key, string evt, Action callback) =>
        AnimationManager.AddTransitionEventCallback(this, key, evt, callback);

    public void RemoveTransitionEventCallback(string key, string evt, Action callback) =>
        AnimationManager.RemoveTransitionEventCallback(this, key, evt, callback);

    public void PlayTimeline(string key, float duration)
    {
        if (AnimationManager.TryGetTimeline(key, out var timeline))
            PlayTimeline(timeline, duration);
        else
            MLog.Error?.Log(LogModule.Animation + "AnimationComp PlayTimeline: Timeline " + key + " not found!");
    }

    /// <summary>
    /// Plays a timeline. A running timeline continues for <paramref name="duration"/> seconds first. Null stops the current one.
    /// </summary>
    public void PlayTimeline(TimelineAsset? timeline, float duration)
    {
        if (TimelinePlayer.Alive() is not { } player)
            MLog.Error?.Log(LogModule.Animation + "AnimationComp PlayTimeline: the entity has no timeline player");
        else if (timeline == null)
            player.Stop();
        else if (player.IsPlaying)
            TimelineFadeIn(player.Asset!, timeline, duration).Forget();
        else
            Begin(player, timeline);
    }

    public void StopTimeline() => TimelinePlayer.Alive()?.Stop();

    /// <summary>
    /// Delays the change rather than mixing the two timelines. The wait ends after the fade
    /// duration or when the old timeline reaches its end, whichever comes first: with a fade of 0.5
    /// seconds and 0.2 seconds left to run, the new one begins after about 0.2. A duration of 0
    /// switches at once, and nothing begins if the player is gone by then.
    /// </summary>
    public async Task TimelineFadeIn(TimelineAsset oldTimeline, TimelineAsset newTimeline, float fadeDuration)
    {
        for (var elapsed = 0f; elapsed < fadeDuration && TimelinePlayer.Alive() is { } running
            && running.Time < oldTimeline.Length; elapsed += Time.Delta)
            await Frame.Next();
        if (TimelinePlayer.Alive() is { } player)
            Begin(player, newTimeline);
    }

    /// <summary>Binds the timeline's animation and event tracks to this object.</summary>
    public void BindTimelineTracks(TimelineAsset? timeline, SceneObject? bindTarget)
    {
        if (TimelinePlayer.Alive() is not { } player || timeline == null || bindTarget.Alive() is not { } target)
            return;
        // Animation tracks are bound to the target's layer player and event tracks to the object
        // itself; other tracks stay as they are.
        foreach (var track in timeline.Tracks)
            if (track is AnimationTrack)
                player.Bind(track, target.Get<LayerPlayer>());
            else if (track is TimelineEventTrack)
                player.Bind(track, target);
    }

    /// <summary>
    /// Returns the animation group for a seat. Each seat height has three groups: the driver, the passenger behind the driver, and all
    /// others. Women have groups of their own.
    /// </summary>
    public static int GroupOfSeat(int seatIndex, SeatHeight seatHeight, bool isWoman) =>
        5 + 3 * (int)seatHeight + (seatIndex switch { 0 => 0, 2 => 1, _ => 2 }) + (isWoman ? FemaleSeats : 0);

    public void ChangeAnimationsBySeatIndex(int seatIndex, SeatHeight seatHeight) =>
        ChangeAnimationsByGroup(GroupOfSeat(seatIndex, seatHeight, (Owner as BasePlayerController)?.Data is { Gender: not 1 }));

    /// <summary>
    /// Does nothing here; a subclass overrides it to apply the group.
    /// </summary>
    public virtual void ChangeAnimationsByGroup(int id) { }

    /// <summary>Stops all animations of this component and forgets their states.</summary>
    public void ClearAnimation() => AnimationManager.ReleaseOwner(this, LayerPlayer ?? Owner.Alive()?.Get<LayerPlayer>());

    public virtual void OnUpdate(float deltaTime)
    {
        if (targetLayerWeight.Count == 0)
            return;
        foreach (var (layer, target) in targetLayerWeight)
        {
            var weight = Ease(LayerPlayer.Layer(layer).Weight, target, config.SpeedOf((AnimLayers)layer), deltaTime);
            // Ease covers only a share of the remaining distance, so without this snap a blend
            // would hardly ever finish. From 0 to 1 with a share of 0.2 at 60 frames per second,
            // the weight goes 0.2, 0.36, 0.488 and snaps to 1 in the 21st frame.
            if (Math.Abs(weight - target) < 0.01f)
            {
                weight = target;
                removeTargetList.Add(layer);
            }
            LayerPlayer.Layer(layer).Weight = weight;
        }
        // Removal waits until the loop is over, so that the dictionary isn't changed while it is
        // enumerated.
        foreach (var layer in removeTargetList)
            targetLayerWeight.Remove(layer);
        removeTargetList.Clear();
    }

    /// <summary>Moves the value towards the target by this share per sixtieth of a second, independent of the frame rate.</summary>
    public static float Ease(float value, float target, float share, float deltaTime) =>
        value + (target - value) * (1 - MathF.Pow(1 - Math.Clamp(share, 0, 1), deltaTime / FrameLength));

    protected override void OnAdd(ICompOwner owner)
    {
        Owner = owner as NetEntity;
        // The layer player is created if the body lacks one, but the timeline player is optional
        // and may stay null.
        LayerPlayer = Owner!.Object.GetOrAdd<LayerPlayer>();
        TimelinePlayer = Owner.Get<TimelinePlayer>();
        LoadConfig().Forget();
    }

    protected override void OnClear()
    {
        AnimationManager.ReleaseOwner(this, null);
        Owner = null;
        TimelinePlayer = null;
        config = standard;
        targetLayerWeight.Clear();
        removeTargetList.Clear();
    }

    static void Begin(TimelinePlayer player, TimelineAsset timeline)
    {
        player.Stop();
        player.Asset = timeline;
        player.Play();
    }

    async Task LoadConfig()
    {
        // The owner is checked after the load, so settings that arrive after OnClear are dropped.
        // If the row or asset is missing, the standard settings stay in use.
        if (ConfigLoader.SingleAssetMap.TryGetValue((int)ConfigEnum.SingleAssetType.CharacterAnimancerConfig, out var row)
            && await LoaderManager.LoadAssetAsync<AnimLayerWeightConfig>(row.path) is { } config && Owner != null)
            this.config = config;
    }
}
