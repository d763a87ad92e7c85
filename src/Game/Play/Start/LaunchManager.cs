namespace Veyra.Play.Start;

/// Leads the player from the first manager to the title, from there into the city, and back. The way itself is GameFsm.
public sealed class LaunchManager : BaseManager<LaunchManager>
{
    readonly GameFsm fsm = new();

    /// Takes the update screen away, as soon as the title stands.
    internal static Func<Task>? OverCallback { get; private set; }

    public static void Start(Func<Task> overCallback)
    {
        OverCallback = overCallback;
        p_instance!.fsm.Start();
    }

    /// Null before the start and after the end.
    public static FsmState<GameFsm>? GetCurrentState() => p_instance?.fsm.GetCurrentState();

    /// Goes on to the next part of the way, when the current one knows this trigger.
    public static void Fire(string trigger) => p_instance!.fsm.Fire(trigger);

    public static void ChangeState<T>() where T : GameState => p_instance!.fsm.ChangeState<T>();

    /// The player reads the fault and chooses where to go on.
    public static void EnterExceptionState(string fault)
    {
        CheckException.Fault = fault;
        ChangeState<CheckException>();
    }

    /// Back to the title.
    public static void Leave() => ChangeState<WaitingLogin>();

    protected override void OnShutdown() => fsm.Dispose();
}
