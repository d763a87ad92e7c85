namespace Veyra.World.Peds;

/// Shows what another player holds, and when he uses it.
public sealed class PedHoldComp : BaseHoldComp
{
    /// What the record says of a hand that uses its thing.
    const int Using = 1;

    /// Metres a second of somebody who stands.
    const float Still = 0.2f;

    bool isGiving;

    PedController Ped => (PedController)Character;

    protected override AnimationComp Animation => Ped.AnimationComp;

    protected override bool HasHandFree => Ped.FsmComp.CanOccupyHandsState;

    protected override bool IsMoving => Ped.TransformComp.Speed > Still;

    protected override bool WantsToGoOn => WantsToUse;

    protected override bool WantsToUse => Movement == Using;

    int Movement => Ped.Data?.EquipProto is { } equipment && Current is { } held ? equipment.HandItemList[held.SlotIndex]?.AnimIndex ?? 0 : 0;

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
