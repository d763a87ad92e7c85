using Core.Logging;

namespace Core;

/// A machine whose states are the values of an enumeration and whose behaviour is given as callbacks:
/// fsm.Configure(Door.Open).OnEnter(Open).Permit(Door.Closed, Trigger.Push);
/// A change takes effect inside the call that asks for it.
public sealed partial class FastFsm<TState, TTrigger> where TState : struct, Enum
{
    readonly List<State> states = [];
    readonly Dictionary<string, object?> blackboard = [];
    State? currentState;

    public FastFsm() : this([.. Enum.GetValues<TState>().Distinct()]) { }

    public FastFsm(List<TState> states)
    {
        foreach (var state in states)
            this.states.Add(new State(state));
    }

    /// False while the first enter action runs.
    public bool IsStarted { get; private set; }

    public TState CurrentState => currentState?.owner ?? default;

    public TransitionConfig Configure(TState state)
    {
        var configured = GetState(state);
        if (configured == null)
            states.Add(configured = new State(state));
        return new TransitionConfig(configured, this);
    }

    /// Enters without leaving what was current.
    public void Start(TState initialState)
    {
        if (GetState(initialState) is not { } state)
            return;
        currentState = state;
        state.OnEnter();
        IsStarted = true;
    }

    public void Update(float deltaTime)
    {
        if (IsStarted)
            currentState?.OnUpdate(deltaTime);
    }

    public void FixedUpdate()
    {
        if (IsStarted)
            currentState?.OnFixedUpdate();
    }

    /// Follows the current state's transition, also back to itself. Without one, nothing happens.
    public void Fire(TTrigger trigger)
    {
        if (currentState?.Fire(trigger) is { } next)
            Enter(next);
    }

    public void ChangeState(TState state)
    {
        if (currentState != null && !EqualityComparer<TState>.Default.Equals(currentState.owner, state) && GetState(state) is { } next)
            Enter(next);
    }

    public bool CanTrigger(TTrigger trigger) => currentState?.CanTrigger(trigger) ?? false;

    public bool HasState(TState state) => GetState(state) != null;

    public State? GetState(TState state)
    {
        foreach (var known in states)
            if (EqualityComparer<TState>.Default.Equals(known.owner, state))
                return known;
        return null;
    }

    public void SetBlackboardValue(string key, object? value) => blackboard[key] = value;

    public object? GetBlackboardValue(string key)
    {
        if (blackboard.TryGetValue(key, out var value))
            return value;
        MLog.Warning?.Log(LogModule.Gameplay + "FastFsm.GetBlackboardValue: Not found blackboard value : " + key);
        return null;
    }

    /// Runs the current state's exit action; the machine stays where it is until the next Start.
    public void Halt() => currentState?.OnExit();

    /// Leaves the current state and forgets all states.
    public void Destroy()
    {
        currentState?.OnExit();
        IsStarted = false;
        states.Clear();
        currentState = null;
    }

    void Enter(State next)
    {
        currentState!.OnExit();
        currentState = next;
        next.OnEnter();
    }
}
