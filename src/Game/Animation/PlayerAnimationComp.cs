/*
 * Drives the local player's animation layers through two maps, one from key to bound transition
 * and one from key to the state it last started. Play reads the first map and writes the second.
 * The methods that stop, query or adjust an animation find its state through Find and do nothing,
 * or return a default, for a key that was not played yet. ChangeAnimationsByGroup lays a
 * configured group over the bindings and restarts what is playing. OnAdd sets up the layers and
 * binds the base group, so keys have nothing to play before it has run.
 */
using System.Numerics;
using Engine;
using Engine.Animation;
using Veyra.Framework.Manager;
using Veyra.Gameplay.Config;
using Veyra.Gameplay.Lib;
using Veyra.MLogRuntime;

namespace Veyra.Gameplay.Modules.BigWorld;

/// The local player's animations, played by key. What a key plays changes with the weapon in hand and the seat taken.
[StandIn("weapons, seats, timelines and the body's inverse kinematics")]
public sealed class PlayerAnimationComp : AnimationComp
{
    const int BaseGroup = 30;

    /// <summary>
    /// Starting values for each layer, applied in OnAdd. Base and Face begin at full weight, the
    /// others at 0. A null mask means that none is loaded for the layer.
    /// </summary>
    static readonly (AnimLayers Layer, ConfigEnum.SingleAssetType? Mask, bool IsAdditive, float Weight)[] setup =
    [
        (AnimLayers.Base, null, false, 1),
        (AnimLayers.RightArm, ConfigEnum.SingleAssetType.RightArm, false, 0),
        (AnimLayers.UpperBody, ConfigEnum.SingleAssetType.UpperBodyAvatarMask, false, 0),
        (AnimLayers.Arms, ConfigEnum.SingleAssetType.ArmsAvatarMask, false, 0),
        (AnimLayers.AdditiveBodyDefault, null, true, 0),
        (AnimLayers.AdditiveBodyExtra, null, true, 0),
        (AnimLayers.AdditiveUpperBody, ConfigEnum.SingleAssetType.UpperBodyAvatarMask, true, 0),
        (AnimLayers.AdditiveArms, ConfigEnum.SingleAssetType.ArmsAvatarMask, true, 0),
        (AnimLayers.Face, ConfigEnum.SingleAssetType.Face, false, 1),
    ];

    /// <summary>
    /// Groups are laid over each other: a key that a newer group doesn't mention keeps its earlier
    /// transition.
    /// </summary>
    readonly Dictionary<ConfigEnum.TransitionKey, Transition> _replaceTransitions = [];
    /// <summary>
    /// A state stays here after it stops, so finding one doesn't mean that it is playing.
    /// </summary>
    readonly Dictionary<ConfigEnum.TransitionKey, PlayState> states = [];

    public bool IsLeftFootInFront { get; private set; }

    /// An action keeps the hands busy.
    public bool OccupiedHands { get; private set; }

    /// Null for a key that nothing is bound to.
    public PlayState? Play(ConfigEnum.TransitionKey key, AnimLayers layer = AnimLayers.Base) =>
        _replaceTransitions.TryGetValue(key, out var transition) ? states[key] = LayerPlayer.Play(transition, (int)layer) : null;

    public void Stop(ConfigEnum.TransitionKey key) => Find(key)?.Stop();

    public bool IsPlaying(ConfigEnum.TransitionKey key) => Find(key)?.IsPlaying ?? false;

    /// <summary>
    /// Gives the zero vector unless the key is playing a mixer, so zero can also mean that there is
    /// nothing to read.
    /// </summary>
    public Vector2 GetParameter(ConfigEnum.TransitionKey key) => Find(key) is { IsPlaying: true, Transition.IsMixer: true } state ? state.Parameter : default;

    public void SetParameter(ConfigEnum.TransitionKey key, Vector2 parameter)
    {
        // One test covers both axes, because a sum with NaN in it is NaN: (NaN, 1) is dropped and
        // the earlier parameter stays.
        if (Find(key) is { } state && !float.IsNaN(parameter.X + parameter.Y))
            state.Parameter = parameter;
    }

    public float GetNormalizedTime(ConfigEnum.TransitionKey key) => Find(key)?.NormalizedTime ?? 0;

    public void SetNormalizedTime(ConfigEnum.TransitionKey key, float time)
    {
        if (Find(key) is { } state)
            state.NormalizedTime = time;
    }

    /// Of the whole; for one clip of a mixer give its number.
    public void SetSpeed(ConfigEnum.TransitionKey key, float speed, int index = -1)
    {
        if (Find(key) is not { } state)
            return;
        // The number counts only for a mixer. With index 2 on a single clip, the speed of the
        // whole state is set instead.
        if (index >= 0 && state.Transition.IsMixer)
            state.SetSpeed(index, speed);
        else
            state.Speed = speed;
    }

    /// Replaces what was to happen at its end; null for nothing.
    public void SetTransitionEndEvent(ConfigEnum.TransitionKey key, Action? callback)
    {
        if (Find(key) is { } state)
            state.End = callback;
    }

    public void AddTransitionEventCallback(ConfigEnum.TransitionKey key, string eventName, Action callback)
    {
        // The warning is for a state that lacks the event. A key without a state is passed over
        // silently.
        if (Find(key) is { } state && !state.AddCallback(eventName, callback))
            MLog.Warning?.Log(LogModule.Animation + "PlayerAnimationComp: " + key.ToString() + " has no event " + eventName);
    }

    public void RemoveTransitionEventCallback(ConfigEnum.TransitionKey key, string eventName, Action callback) => Find(key)?.RemoveCallback(eventName, callback);

    /// What plays goes on with the new movement at the same point.
    public void ChangeAnimationsByGroup(int id)
    {
        if (!AnimationManager.TryGetAnimationConfig(id, out var config))
        {
            MLog.Error?.Log(LogModule.Player + "PlayerAnimationComp ChangeAnimationsByGroup: Can't find AnimationConfig by id: " + id);
            return;
        }
        foreach (var (key, transition) in config.transitions)
        {
            // Must be fetched before Play below, which overwrites the state stored for this key.
            var earlier = Find(key);
            // A transition that is already bound is left alone, so applying the same group twice
            // doesn't restart anything.
            if (_replaceTransitions.GetValueOrDefault(key) == transition)
                continue;
            _replaceTransitions[key] = transition;
            if (earlier is { IsPlaying: true })
            {
                // Can't be null, since the key was bound just above. The layer is taken from the
                // earlier state because Play would otherwise use Base.
                var next = Play(key, (AnimLayers)earlier.Layer)!;
                (next.Parameter, next.NormalizedTime, next.End) = (earlier.Parameter, earlier.NormalizedTime, earlier.End);
            }
        }
    }

    public void SetOccupiedHands(bool value)
    {
        // Set before the event goes out, so that a listener reading OccupiedHands sees the new
        // value.
        OccupiedHands = value;
        Owner?.GetComp<EventComp>()?.SendEvent(EntityEventId.PlayerHandsControlled, value);
    }

    public void SetLeftInFront(bool value) => IsLeftFootInFront = value;

    protected override void OnAdd(ICompOwner owner)
    {
        base.OnAdd(owner);
        // Masks load without being awaited, so the base group may be bound before they are in
        // place.
        foreach (var (layer, mask, isAdditive, weight) in setup)
        {
            LayerPlayer.Layer((int)layer).IsAdditive = isAdditive;
            SetLayerWeight(layer, weight);
            if (mask is { } id)
                LoadMask(layer, (int)id).Forget();
        }
        ChangeAnimationsByGroup(BaseGroup);
    }

    async Task LoadMask(AnimLayers layer, int id)
    {
        // The player is checked after the load because it may have been destroyed meanwhile.
        // Without a row or an asset the layer's mask isn't touched.
        if (ConfigLoader.SingleAssetMap.TryGetValue(id, out var row) && await LoaderManager.LoadAssetAsync<BodyMask>(row.path) is { } mask && LayerPlayer.Alive() is { } player)
            player.Layer((int)layer).Mask = mask;
    }

    PlayState? Find(ConfigEnum.TransitionKey key) => states.GetValueOrDefault(key);
}
