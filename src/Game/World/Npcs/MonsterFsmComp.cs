using Veyra.Protocol;

namespace Veyra.World.Npcs;

/// What he does with his body. The server says whether he stands, lies, hides, drives or is dead; within that he does what happens to him.
public sealed class MonsterFsmComp : Comp, IUpdate
{
    Fsm<MonsterController>? fsm;
    NpcState stateId;

    public HumanSubState? CurrentState => fsm?.CurrentState as HumanSubState;

    /// The posture before the present one.
    public NpcState LastState { get; private set; }

    public void OnUpdate(float deltaTime)
    {
        if (((MonsterController)Owner!).Data?.ServerAnimStateData is { } told)
            ChangeStateById(told.MonsterState);
        fsm?.Update(deltaTime);
    }

    /// The dead stay dead.
    public void ChangeStateById(NpcState id)
    {
        if (id == NpcState.None || id == stateId || stateId == NpcState.Death)
            return;
        (LastState, stateId) = (stateId, id);
        switch (id)
        {
            case NpcState.Stand:
                fsm!.ChangeState<HumanMoveSubState>();
                break;
        }
    }

    public void ChangeState<T>() where T : HumanSubState => fsm?.ChangeState<T>();

    public T GetState<T>() where T : HumanSubState => fsm!.GetState<T>()!;

    protected override void OnAdd(ICompOwner owner)
    {
        fsm = Fsm<MonsterController>.Create((MonsterController)owner,
        [
            Create<HumanMoveSubState>(), Create<HumanSpecifyAnimSubState>(),
        ]);

        static T Create<T>() where T : FsmState<MonsterController>, new() => FsmState<MonsterController>.Create<T>();
    }

    protected override void OnClear()
    {
        fsm?.Dispose();
        fsm = null;
        stateId = LastState = NpcState.None;
    }
}
