namespace CitySim.Workshop;

public enum CornerType
{
    /// Straight over.
    Straight,

    /// By a place at the corner, where both pavements meet.
    Corner,

    /// Not at all.
    Disabled,
}
