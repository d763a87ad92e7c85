using Veyra.Protocol;

namespace Veyra.Server.World;

/// A few players who belong together, wherever each of them is.
sealed class Team(ulong id)
{
    internal const int Most = 4;

    internal ulong Id => id;

    /// His account.
    internal ulong Leader { get; set; }

    internal List<TeamMemberProto> Members { get; } = [];

    /// The match that its leader has chosen, a row of the table Dungeon, and who is ready for it.
    internal int Game { get; set; }

    internal HashSet<ulong> Ready { get; } = [];

    internal bool IsFull => Members.Count >= Most;

    internal TeamMemberProto? Find(ulong account) => Members.Find(member => member.BaseInfo!.AccountId == account);

    /// The lowest free number gives a member his colour.
    internal void Add(UserBaseProto user, long now)
    {
        var number = 1u;
        while (Members.Exists(member => member.MemberNumber == number))
            number++;
        Members.Add(new TeamMemberProto { BaseInfo = user, MemberNumber = number, JoinStamp = now });
    }

    /// Who has been there longest leads after the leader.
    internal void Remove(ulong account)
    {
        Members.RemoveAll(member => member.BaseInfo!.AccountId == account);
        Ready.Remove(account);
        if (account == Leader)
            Leader = Members.MinBy(static member => member.JoinStamp)?.BaseInfo!.AccountId ?? 0;
    }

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
