namespace Engine.Drawing;

/// Lets the hours pass, and the light with them.
public sealed class DayCycle : Behaviour
{
    public float StartHour { get; set; } = 10;

    public float MinutesPerDay { get; set; } = 24;

    protected override void Update() => Graphics.Daylight = Daylight.At((float)((StartHour + Time.Now * 24 / (MinutesPerDay * 60)) % 24));
}
