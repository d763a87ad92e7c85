using Veyra.Protocol;
using UserMatchData = Veyra.Protocol.UserMatchData;

namespace Veyra.Play.Matches;

/// <summary>The match that the player looks for, prepares for or plays in, as the server last reported it.</summary>
public sealed class StoreMatchInfoData : StoreData
{
    internal UserMatchData Match { get; } = new();

    public int DungeonId => Match.DungeonId;

    public MatchStateProto State => Match.State?.State ?? MatchStateProto.None;

    /// <summary>Server time in seconds at which the present waiting ends; 0 if there is none.</summary>
    public long EndStamp => Match.State?.EndStamp ?? 0;

    public int PlayerCount => Match.CampInfo.Sum(static camp => camp.PlayerList.Count);

    /// <summary>Bag cells with the items that the player takes along.</summary>
    public IEnumerable<int> TakeItem => Match.ReadyInfo?.GetItemCellList ?? [];

    /// <summary>Id of the car that the player takes along; 0 for none.</summary>
    public uint Vehicle => Match.ReadyInfo?.VehicleId ?? 0;

    /// <summary>Rent of the player's vehicle in yuan.</summary>
    public long Rent { get; set; }

    /// <summary>Whether the server knows that the player has finished preparing.</summary>
    public bool IsReady => Match.State?.ReadySet.Contains(DataManager.Player?.BaseInfo?.Id ?? 0) == true;

    /// <summary>Whether the player still has to prepare for the match.</summary>
    public bool AwaitsPlayer => State == MatchStateProto.Ready && !IsReady;

    public override void Clear() => Match.Clear();
}
