using CitySim.Weapons;

namespace CitySim.Gameplay.Progress;

/// With what everybody begins.
public sealed record GameConfig
{
    public List<NpcId> DefaultAvailableCharacters { get; init; } = [];

    public List<WeaponType> DefaultAvailableWeapons { get; init; } = [];

    public int StartMoneyValue { get; init; }
}
