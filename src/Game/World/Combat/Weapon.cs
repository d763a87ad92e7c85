using Veyra.Config;
using Row = Veyra.Config.Weapon;

namespace Veyra.World.Combat;

/// Something in a place of somebody's belt. Its record says what it is and how it is.
public abstract class Weapon(Controller owner, int slotIndex, WeaponData? data)
{
    /// Bare hands are a weapon, too.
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

    protected bool IsLocalPlayers => owner.EntityType == EntityType.Player;

    public virtual void OnHoldInHand() => IsInHand = true;

    public virtual void OnCarryOnBack() => IsInHand = false;

    /// While it is in the hand.
    public virtual void Tick(float deltaTime) { }

    public virtual void Dispose() => IsInHand = false;
}
