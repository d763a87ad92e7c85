namespace CitySim.Roads;

/// <summary>Action of cars that reach a node. In masks, a type has the bit <c>1 &lt;&lt; type</c>.</summary>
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
