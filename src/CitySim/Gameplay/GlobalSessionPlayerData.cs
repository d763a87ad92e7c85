namespace CitySim.Gameplay;

/// The player, who is the first, his band, and the car that he drove last.
public sealed record GlobalSessionPlayerData(List<CharacterSessionData> Characters, CarData? CarData = null)
{
    public bool WeaponIsHidden { get; set; } = true;

    internal GlobalSessionPlayerData Copy() => this with { Characters = Characters.ConvertAll(static one => one.Copy()) };
}
