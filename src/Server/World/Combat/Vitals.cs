using static Veyra.Config.ConfigConst;
using Veyra.Protocol;

namespace Veyra.Server.World;

/// The health of a player, of a vehicle, or of whatever else can be hurt. Whoever it belongs to listens, and tells the others.
/// It asks nobody who may hurt whom: that is for Health.MayHurt, before anything is done.
sealed class Vitals
{
    readonly AttributeProto health;

    internal Vitals(double most)
    {
        health = Attribute(GameplayFlag.GAS_ATTRIBUTE_UNIT_COMBAT_HEALTH_CURRENT, most);
        Most = most;
        Info = new GASProto { AttributeList = { Attribute(GameplayFlag.GAS_ATTRIBUTE_UNIT_COMBAT_HEALTH_MAX, most), health } };
    }

    /// Null when it was healed.
    internal event Action<Harm?>? Changed;

    /// Comes after Changed.
    internal event Action<Harm>? Died;

    /// As clients hear of it.
    internal GASProto Info { get; }

    internal double Health => health.CurrentValue;

    internal double Most { get; }

    internal bool IsDead => Health == 0;

    internal bool IsWhole => Health == Most;

    /// A tester's wish: nothing harms him.
    internal bool IsInvincible { get; set; }

    internal static AttributeProto Attribute(int key, double value) => new() { Key = key, BaseValue = value, CurrentValue = value };

    /// Nothing happens to the dead.
    internal void Hurt(Harm harm)
    {
        if (IsDead || IsInvincible || !(harm.Amount > 0))
            return;
        health.CurrentValue = Math.Max(Health - harm.Amount, 0);
        Changed?.Invoke(harm);
        if (IsDead)
            Died?.Invoke(harm);
    }

    /// Also brings back the dead.
    internal void Heal(double amount = double.MaxValue)
    {
        health.CurrentValue = Math.Min(Health + amount, Most);
        Changed?.Invoke(null);
    }
}
