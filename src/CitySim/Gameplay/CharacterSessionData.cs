using CitySim.Weapons;

namespace CitySim.Gameplay;

/// <summary>Saved data of the player or a companion.</summary>
public sealed record CharacterSessionData
{
    public int CurrentHealth { get; set; }

    public WeaponType CurrentSelectedWeapon { get; set; }

    /// <summary>The character's weapons with the ammunition left in them.</summary>
    public Dictionary<WeaponType, int> Items { get; init; } = [];

    /// <summary>Entity of the character, or none while it isn't in the world.</summary>
    public Entity WorldNpcRef { get; set; }

    internal CharacterSessionData Copy() => this with { Items = new(Items), WorldNpcRef = Entity.None };
}
