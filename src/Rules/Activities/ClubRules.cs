namespace Veyra.Rules.Activities;

/// <summary>The music and the dancers of the clubs.</summary>
public static class ClubRules
{
    /// <summary>Milliseconds of a piece of music.</summary>
    public const double Piece = 62950.8;

    /// <summary>Rows of the table NpcTimeline.</summary>
    public const int Resting = 1001, Dancing = 1002;

    /// <summary>Tells whether a dancer works on a day. In the table, Monday is 1 and Sunday is 7.</summary>
    public static bool Works(Dancer dancer, DayOfWeek day) => dancer.workDay.Contains(day == DayOfWeek.Sunday ? 7 : (int)day);
}
