using Veyra.Protocol;
using UserMatchData = Veyra.Protocol.UserMatchData;

namespace Veyra.Play.Matches;

/// The match that the player looks for, packs for or plays in, as the server last told it.
public sealed class StoreMatchInfoData : StoreData
{
    internal UserMatchData Match { get; } = new();

    public int DungeonId => Match.DungeonId;

    public MatchStateProto State => Match.State?.State ?? MatchStateProto.None;

    /// Server seconds at which what he waits for begins; 0 for nothing.
    public long EndStamp => Match.State?.EndStamp ?? 0;

    public int PlayerCount => Match.CampInfo.Sum(static camp => camp.PlayerList.Count);

    /// Cells of his bag.
    public IEnumerable<int> TakeItem => Match.ReadyInfo?.GetItemCellList ?? [];

    /// The number of the car in whose trunk he loads; 0 for none.
    public uint Vehicle => Match.ReadyInfo?.VehicleId ?? 0;

    /// What he has rented his vehicle for, in whole units.
    public long Rent { get; set; }

    public bool IsReady(ulong account) => Match.State?.ReadySet.Contains(account) == true;

    public override void Clear() => Match.Clear();
}
