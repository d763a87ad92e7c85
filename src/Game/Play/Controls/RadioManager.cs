namespace Veyra.Play.Controls;

/// The radio of the car that the player sits in.
[StandIn("radios in cars")]
public static class RadioManager
{
    public static void Init() { }

    public static void Dispose() { }
}
