using Veyra.Config;
using Veyra.Protocol;

namespace Veyra.Server.World;

/// <summary>Players who look for a match together: a team, or a single player.</summary>
sealed class Party(UserBaseProto[] members, Dungeon game, bool takesOthers, double since)
{
    internal UserBaseProto[] Members { get; private set; } = members;

    /// <summary>Accounts of the players.</summary>
    internal IEnumerable<ulong> People => Members.Select(static member => member.AccountId);

    internal bool Has(ulong account) => Array.Exists(Members, member => member.AccountId == account);

    internal void Remove(ulong account) => Members = Array.FindAll(Members, member => member.AccountId != account);

    internal Dungeon Game => game;

    /// <summary>True if strangers may join the team.</summary>
    internal bool TakesOthers => takesOthers;

    /// <summary>Time on the server's clock, in seconds, at which the search began.</summary>
    internal double Since { get; } = since;

    /// <summary>Time on the server's clock, in seconds, at which all members were last in their scene, ready for the match.</summary>
    internal double CompleteAt { get; set; } = since;

    /// <summary>Unix time in seconds at which the match begins if nobody else joins; 0 while there are too few players.</summary>
    internal long BeginsAt { get; set; }

    /// <summary>Describes the search for the members, with everybody who looks for the same game.</summary>
    internal UserMatchData Describe(IEnumerable<UserBaseProto> found) => new()
    {
        DungeonId = game.id, CampInfo = { Match.Describe(1, found) },
        State = new MatchStateInfoProto
            { State = BeginsAt > 0 ? MatchStateProto.Waiting : MatchStateProto.Matching, EndStamp = BeginsAt },
    };
}
