namespace CitySim.Gameplay;

/// <summary>Saved data of the player (the first character), the companions and the last car.</summary>
public sealed record GlobalSessionPlayerData(List<CharacterSessionData> Characters, CarData? CarData = null)
{
    public bool WeaponIsHidden { get; set; } = true;

    internal GlobalSessionPlayerData Copy() => this with { Characters = Characters.ConvertAll(static one => one.Copy()) };
}
