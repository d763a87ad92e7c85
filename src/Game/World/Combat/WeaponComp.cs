using Veyra.Base.Authored;
using Veyra.Config;
using Key = Veyra.Config.ConfigEnum.TransitionKey;

namespace Veyra.World.Combat;

/// <summary>
/// The weapons of a character, as listed in its record. The server decides which weapon is in the hand; the bare hand counts as a weapon
/// too.
/// </summary>
public sealed class WeaponComp : Comp, IUpdate
{
    readonly List<Weapon?> weapons = [];
    Weapon? emptyHand, told;

    /// <summary>Remaining seconds of the animation that changes weapons.</summary>
    float left;

    /// <summary>Length in seconds of the animation that changes weapons.</summary>
    float length;
    bool isMoved = true;

    public new Controller Owner { get; private set; } = null!;

    public IReadOnlyList<Weapon?> Weapons => weapons;

    public Weapon InHandWeapon { get; private set; } = null!;

    /// <summary>The gun in the hand; null if it is another weapon.</summary>
    public RemoteWeapon? Gun => InHandWeapon as RemoteWeapon;

    /// <summary>Plays the animations of changing weapons. Null for NPCs, who don't change weapons.</summary>
    KeyedAnimationComp? Animation => Owner switch
    {
        PlayerController player => player.AnimationComp,
        PedController ped => ped.AnimationComp,
        _ => null,
    };

    bool HasHandsFree => Owner is PlayerController { FsmComp.CanOccupyHandsState: true }
        or PedController { FsmComp.CanOccupyHandsState: true }
        && Owner is BasePlayerController { Data.PersonStatus: not { IsDriving: true } };

    /// <summary>True while the character takes out a weapon or puts one away.</summary>
    public bool IsChanging => left > 0;

    public void OnUpdate(float dt)
    {
        if (IsChanging)
            Change(dt);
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
        (left, isMoved) = (0, true);
    }

    void Follow(EquipmentCompData record)
    {
        for (var slot = 0; slot < record.WeaponList.Count; slot++)
        {
            if (slot == weapons.Count)
                weapons.Add(null);
            if (record.WeaponList[slot] is var data && weapons[slot]?.NetData == data
                && (data?.WeaponCfgId ?? 0) == (weapons[slot]?.CfgId ?? 0))
                continue;
            weapons[slot]?.Dispose();
            weapons[slot] = Create(slot, data);
        }
        for (var slot = weapons.Count - 1; slot >= record.WeaponList.Count; slot--)
        {
            weapons[slot]?.Dispose();
            weapons.RemoveAt(slot);
        }
        var held = (uint)record.ActiveWeaponCellIndex < (uint)weapons.Count ? weapons[record.ActiveWeaponCellIndex] : null;
        InHandWeapon = held ?? emptyHand!;
        if (InHandWeapon == told)
            return;
        if (told is { IsInHand: true })
            told.OnCarryOnBack();
        isMoved = false;
        BeginChange(told);
        told = InHandWeapon;
        InHandWeapon.OnHoldInHand();
        if (!IsChanging)
            HangAll();
        Animation?.ChangeAnimationsByWeaponId(InHandWeapon.CfgId);
        Owner.GetComp<EventComp>()?.SendEvent(EntityEventId.OnChangeWeapon, InHandWeapon);
    }

    /// <summary>
    /// Starts the animation that changes weapons. It is skipped for characters who have just appeared or whose hands are busy.
    /// </summary>
    void BeginChange(Weapon? from)
    {
        if (from == null || !HasHandsFree || Animation is not { } body || body.Play(Key.ChangeWeapon, AnimLayers.Arms) is not { } movement)
            return;
        movement.NormalizedTime = 0;
        body.SetLayerWeight(AnimLayers.Arms, 1);
        (length, left, isMoved) = (movement.Length, movement.Length, false);
    }

    void Change(float dt)
    {
        left -= dt;
        if (!isMoved && left < length / 2)
            HangAll();
        // The arms' layer is switched off, unless the player carries a box overhead, which needs it too.
        if (!IsChanging && Owner is not (PlayerController { FsmComp.CurrentState: HoldUpState }
            or PedController { FsmComp.CurrentState: PedHoldUpState }))
            Animation?.SetLayerWeight(AnimLayers.Arms, 0);
    }

    void HangAll()
    {
        isMoved = true;
        foreach (var weapon in weapons)
            (weapon as ModelWeapon)?.Hang();
    }

    Weapon? Create(int slot, WeaponData? data) => data is not { WeaponCfgId: > 0 } ? null
        : ConfigLoader.WeaponMap.GetValueOrDefault(data.WeaponCfgId)?.weaponType switch
        {
            ConfigEnum.WeaponType.Remote => new RemoteWeapon(Owner, slot, data),
            ConfigEnum.WeaponType.Melee => new MeleeWeapon(Owner, slot, data),
            _ => new HandleWeapon(Owner, slot),
        };
}
