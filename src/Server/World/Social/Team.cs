using Veyra.Protocol;

namespace Veyra.Server.World;

/// <summary>A group of players who play together, in whatever scene each of them is.</summary>
sealed class Team(ulong id)
{
    internal ulong Id => id;

    /// <summary>Account of the leader. A new one hasn't chosen a game yet.</summary>
    internal ulong Leader
    {
        get;
        set
        {
            if (field == value)
                return;
            field = value;
            Choose(0);
        }
    }

    internal List<TeamMemberProto> Members { get; } = [];

    /// <summary>Row of the table Dungeon for the game that the leader has chosen; 0 for none.</summary>
    internal int Game { get; private set; }

    /// <summary>Accounts of the members who are ready for that game.</summary>
    internal HashSet<ulong> Ready { get; } = [];

    /// <summary>Sets the game. The members haven't answered yet whether they are ready for it.</summary>
    internal void Choose(int game)
    {
        Game = game;
        Ready.Clear();
    }

    internal bool IsFull => Members.Count >= SocialLimits.TeamMembers;

    internal TeamMemberProto? Find(ulong account) => Members.Find(member => member.BaseInfo!.AccountId == account);

    /// <summary>Adds a member with the lowest free number, which determines the colour.</summary>
    internal void Add(UserBaseProto user, long now)
    {
        var number = 1u;
        while (Members.Exists(member => member.MemberNumber == number))
            number++;
        Members.Add(new TeamMemberProto { BaseInfo = user, MemberNumber = number, JoinStamp = now });
    }

    /// <summary>Removes a member. If the leader leaves, another one is chosen.</summary>
    internal void Remove(ulong account)
    {
        Members.RemoveAll(member => member.BaseInfo!.AccountId == account);
        Ready.Remove(account);
        if (account == Leader)
            ChooseLeader();
    }

    /// <summary>Makes the oldest member the leader, if possible one who is online.</summary>
    internal void ChooseLeader() =>
        Leader = Members.MinBy(static member => (member.IsOffline, member.JoinStamp))?.BaseInfo!.AccountId ?? 0;

    internal TeamInfoProto Describe()
    {
        var team = new TeamInfoProto { TeamId = id, TeamLeader = Leader, TeamSocialServer = 1, VoiceChatChannel = (long)id };
        foreach (var member in Members)
            team.MemberList.Add(member);
        team.MatchInfo = new TeamMatchProto { TargetDungeon = Game };
        foreach (var ready in Ready)
            team.MatchInfo.ReadyList.Add(ready);
        return team;
    }
}
