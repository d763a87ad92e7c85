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

    /// <summary>Seconds for which the players may still have to wait for those who are loading or have lost the connection.</summary>
    internal double WaitLeft { get; set; }

    internal bool HasBegun => BegunAt != null;

    /// <summary>Time at which the game began, in seconds on the server's clock; null before that.</summary>
    internal double? BegunAt { get; set; }

    internal bool Has(ulong account) => People.Contains(account);

    /// <summary>Returns the role with which an account plays the match.</summary>
    internal ulong RoleOf(ulong account) =>
        camps.SelectMany(static camp => camp).First(member => member.AccountId == account).RoleId;

    internal void Remove(ulong account)
    {
        for (var i = 0; i < camps.Count; i++)
            camps[i] = Array.FindAll(camps[i], member => member.AccountId != account);
    }

    /// <summary>Describes the match for one of its players.</summary>
    internal UserMatchData Describe(ulong account)
    {
        var told = new UserMatchData
        {
            DungeonId = game.id, ReadyInfo = Luggage.GetValueOrDefault(account),
            State = new MatchStateInfoProto { State = HasBegun ? MatchStateProto.Finish : MatchStateProto.Ready, EndStamp = readyUntil },
        };
        foreach (var done in Done)
            told.State.ReadySet.Add(done);
        for (var i = 0; i < camps.Count; i++)
            told.CampInfo.Add(Describe(i + 1, camps[i]));
        return told;
    }

    internal static MatchCampProto Describe(int number, IEnumerable<UserBaseProto> members)
    {
        var camp = new MatchCampProto { CampId = number };
        foreach (var member in members)
            camp.PlayerList.Add(member);
        return camp;
    }
}
