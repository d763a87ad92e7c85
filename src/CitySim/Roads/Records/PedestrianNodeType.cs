/*
 * Kinds of pavement places; Default is 0, so a zeroed value means Default.
 */
namespace CitySim.Roads.Records;

public enum PedestrianNodeType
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
