namespace Veyra.Play.Controls;

/// The radio of the car that the player sits in.
[StandIn("vehicles")]
public static class RadioManager
{
    public static void Init() { }

    public static void Dispose() { }
}
