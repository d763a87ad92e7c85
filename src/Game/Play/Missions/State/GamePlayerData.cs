using Veyra.Protocol;

namespace Veyra.Play.Missions;

public sealed class GamePlayerData
{
    public ulong entityId;
    public string? name;
    public int score, rank, money, exp, extraParam1;

    const int GivenUp = -1, StillPlaying = -2;

    /// <summary>
    /// In a race: the time of the finish in milliseconds. 0 if the race ended before the player arrived, otherwise one of the constants above.
    /// </summary>
    public long extraParam2;

    /// <summary>True if the player has left a race that went on.</summary>
    public bool HasGivenUp => extraParam2 == GivenUp;

    /// <summary>True if the race went on for this player when the result was told.</summary>
    public bool IsStillPlaying => extraParam2 == StillPlaying;

    public void UpdateData(GamePlayerProto player)
    {
        (entityId, name, score, rank) = (player.EntityId, player.Name, player.Score, player.Rank);
        (money, exp, extraParam1, extraParam2) = (player.Money, player.Exp, player.ExtraParam1, player.ExtraParam2);
    }
}
