namespace Veyra.Gameplay.Modules.BigWorld;

/// Shows what another player holds, and when he uses it.
public sealed class PedHoldComp : BaseHoldComp
{
    /// What the record says of a hand that uses its thing.
    const int Using = 1;

    PedController Ped => (PedController)Character;

    protected override AnimationComp Animation => Ped.AnimationComp;

    protected override bool HasHandFree => Ped.AnimationComp.HasHandFree;

    protected override bool WantsToUse => Ped.Data?.EquipProto is { } equipment && Current is { } held && equipment.HandItemList[held.SlotIndex]?.AnimIndex == Using;
}
