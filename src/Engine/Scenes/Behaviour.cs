namespace Engine;

/// A component with hooks in the frame. Override what you need; what isn't overridden costs nothing.
public abstract class Behaviour : Component
{
    internal static readonly Action<Behaviour> CallStart = static behaviour => behaviour.Start();
    internal static readonly Action<Behaviour> CallFixedUpdate = static behaviour => behaviour.FixedUpdate();
    internal static readonly Action<Behaviour> CallUpdate = static behaviour => behaviour.Update();
    internal static readonly Action<Behaviour> CallLateUpdate = static behaviour => behaviour.LateUpdate();

    internal Behaviours.Hooks Failed;

    /// Or is about to.
    internal bool HasStarted;

    /// Before the first of the other hooks here.
    protected virtual void Start() { }

    /// In each physics step, before the bodies move.
    protected virtual void FixedUpdate() { }

    protected virtual void Update() { }

    protected virtual void LateUpdate() { }

    private protected override void StartRunning() => Behaviours.Add(this);

    private protected override void StopRunning() => Behaviours.Remove(this);
}
