using CitySim.Roads;

namespace CitySim.Workshop;

/// A row of places beside a road.
public sealed class ParkingLineSettings
{
    public int PlaceCount { get; set; } = 4;

    /// Across and along a place.
    public Vector2 PlaceSize { get; set; } = new(2.5f, 5);

    public float ParkingPlaceSpacingOffset { get; set; } = 6;

    /// Metres along the road where it begins, and from its outermost lane to the places.
    public float Start { get; set; } = 20;

    public float Aside { get; set; } = 3;

    /// Beside those who drive from the end of the line to its beginning.
    public bool IsOnOtherSide { get; set; }

    /// Who parks there.
    public TrafficGroupType Groups { get; set; } = TrafficGroupType.Default | TrafficGroupType.Taxi | TrafficGroupType.Police;

    public float Weight { get; set; } = 0.1f;
}
