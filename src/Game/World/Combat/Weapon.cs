using Veyra.Config;
using Row = Veyra.Config.Weapon;

namespace Veyra.World.Combat;

/// <summary>A weapon in one of a character's slots. The server's record holds its state.</summary>
public abstract class Weapon(Controller owner, int slotIndex, WeaponData? data)
{
    /// <summary>Table row of the bare hands, which count as a weapon.</summary>
    public const int FreeHandCfgId = 20100;

    public Controller Owner => owner;

    public int SlotIndex => slotIndex;

    public WeaponData? NetData => data;

    public int CfgId { get; } = data?.WeaponCfgId ?? FreeHandCfgId;

    public Row CfgInfo { get; } = ConfigLoader.WeaponMap.GetValueOrDefault(data?.WeaponCfgId ?? FreeHandCfgId) ?? new Row();

    public WeaponAttributeComp Attribute { get; } = new(data);

    public bool IsInHand { get; private set; }

    public bool IsFreeHand => CfgId == FreeHandCfgId;

    public bool IsBroken => data is { MaxDurability: > 0, Durability: <= 0 };

    public virtual void OnHoldInHand() => IsInHand = true;

    public virtual void OnCarryOnBack() => IsInHand = false;

    /// <summary>Called each frame while the weapon is in the hand.</summary>
    public virtual void Tick(float deltaTime) { }

    public virtual void Dispose() => IsInHand = false;
}
