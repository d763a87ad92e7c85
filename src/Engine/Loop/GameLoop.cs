namespace Engine;

/// Runs one frame after another: the phases in their order, on the thread that made the loop.
public sealed class GameLoop
{
    /// A frame longer than this counts as this long, so that a pause is not caught up with.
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

    /// The game may put phases of its own between these. A change holds from the next frame on.
    public List<LoopPhase> Phases { get; private set; }

    /// Frames a second that Run makes at most; 0 for as many as there can be.
    public int FrameLimit { get; set; }

    /// <summary>While it is set, FrameLimit doesn't hold: the player waits for something that takes its next step with the next
    /// frame.</summary>
    public bool IsHurried { get; set; }

    public bool IsQuitting { get; private set; }

    /// What the clock says at this very moment, also in the middle of a frame and on other threads.
    public double ClockTime => clock.Now;

    public event Action? ReadInput;

    /// Moves the bodies by one step and reports their collisions. Comes after the fixed hooks.
    public event Action<float>? PhysicsStep;

    /// How far the frame is on the way to the next physics step, from 0 to 1.
    public float StepShare { get; private set; }

    /// After the steps of a frame, with StepShare.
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

    /// One frame. Its length is what the clock has moved since the last one.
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

        // By index over the list as it stood: a phase may add or remove phases.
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
        // Frames that came late are not made up for.
        nextFrame = Math.Max(nextFrame + 1.0 / FrameLimit, clock.Now);
        // Asked once: a moment later it may lie in the past, and a sleep of less than nothing never ends.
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
