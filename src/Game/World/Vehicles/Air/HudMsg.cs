namespace Veyra.World.Vehicles;

/// What an aircraft tells its pilot. The HUD shows it among its notices.
public static class HudMsg
{
    /// A phrase, and for how many seconds.
    public static readonly Event<(string Text, float Seconds)> Shown = new("AircraftHudMsg");

    public static void Show(string phrase, float seconds) => EventManager.SendEvent(Shown, (phrase, seconds));
}
