namespace CitySim.Traffic.Wheels;

/// On what cars of the traffic roll.
public enum EntityType
{
    /// Those near the player stand on wheels with springs, the others glide.
    PureEntityCustomPhysics = 2,

    PureEntitySimplePhysics = 3,

    /// Each is a scene object for as long as it lives, and all that the player can see stand on wheels. For small worlds.
    HybridEntityMonoPhysics = 5,
}
