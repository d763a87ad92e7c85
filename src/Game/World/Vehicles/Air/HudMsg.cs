namespace Veyra.World.Vehicles;

/// <summary>Sends messages from an aircraft to the player aboard, which the HUD shows.</summary>
public static class HudMsg
{
    /// <summary>Arguments: the text and the duration in seconds.</summary>
    public static readonly Event<(string Text, float Seconds)> Shown = new("AircraftHudMsg");

    public static void Show(string phrase, float seconds) => EventManager.SendEvent(Shown, (phrase, seconds));
}
