namespace City.Vehicles;

static class CarLights
{
    /// Red glass without light behind it.
    const int Off = 0x8C2F2A;

    /// Those of cars that drive shine as slot 2 says: brighter while they brake.
    internal static (Color32, Surface) Rear(bool drives) =>
        drives ? (Color32.Rgb(Paints.RearLight), new Surface(SurfaceKind.Lamp, 2)) : (Color32.Rgb(Off), default);

    /// Who has parked has switched them off.
    internal static (Color32, Surface) Front(bool drives) =>
        (Color32.Rgb(Paints.LampLight), new Surface(SurfaceKind.Matte, 0, drives ? (byte)90 : (byte)0));
}
