/*
 * Tells what a light shows during one LightPhase of its cycle.
 */
namespace City.Traffic;

enum LightState
{
    RedYellow,
    Green,
    Yellow,
    Red,
}
