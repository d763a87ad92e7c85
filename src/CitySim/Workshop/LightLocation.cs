namespace CitySim.Workshop;

public enum LightLocation
{
    Right,
    Left,

    /// <summary>One lamp on each side of the road. The second one faces the other way.</summary>
    RightLeft,
}
