namespace Core;

public interface IFsmState;

/// A state of an Fsm: a class of its own, made once for each machine.
public abstract class FsmState<TOwner> : IFsmState, IReference
{
    readonly List<(Type To, string Trigger)> transitions = [];
    Fsm<TOwner> fsm = null!;

    public TOwner Owner => fsm.Owner;

    /// The state that was left when this one was entered last.
    public FsmState<TOwner>? FromState { get; private set; }

    protected Fsm<TOwner> Fsm => fsm;

    public static TState Create<TState>() where TState : FsmState<TOwner>, new() => ReferencePool.Get<TState>();

    /// The owner reads it; the machine doesn't.
    public virtual bool IsPassive() => false;

    public virtual void OnInit() { }

    public virtual void OnEnter() { }

    public virtual void OnUpdate(float deltaTime) { }

    public virtual void OnGUI() { }

    public virtual void OnFixedUpdate() { }

    public virtual void OnLateUpdate() { }

    public virtual void OnAnimatorUpdate() { }

    public virtual void OnExit() { }

    public virtual void Clear() => transitions.Clear();

    /// Firing the trigger while this state is current leads to TState. The first target of a trigger stays.
    public FsmState<TOwner> Permit<TState>(string trigger) where TState : FsmState<TOwner>
    {
        if (Trigger(trigger) == null)
            transitions.Add((typeof(TState), trigger));
        return this;
    }

    public Type? Trigger(string trigger)
    {
        foreach (var transition in transitions)
            if (transition.Trigger == trigger)
                return transition.To;
        return null;
    }

    public virtual void Dispose() => ReferencePool.Release(this);

    internal void Init(Fsm<TOwner> fsm)
    {
        this.fsm = fsm;
        OnInit();
    }

    internal void SetFromState(FsmState<TOwner>? state) => FromState = state;
}
