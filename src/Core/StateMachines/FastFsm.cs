using Veyra.MLogRuntime;

namespace Veyra.Framework.Lib;

/// A machine whose states are the values of an enumeration and whose behaviour is given as callbacks:
/// fsm.Configure(Door.Open).OnEnter(Open).Permit(Door.Closed, Trigger.Push);
/// A change takes effect inside the call that asks for it.
public sealed partial class FastFsm<TState, TTrigger> where TState : struct, Enum
{
    readonly List<State> _states = [];
    readonly Dictionary<string, object?> _blackboard = [];
    State? _currentState;

    public FastFsm() : this([.. Enum.GetValues<TState>().Distinct()]) { }

    public FastFsm(List<TState> states)
    {
        foreach (var state in states)
            _states.Add(new State(state));
    }

    /// False while the first enter action runs.
    public bool IsStarted { get; private set; }

    public TState CurrentState => _currentState?.owner ?? default;

    public TransitionConfig Configure(TState state)
    {
        var configured = GetState(state);
        if (configured == null)
            _states.Add(configured = new State(state));
        return new TransitionConfig(configured, this);
    }

    /// Enters without leaving what was current.
    public void Start(TState initialState)
    {
        if (GetState(initialState) is not { } state)
            return;
        _currentState = state;
        state.OnEnter();
        IsStarted = true;
    }

    public void Update(float deltaTime)
    {
        if (IsStarted)
            _currentState?.OnUpdate(deltaTime);
    }

    public void FixedUpdate()
    {
        if (IsStarted)
            _currentState?.OnFixedUpdate();
    }

    /// Follows the current state's transition, also back to itself. Without one, nothing happens.
    public void Fire(TTrigger trigger)
    {
        if (_currentState?.Fire(trigger) is { } next)
            Enter(next);
    }

    public void ChangeState(TState state)
    {
        if (_currentState != null && !EqualityComparer<TState>.Default.Equals(_currentState.owner, state) && GetState(state) is { } next)
            Enter(next);
    }

    public bool CanTrigger(TTrigger trigger) => _currentState?.CanTrigger(trigger) ?? false;

    public bool HasState(TState state) => GetState(state) != null;

    public State? GetState(TState state)
    {
        foreach (var known in _states)
            if (EqualityComparer<TState>.Default.Equals(known.owner, state))
                return known;
        return null;
    }

    public void SetBlackboardValue(string key, object? value) => _blackboard[key] = value;

    public object? GetBlackboardValue(string key)
    {
        if (_blackboard.TryGetValue(key, out var value))
            return value;
        MLog.Warning?.Log(LogModule.Gameplay + "FastFsm.GetBlackboardValue: Not found blackboard value : " + key);
        return null;
    }

    /// Runs the current state's exit action; the machine stays where it is until the next Start.
    public void Halt() => _currentState?.OnExit();

    /// Leaves the current state and forgets all states.
    public void Destroy()
    {
        _currentState?.OnExit();
        IsStarted = false;
        _states.Clear();
        _currentState = null;
    }

    void Enter(State next)
    {
        _currentState!.OnExit();
        _currentState = next;
        next.OnEnter();
    }
}
