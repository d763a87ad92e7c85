namespace City.Vehicles;

static class CarLights
{
    /// <summary>Colour of a rear lamp that is off.</summary>
    const int Off = 0x8C2F2A;

    /// <summary>
    /// Returns colour and surface of the rear lamps. Those of moving cars use slot 2, which becomes brighter while the car brakes.
    /// </summary>
    internal static (Color32, Surface) Rear(bool drives) =>
        drives ? (Color32.Rgb(Paints.RearLight), new Surface(SurfaceKind.Lamp, 2)) : (Color32.Rgb(Off), default);

    /// <summary>Returns colour and surface of the headlights, which are off on parked cars.</summary>
    internal static (Color32, Surface) Front(bool drives) =>
        (Color32.Rgb(Paints.LampLight), new Surface(SurfaceKind.Matte, 0, drives ? (byte)90 : (byte)0));
}
