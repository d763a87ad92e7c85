/*
 * Bit flags, so that one path can admit several groups; Road combines all but Tram.
 */
namespace City.Traffic;

/// Who may use a path.
[Flags]
enum TrafficGroups
{
    Default = 1,
    Tram = 2,
    PublicTransport = 4,
    Taxi = 8,
    Truck = 16,
    Police = 32,
    Ambulance = 64,
    RoadService = 128,
    Road = Default | PublicTransport | Taxi | Truck | Police | Ambulance | RoadService,
}
