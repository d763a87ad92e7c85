namespace Veyra.Play.Start;

/// <summary>
/// Runs the state machine that takes the player from the start of the game to the title, into the city and back. See <see cref="GameFsm"/>.
/// </summary>
public sealed class LaunchManager : BaseManager<LaunchManager>
{
    readonly GameFsm fsm = new();

    /// <summary>Removes the update screen. Called as soon as the title is visible.</summary>
    internal static Func<Task>? OverCallback { get; private set; }

    public static void Start(Func<Task> overCallback)
    {
        OverCallback = overCallback;
        p_instance!.fsm.Start();
    }

    /// <summary>Returns the present state; null before the start and after the end.</summary>
    public static FsmState<GameFsm>? GetCurrentState() => p_instance?.fsm.GetCurrentState();

    /// <summary>Changes the state if the present one has a transition for this trigger.</summary>
    public static void Fire(string trigger) => p_instance!.fsm.Fire(trigger);

    public static void ChangeState<T>() where T : GameState => p_instance!.fsm.ChangeState<T>();

    /// <summary>Shows the fault to the player, who chooses whether to try again.</summary>
    public static void EnterExceptionState(string fault)
    {
        CheckException.Fault = fault;
        ChangeState<CheckException>();
    }

    /// <summary>Returns to the title.</summary>
    public static void Leave() => ChangeState<WaitingLogin>();

    protected override void OnShutdown() => fsm.Dispose();
}
