using Veyra.Protocol;

namespace Veyra.Play.Missions;

public sealed class GamePlayerData
{
    public ulong entityId;
    public string? name;
    public int score, rank, money, exp, extraParam1;

    /// <summary>
    /// For a race, the finishing time in milliseconds; 0 if the race ended before, negative for <see cref="HasGivenUp"/> and <see
    /// cref="IsStillPlaying"/>.
    /// </summary>
    public long extraParam2;

    /// <summary>Whether the player has left the race before its end.</summary>
    public bool HasGivenUp => extraParam2 == RaceTimes.GivenUp;

    /// <summary>Whether the player was still racing when the server sent the result.</summary>
    public bool IsStillPlaying => extraParam2 == RaceTimes.StillPlaying;

    public void UpdateData(GamePlayerProto player)
    {
        (entityId, name, score, rank) = (player.EntityId, player.Name, player.Score, player.Rank);
        (money, exp, extraParam1, extraParam2) = (player.Money, player.Exp, player.ExtraParam1, player.ExtraParam2);
    }
}
