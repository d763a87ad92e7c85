using System.Numerics;
using Engine.Animation;
using Veyra.Base.Authored;
using Veyra.Config;
using Key = Veyra.Config.ConfigEnum.NpcTransitionKey;

namespace Veyra.World.Animation;

/// <summary>
/// Plays the animations of NPCs and animals. Each call of Play starts from the beginning and drops the callbacks of the previous animation.
/// </summary>
public sealed class UnifyAnimationComp : Comp, IUpdate, ILateUpdate
{
    const float Share = 0.4f;

    readonly HashSet<ulong> endCallbacks = [];
    readonly List<BaseAnimMotion> motions = [];
    readonly Dictionary<Key, (Transition Transition, AnimLayers Layer)> replaceTransitions = [];
    readonly Dictionary<Key, string> replaceTransitionsNameCache = [];
    readonly Dictionary<Key, TimelineAsset> timelines = [];
    readonly Dictionary<Key, int> replaceDefaultSlot = [];
    readonly Dictionary<string, PlayState> replaceStates = [];
    readonly Dictionary<int, float> targetLayerWeight = [];
    readonly List<int> removeTargetList = [];
    AnimLayerWeightConfig? config;
    bool takesMotions;

    /// <summary>Variants of the animations of people in cover.</summary>
    public enum ShelterAnimGroup { LowLeft, LowRight, HighLeft, HighRight, LowMiddle, HighMiddle }

    public LayerPlayer LayerPlayer { get; private set; } = null!;

    public TimelinePlayer? Director { get; private set; }

    /// <summary>
    /// Plays the key's animation from its beginning, together with the timeline that the group may have for it. Returns null if the key has
    /// no animation.
    /// </summary>
    public PlayState? Play(Key key, AnimLayers layer)
    {
        Director.Alive()?.Stop();
        if (!replaceTransitions.TryGetValue(key, out var entry))
        {
            LogError("Play: " + key + " not found");
            return null;
        }
        EndAttached();
        var state = LayerPlayer.Play(entry.Transition, (int)layer);
        state.NormalizedTime = 0;
        replaceTransitions[key] = entry with { Layer = layer };
        if (timelines.TryGetValue(key, out var timeline) && Director.Alive() is { } director)
        {
            director.Asset = timeline;
            director.Play();
        }
        return replaceStates[GetTransitionName(key, entry.Transition)] = state;
    }

    /// <summary>Plays the key in this variant, and keeps the variant for later calls.</summary>
    public PlayState? Play(Key key, int slot, AnimLayers layer)
    {
        if ((!replaceDefaultSlot.TryGetValue(key, out var known) || known != slot)
            && AnimationManager.ReplaceNpcAnimationTransition(key, slot, replaceTransitions, layer))
            replaceDefaultSlot[key] = slot;
        return Play(key, layer);
    }

    public PlayState? PlayWithAssetPath(string key, AnimLayers layer)
    {
        Director.Alive()?.Stop();
        if (AnimationManager.Play(this, LayerPlayer, key, (int)layer) is not { } state)
            return null;
        return replaceStates[key] = state;
    }

    public bool IsPlayingWithAssetPath(string key) => GetLayerState(key)?.IsPlaying ?? false;

    public bool IsPlaying(Key key) => GetLayerState(key)?.IsPlaying ?? false;

    public void StopWithAssetPath(string key) => GetLayerState(key)?.Stop();

    public void Stop(Key key) => GetLayerState(key)?.Stop();

    public PlayState? GetLayerState(string key) => replaceStates.GetValueOrDefault(key);

    public PlayState? GetLayerState(Key key) => replaceTransitionsNameCache.TryGetValue(key, out var name) ? GetLayerState(name) : null;

    public void SetParameter(string key, Vector2 param)
    {
        if (GetLayerState(key) is { Transition.IsMixer: true } state)
            state.Parameter = param;
    }

    public void SetParameter(Key key, Vector2 param)
    {
        if (replaceTransitionsNameCache.TryGetValue(key, out var name))
            SetParameter(name, param);
    }

    public float GetNormalizedTime(Key key)
    {
        if (GetLayerState(key) is { } state)
            return state.NormalizedTime;
        LogError(replaceTransitions.ContainsKey(key) ? "GetNormalizedTime: State " + replaceTransitionsNameCache.GetValueOrDefault(key)
            + " not found!" : "GetNormalizedTime: Transition " + key + " not found!");
        return 0;
    }

    public static bool HasFaded(PlayState? state) => Known(state, "HasFaded") && Math.Abs(state!.Weight - 1) <= 0.01f;

    /// <summary>
    /// Calls back after the animation's length, counted from now. Returns the timer's id, or 0 if the animation is paused or missing.
    /// </summary>
    public ulong SetTransitionEndCallback(PlayState? state, Action? callback, float defaultDuration)
    {
        if (!Known(state, "SetTransitionEndCallback") || state!.Speed == 0)
            return 0;
        var delay = state.Length / Math.Abs(state.Speed);
        if (!(delay > 0))
        {
            delay = defaultDuration;
            MLog.Warning?.Log(LogModule.Animation + "UnifyAnimationComp.SetTransitionEndCallback: 无法获取动画的时长，使用默认值: " + delay + "秒");
        }
        var id = 0ul;
        id = TimeWheelManager.Global.After(delay, () =>
        {
            endCallbacks.Remove(id);
            callback?.Invoke();
        });
        endCallbacks.Add(id);
        return id;
    }

    /// <summary>
    /// Calls back when the animation itself ends, and not after a time. <paramref name="defaultDuration"/> therefore has no effect.
    /// </summary>
    public void UnsafeAddTransitionEndCallback(PlayState? state, Action? callback, float defaultDuration)
    {
        if (Known(state, "UnsafeAddTransitionEndCallback"))
            AnimationManager.AddTransitionEndEvent(this, state!, callback);
    }

    public static void BindTransitionEvent(PlayState? state, string eventName, Action callback)
    {
        if (state == null)
            LogError("BindTransitionEvent: State " + eventName + " not found!");
        else if (!state.AddCallback(eventName, callback))
            MLog.Warning?.Log(LogModule.Animation + "UnifyAnimationComp.BindTransitionEvent: the animation has no event " + eventName);
    }

    public static void RemoveTransitionEvent(PlayState? state, string eventName, Action callback)
    {
        if (state == null)
            LogError("RemoveTransitionEvent: State " + eventName + " not found!");
        else
            state.RemoveCallback(eventName, callback);
    }

    /// <summary>Adds a motion that runs until the next animation starts. Only NPCs can have one; for others it stops at once.</summary>
    public void AddTransitionMotion(BaseAnimMotion motion)
    {
        if (takesMotions)
            motions.Add(motion);
        else
            motion.Stop();
    }

    /// <summary>
    /// Assigns the animations of an NPC: those of its tag's group, and its own way to stand and walk. The id is a row of the table Npc.
    /// </summary>
    public void ChangeAnimationsByNpcConfig(int npcCreatorId)
    {
        if (!ConfigLoader.NpcMap.TryGetValue(npcCreatorId, out var npc))
        {
            LogError("ChangeAnimationsByNpcConfig: NpcConfig " + npcCreatorId + " not found!");
            return;
        }
        if (ConfigLoader.NpcTagMap.TryGetValue(npc.tag, out var tag))
        {
            AnimationManager.TryGetNpcAnimationTransition(tag.animGroup, replaceTransitions);
            AnimationManager.TryGetNpcAnimationTimeline(tag.animGroup, timelines);
        }
        else
            LogError("ChangeAnimationsByNpcConfig: NpcTag " + npc.tag + " not found!");
        Replace(Key.SpecialIdle, npc.specialIdle);
        Replace(Key.Move, npc.specialMove);

        void Replace(Key key, string? name)
        {
            if (!string.IsNullOrEmpty(name) && AnimationManager.GetTransition(name) is { } transition)
                replaceTransitions[key] = (transition, AnimLayers.Base);
        }
    }

    public void SetLayerWeight(int layer, float weight) => targetLayerWeight[layer] = weight;

    public void ForceSetLayerWeight(int layer, float weight)
    {
        targetLayerWeight.Remove(layer);
        LayerPlayer.Layer(layer).Weight = weight;
    }

    public void Pause() => LayerPlayer.Speed = 0;

    public void Resume() => LayerPlayer.Speed = 1;

    public void ClearLayer(int layer)
    {
        if (layer < 0 || layer >= LayerPlayer.Layers.Count)
        {
            MLog.Warning?.Log(LogModule.Animation + "UnifyAnimationComp.ClearLayer: 尝试禁用不存在的动画层: " + layer);
            return;
        }
        targetLayerWeight.Remove(layer);
        LayerPlayer.Layer(layer).Stop();
    }

    public void CacheTransitionName(Key key, Transition transition) => replaceTransitionsNameCache[key] = transition.Address;

    /// <summary>
    /// Returns the name under which the state of the key's animation is stored: the address of the first animation that the key had. If the
    /// key gets another animation, the name stays the same.
    /// </summary>
    public string GetTransitionName(Key key, Transition transition)
    {
        if (!replaceTransitionsNameCache.ContainsKey(key))
            CacheTransitionName(key, transition);
        return replaceTransitionsNameCache[key];
    }

    public void OnUpdate(float dt)
    {
        foreach (var (layer, target) in targetLayerWeight)
        {
            var share = config?.SpeedOf((AnimLayers)layer, Share) ?? Share;
            var weight = AnimationComp.Ease(LayerPlayer.Layer(layer).Weight, target, share, dt);
            var isThere = Math.Abs(weight - target) < 0.01f;
            LayerPlayer.Layer(layer).Weight = isThere ? target : weight;
            if (isThere)
                removeTargetList.Add(layer);
        }
        foreach (var layer in removeTargetList)
            targetLayerWeight.Remove(layer);
        removeTargetList.Clear();
    }

    public void OnLateUpdate()
    {
        foreach (var motion in motions)
            motion.UpdateMotion();
    }

    protected override void OnAdd(ICompOwner owner)
    {
        var entity = (BaseEntity)owner;
        takesMotions = entity is NetEntity { EntityType: EntityType.Npc };
        LayerPlayer = entity.Object.GetOrAdd<LayerPlayer>();
        Director = entity.Get<TimelinePlayer>();
        // The sounds of the entity's timelines come from its body.
        Director.Alive()?.References["Body"] = entity.Object;
        LayerSetup.Apply(LayerPlayer, SetLayerWeight);
        LoadConfig().Forget();
    }

    protected override void OnClear()
    {
        EndAttached();
        if (LayerPlayer.Alive() != null)
            for (var layer = 0; layer < LayerPlayer.Layers.Count; layer++)
                ClearLayer(layer);
        AnimationManager.ReleaseOwner(this, null);
        replaceTransitions.Clear();
        timelines.Clear();
        replaceTransitionsNameCache.Clear();
        replaceDefaultSlot.Clear();
        replaceStates.Clear();
        targetLayerWeight.Clear();
        removeTargetList.Clear();
    }

    void EndAttached()
    {
        foreach (var id in endCallbacks)
            TimeWheelManager.Global.Remove(id);
        endCallbacks.Clear();
        foreach (var motion in motions)
            motion.Stop();
        motions.Clear();
    }

    async Task LoadConfig()
    {
        if (ConfigLoader.SingleAssetMap.TryGetValue((int)ConfigEnum.SingleAssetType.CharacterAnimancerConfig, out var row))
            config = await LoaderManager.LoadAssetAsync<AnimLayerWeightConfig>(row.path);
    }

    static bool Known(PlayState? state, string operation)
    {
        if (state == null)
            LogError(operation + ": State not found!");
        return state != null;
    }

    static void LogError(string text) => MLog.Error?.Log(LogModule.Animation + "UnifyAnimationComp." + text);
}
