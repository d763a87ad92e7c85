namespace CitySim.Traffic.Parking;

/// On while a car is on its way to a place, stands there, or leaves it.
public struct TrafficParkingComponent(int place) : IEnableable
{
    public int Place = place;
    public ParkingState State;

    /// The last one that was to be heard.
    public ParkingState Heard;

    /// Ready to leave an area, but others go first.
    public bool WaitsForTurn;

    /// When the present state ends, in seconds of the game, if it ends by itself.
    public double Until;

    /// When it last moved on its way.
    public double MovedAt;
}
