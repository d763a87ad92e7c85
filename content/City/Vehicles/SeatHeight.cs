namespace City.Vehicles;

/// <summary>Heights of seats. The game refers to them by name.</summary>
enum SeatHeight
{
    Low,
    Standard,
    High,
    Saddle,
}
