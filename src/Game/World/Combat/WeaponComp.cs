using Veyra.Config;

namespace Veyra.World.Combat;

/// The weapons of somebody, as his record has them. Which one is in his hand only the server says; without any it is the bare hand.
public sealed class WeaponComp : Comp, IUpdate
{
    readonly List<Weapon?> weapons = [];
    Weapon? emptyHand, told;

    public new Controller Owner { get; private set; } = null!;

    public IReadOnlyList<Weapon?> Weapons => weapons;

    public Weapon InHandWeapon { get; private set; } = null!;

    /// The gun in his hand.
    public RemoteWeapon? Gun => InHandWeapon as RemoteWeapon;

    public void OnUpdate(float dt)
    {
        if (Owner.AliveData?.EquipProto is { } record)
            Follow(record);
        foreach (var weapon in weapons)
            (weapon as ModelWeapon)?.ShowOrHide();
        InHandWeapon.Tick(dt);
    }

    protected override void OnAdd(ICompOwner owner)
    {
        Owner = (Controller)owner;
        InHandWeapon = emptyHand = new HandleWeapon(Owner, -1);
    }

    protected override void OnClear()
    {
        foreach (var weapon in weapons)
            weapon?.Dispose();
        weapons.Clear();
        emptyHand = told = null;
    }

    void Follow(EquipmentCompData record)
    {
        for (var slot = 0; slot < record.WeaponList.Count; slot++)
        {
            if (slot == weapons.Count)
                weapons.Add(null);
            if (record.WeaponList[slot] is var data && weapons[slot]?.NetData == data && (data?.WeaponCfgId ?? 0) == (weapons[slot]?.CfgId ?? 0))
                continue;
            weapons[slot]?.Dispose();
            weapons[slot] = Create(slot, data);
        }
        for (var slot = weapons.Count - 1; slot >= record.WeaponList.Count; slot--)
        {
            weapons[slot]?.Dispose();
            weapons.RemoveAt(slot);
        }
        InHandWeapon = (uint)record.ActiveWeaponCellIndex < (uint)weapons.Count ? weapons[record.ActiveWeaponCellIndex] ?? emptyHand! : emptyHand!;
        if (InHandWeapon == told)
            return;
        if (told is { IsInHand: true })
            told.OnCarryOnBack();
        told = InHandWeapon;
        InHandWeapon.OnHoldInHand();
        Owner.GetComp<EventComp>()?.SendEvent(EntityEventId.OnChangeWeapon, InHandWeapon);
    }

    Weapon? Create(int slot, WeaponData? data) => data is not { WeaponCfgId: > 0 } ? null
        : ConfigLoader.WeaponMap.GetValueOrDefault(data.WeaponCfgId)?.weaponType switch
        {
            ConfigEnum.WeaponType.Remote => new RemoteWeapon(Owner, slot, data),
            ConfigEnum.WeaponType.Melee => new MeleeWeapon(Owner, slot, data),
            _ => new HandleWeapon(Owner, slot),
        };
}
