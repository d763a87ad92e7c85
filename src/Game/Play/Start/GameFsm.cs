namespace Veyra.Play.Start;

/// The parts of the player's way, and which trigger leads from one to the next. A log-out or a fault may lead from any
/// part back to WaitingLogin or to CheckException.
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
