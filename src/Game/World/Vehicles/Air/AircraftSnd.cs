namespace Veyra.World.Vehicles;

/// <summary>Plays the sounds with which an aircraft's instruments address the player aboard.</summary>
public static class AircraftSnd
{
    /// <summary>Plays a sound once, in the cockpit of the aircraft. Nobody else hears it.</summary>
    public static void Play(string sound, Vehicle aircraft) => AudioManager.Play3DAudioAt(sound, aircraft.Object);
}
