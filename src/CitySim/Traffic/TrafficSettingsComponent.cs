namespace CitySim.Traffic;

/// What a model of car can do, and who drives it. Metres and seconds.
public struct TrafficSettingsComponent : IComponent
{
    public float MaxSpeed, Acceleration, Wheelbase;

    /// As a share of the speed that others drive: above 1 for those in a hurry.
    public float Haste;
}
