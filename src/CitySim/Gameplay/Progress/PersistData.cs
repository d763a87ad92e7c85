using System.Text.Json.Serialization;
using CitySim.Weapons;

namespace CitySim.Gameplay.Progress;

/// What the player of the small game has won.
public sealed class PersistData
{
    public List<NpcId> AvailableCharacters { get; set; } = [];

    public List<WeaponType> AvailableWeapons { get; set; } = [];

    public int MoneyValue { get; set; }

    [JsonPropertyName("isInitialzed")]
    public bool IsInitialized { get; set; }

    /// The money only once; whoever and whatever is new in the settings comes each time.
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
