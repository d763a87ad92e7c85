namespace Veyra.World.Npcs;

/// Shows what he was given, and how he enjoys it.
public sealed class MonsterHoldComp : BaseHoldComp
{
    /// What the record says of a hand that uses its thing.
    const int Using = 1;

    MonsterController Npc => (MonsterController)Character;

    protected override AnimationComp Animation => Npc.AnimationComp;

    protected override bool HasHandFree => Npc.FsmComp.CurrentState is { IsDown: false };

    protected override bool IsMoving => true;

    protected override bool WantsToGoOn => WantsToUse;

    protected override bool WantsToUse => Npc.Data?.EquipProto is { } equipment && Current is { } held
        && equipment.HandItemList[held.SlotIndex]?.AnimIndex == Using;
}
