using Veyra.Config;

namespace Veyra.Server.World;

/// What the server has to know of a kind of vehicle: metres around its middle on the ground, how far one sees who rides it, metres a
/// second that it never exceeds, between which heights it can be, and metres a second of a crash that wreck it at once. Cruise is what
/// the best driver keeps on an average through the streets.
sealed record VehicleLimits(float HalfWidth, float HalfLength, float Sight = 200, double Fastest = 72, float Lowest = -600,
    float Highest = 250, double Shatters = double.MaxValue, float Cruise = 35)
{
    static readonly VehicleLimits car = new(1.1f, 2.7f), bike = new(0.5f, 1.1f);

    static readonly Dictionary<ConfigEnum.VehicleType, VehicleLimits> all = new()
    {
        [ConfigEnum.VehicleType.Motorcycle] = bike,
        [ConfigEnum.VehicleType.Bicycle] = bike with { Fastest = 30, Cruise = 12 },
        // The quay lies higher than any wave.
        [ConfigEnum.VehicleType.Boat] = new(1.3f, 3.4f, Fastest: 30, Highest: 0.3f),
        // They climb to 600 m. What counts as a crash there is 120 km/h; the server has seen a little less.
        [ConfigEnum.VehicleType.Airplane] = new(5.5f, 5, Sight: 1000, Highest: 700, Shatters: 30),
        [ConfigEnum.VehicleType.Helicopter] = new(1.5f, 5, Sight: 1000, Highest: 700, Shatters: 30),
    };

    internal static VehicleLimits Of(ConfigEnum.VehicleType type) => all.GetValueOrDefault(type, car);
}
