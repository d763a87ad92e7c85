namespace Veyra.World.Vehicles;

/// What differs between cars, boats, two-wheelers and aircraft: a table, one row a kind.
public sealed record VehicleKind
{
    static readonly Dictionary<VehicleType, VehicleKind> all = new()
    {
        [VehicleType.Car] = new() { MakeControl = static () => new CarControl(), HasDoors = true },
        [VehicleType.Boat] = new() { MakeControl = static () => new BoatControl(), Floats = true, BoardsAtOnce = true },
        [VehicleType.Motorcycle] = new() { MakeControl = static () => new MotorcycleControl(), StandingDistance = 45 },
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
            MakeControl = static () => new BicycleControl(), TakesRiders = false, StandingDistance = 45,
        },
        [VehicleType.Trailer] = new() { MakeControl = static () => new TrailerControl(), TakesRiders = false },
    };

    /// Null: it can't be driven yet.
    public Func<IVehicleControl>? MakeControl { get; init; }

    /// It needs no ground below it, doesn't drown, and takes in somebody who swims.
    public bool Floats { get; init; }

    /// The arrows pitch and roll it, and nobody gets off in the air.
    public bool Flies { get; init; }

    public bool HasDoors { get; init; }

    public bool TakesRiders { get; init; } = true;

    /// Nobody walks round it to a door: he sits there at once, and stands beside it at once.
    public bool BoardsAtOnce { get; init; }

    /// Metres from the player within which it is there: where it belongs, since the street shows its copy farther away, and while
    /// somebody sits in it.
    public float StandingDistance { get; init; } = 100;
    public float OccupiedDistance { get; init; } = 200;

    public static VehicleKind Of(VehicleType type) => all[type];

    /// Also for one whose body isn't here yet.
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
