namespace CitySim.Roads;

/// Where one car at a time can park.
public struct ParkingPlace
{
    public Vector3 Position;

    /// The paths from a lane to it and from it into traffic.
    public int WayIn, WayOut;

    /// The place on the pavement where one gets out of the car and back in; -1 where nobody walks.
    public int PedestrianNode;

    /// Places with the same number are reached through one narrow aisle. -1 at kerbs.
    public int Area;
}
