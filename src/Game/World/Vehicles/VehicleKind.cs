namespace Veyra.World.Vehicles;

/// <summary>The differences between the types of vehicles, with one entry per type.</summary>
public sealed record VehicleKind
{
    static readonly Dictionary<VehicleType, VehicleKind> all = new()
    {
        [VehicleType.Car] = new() { MakeControl = static () => new CarControl(), HasDoors = true },
        [VehicleType.Boat] = new() { MakeControl = static () => new BoatControl(), Floats = true, BoardsAtOnce = true },
        [VehicleType.Motorcycle] = new() { MakeControl = static () => new MotorcycleControl(), IsRidden = true, StandingDistance = 45 },
        [VehicleType.Aircraft] = new()
        {
            MakeControl = static () => new AircraftControl(), Flies = true, TakesRiders = false, BoardsAtOnce = true,
            OccupiedDistance = 1000,
        },
        [VehicleType.Helicopter] = new()
        {
            MakeControl = static () => new HelicopterControl(), Flies = true, BoardsAtOnce = true, OccupiedDistance = 1000,
        },
        [VehicleType.Bicycle] = new()
        {
            MakeControl = static () => new BicycleControl(), IsRidden = true, TakesRiders = false, StandingDistance = 45,
        },
        [VehicleType.Trailer] = new() { MakeControl = static () => new TrailerControl(), TakesRiders = false },
    };

    /// <summary>Creates the controller for this type; null if it can't be driven.</summary>
    public Func<IVehicleControl>? MakeControl { get; init; }

    /// <summary>True if the vehicle floats. It doesn't sink, and swimmers can board it.</summary>
    public bool Floats { get; init; }

    /// <summary>True if the vehicle flies. The arrow keys control pitch and roll, and nobody can get out in the air.</summary>
    public bool Flies { get; init; }

    public bool HasDoors { get; init; }

    /// <summary>True for two-wheelers, which the driver sits astride.</summary>
    public bool IsRidden { get; init; }

    public bool TakesRiders { get; init; } = true;

    /// <summary>True if the player takes and leaves the seat without walking to a door.</summary>
    public bool BoardsAtOnce { get; init; }

    /// <summary>
    /// Distance in metres from the player within which an empty vehicle exists at its original place. Further away the street shows a
    /// static copy.
    /// </summary>
    public float StandingDistance { get; init; } = 100;

    /// <summary>Distance in metres from the player within which an occupied vehicle exists.</summary>
    public float OccupiedDistance { get; init; } = 200;

    public static VehicleKind Of(VehicleType type) => all[type];

    /// <summary>Returns the entry by the type in the tables, which is known before the vehicle has loaded.</summary>
    public static VehicleKind Of(Config.ConfigEnum.VehicleType type) => all[type switch
    {
        Config.ConfigEnum.VehicleType.Boat => VehicleType.Boat,
        Config.ConfigEnum.VehicleType.Helicopter => VehicleType.Helicopter,
        Config.ConfigEnum.VehicleType.Airplane => VehicleType.Aircraft,
        Config.ConfigEnum.VehicleType.Motorcycle => VehicleType.Motorcycle,
        Config.ConfigEnum.VehicleType.Bicycle => VehicleType.Bicycle,
        _ => VehicleType.Car,
    }];
}
