/*
 * Tells Default nodes, which form the walkways, from places attached beside them.
 */
namespace City.Traffic;

enum PedestrianNodeType
{
    Default,
    Sit,
    House,
    Idle,
    CarParking,
    TalkArea,
    PublicStop,
    PublicEntry,
    Trigger,
    TriggerAndDestroy,
    Crosswalk,
}
