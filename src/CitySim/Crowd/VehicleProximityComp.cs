namespace CitySim.Crowd;

/// <summary>State of a person who jumps aside for a vehicle.</summary>
public struct VehicleProximityComp : IComponent
{
    public Vector3 DodgingDirection;

    /// <summary>Game time in seconds at which the jump ends.</summary>
    public double Until;
}
