using Veyra.Protocol;

namespace Veyra.Play.Missions;

public sealed class GamePlayerData
{
    public ulong entityId;
    public string? name;
    public int score, rank, money, exp, extraParam1;

    /// Of a race: the time of the finish, in milliseconds. Negative for who has given up.
    public long extraParam2;

    /// <summary>True if the player has left a race that went on.</summary>
    public bool HasGivenUp => extraParam2 < 0;

    public void UpdateData(GamePlayerProto player)
    {
        (entityId, name, score, rank) = (player.EntityId, player.Name, player.Score, player.Rank);
        (money, exp, extraParam1, extraParam2) = (player.Money, player.Exp, player.ExtraParam1, player.ExtraParam2);
    }
}
