namespace Veyra.Base.Framework;

/// <summary>Runs callbacks before the phases of the engine's frame.</summary>
public static class FrameLoop
{
    static readonly LoopRunner updateRunner = new();
    static readonly LoopRunner preLateUpdateRunner = new();
    static readonly LoopRunner fixedUpdateRunner = new();
    static readonly LoopRunner renderRunner = new();

    public static bool IsQuitting { get; private set; }

    public static void Init()
    {
        Insert(LoopPhase.Update, updateRunner);
        Insert(LoopPhase.Animation, preLateUpdateRunner);
        Insert(LoopPhase.FixedUpdate, fixedUpdateRunner);
        Insert(LoopPhase.Render, renderRunner);
    }

    public static uint AddUpdate(Action<float> callback) => updateRunner.Add(callback);

    public static uint AddUpdate(Action callback) => updateRunner.Add(callback);

    public static uint AddPreLateUpdate(Action<float> callback) => preLateUpdateRunner.Add(callback);

    public static uint AddPreLateUpdate(Action callback) => preLateUpdateRunner.Add(callback);

    public static uint AddFixedUpdate(Action<float> callback) => fixedUpdateRunner.Add(callback);

    public static uint AddFixedUpdate(Action callback) => fixedUpdateRunner.Add(callback);

    public static uint AddRenderUpdate(Action<float> callback) => renderRunner.Add(callback);

    public static uint AddRenderUpdate(Action callback) => renderRunner.Add(callback);

    public static void RemoveUpdate(uint id) => updateRunner.Remove(id);

    public static void RemovePreLateUpdate(uint id) => preLateUpdateRunner.Remove(id);

    public static void RemoveFixedUpdate(uint id) => fixedUpdateRunner.Remove(id);

    public static void RemoveRenderUpdate(uint id) => renderRunner.Remove(id);

    /// <summary>Removes the callbacks from the engine's phases.</summary>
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
        phases.Insert(at, new LoopPhase(phase, runner.Run));
    }
}
