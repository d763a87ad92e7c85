using Key = Veyra.Config.ConfigEnum.NpcTransitionKey;

namespace Veyra.World.Npcs;

/// Out of a vehicle: he lands on the street beside it.
public sealed class HumanPulledOutSubState : HumanSubState
{
    public override void OnEnter()
    {
        base.OnEnter();
        PlayOnce(Key.DraggedOutOfVehicle);
    }
}
