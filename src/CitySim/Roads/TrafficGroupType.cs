namespace CitySim.Roads;

/// <summary>Groups of vehicles. A vehicle may use a path if they have at least one group in common.</summary>
[Flags]
public enum TrafficGroupType
{
    Default = 1,
    Tram = 2,
    PublicTransport = 4,
    Taxi = 8,
    Truck = 16,
    Police = 32,
    Ambulance = 64,
    RoadService = 128,

    /// <summary>All vehicles that don't run on rails.</summary>
    Road = Default | PublicTransport | Taxi | Truck | Police | Ambulance | RoadService,
}
