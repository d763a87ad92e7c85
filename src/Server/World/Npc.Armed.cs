using Veyra.Protocol;

namespace Veyra.Server.World;

/// What others see of his weapon, and of his end.
partial class Npc
{
    /// Null for empty hands.
    internal WeaponProto? Weapon => State.EquipProto is { ActiveWeaponCellIndex: 0, WeaponList: [var first, ..] } ? first.Weapon : null;

    /// He has been carried away, and nobody sees him.
    internal bool IsAway { get; set; }

    internal void Arm(WeaponProto weapon) => Tell(update => update.EquipProto = new EquipmentCompProto
    {
        ActiveWeaponCellIndex = 0, ActiveThrowItemCellIndex = -1, ActiveHandheldCellIndex = -1, WeaponList = { new WeaponCellInfo { Weapon = weapon } },
    });

    internal bool IsAiming => State.AnimStateInfo!.IsAim;

    /// It stays in his hand.
    internal void Lower()
    {
        if (IsAiming)
            Aim(0, default, isAiming: false);
    }

    /// At somebody, so many metres beside his chest.
    internal void Aim(ulong target, Vector3 beside, bool isAiming = true)
    {
        var state = State.AnimStateInfo!;
        (state.IsHoldingGun, state.IsAim, state.FireTargetEntity, state.FireTargetPos) = (true, isAiming, target, Scene.Of(beside));
        TellBody();
    }

    /// He falls, and gets up no more.
    internal void Die()
    {
        Halt();
        Take(NpcState.Death);
        Tell(static update => update.Status = new BaseStatus { IsDead = true });
    }

    internal void ComeBack(long now)
    {
        IsAway = false;
        Vitals.Heal();
        Tell(static update => update.Status = new BaseStatus());
        Take(NpcState.Stand);
        PutHome(now);
    }
}
