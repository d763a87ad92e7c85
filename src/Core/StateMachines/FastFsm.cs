using Core.Logging;

namespace Core;

/// <summary>
/// A state machine whose states are enumeration values with callbacks: <c>fsm.Configure(Door.Open).OnEnter(Open).Permit(Door.Closed,
/// Trigger.Push);</c> State changes take effect immediately.
/// </summary>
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

    /// <summary>Whether the machine has started. Still false while the first enter action runs.</summary>
    public bool IsStarted { get; private set; }

    public TState CurrentState => currentState?.owner ?? default;

    public TransitionConfig Configure(TState state)
    {
        var configured = GetState(state);
        if (configured == null)
            states.Add(configured = new State(state));
        return new TransitionConfig(configured, this);
    }

    /// <summary>Enters a state without leaving the current one.</summary>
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

    /// <summary>
    /// Follows the current state's transition for this trigger, which may lead back to the same state. Does nothing if there is none.
    /// </summary>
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

    /// <summary>Runs the exit action of the current state. The state doesn't change until the next <see cref="Start"/>.</summary>
    public void Halt() => currentState?.OnExit();

    /// <summary>Leaves the current state and removes all states.</summary>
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
