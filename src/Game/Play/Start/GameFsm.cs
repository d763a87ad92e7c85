namespace Veyra.Play.Start;

/// <summary>
/// State machine from the start of the game to play. It lists which trigger leads from which state to which. A logout or a fault can lead
/// from any state back to WaitingLogin or CheckException.
/// </summary>
public sealed class GameFsm : IDisposable
{
    readonly Fsm<GameFsm> fsm;

    public GameFsm()
    {
        fsm = Fsm<GameFsm>.Create(this);
        Permit<GameInitialize, WaitingLogin>("GameInitializeSuccess");
        Permit<WaitingLogin, Login>("StartLogin");
        Permit<WaitingLogin, ReLogin>("ReLogin");
        Permit<Login, LoadRole>("LoginSuccess");
        Permit<ReLogin, LoadRole>("LoginSuccess");
        Permit<Login, WaitingLogin>("LoginFail");
        Permit<ReLogin, WaitingLogin>("LoginFail");
        Permit<LoadRole, CreateRole>("EnterCreateRole");
        Permit<LoadRole, LoadScene>("ChooseRoleSuccess");
        Permit<CreateRole, LoadScene>("CreateRoleSuccess");
        Permit<LoadScene, LoadGame>("LoadSceneDone");
        Permit<LoadGame, PlayEnterGame>("LoadGameDone");
        Permit<PlayEnterGame, Shutdown>("PlayEnterGameFinished");
        Permit<Shutdown, SwitchScene>("SwitchScene");
        Permit<SwitchScene, Shutdown>("SwitchSceneDone");
        fsm.Configure<CheckException>();
    }

    public FsmState<GameFsm>? GetCurrentState() => fsm.CurrentState;

    public void Start() => fsm.Start<GameInitialize>();

    public void Fire(string trigger) => fsm.Fire(trigger);

    public void ChangeState<T>() where T : GameState => fsm.ChangeState<T>();

    public void Dispose() => fsm.Dispose();

    void Permit<TFrom, TTo>(string trigger) where TFrom : GameState, new() where TTo : GameState, new()
    {
        fsm.Configure<TTo>();
        fsm.Configure<TFrom>().Permit<TTo>(trigger);
    }
}
