namespace Veyra.World.Vehicles;

/// What a bicycle has beside a motorbike: pedals, and legs that lift it off the ground.
public sealed class BicycleConfigHolder : MotorcycleConfigHolder
{
    public BikeCrank? bikeCrank;

    /// Newton seconds, and how much of them is gathered in a second.
    public float jumpForceMin = 10, jumpForceMax = 10000, jumpChargeSpeed = 10000;
}
