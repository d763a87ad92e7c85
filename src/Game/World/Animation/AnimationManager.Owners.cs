using System.Numerics;
using Engine.Animation;

namespace Veyra.World.Animation;

/// <summary>
/// Plays animations for owners. An owner is any object that animates a body; it starts an animation by name and later uses the same name to
/// change or stop it.
/// </summary>
public sealed partial class AnimationManager
{
    const float LargestParameter = 1000;

    static readonly Dictionary<object, Played> owners = new(ReferenceEqualityComparer.Instance);

    /// <summary>Plays the animation of this name. Returns null if there is none.</summary>
    public static PlayState? Play(object owner, LayerPlayer layerPlayer, string key, int layer)
    {
        var played = Of(owner);
        if (!played.Transitions.TryGetValue(key, out var transition))
        {
            if (!allTransitions.TryGetValue(key, out transition))
            {
                MLog.Error?.Log(LogModule.Animation + "AnimationManager Play: Can't find Transition by path: " + key);
                return null;
            }
            played.Transitions[key] = transition;
        }
        return played.States[key] = PlayTransition(owner, layerPlayer, transition, layer);
    }

    /// <summary>
    /// Plays an animation. If the owner started another one on this layer in the same frame, that one stops at once, since it was never
    /// visible.
    /// </summary>
    public static PlayState PlayTransition(object owner, LayerPlayer layerPlayer, Transition transition, int layer)
    {
        var played = Of(owner);
        if (played.Latest.TryGetValue(layer, out var last) && last.Frame == Time.Frame && last.State.Transition != transition && last.IsNew)
            last.State.Stop();
        var wasPlaying = layerPlayer.Layer(layer).Find(transition) is { IsPlaying: true };
        var state = layerPlayer.Play(transition, layer);
        played.Latest[layer] = (Time.Frame, state, !wasPlaying);
        return state;
    }

    /// <summary>Assigns another animation to the key. If the old key is playing, the new animation continues at the same point.</summary>
    public static void ChangeTransitionByKey(object owner, string? oldKey, string key, Transition transition, LayerPlayer layerPlayer)
    {
        Of(owner).Transitions[key] = transition;
        if (string.IsNullOrEmpty(oldKey) || Find(owner, oldKey) is not { IsPlaying: true } old)
            return;
        var parameter = old.Parameter;
        var time = old.NormalizedTime;
        var end = old.End;
        if (Play(owner, layerPlayer, key, old.Layer) is { } state)
        {
            state.Parameter = parameter;
            state.NormalizedTime = time;
            state.End = end;
        }
    }

    /// <summary>Returns the mixer's parameter, or (0, 0) if no mixer is playing under the key.</summary>
    public static Vector2 GetParameter(object owner, string key) =>
        Find(owner, key) is { IsPlaying: true, Transition.IsMixer: true } state ? state.Parameter : default;

    public static void SetParameters(object owner, string key, Vector2 value)
    {
        if (!float.IsNaN(value.X + value.Y) && Find(owner, key) is { } state)
            SetTransitionParameter(owner, state, Vector2.Clamp(value, new Vector2(-LargestParameter), new Vector2(LargestParameter)));
    }

    public static void SetTransitionParameter(object owner, PlayState state, Vector2 value) =>
        state.Parameter = state.Transition.IsMixer ? value : state.Parameter;

    public static float GetNormalizedTime(object owner, string key) => Find(owner, key)?.NormalizedTime ?? 0;

    public static void SetNormalizedTime(object owner, string key, float value)
    {
        if (Find(owner, key) is { } state)
            state.NormalizedTime = value;
    }

    /// <summary>Returns the length of one cycle in seconds at normal speed, or 0 if the key was never played.</summary>
    public static float GetLength(object owner, string key) => Find(owner, key)?.Length ?? 0;

    /// <summary>
    /// Sets the speed of one clip of a mixer. With index -1, or without a mixer, it sets the speed of the whole animation.
    /// </summary>
    public static void SetSpeed(object owner, string key, float speed, int index)
    {
        if (Find(owner, key) is not { } state)
            return;
        if (index >= 0 && state.Transition.IsMixer)
            state.SetSpeed(index, speed);
        else
            state.Speed = speed;
    }

    public static bool IsPlaying(object owner, string key) => Find(owner, key)?.IsPlaying ?? false;

    /// <summary>Returns the layer on which the key was played last, or -1 if it was never played.</summary>
    public static int GetLayer(object owner, string key) => Find(owner, key)?.Layer ?? -1;

    /// <summary>Returns true if the animation has fully faded in.</summary>
    public static bool HasFaded(object owner, string key) => Find(owner, key) is { } state && Math.Abs(state.Weight - 1) <= 0.01f;

    public static void Stop(object owner, string key) => Find(owner, key)?.Stop();

    public static void SetTransitionWeight(object owner, string key, float weight)
    {
        if (Find(owner, key) is { } state)
            state.Weight = weight;
    }

    /// <summary>Sets the callback for the end of the animation. Replaces the previous one; null removes it.</summary>
    public static void SetTransitionEndEvent(object owner, string key, Action? callback)
    {
        if (FindForEvent(owner, key, "SetTransitionEndEvent") is { } state)
            state.End = callback;
    }

    public static void AddTransitionEndEvent(object owner, PlayState state, Action? callback) => state.End = callback;

    public static void AddTransitionEventCallback(object owner, string key, string evt, Action callback)
    {
        if (FindForEvent(owner, key, "AddTransitionEventCallback") is { } state && !state.AddCallback(evt, callback))
            MLog.Warning?.Log(LogModule.Animation + "AnimationManager AddTransitionEventCallback: " + key + " has no event " + evt);
    }

    public static void RemoveTransitionEventCallback(object owner, string key, string evt, Action callback) =>
        FindForEvent(owner, key, "RemoveTransitionEventCallback")?.RemoveCallback(evt, callback);

    /// <summary>Stops all animations on the layer player and forgets the owner.</summary>
    public static void ReleaseOwner(object? owner, LayerPlayer? layerPlayer)
    {
        if (owner == null)
            return;
        layerPlayer.Alive()?.Stop();
        owners.Remove(owner);
    }

    static Played Of(object owner) => owners.TryGetValue(owner, out var played) ? played : owners[owner] = new Played();

    static PlayState? Find(object owner, string key) =>
        owners.TryGetValue(owner, out var played) ? played.States.GetValueOrDefault(key) : null;

    static PlayState? FindForEvent(object owner, string key, string operation)
    {
        var state = string.IsNullOrEmpty(key) ? null : Find(owner, key);
        if (string.IsNullOrEmpty(key))
            MLog.Warning?.Log(LogModule.Animation + "AnimationManager " + operation + ": Transition key is null or empty");
        else if (state == null)
            MLog.Warning?.Log(LogModule.Animation + "AnimationManager " + operation + ": no animation was played as " + key);
        return state;
    }

    sealed class Played
    {
        internal Dictionary<string, Transition> Transitions { get; } = [];

        internal Dictionary<string, PlayState> States { get; } = [];

        /// <summary>
        /// The animation that was last started on each layer, and the frame in which it was started. IsNew is false if the animation was
        /// already playing when it was started.
        /// </summary>
        internal Dictionary<int, (int Frame, PlayState State, bool IsNew)> Latest { get; } = [];
    }
}
