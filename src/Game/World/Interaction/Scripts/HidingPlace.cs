namespace Veyra.World.Interaction;

/// <summary>An object in which one player can hide.</summary>
public sealed class HidingPlace : FSCHandler
{
    public override void OnStartSpecialInteract(PlayerController player)
    {
        player.FsmComp.GetState<HideState>()!.Prepare(Thing?.NetId ?? 0);
        player.FsmComp.ChangeState<HideState>();
    }
}
