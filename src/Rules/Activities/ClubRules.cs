namespace Veyra.Rules.Activities;

/// <summary>Rules for the music and the dancers of the clubs.</summary>
public static class ClubRules
{
    /// <summary>Length in milliseconds of a piece of music.</summary>
    public const double Piece = 62950.8;

    /// <summary>Row of the table NpcTimeline for a dancer's break.</summary>
    public const int Resting = 1001;

    /// <summary>Row of the table NpcTimeline for dancing.</summary>
    public const int Dancing = 1002;

    /// <summary>Returns whether a dancer works on this day. In the table, Monday is 1 and Sunday is 7.</summary>
    public static bool Works(Dancer dancer, DayOfWeek day) => dancer.workDay.Contains(day == DayOfWeek.Sunday ? 7 : (int)day);
}
