using Veyra.Protocol;

namespace Veyra.World.Npcs;

/// <summary>The NPC is killed at close quarters, and dies with the movement that the server has chosen.</summary>
public sealed class HumanExecuteDeadSubstate : HumanStandDeadSubState
{
    protected override string Movement => Owner.ExecutedAnimation ?? base.Movement;

    protected override bool SkipsFall => Owner.FsmComp.LastState == NpcState.None;
}
