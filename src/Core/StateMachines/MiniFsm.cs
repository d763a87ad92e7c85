namespace Core;

/// <summary>An <see cref="IndexFsm"/> whose states are the values of an enumeration.</summary>
public sealed class MiniFsm<TStateEnum> where TStateEnum : struct, Enum
{
    static readonly TStateEnum[] stateValues = Enum.GetValues<TStateEnum>();

    readonly IndexFsm machine = new(stateValues.Length);

    public TStateEnum State => stateValues[machine.State];

    /// <summary>Returns the index of a value, or -1 if the enumeration doesn't contain it.</summary>
    public static int GetStateIndex(TStateEnum state) => Array.IndexOf(stateValues, state);

    public MiniFsm<TStateEnum> AddState(TStateEnum state, Action? onEnter, Action? onExit)
    {
        machine.AddState(IndexOf(state), onEnter, onExit);
        return this;
    }

    public void Init(TStateEnum state) => GotoState(state);

    public void GotoState(TStateEnum state) => machine.GotoState(IndexOf(state));

    public void Exit() => machine.Exit();

    public void Destroy() => machine.Destroy();

    static int IndexOf(TStateEnum state) => GetStateIndex(state) is >= 0 and var index ? index
        : throw new ArgumentException($"无效的状态: {state}");
}
