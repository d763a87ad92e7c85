namespace Engine;

/// <summary>Runs the phases of each frame in order, on the thread that created the loop.</summary>
public sealed class GameLoop
{
    /// <summary>Longest time in seconds by which a frame advances the game. After a longer interruption the rest is skipped.</summary>
    const float LongestFrame = 0.25f;

    readonly IClock clock;
    readonly LoopPhase[] ownPhases;
    double lastTime;
    double stepTime;
    double nextFrame;

    public GameLoop(IClock clock)
    {
        this.clock = clock;
        Current = this;
        MainThread = new MainThread();
        SynchronizationContext.SetSynchronizationContext(MainThread);
        lastTime = clock.Now;
        Time.Now = 0;
        Time.UnscaledNow = 0;
        ownPhases =
        [
            new(LoopPhase.Input, () => { ReadInput?.Invoke(); MainThread.Run(); FrameWaits.RunDue(); }),
            new(LoopPhase.FixedUpdate, RunPhysicsSteps),
            new(LoopPhase.Update, () => Behaviours.Update()),
            new(LoopPhase.Animation, () => Animate?.Invoke()),
            new(LoopPhase.LateUpdate, () => Behaviours.LateUpdate()),
            new(LoopPhase.AfterLate, () => { MainThread.Run(); FrameWaits.RunLate(); AfterLate?.Invoke(); }),
            new(LoopPhase.Render, () => { Render?.Invoke(); EngineObject.DestroyQueued(); }),
        ];
        Phases = [.. ownPhases];
    }

    public static GameLoop Current { get; private set; } = null!;

    public MainThread MainThread { get; }

    /// <summary>The phases of a frame. The game may insert its own. Changes take effect in the next frame.</summary>
    public List<LoopPhase> Phases { get; private set; }

    /// <summary>Largest number of frames per second for <see cref="Run"/>; 0 for no limit.</summary>
    public int FrameLimit { get; set; }

    /// <summary>
    /// Whether the loop ignores <see cref="FrameLimit"/>. Set while the player waits for loading, which does one step per frame.
    /// </summary>
    public bool IsHurried { get; set; }

    public bool IsQuitting { get; private set; }

    /// <summary>Current time of the clock in seconds, also within a frame and on other threads.</summary>
    public double ClockTime => clock.Now;

    public event Action? ReadInput;

    /// <summary>Called for each physics step with its length, after FixedUpdate, to move bodies and report collisions.</summary>
    public event Action<float>? PhysicsStep;

    /// <summary>Progress from 0 to 1 between the last physics step and the next.</summary>
    public float StepShare { get; private set; }

    /// <summary>Called after the physics steps of a frame with <see cref="StepShare"/>.</summary>
    public event Action<float>? StepsDone;

    public event Action? Animate;

    public event Action? AfterLate;

    public event Action? Render;

    public event Action? Quitting;

    public void RestorePhases() => Phases = [.. ownPhases];

    public void Run()
    {
        while (!IsQuitting)
        {
            Step();
            WaitForNextFrame();
        }
    }

    /// <summary>Runs one frame. Its length is the time that has passed on the clock since the previous one.</summary>
    public void Step()
    {
        var now = clock.Now;
        var passed = (float)Math.Min(now - lastTime, LongestFrame);
        lastTime = now;
        Time.Frame++;
        Time.UnscaledDelta = passed;
        Time.UnscaledNow += passed;
        Time.Delta = passed * Time.Scale;
        Time.Now += Time.Delta;

        // Uses the list as it was at the start of the frame, because a phase may replace it.
        var phases = Phases;
        for (var i = 0; i < phases.Count; i++)
            phases[i].Run();
    }

    public void Quit()
    {
        if (IsQuitting)
            return;
        IsQuitting = true;
        Quitting?.Invoke();
    }

    void WaitForNextFrame()
    {
        if (FrameLimit <= 0 || IsHurried)
            return;
        // After a late frame the next one comes sooner, so that the pace is kept. Longer delays are not made up for.
        var length = 1.0 / FrameLimit;
        nextFrame = Math.Max(nextFrame + length, clock.Now - length);
        // Reads the clock only once per round, because a negative sleep time would wait forever.
        for (double left; (left = nextFrame - clock.Now) > 0;)
            Thread.Sleep((int)(left * 1000));
    }

    void RunPhysicsSteps()
    {
        var frameTime = Time.Now;
        var frameDelta = Time.Delta;
        while (stepTime + Time.StepLength <= frameTime)
        {
            var length = Time.StepLength;
            stepTime += length;
            Time.Now = stepTime;
            Time.Delta = length;
            Behaviours.FixedUpdate();
            PhysicsStep?.Invoke(length);
        }
        Time.Now = frameTime;
        Time.Delta = frameDelta;
        StepShare = (float)Math.Clamp((frameTime - stepTime) / Time.StepLength, 0, 1);
        StepsDone?.Invoke(StepShare);
    }
}
