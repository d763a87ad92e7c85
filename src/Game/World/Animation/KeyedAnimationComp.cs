using System.Diagnostics.CodeAnalysis;
using System.Numerics;
using Engine.Animation;
using Veyra.Base.Authored;
using Veyra.Config;
using Key = Veyra.Config.ConfigEnum.TransitionKey;

namespace Veyra.World.Animation;

/// <summary>Plays a player's animations by key. The animation behind a key depends on the weapon in hand and the seat.</summary>
public abstract class KeyedAnimationComp : AnimationComp
{
    readonly Dictionary<Key, string> replaceTransitions = [];
    readonly Dictionary<Key, TimelineAsset> replaceTimelines = [];

    /// <summary>Group of the last weapon, in the table AnimationGroup.</summary>
    int weaponGroup = AnimationManager.BaseGroup;

    public bool IsLeftFootInFront { get; private set; }

    /// <summary>True while an action keeps the hands busy.</summary>
    public bool OccupiedHands { get; set; }

    public ConfigEnum.ActionType InteractKey { get; private set; }

    public FullBodyIk? FullBodyIk { get; private set; }

    public GroundIk? GroundIk { get; private set; }

    /// <summary>Plays the animation of the key. Returns null if the key has none.</summary>
    public virtual PlayState? Play(Key key, AnimLayers layer = AnimLayers.Base) =>
        TryGetReplaceTransitionKey(key, out var name) ? Play(name, layer) : null;

    /// <summary>Stops all animations and plays the key's timeline. Returns null if the key has none.</summary>
    public TimelineAsset? PlayTimeline(Key key, float duration)
    {
        if (!replaceTimelines.TryGetValue(key, out var timeline))
            return null;
        LayerPlayer.Stop();
        PlayTimeline(timeline, duration);
        return timeline;
    }

    public bool TryGetReplaceTransitionKey(Key key, [NotNullWhen(true)] out string? name) => replaceTransitions.TryGetValue(key, out name);

    public void Stop(Key key)
    {
        if (TryGetReplaceTransitionKey(key, out var name))
            Stop(name);
    }

    public bool IsPlaying(Key key) => TryGetReplaceTransitionKey(key, out var name) && IsPlaying(name);

    public bool HasFaded(Key key) => TryGetReplaceTransitionKey(key, out var name) && IsPlaying(name) && HasFaded(name);

    public Vector2 GetParameter(Key key) => TryGetReplaceTransitionKey(key, out var name) ? GetParameter(name) : default;

    public void SetParameter(Key key, Vector2 parameter)
    {
        if (TryGetReplaceTransitionKey(key, out var name))
            SetParameter(name, parameter);
    }

    public float GetNormalizedTime(Key key) => TryGetReplaceTransitionKey(key, out var name) ? GetNormalizedTime(name) : 0;

    public void SetNormalizedTime(Key key, float time)
    {
        if (TryGetReplaceTransitionKey(key, out var name))
            SetNormalizedTime(name, time);
    }

    /// <summary>Returns the length of one cycle in seconds, or 0 if the key was never played.</summary>
    public float GetLength(Key key) => TryGetReplaceTransitionKey(key, out var name) ? AnimationManager.GetLength(this, name) : 0;

    /// <summary>Sets the speed of the whole animation, or of the clip with this index if it is a mixer.</summary>
    public void SetSpeed(Key key, float speed, int index = -1)
    {
        if (TryGetReplaceTransitionKey(key, out var name))
            SetSpeed(name, speed, index);
    }

    public void SetTransitionWeight(Key key, float weight)
    {
        if (TryGetReplaceTransitionKey(key, out var name))
            AnimationManager.SetTransitionWeight(this, name, weight);
    }

    /// <summary>Sets the callback for the end of the animation. Replaces the previous one; null removes it.</summary>
    public void SetTransitionEndEvent(Key key, Action? callback)
    {
        if (TryGetReplaceTransitionKey(key, out var name) && AnimationManager.GetLayer(this, name) >= 0)
            SetTransitionEndEvent(name, callback);
    }

    public void AddTransitionEventCallback(Key key, string eventName, Action callback)
    {
        if (TryGetReplaceTransitionKey(key, out var name))
            AddTransitionEventCallback(name, eventName, callback);
    }

    public void RemoveTransitionEventCallback(Key key, string eventName, Action callback)
    {
        if (TryGetReplaceTransitionKey(key, out var name) && AnimationManager.GetLayer(this, name) >= 0)
            RemoveTransitionEventCallback(name, eventName, callback);
    }

    /// <summary>
    /// Assigns the group's animations to their keys. A key that is playing continues with the new animation at the same point.
    /// </summary>
    public override void ChangeAnimationsByGroup(int id)
    {
        if (AnimationManager.TryGetAnimationConfig(id, out var config))
            ChangeAnimationsByAsset(config);
        else
            MLog.Error?.Log(LogModule.Player + GetType().Name + " ChangeAnimationsByGroup: Can't find AnimationConfig by id: " + id);
    }

    /// <summary>
    /// Assigns the animations of the weapon's group in the table Weapon. Does nothing if the last weapon had the same group, so that the
    /// animations of a seat or an activity stay.
    /// </summary>
    public void ChangeAnimationsByWeaponId(int weaponId)
    {
        var group = ConfigLoader.WeaponMap.GetValueOrDefault(weaponId)?.animationGroup ?? AnimationManager.BaseGroup;
        if (group == weaponGroup)
            return;
        weaponGroup = group;
        if (group == AnimationManager.BaseGroup)
            ApplyBase();
        else
            ChangeAnimationsByGroup(group);
    }

    public void ChangeAnimationsByAsset(StatusAnimationConfig? config)
    {
        if (config == null)
            return;
        ApplyTransitions(config);
        foreach (var (key, timeline) in config.timelines)
            replaceTimelines[key] = timeline;
    }

    /// <summary>Plays the animation or timeline that the table ActionMap has for the action.</summary>
    public void PlayWholeBodyInteractAnim(ConfigEnum.ActionType action)
    {
        if (!ConfigLoader.ActionMapMap.TryGetValue((int)action, out var row) || string.IsNullOrEmpty(row.animationName))
            return;
        if (row.animtationType == ConfigEnum.AnimationType.TransitionAsset)
            Play(row.animationName)?.NormalizedTime = 0;
        else
            PlayTimeline(row.animationName, 0.1f);
    }

    public void SetOccupiedHands(bool value)
    {
        OccupiedHands = value;
        Owner?.GetComp<EventComp>()?.SendEvent(EntityEventId.PlayerHandsControlled, value);
    }

    /// <summary>Sets how strongly hands and feet are pulled to their targets, from 0 to 1.</summary>
    public void SetBodyIKWeight(float weight)
    {
        if (FullBodyIk.Alive() is { } body)
            body.Weight = weight;
    }

    public void SetLeftInFront(bool value) => IsLeftFootInFront = value;

    public void SetInteractKey(ConfigEnum.ActionType value) => InteractKey = value;

    protected override void OnAdd(ICompOwner owner)
    {
        base.OnAdd(owner);
        FullBodyIk = Owner!.Object.GetInChildren<FullBodyIk>(true);
        GroundIk = Owner.Object.GetInChildren<GroundIk>(true);
        LayerSetup.Apply(LayerPlayer, SetLayerWeight);
        ApplyBase();
    }

    void ApplyBase()
    {
        if (AnimationManager.TryGetBaseConfig((Owner as BasePlayerController)?.Data?.Gender ?? 1, out var config))
            ApplyTransitions(config);
    }

    void ApplyTransitions(StatusAnimationConfig config)
    {
        foreach (var (key, transition) in config.transitions)
        {
            var earlier = replaceTransitions.GetValueOrDefault(key);
            if (earlier == transition.Address)
                continue;
            AnimationManager.ChangeTransitionByKey(this, earlier, transition.Address, transition, LayerPlayer);
            replaceTransitions[key] = transition.Address;
        }
    }
}
