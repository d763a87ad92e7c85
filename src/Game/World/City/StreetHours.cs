namespace Veyra.World.City;

/// <summary>Reduces the number of people and cars late at night and in the rain.</summary>
static class StreetHours
{
    /// <summary>First hour of the night.</summary>
    const float Late = 23;

    /// <summary>Hour at which the night ends.</summary>
    const float Early = 5;

    /// <summary>
    /// Returns the shares of people and cars, from 0 to 1, compared with a dry day. <paramref name="rain"/> goes from 0 to 1.
    /// </summary>
    internal static (float People, float Cars) At(float hour, float rain)
    {
        var (people, cars) = hour is >= Late or < Early ? (0.5f, 1 / 3f) : (1, 1);
        return (people * (1 - 0.4f * rain), cars * (1 - 0.2f * rain));
    }
}
