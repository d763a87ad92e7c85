namespace Veyra.World.Vehicles;

/// <summary>Additional settings of a bicycle: its pedals and its jump.</summary>
public sealed class BicycleConfigHolder : MotorcycleConfigHolder
{
    public BikeCrank? bikeCrank;

    /// <summary>Weakest jump in newton seconds.</summary>
    public float jumpForceMin = 10;

    /// <summary>Strongest jump in newton seconds.</summary>
    public float jumpForceMax = 10000;

    /// <summary>Newton seconds that are added per second while the key is held.</summary>
    public float jumpChargeSpeed = 10000;
}
