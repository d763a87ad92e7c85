namespace CitySim.Roads;

/// <summary>A parking place for one car.</summary>
public struct ParkingPlace
{
    public Vector3 Position;

    /// <summary>Path from a lane into the parking place.</summary>
    public int WayIn;

    /// <summary>Path from the parking place back into traffic.</summary>
    public int WayOut;

    /// <summary>Place on the pavement where people get out of the car and in; -1 if there is none.</summary>
    public int PedestrianNode;

    /// <summary>
    /// Number of the narrow aisle through which this place is reached, shared by all its places; -1 for places at the kerb.
    /// </summary>
    public int Area;
}
