/*
 * Tests two state machines: Fsm, whose states are objects of classes, and FastFsm, whose states
 * are enumeration values with attached actions. States write into a shared static list when they
 * are entered, updated or left, so the tests can check the order. The constructor empties that
 * list before each test.
 */
namespace CoreTests;

public class StateMachineTests
{
    static readonly List<string> calls = [];

    public StateMachineTests() => calls.Clear();

    [Fact]
    public void States_made_of_classes_follow_their_triggers()
    {
        var fsm = Fsm<string>.Create("owner", [new Idle(), new Run()]);
        // "go" is permitted twice and the first target, Run, wins. Fall is permitted but was not
        // added to the machine, so firing "fall" changes nothing.
        fsm.GetState<Idle>()!.Permit<Run>("go").Permit<Idle>("go").Permit<Idle>("again").Permit<Fall>("fall");
        fsm.Start<Idle>();
        fsm.Fire("unknown");
        fsm.Fire("fall");
        // A state may lead to itself; it is then left and entered again.
        fsm.Fire("again");
        fsm.Fire("go");
        // The machine is in Run already, so this does nothing: the list has "+Run" only once.
        fsm.ChangeState<Run>();
        fsm.Update(0.5f);
        Assert.Equal(["+Idle", "-Idle", "+Idle", "-Idle", "+Run", "Run 0.5"], calls);
        Assert.IsType<Idle>(fsm.CurrentState!.FromState);
        Assert.Equal("owner", fsm.CurrentState.Owner);
        Assert.Throws<ArgumentException>(() => fsm.AddStates([new Run()]));
        fsm.Dispose();
        // Disposal leaves the current state properly before the states are removed.
        Assert.Equal("-Run", calls[^1]);
        Assert.False(fsm.IsRunning || fsm.HasState<Run>());
    }

    /// <summary>A state change inside an enter action wins; one inside an exit action is ignored.</summary>
    [Fact]
    public void Enumeration_states_change_at_once()
    {
        var fsm = new FastFsm<Door, int>();
        fsm.Configure(Door.Closed).OnExit(() => calls.Add("-closed")).Permit(Door.Opening, 1).Permit(Door.Open, 1);
        // The change to Open is made while Opening is being entered. Opening is still left in the
        // regular way, so "-opening" comes before "+open".
        fsm.Configure(Door.Opening).OnEnter(() => { calls.Add("+opening"); fsm.ChangeState(Door.Open); })
            .OnExit(() => calls.Add("-opening"));
        fsm.Configure(Door.Open).OnEnter(() => calls.Add("+open")).OnUpdate(time => calls.Add($"open {time}"));
        // Before Start there is no state to update, so this call leaves no trace.
        fsm.Update(1);
        fsm.Start(Door.Closed);
        Assert.False(fsm.CanTrigger(2));
        fsm.Fire(2);
        fsm.Fire(1);
        // Halt runs no exit action, and the update after it still reaches Open, as "open 1" shows.
        fsm.Halt();
        fsm.Update(1);
        Assert.Equal(["-closed", "+opening", "-opening", "+open", "open 1"], calls);
        Assert.Equal(Door.Open, fsm.CurrentState);
        fsm.Destroy();
        // A destroyed machine can't be started again; the call is ignored without an exception.
        fsm.Start(Door.Closed);
        Assert.False(fsm.IsStarted);
    }

    enum Door { Closed, Opening, Open }

    class Recorder : FsmState<string>
    {
        public override void OnEnter() => calls.Add($"+{GetType().Name}");

        public override void OnUpdate(float deltaTime) => calls.Add($"{GetType().Name} {deltaTime}");

        public override void OnExit() => calls.Add($"-{GetType().Name}");
    }

    sealed class Idle : Recorder;

    sealed class Run : Recorder;

    sealed class Fall : Recorder;
}
