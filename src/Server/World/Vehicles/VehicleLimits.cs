using Veyra.Config;

namespace Veyra.Server.World;

/// <summary>Sizes and limits of a kind of vehicle.</summary>
/// <param name="HalfWidth">Half of the width, in metres.</param>
/// <param name="HalfLength">Half of the length, in metres.</param>
/// <param name="Sight">Distance in metres within which clients see a vehicle with a player in it.</param>
/// <param name="Fastest">Maximum speed in metres a second.</param>
/// <param name="Lowest">Lowest possible height in metres.</param>
/// <param name="Highest">Greatest possible height in metres. Null for vehicles that can't fly.</param>
/// <param name="Shatters">Speed in metres a second at which a crash destroys it.</param>
/// <param name="Cruise">Average speed in metres a second that the best driver reaches in the streets.</param>
/// <param name="Floats">True for boats.</param>
sealed record VehicleLimits(float HalfWidth, float HalfLength, float Sight = 200, double Fastest = 72, float Lowest = -600,
    float? Highest = null, double Shatters = double.MaxValue, float Cruise = 35, bool Floats = false)
{
    static readonly VehicleLimits car = new(1.1f, 2.7f), bike = new(0.5f, 1.1f);

    static readonly Dictionary<ConfigEnum.VehicleType, VehicleLimits> all = new()
    {
        [ConfigEnum.VehicleType.Motorcycle] = bike,
        [ConfigEnum.VehicleType.Bicycle] = bike with { Fastest = 30, Cruise = 12 },
        [ConfigEnum.VehicleType.Boat] = new(1.3f, 3.4f, Fastest: 30, Floats: true),
        // Aircraft climb to 600 m. On clients, a crash at 120 km/h destroys them; the speed that the server measures is a little lower.
        [ConfigEnum.VehicleType.Airplane] = new(5.5f, 5, Sight: 1000, Highest: 700, Shatters: 30),
        [ConfigEnum.VehicleType.Helicopter] = new(1.5f, 5, Sight: 1000, Highest: 700, Shatters: 30),
    };

    internal static VehicleLimits Of(ConfigEnum.VehicleType type) => all.GetValueOrDefault(type, car);
}
