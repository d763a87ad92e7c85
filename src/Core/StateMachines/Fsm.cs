using Core.Logging;

namespace Core;

/// <summary>
/// A state machine whose states are classes, with one object per class. State changes take effect immediately, also when requested by a
/// state. A machine can itself be a state of another one.
/// </summary>
public class Fsm<TOwner> : FsmState<TOwner>
{
    // A list, because there are only a few states.
    readonly List<FsmState<TOwner>> states = [];

    public new TOwner Owner { get; private set; } = default!;

    public FsmState<TOwner>? CurrentState { get; private set; }

    public bool IsRunning => CurrentState != null;

    public static Fsm<TOwner> Create(TOwner owner, IEnumerable<FsmState<TOwner>>? states = null) => Create<Fsm<TOwner>>(owner, states);

    public static TFsm Create<TFsm>(TOwner owner, IEnumerable<FsmState<TOwner>>? states) where TFsm : Fsm<TOwner>, new()
    {
        if (owner is null)
            throw new ArgumentNullException(nameof(owner), $"Fsm: {typeof(TOwner).FullName} owner is invalid");
        var fsm = ReferencePool.Get<TFsm>();
        fsm.Owner = owner;
        fsm.AddStates(states ?? []);
        return fsm;
    }

    public void SetOwner(TOwner owner) => Owner = owner;

    public void AddStates(IEnumerable<FsmState<TOwner>> states)
    {
        foreach (var state in states)
            Add(state ?? throw new ArgumentException("Fsm states is null"));
    }

    /// <summary>Returns the state of this class and creates it if necessary, so that transitions can be added.</summary>
    public TState Configure<TState>() where TState : FsmState<TOwner>, new()
    {
        if (GetState<TState>() is { } known)
            return known;
        var state = Create<TState>();
        Add(state);
        return state;
    }

    public TState AddState<TState>() where TState : FsmState<TOwner>, new() => Configure<TState>();

    /// <summary>Enters a state without leaving the current one.</summary>
    public void Start<TState>() where TState : FsmState<TOwner>
    {
        if (!HasState<TState>())
            throw new InvalidOperationException($"Fsm {typeof(TState).FullName} is not exist");
        Start(typeof(TState));
    }

    /// <summary>Enters a state without leaving the current one. Does nothing if there is no state of this class.</summary>
    public void Start(Type stateType)
    {
        if (GetState(stateType) is not { } state)
            return;
        CurrentState = state;
        state.OnEnter();
    }

    /// <summary>
    /// Follows the current state's transition for this trigger, which may lead back to the same state. Logs an error if there is none.
    /// </summary>
    public void Fire(string trigger)
    {
        if (CurrentState is not { } current || current.Trigger(trigger) is not { } target)
            MLog.Error?.Log(LogModule.Gameplay + "Fsm Fire: State " + CurrentState?.GetType().Name + " cannot permit trigger " + trigger);
        else if (GetState(target) is not { } next)
            MLog.Error?.Log(LogModule.Gameplay + "Fsm Fire: Fsm does not contain state " + target.Name);
        else
            Enter(next);
    }

    public void ChangeState<TState>() where TState : FsmState<TOwner> => ChangeState(typeof(TState));

    /// <summary>Changes the state. Does nothing if it is already current or doesn't exist.</summary>
    public void ChangeState(Type stateType)
    {
        if (CurrentState == null)
            Start(stateType);
        else if (CurrentState.GetType() != stateType && GetState(stateType) is { } next)
            Enter(next);
    }

    public bool HasState<TState>() where TState : FsmState<TOwner> => HasState(typeof(TState));

    public bool HasState(Type stateType) => GetState(stateType) != null;

    /// <summary>Returns the state of exactly this class, or null.</summary>
    public TState? GetState<TState>() where TState : FsmState<TOwner> => (TState?)GetState(typeof(TState));

    public FsmState<TOwner>? GetState(Type stateType)
    {
        foreach (var state in states)
            if (state.GetType() == stateType)
                return state;
        return null;
    }

    public void GetAllStates(List<FsmState<TOwner>> list)
    {
        ArgumentNullException.ThrowIfNull(list, "States is invalid");
        list.Clear();
        list.AddRange(states);
    }

    public void Update(float deltaTime) => CurrentState?.OnUpdate(deltaTime);

    public void FixedUpdate() => CurrentState?.OnFixedUpdate();

    public void LateUpdate() => CurrentState?.OnLateUpdate();

    public void AnimatorUpdate() => CurrentState?.OnAnimatorUpdate();

    public void DrawGUI() => CurrentState?.OnGUI();

    public override void OnUpdate(float deltaTime) => Update(deltaTime);

    public override void OnFixedUpdate() => FixedUpdate();

    public override void OnLateUpdate() => LateUpdate();

    public override void OnAnimatorUpdate() => AnimatorUpdate();

    /// <summary>Leaves the current state and returns all states to their pools.</summary>
    public override void Dispose()
    {
        CurrentState?.OnExit();
        foreach (var state in states)
            state.Dispose();
        states.Clear();
        CurrentState = null;
    }

    void Add(FsmState<TOwner> state)
    {
        if (HasState(state.GetType()))
            throw new ArgumentException($"Fsm already exist state {state.GetType().FullName}");
        states.Add(state);
        state.Init(this);
    }

    void Enter(FsmState<TOwner> next)
    {
        var left = CurrentState!;
        left.OnExit();
        CurrentState = next;
        next.SetFromState(left);
        next.OnEnter();
    }
}
