namespace CitySim.Crowd;

/// A vehicle comes at somebody on foot, and he leaps aside.
public struct VehicleProximityComp : IComponent
{
    public Vector3 DodgingDirection;

    /// Until he has got away, or it has him.
    public double Until;
}
