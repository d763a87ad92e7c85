namespace City.Vehicles;

static class CarLights
{
    /// Those of cars that drive shine as slot 2 says: brighter while they brake.
    internal static (Color32, Surface) Rear(bool drives) => (Color32.Rgb(Paints.RearLight),
        drives ? new Surface(SurfaceKind.Lamp, 2) : new Surface(SurfaceKind.Matte, 0, 110));
}
