namespace Veyra.World.Npcs;

/// <summary>Shows the item that an NPC was given, and how the NPC uses it.</summary>
public sealed class MonsterHoldComp : BaseHoldComp
{
    /// <summary>Value of the equipment record's hand state while the item is in use.</summary>
    const int Using = 1;

    MonsterController Npc => (MonsterController)Character;

    protected override AnimationComp Animation => Npc.AnimationComp;

    protected override bool HasHandFree => Npc.FsmComp.CurrentState is { IsDown: false };

    protected override bool IsMoving => true;

    protected override bool WantsToGoOn => WantsToUse;

    protected override bool WantsToUse => Npc.Data?.EquipProto is { } equipment && Current is { } held
        && equipment.HandItemList[held.SlotIndex]?.AnimIndex == Using;
}
