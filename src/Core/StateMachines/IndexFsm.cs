namespace Core;

/// <summary>A state machine with numbered states, each with an enter and an exit callback.</summary>
public sealed class IndexFsm(int stateCount)
{
    readonly (Action? OnEnter, Action? OnExit)[] states = new (Action?, Action?)[stateCount];

    /// <summary>Number of the current state, or -1 if there is none.</summary>
    public int State { get; private set; } = -1;

    public IndexFsm AddState(int index, Action? onEnter, Action? onExit)
    {
        states[index] = (onEnter, onExit);
        return this;
    }

    public void Init(int index) => GotoState(index);

    /// <summary>Changes the state. If it is already current, it is left and entered again.</summary>
    public void GotoState(int state)
    {
        Exit();
        State = state;
        states[state].OnEnter?.Invoke();
    }

    /// <summary>Runs the exit callback without changing the state.</summary>
    public void Exit()
    {
        if (State >= 0)
            states[State].OnExit?.Invoke();
    }

    public void Destroy() => State = -1;
}
