using static Veyra.Config.ConfigConst;
using Veyra.Protocol;

namespace Veyra.Server.World;

/// <summary>
/// The health of a player, vehicle, person or thing. Its owner subscribes to the events, and tells clients. Call Health.MayHurt before
/// Hurt: this class doesn't check who may hurt whom.
/// </summary>
sealed class Vitals
{
    readonly AttributeProto health;

    /// <summary>Null for those who can't wear armour.</summary>
    readonly AttributeProto? armor;

    internal Vitals(double most, double mostArmor = 0)
    {
        health = Attribute(GameplayFlag.GAS_ATTRIBUTE_UNIT_COMBAT_HEALTH_CURRENT, most);
        Most = most;
        Info = new GASProto { AttributeList = { Attribute(GameplayFlag.GAS_ATTRIBUTE_UNIT_COMBAT_HEALTH_MAX, most), health } };
        if (mostArmor == 0)
            return;
        Info.AttributeList.Add(Attribute(GameplayFlag.GAS_ATTRIBUTE_UNIT_COMBAT_ARMOR_MAX, MostArmor = mostArmor));
        Info.AttributeList.Add(armor = Attribute(GameplayFlag.GAS_ATTRIBUTE_UNIT_COMBAT_ARMOR_CURRENT, 0));
    }

    /// <summary>Raised after each change of the health, with the damage that caused it, or with null after healing.</summary>
    internal event Action<Harm?>? Changed;

    /// <summary>Raised after Changed, when the health has reached 0.</summary>
    internal event Action<Harm>? Died;

    /// <summary>The health in the form that clients read.</summary>
    internal GASProto Info { get; }

    internal double Health => health.CurrentValue;

    internal double Most { get; }

    internal double MostArmor { get; }

    /// <summary>Damage that the armour still absorbs. It protects from blows, shots and explosions.</summary>
    internal double Armor => armor?.CurrentValue ?? 0;

    internal bool IsDead => Health == 0;

    internal bool IsWhole => Health == Most;

    /// <summary>True if a tester has made the player invulnerable.</summary>
    internal bool IsInvincible { get; set; }

    internal static AttributeProto Attribute(int key, double value) => new() { Key = key, BaseValue = value, CurrentValue = value };

    /// <summary>Takes health. Does nothing if it is already 0.</summary>
    internal void Hurt(Harm harm)
    {
        if (IsDead || IsInvincible || !(harm.Amount > 0))
            return;
        var absorbed = harm.Kind is HarmKind.Blow or HarmKind.Shot or HarmKind.Blast or HarmKind.Police ? Math.Min(Armor, harm.Amount) : 0;
        health.CurrentValue = Math.Max(Health - harm.Amount + absorbed, 0);
        armor?.CurrentValue = IsDead ? 0 : Armor - absorbed;
        Changed?.Invoke(harm);
        if (IsDead)
            Died?.Invoke(harm);
    }

    /// <summary>Adds health, which also revives the dead.</summary>
    internal void Heal(double amount = double.MaxValue) => Set(Health + amount);

    /// <summary>Sets what the armour can absorb, up to <see cref="MostArmor"/>.</summary>
    internal void Protect(double amount)
    {
        armor?.CurrentValue = Math.Min(amount, MostArmor);
        Changed?.Invoke(null);
    }

    /// <summary>Sets the health without counting it as damage or death.</summary>
    internal void Set(double amount)
    {
        health.CurrentValue = Math.Min(amount, Most);
        Changed?.Invoke(null);
    }
}
