/*
 * Lets code without a behaviour of its own run in each frame. Init puts one runner in front of
 * each of four engine phases; the Add methods hand a callback to the runner of their phase and
 * return an id for taking it out again. OnClose marks the end and restores the phases.
 */
using Engine;

namespace Veyra.Framework.Core;

/// Callbacks in front of the phases of the engine's frame.
public static class FrameLoop
{
    static readonly LoopRunner _updateRunner = new();
    static readonly LoopRunner _preLateUpdateRunner = new();
    static readonly LoopRunner _fixedUpdateRunner = new();
    static readonly LoopRunner _renderRunner = new();

    public static bool IsQuitting { get; private set; }

    /// <summary>
    /// To be called once: a second call would insert the same runners again and run their callbacks
    /// twice as often.
    /// </summary>
    public static void Init()
    {
        Insert(LoopPhase.Update, _updateRunner);
        Insert(LoopPhase.Animation, _preLateUpdateRunner);
        Insert(LoopPhase.FixedUpdate, _fixedUpdateRunner);
        Insert(LoopPhase.Render, _renderRunner);
    }

    public static uint AddUpdate(Action<float> callback) => _updateRunner.Add(callback);

    public static uint AddUpdate(Action callback) => _updateRunner.Add(callback);

    public static uint AddPreLateUpdate(Action<float> callback) => _preLateUpdateRunner.Add(callback);

    public static uint AddPreLateUpdate(Action callback) => _preLateUpdateRunner.Add(callback);

    public static uint AddFixedUpdate(Action<float> callback) => _fixedUpdateRunner.Add(callback);

    public static uint AddFixedUpdate(Action callback) => _fixedUpdateRunner.Add(callback);

    public static uint AddRenderUpdate(Action<float> callback) => _renderRunner.Add(callback);

    public static uint AddRenderUpdate(Action callback) => _renderRunner.Add(callback);

    /// <summary>
    /// An id belongs to the runner that gave it, so a callback must be removed through the method
    /// of the phase it was added to.
    /// </summary>
    public static void RemoveUpdate(uint id) => _updateRunner.Remove(id);

    public static void RemovePreLateUpdate(uint id) => _preLateUpdateRunner.Remove(id);

    public static void RemoveFixedUpdate(uint id) => _fixedUpdateRunner.Remove(id);

    public static void RemoveRenderUpdate(uint id) => _renderRunner.Remove(id);

    /// Gives the engine its own phases back.
    public static void OnClose()
    {
        IsQuitting = true;
        GameLoop.Current.RestorePhases();
        Log.Info("=============== Close Over! ===================");
    }

    static void Insert(string phase, LoopRunner runner)
    {
        var phases = GameLoop.Current.Phases;
        var at = phases.FindIndex(known => known.Name == phase);
        if (at < 0)
            throw new InvalidOperationException($"The frame has no phase {phase}.");
        // Inserting at the index of the found phase pushes that phase back by one, so the
        // callbacks run just before it.
        phases.Insert(at, new LoopPhase(phase, runner.Run));
    }
}
