namespace Veyra.Rules.Matches;

/// <summary>Numbers that are sent in place of a finishing time.</summary>
public static class RaceTimes
{
    /// <summary>Stands for a player who has left the race before its end.</summary>
    public const int GivenUp = -1;

    /// <summary>Stands for a player who was still racing when another one saw the result.</summary>
    public const int StillPlaying = -2;
}
