/*
 * Tells what a traffic node serves; PavementBuilder selects nodes by it.
 */
namespace City.Traffic;

enum TrafficNodeType
{
    Default,
    Parking,
    PublicStop,
    Destroy,
    TrafficArea,
    Idle,
    LightTrigger,
    Trigger,
    TriggerAndDestroy,
}
