using CitySim.Weapons;

namespace CitySim.Gameplay;

/// What is known of one of the player's band.
public sealed record CharacterSessionData
{
    public int CurrentHealth { get; set; }

    public WeaponType CurrentSelectedWeapon { get; set; }

    /// His guns, with what is left in them.
    public Dictionary<WeaponType, int> Items { get; init; } = [];

    /// None while he has no body.
    public Entity WorldNpcRef { get; set; }

    internal CharacterSessionData Copy() => this with { Items = new(Items), WorldNpcRef = Entity.None };
}
