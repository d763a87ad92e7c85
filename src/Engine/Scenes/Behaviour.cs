namespace Engine;

/// <summary>A component with methods that are called in each frame. Methods that a subclass doesn't override cost nothing.</summary>
public abstract class Behaviour : Component
{
    internal static readonly Action<Behaviour> CallStart = static behaviour => behaviour.Start();
    internal static readonly Action<Behaviour> CallFixedUpdate = static behaviour => behaviour.FixedUpdate();
    internal static readonly Action<Behaviour> CallUpdate = static behaviour => behaviour.Update();
    internal static readonly Action<Behaviour> CallLateUpdate = static behaviour => behaviour.LateUpdate();

    internal Behaviours.Hooks Failed;

    /// <summary>True once <see cref="Start"/> has been called or scheduled.</summary>
    internal bool HasStarted;

    /// <summary>Called once, before the first of the other methods below.</summary>
    protected virtual void Start() { }

    /// <summary>Called in each physics step, before the bodies move.</summary>
    protected virtual void FixedUpdate() { }

    protected virtual void Update() { }

    protected virtual void LateUpdate() { }

    private protected override void StartRunning() => Behaviours.Add(this);

    private protected override void StopRunning() => Behaviours.Remove(this);
}
