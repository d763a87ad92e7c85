namespace CitySim.Traffic;

/// <summary>Indicator state of a car. Its other lights follow from how it is driven.</summary>
public struct VehicleLightComponent : IComponent
{
    public BlinkerState BlinkerState;
}
