using Veyra.Config;
using Veyra.Protocol;

namespace Veyra.Server.World;

/// <summary>The teams of a match that is being formed from parties.</summary>
sealed class Lineup(Dungeon game)
{
    readonly List<(List<UserBaseProto> People, bool TakesOthers)> camps = [];

    /// <summary>True if one of the parties would play with strangers.</summary>
    bool takesOthers;

    /// <summary>The players of each team.</summary>
    internal List<UserBaseProto[]> Camps => [.. camps.Select(static camp => camp.People.ToArray())];

    /// <summary>True if the match can begin.</summary>
    internal bool IsEnough => camps.Count >= game.minTeamNum && camps.TrueForAll(camp => camp.People.Count >= game.minPlayerNumInTeam);

    /// <summary>True if nobody else can join.</summary>
    internal bool IsFull => camps.TrueForAll(camp => camp.People.Count == game.maxPlayerNumInTeam || !camp.TakesOthers)
        && (camps.Count == game.maxTeamNum || !takesOthers);

    /// <summary>Adds a party. Returns false if the match has no room for it.</summary>
    internal bool TryAdd(Party party)
    {
        if (!TryPlace(party))
            return false;
        takesOthers |= party.TakesOthers;
        return true;
    }

    bool TryPlace(Party party)
    {
        // In games without teams, the members of a party play against each other.
        if (game.maxPlayerNumInTeam == 1)
        {
            if (camps.Count + party.Members.Length > game.maxTeamNum)
                return false;
            camps.AddRange(party.Members.Select(member => (new List<UserBaseProto> { member }, party.TakesOthers)));
            return true;
        }
        // A party joins the smallest team that takes strangers if that team still needs players, or if the match has all of its teams.
        // Otherwise, the party forms a new team.
        if (party.TakesOthers
            && camps.Where(camp => camp.TakesOthers && camp.People.Count + party.Members.Length <= game.maxPlayerNumInTeam)
                .OrderBy(static camp => camp.People.Count).FirstOrDefault().People is { } friends
            && (camps.Count == game.maxTeamNum || friends.Count < game.minPlayerNumInTeam))
        {
            friends.AddRange(party.Members);
            return true;
        }
        if (camps.Count == game.maxTeamNum)
            return false;
        camps.Add(([.. party.Members], party.TakesOthers));
        return true;
    }
}
