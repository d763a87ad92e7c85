namespace Veyra.World.Cameras;

/// What the cameras ask about the local player's vehicle and weapon. Their features fill it in.
public static class FilmedPlayer
{
    /// The one that he drives or rides in.
    public static IFilmedVehicle? Vehicle { get; set; }

    public static FilmedWeapon Weapon { get; set; }
}
