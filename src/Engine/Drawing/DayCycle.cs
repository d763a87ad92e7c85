namespace Engine.Drawing;

/// <summary>Advances the time of day and sets Graphics.Daylight to match it.</summary>
public sealed class DayCycle : Behaviour
{
    public float StartHour { get; set; } = 10;

    public float MinutesPerDay { get; set; } = 24;

    protected override void Update() => Graphics.Daylight = Daylight.At((float)((StartHour + Time.Now * 24 / (MinutesPerDay * 60)) % 24));
}
