namespace CitySim.Workshop;

/// <summary>Driving direction of a road at a roundabout.</summary>
public enum EntranceType
{
    Default,
    OnewayIn,
    OnewayOut,
}
