/*
 * Advances the motions of one panel or widget and writes their values to its elements. InitMotions
 * makes a state for each asset and looks up the target elements once; the play, stop and reset
 * methods then change only the states, and Update moves the playing ones on by the frame time.
 * Controllers come from a pool through GetController and go back through FreeController, and Clear
 * drops whatever belongs to the last user.
 */
using Engine.Interface;

namespace Veyra.Base.Interface;

/// <summary>
/// Plays the motions of one panel or widget. A stopped motion continues where it was; reset it to play it from the start.
/// </summary>
public sealed class MotionController : IReference
{
    readonly Dictionary<string, MotionState> motionStates = [];
    /// <summary>
    /// Elements by the name of a track's target, shared by the motions. Targets that weren't found
    /// are missing here, and Apply skips their tracks.
    /// </summary>
    readonly Dictionary<string, Element> motionElements = [];

    public int RootHash { get; private set; }

    public string Name { get; private set; } = "";

    public static MotionController GetController() => ReferencePool.Get<MotionController>();

    public static void FreeController(MotionController controller) => ReferencePool.Release(controller);

    public void InitMotions(UIMotionSO[] assets, Element root, string uxmlName)
    {
        RootHash = root.GetHashCode();
        Name = uxmlName;
        foreach (var asset in assets)
        {
            // Motions are addressed by name, so the first asset of a name is kept and later ones
            // are reported and skipped.
            if (motionStates.ContainsKey(asset.name))
            {
                MLog.Error?.Log(LogModule.UI + " MotionController InitMotions: " + asset.name + " already exists");
                continue;
            }
            motionStates[asset.name] = MotionState.GetState(asset);
            foreach (var track in asset.motions)
                if (!motionElements.ContainsKey(track.target)
                    && (root.Name == track.target ? root : root.Find(track.target)) is { } element)
                    motionElements[track.target] = element;
        }
    }

    /// <summary>Starts a motion and returns its duration in seconds.</summary>
    public float PlayMotion(string name, float from = 0)
    {
        if (Find(name, nameof(PlayMotion)) is not { } state)
            return 0;
        state.isPlaying = true;
        // Adds to the current time: a motion stopped at 0.4 and played with 0.2 goes on from 0.6.
        // One that has run to its end stays there until it is reset. The full duration is returned
        // whatever the start.
        state.currentTime += from;
        return state.motion.duration;
    }

    public void AutoPlayMotion()
    {
        // The |= keeps motions running that were started by name.
        foreach (var state in motionStates.Values)
            state.isPlaying |= state.motion.autoPlay;
    }

    public void PlayAllMotion()
    {
        foreach (var state in motionStates.Values)
            state.isPlaying = true;
    }

    public void StopMotion(string name)
    {
        if (Find(name, nameof(StopMotion)) is { } state)
            state.isPlaying = false;
    }

    public void StopAllMotion()
    {
        foreach (var state in motionStates.Values)
            state.isPlaying = false;
    }

    /// <summary>
    /// Goes back to the start without changing whether the motions play.
    /// </summary>
    public void ResetAutoPlayMotion()
    {
        foreach (var state in motionStates.Values)
            if (state.motion.autoPlay)
                Reset(state);
    }

    public void ResetMotion(string name)
    {
        if (Find(name, nameof(ResetMotion)) is { } state)
            Reset(state);
    }

    public float GetMotionTime(string name) => Find(name, nameof(GetMotionTime))?.motion.duration ?? 0;

    /// <summary>
    /// DefaultIfEmpty supplies a 0, because Max throws on an empty sequence of floats.
    /// </summary>
    public float GetMaxAutoPlayMotionTime() =>
        motionStates.Values.Where(state => state.motion.autoPlay).Select(state => state.motion.duration).DefaultIfEmpty().Max();

    public float GetMaxMotionTime() => motionStates.Values.Select(state => state.motion.duration).DefaultIfEmpty().Max();

    public void Update()
    {
        foreach (var state in motionStates.Values)
        {
            // The elements of a stopped motion keep the values applied last.
            if (!state.isPlaying)
                continue;
            var duration = state.motion.duration;
            state.currentTime += Time.Delta;
            if (state.currentTime >= duration)
            {
                // A loop carries the excess over: with a duration of 1, a time of 1.05 becomes
                // 0.05. Other motions are held at exactly their duration and stop, but are still
                // applied below, so that they reach their final values.
                state.currentTime = state.motion.loop ? state.currentTime - duration : duration;
                state.isPlaying = state.motion.loop;
            }
            Apply(state);
        }
    }

    public void Clear()
    {
        // The states are handed back before the dictionary forgets them, as it is what holds them
        // here.
        foreach (var state in motionStates.Values)
            MotionState.FreeState(state);
        motionStates.Clear();
        motionElements.Clear();
        RootHash = 0;
        Name = "";
    }

    void Reset(MotionState state)
    {
        state.currentTime = 0;
        // Applied at once, because Update skips stopped motions and the elements would keep their
        // old values.
        Apply(state);
    }

    void Apply(MotionState state)
    {
        foreach (var track in state.motion.motions)
            if (motionElements.TryGetValue(track.target, out var element))
                track.Apply(element, state.currentTime);
    }

    /// <summary>
    /// Returns null for an unknown name after logging a warning; callers then do nothing or return
    /// 0. The operation only serves the message.
    /// </summary>
    MotionState? Find(string name, string operation)
    {
        if (!motionStates.TryGetValue(name, out var state))
            MLog.Warning?.Log(LogModule.UI + " MotionController " + operation + " motion not exists, name: " + name);
        return state;
    }
}
