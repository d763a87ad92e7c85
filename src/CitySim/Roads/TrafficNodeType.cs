namespace CitySim.Roads;

/// What cars do at a node. Sets of them are masks with the bit 1 << type.
public enum TrafficNodeType
{
    Default,
    Parking,
    TrafficPublicStop,
    DestroyVehicle,
    TrafficArea,
    Idle,
    TriggerLight,
    Trigger,
    TriggerAndDestroy,
}
