using Veyra.Config;
using Veyra.Protocol;

namespace Veyra.Server.World;

/// People who have found each other, from then on until their game has ended.
sealed class Match(ulong number, Dungeon game, List<UserBaseProto[]> camps, long readyUntil)
{
    internal ulong Number => number;

    internal Dungeon Game => game;

    internal List<UserBaseProto[]> Camps => camps;

    /// Accounts.
    internal IEnumerable<ulong> People => camps.SelectMany(static camp => camp).Select(static member => member.AccountId);

    /// Server seconds until which they pack.
    internal long ReadyUntil => readyUntil;

    /// What each takes along, and who has said that he is done.
    internal Dictionary<ulong, TreasureReadyInfo> Luggage { get; } = [];

    internal HashSet<ulong> Done { get; } = [];

    /// With what each drives, if he has chosen.
    internal Dictionary<ulong, Ride> Rides { get; } = [];

    internal bool HasBegun => BegunAt != null;

    /// <summary>Seconds on the server's clock; null before that.</summary>
    internal double? BegunAt { get; set; }

    internal bool Has(ulong account) => People.Contains(account);
}
