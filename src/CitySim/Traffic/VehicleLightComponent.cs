namespace CitySim.Traffic;

/// What a car shows to others. Whoever changes lanes or turns sets the indicator; the rest follows from how the car is driven.
public struct VehicleLightComponent : IComponent
{
    public BlinkerState BlinkerState;
}
