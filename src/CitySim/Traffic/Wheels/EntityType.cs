namespace CitySim.Traffic.Wheels;

/// <summary>How cars of the traffic are simulated.</summary>
public enum EntityType
{
    /// <summary>Cars near the player roll on sprung wheels; the others glide along their paths.</summary>
    PureEntityCustomPhysics = 2,

    /// <summary>All cars glide along their paths.</summary>
    PureEntitySimplePhysics = 3,

    /// <summary>
    /// Each car is a scene object with a permanent body, and all cars that the player can see roll on wheels. For small worlds.
    /// </summary>
    HybridEntityMonoPhysics = 5,
}
