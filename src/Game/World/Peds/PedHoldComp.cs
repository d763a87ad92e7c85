namespace Veyra.World.Peds;

/// <summary>Shows the item in another player's hand, and its use.</summary>
public sealed class PedHoldComp : BaseHoldComp
{
    /// <summary>Value of the equipment record's hand state while the item is in use.</summary>
    const int Using = 1;

    /// <summary>Speed in metres per second below which a player counts as standing.</summary>
    const float Still = 0.2f;

    bool isGiving;

    PedController Ped => (PedController)Character;

    protected override AnimationComp Animation => Ped.AnimationComp;

    protected override bool HasHandFree => Ped.FsmComp.CanOccupyHandsState;

    protected override bool IsMoving => Ped.TransformComp.Speed > Still;

    protected override bool WantsToGoOn => WantsToUse;

    protected override bool WantsToUse => Movement == Using;

    int Movement => Ped.Data?.EquipProto is { } equipment && Current is { } held
        ? equipment.HandItemList[held.SlotIndex]?.AnimIndex ?? 0 : 0;

    protected override void OnHolding()
    {
        if (isGiving == (Movement == Giving))
            return;
        isGiving = !isGiving;
        if (isGiving)
            Give(() =>
            {
                if (CurrentSubState == SubState.Normal)
                    Fire(SubState.Idle);
            });
    }
}
