/*
 * Names the extras a car can have as single bits, so that one value can combine several.
 */
namespace City.Vehicles;

[Flags]
enum CarExtras
{
    None = 0,
    Taxi = 1,
    Police = 2,
    RoundLamps = 4,
    LightRoof = 8,
    Wing = 16,
    Bed = 32,
}
