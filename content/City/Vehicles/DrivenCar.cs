namespace City.Vehicles;

/// <summary>Mass and power of a car that players drive, in kilogrammes, km/h and newton metres.</summary>
sealed record DrivenCar(CarShape Shape, float Mass, float TopSpeed, float Torque)
{
    internal static readonly DrivenCar[] All =
    [
        Of("Saloon", 1300, 170, 345), Of("Compact", 950, 140, 255), Of("Taxi", 1380, 160, 335), Of("Police", 1450, 200, 450),
        Of("Sports", 1250, 200, 440), Of("Pickup", 1750, 150, 440),
        new(CarShape.Van, 1900, 130, 415),
    ];

    static DrivenCar Of(string name, float mass, float topSpeed, float torque) =>
        new(CarShape.All.Single(car => car.Name == name), mass, topSpeed, torque);
}
