namespace CitySim.Workshop;

/// <summary>Which way one drives on a road of a roundabout.</summary>
public enum EntranceType
{
    Default,
    OnewayIn,
    OnewayOut,
}
