using Veyra.Config;
using Veyra.Protocol;

namespace Veyra.Server.World;

/// Players who look for a match together: a team, or one alone.
sealed class Party(ulong leader, UserBaseProto[] members, Dungeon game, bool takesOthers, double since)
{
    internal ulong Leader => leader;

    internal UserBaseProto[] Members => members;

    internal bool Has(ulong account) => Array.Exists(members, member => member.AccountId == account);

    internal Dungeon Game => game;

    /// Strangers may fill it up.
    internal bool TakesOthers => takesOthers;

    internal double Since => since;

    /// Server seconds at which a match that has enough people begins; 0 while some are missing.
    internal long BeginsAt { get; set; }
}
