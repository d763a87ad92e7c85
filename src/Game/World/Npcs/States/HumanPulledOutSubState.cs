using Key = Veyra.Config.ConfigEnum.NpcTransitionKey;

namespace Veyra.World.Npcs;

/// Out of a vehicle: he lands on the street beside it, dragged by the arm or pushed from behind.
public sealed class HumanPulledOutSubState : HumanSubState
{
    public override void OnEnter()
    {
        base.OnEnter();
        PlayOnce(Fsm.GetState<HumanDrivingSubState>()!.WasPushed ? Key.HitByCopilot : Key.DraggedOutOfVehicle);
    }
}
