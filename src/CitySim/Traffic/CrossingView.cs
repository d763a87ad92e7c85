namespace CitySim.Traffic;

/// <summary>The state of the crossroad ahead, as a driver sees it in this frame.</summary>
public struct CrossingView
{
    /// <summary>The car is near enough to request entry.</summary>
    public bool IsNear;

    /// <summary>The car is near the crossroad or already has permission to enter.</summary>
    public bool IsConcerned;

    /// <summary>Distance in metres from the front of the car to the stop line.</summary>
    public float ToLine;

    /// <summary>The car in front that waits at the same line.</summary>
    public Entity Ahead;

    /// <summary>There is too little space behind the crossroad. Only set for cars that request entry.</summary>
    public bool IsFull;

    /// <summary>The car that takes the space behind the crossroad; none if it is a marked vehicle.</summary>
    public Entity Behind;

    /// <summary>The car that is crossing this car's way. Only set for cars that request entry.</summary>
    public Entity Inside;
}
