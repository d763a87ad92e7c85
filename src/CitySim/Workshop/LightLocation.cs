namespace CitySim.Workshop;

public enum LightLocation
{
    Right,
    Left,

    /// <summary>One lamp on each side; the second one looks the other way.</summary>
    RightLeft,
}
