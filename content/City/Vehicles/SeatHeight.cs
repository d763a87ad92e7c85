namespace City.Vehicles;

/// How people sit. The game knows these by name.
enum SeatHeight
{
    Low,
    Standard,
    High,
    Saddle,
}
