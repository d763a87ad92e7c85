using Key = Veyra.Config.ConfigEnum.NpcTransitionKey;

namespace Veyra.World.Npcs;

/// <summary>The NPC lands on the street after being dragged or pushed out of a vehicle.</summary>
public sealed class HumanPulledOutSubState : HumanSubState
{
    public override void OnEnter()
    {
        base.OnEnter();
        PlayOnce(Fsm.GetState<HumanDrivingSubState>()!.WasPushed ? Key.HitByCopilot : Key.DraggedOutOfVehicle);
    }
}
