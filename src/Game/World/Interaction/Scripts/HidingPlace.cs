namespace Veyra.World.Interaction;

/// Something that one person can creep into.
public sealed class HidingPlace : FSCHandler
{
    public override void OnStartSpecialInteract(PlayerController player)
    {
        player.FsmComp.GetState<HideState>()!.Prepare(Thing?.NetId ?? 0);
        player.FsmComp.ChangeState<HideState>();
    }
}
