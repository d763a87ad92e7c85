namespace Veyra.World.Cameras;

/// <summary>The local player's vehicle and weapon, as far as the cameras need them. Set by the states and weapons.</summary>
public static class FilmedPlayer
{
    /// <summary>The vehicle in which the player sits; null if none.</summary>
    public static IFilmedVehicle? Vehicle { get; set; }

    public static FilmedWeapon Weapon { get; set; }
}
