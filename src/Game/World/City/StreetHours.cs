namespace Veyra.World.City;

/// Late at night and in the rain fewer people and cars are about.
static class StreetHours
{
    const float Late = 23, Early = 5;

    /// Of the people and of the cars that are there by day in fair weather, the shares at this hour. Rain goes from 0 to 1.
    internal static (float People, float Cars) At(float hour, float rain)
    {
        var (people, cars) = hour is >= Late or < Early ? (0.5f, 1 / 3f) : (1, 1);
        return (people * (1 - 0.4f * rain), cars * (1 - 0.2f * rain));
    }
}
