namespace Core;

public interface IFsmState;

/// <summary>Base class for the states of an <see cref="Fsm{TOwner}"/>. Each machine has one object per state.</summary>
public abstract class FsmState<TOwner> : IFsmState, IReference
{
    readonly List<(Type To, string Trigger)> transitions = [];
    Fsm<TOwner> fsm = null!;

    public TOwner Owner => fsm.Owner;

    /// <summary>The state from which this one was entered last, or null.</summary>
    public FsmState<TOwner>? FromState { get; private set; }

    protected Fsm<TOwner> Fsm => fsm;

    public static TState Create<TState>() where TState : FsmState<TOwner>, new() => ReferencePool.Get<TState>();

    /// <summary>Whether the state is passive. Only the owner uses this value, not the machine.</summary>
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

    /// <summary>Adds a transition to TState for this trigger. Has no effect if the trigger already has a target.</summary>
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
