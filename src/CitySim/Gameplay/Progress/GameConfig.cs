using CitySim.Weapons;

namespace CitySim.Gameplay.Progress;

/// <summary>Characters, weapons and money with which every player starts.</summary>
public sealed record GameConfig
{
    public List<NpcId> DefaultAvailableCharacters { get; init; } = [];

    public List<WeaponType> DefaultAvailableWeapons { get; init; } = [];

    public int StartMoneyValue { get; init; }
}
