namespace CitySim.Roads;

/// Sets of vehicles. One may use a path when the two share a group.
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

    /// All that drive without rails.
    Road = Default | PublicTransport | Taxi | Truck | Police | Ambulance | RoadService,
}
