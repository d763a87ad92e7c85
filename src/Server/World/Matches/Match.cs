using Veyra.Config;
using Veyra.Protocol;

namespace Veyra.Server.World;

/// <summary>A group of players who have found each other for a game. Exists until the game has ended.</summary>
sealed class Match(ulong number, Dungeon game, List<UserBaseProto[]> camps, long readyUntil)
{
    internal ulong Number => number;

    internal Dungeon Game => game;

    internal List<UserBaseProto[]> Camps => camps;

    /// <summary>Accounts of the players.</summary>
    internal IEnumerable<ulong> People => camps.SelectMany(static camp => camp).Select(static member => member.AccountId);

    /// <summary>Unix time in seconds until which the players prepare.</summary>
    internal long ReadyUntil => readyUntil;

    /// <summary>The luggage of each player, by account.</summary>
    internal Dictionary<ulong, TreasureReadyInfo> Luggage { get; } = [];

    /// <summary>Accounts of the players who have finished preparing.</summary>
    internal HashSet<ulong> Done { get; } = [];

    /// <summary>The vehicle that each player has chosen, by account.</summary>
    internal Dictionary<ulong, Ride> Rides { get; } = [];

    /// <summary>Time on the server's clock, in seconds, at which all players were last in their scene, before the game has begun.</summary>
    internal double CompleteAt { get; set; }

    internal bool HasBegun => BegunAt != null;

    /// <summary>Time at which the game began, in seconds on the server's clock; null before that.</summary>
    internal double? BegunAt { get; set; }

    internal bool Has(ulong account) => People.Contains(account);
}
