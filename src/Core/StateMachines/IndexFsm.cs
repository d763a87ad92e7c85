namespace Core;

/// Numbered states with an enter and an exit callback each.
public sealed class IndexFsm(int stateCount)
{
    readonly (Action? OnEnter, Action? OnExit)[] states = new (Action?, Action?)[stateCount];

    /// -1 when none is current.
    public int State { get; private set; } = -1;

    public IndexFsm AddState(int index, Action? onEnter, Action? onExit)
    {
        states[index] = (onEnter, onExit);
        return this;
    }

    public void Init(int index) => GotoState(index);

    /// To the current state, it leaves and enters again.
    public void GotoState(int state)
    {
        Exit();
        State = state;
        states[state].OnEnter?.Invoke();
    }

    /// Runs the exit callback; the state stays current.
    public void Exit()
    {
        if (State >= 0)
            states[State].OnExit?.Invoke();
    }

    public void Destroy() => State = -1;
}
