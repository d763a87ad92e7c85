using System.Text.Json.Serialization;
using CitySim.Weapons;

namespace CitySim.Gameplay.Progress;

/// <summary>Saved progress of the player in the small game.</summary>
public sealed class PersistData
{
    public List<NpcId> AvailableCharacters { get; set; } = [];

    public List<WeaponType> AvailableWeapons { get; set; } = [];

    public int MoneyValue { get; set; }

    [JsonPropertyName("isInitialzed")]
    public bool IsInitialized { get; set; }

    /// <summary>Adds the start money once, and all default characters and weapons that the player doesn't have yet.</summary>
    public void CheckForInitilization(GameConfig config)
    {
        if (!IsInitialized)
            (IsInitialized, MoneyValue) = (true, config.StartMoneyValue);
        foreach (var character in config.DefaultAvailableCharacters)
            OpenCharacter(character);
        foreach (var weapon in config.DefaultAvailableWeapons)
            OpenWeapon(weapon);
    }

    public void OpenCharacter(NpcId character)
    {
        if (!AvailableCharacters.Contains(character))
            AvailableCharacters.Add(character);
    }

    public void OpenWeapon(WeaponType weapon)
    {
        if (!AvailableWeapons.Contains(weapon))
            AvailableWeapons.Add(weapon);
    }

    public void ChangeMoney(int difference) => MoneyValue += difference;
}
