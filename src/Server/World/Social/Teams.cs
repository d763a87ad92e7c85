/*
 * Keeps the teams and the open requests in memory, and answers the clients' team commands. A
 * handler looks up the player's team or a request, checks it, and ends in Changed, Close or End,
 * which send the new state to those concerned; Changed and End also store the team. Tick does the
 * same for whatever has run out of time. Teams survive a restart through the shelf, requests
 * don't. Clients get their whole team state each time, built by Tell from the current teams and
 * requests, so data must be changed before Tell is called.
 */
using Veyra.Protocol;
using Veyra.Server.Accounts;

namespace Veyra.Server.World;

/// <summary>Manages teams, with their invitations and applications. Every change is sent to all members.</summary>
sealed class Teams : Feature
{
    /// <summary>Seconds for which an invitation or application is valid.</summary>
    const int RequestTime = 30;

    /// <summary>Seconds after which an offline member is removed.</summary>
    const int LongestAway = 5 * 60;

    /// <summary>Seconds after which a team gets another leader if its own is offline.</summary>
    const int LongestLeaderless = 30;

    /// <summary>Frames between two searches for expired requests and members who haven't returned.</summary>
    const int FramesBetweenLooks = 30;

    /// <summary>
    /// An ended team stays here without members, which keeps its id from being given out again.
    /// </summary>
    readonly Shelf<StoredTeam> shelf;
    readonly Dictionary<ulong, Team> teams = [];

    /// <summary>Limits how many invitations and applications each account may send.</summary>
    readonly Budgets<ulong> asking;
    /// <summary>
    /// Holds requests from the moment they are sent until Close removes them.
    /// </summary>
    readonly List<TeamRequest> requests = [];
    /// <summary>
    /// Highest id used so far. It is raised before use, so new teams start at 1 and 0 can mean "no
    /// team" in a TeamRequest.
    /// </summary>
    ulong lastId;
    int frame;

    public Teams(GameServer server) : base(server)
    {
        shelf = new(server.Database, "teams");
        // 10.0 rather than 10, because the integer division 10 / 60 would give 0.
        asking = new(server.Clock, perSecond: 10.0 / 60, seconds: 60);
        foreach (var (id, stored) in shelf.All())
            Restore(id, stored);
        Answer(LogicCmd.TeamInvite, Invite);
        Answer(LogicCmd.TeamAcceptInvite, AcceptInvitation);
        // The caller must be the receiver of the request, so nobody can refuse one meant for
        // somebody else. If none is found, Refuse does nothing.
        Answer(LogicCmd.TeamRefuseInvite, (Citizen citizen, TeamRefuseInviteReq request) =>
            Refuse(citizen, Find(request.SourceAccount, citizen.Role.AccountId, isApplication: false)));
        Answer(LogicCmd.TeamApply, Apply);
        Answer(LogicCmd.TeamAcceptApply, AcceptApplication);
        Answer(LogicCmd.TeamRefuseApply, (Citizen citizen, TeamRefuseApplyReq request) =>
            Refuse(citizen, Find(request.SourceAccount, citizen.Role.AccountId, isApplication: true)));
        Answer(LogicCmd.TeamQuit, (Citizen citizen, TeamQuitReq _) => Leave(citizen, citizen.Role.AccountId));
        // Only the leader gets past Led. Leave then checks that the account is in the same team;
        // leaders who name themselves simply quit.
        Answer(LogicCmd.TeamKick, (Citizen citizen, TeamKickReq request) =>
        {
            if (Led(citizen) != null)
                Leave(citizen, request.AccountId);
        });
        // Led gives null for anybody but the leader, and End ignores null.
        Answer(LogicCmd.TeamDisband, (Citizen citizen, TeamDisbandReq _) => End(Led(citizen)));
        Answer(LogicCmd.TeamChangeLeader, HandOver);
        Answer(LogicCmd.TeamInfoUpdate, (Citizen citizen, TeamInfoUpdateReq _) => Tell(citizen.Role.AccountId));
    }

    People People => Server.Features.Get<People>();

    long Now => Universe.Stamp / 1000;

    /// <summary>Returns null if the account is in no team.</summary>
    internal Team? Of(ulong account) => teams.Values.FirstOrDefault(team => team.Find(account) != null);

    internal override void Arrive(Citizen citizen)
    {
        if (Of(citizen.Role.AccountId) is not { } team)
            return;
        // This alone stops the time limits in Tick, which look at LastOnlineTime only for offline
        // members.
        team.Find(citizen.Role.AccountId)!.IsOffline = false;
        Changed(team);
    }

    /// <summary>Marks a player who has lost the connection as offline. The player can return within some minutes.</summary>
    internal override void Leave(Citizen citizen)
    {
        // Leaving while the session goes on isn't a lost connection and doesn't touch the team.
        if (Of(citizen.Role.AccountId) is not { } team || !citizen.Session.HasEnded)
            return;
        var member = team.Find(citizen.Role.AccountId)!;
        member.IsOffline = true;
        member.BaseInfo!.LogicServerUnique = 0;
        // Both limits in Tick count from here: a leader lost at 1000 can be replaced from 1030,
        // and any member is removed from 1300.
        member.BaseInfo.LastOnlineTime = Now;
        Changed(team);
    }

    /// <summary>Closes unanswered requests and removes members who haven't returned. Runs once a second.</summary>
    internal override void Tick()
    {
        if (++frame % FramesBetweenLooks != 0)
            return;
        var now = Now;
        // Copied with ToArray, because Close removes from the list that is being searched.
        foreach (var late in requests.Where(request => request.ValidUntil <= now).ToArray())
            Close(late, InviteState.Timeout);
        // Copies again, because Remove changes the members and may end the team. If three members
        // are all overdue, the first removal leaves two, the second ends the team, and for the
        // third End finds the team gone and returns.
        foreach (var team in teams.Values.ToArray())
            foreach (var away in team.Members.Where(member => member.IsOffline && member.BaseInfo!.LastOnlineTime + LongestAway <= now)
                .ToArray())
                Remove(team, away.BaseInfo!.AccountId);
        // Runs after the removals, so only remaining teams are looked at. Without anybody online
        // the leader stays, as another offline one would be no better. No copy is needed, since
        // the dictionary itself doesn't change here.
        foreach (var team in teams.Values)
            if (team.Find(team.Leader) is { IsOffline: true } leader && leader.BaseInfo!.LastOnlineTime + LongestLeaderless <= now
                && team.Members.Exists(static member => !member.IsOffline))
            {
                team.ChooseLeader();
                Changed(team);
            }
    }

    void Invite(Citizen citizen, TeamInviteReq request)
    {
        var team = Of(citizen.Role.AccountId);
        // MayAsk comes first, so attempts that fail the other checks use up the budget too.
        if (!MayAsk(citizen) || team is { IsFull: true } || request.TargetAccount == citizen.Role.AccountId)
            return;
        if (Server.Online.GetValueOrDefault(request.TargetAccount)?.Citizen is not { } target)
            return;
        // Team is 0 if the sender has none yet; accepting then founds one.
        var asked = new TeamRequest(People.Describe(citizen.Role), People.Describe(target.Role), false, team?.Id ?? 0, Now + RequestTime);
        // Added before the check for a busy target, because Tell builds its messages from this
        // list. A player who is in a team or has another open invitation, from whomever, counts as
        // busy; the sender learns that through Close.
        requests.Add(asked);
        if (Of(request.TargetAccount) != null || requests.Exists(other => other != asked && !other.IsApplication
            && other.To.AccountId == request.TargetAccount))
            Close(asked, InviteState.Busy);
        else
            Tell(asked);
    }

    /// <summary>Joins the team of the player who sent the invitation, or founds one with that player as the leader.</summary>
    NullRes AcceptInvitation(Citizen citizen, TeamAcceptInviteReq request)
    {
        // An invitation from a team needs that team to exist still; one from a player without a
        // team needs that player to be connected still.
        if (Find(request.SourceAccount, citizen.Role.AccountId, isApplication: false) is not { } asked
            || Of(citizen.Role.AccountId) != null || (asked.Team != 0 ? !teams.ContainsKey(asked.Team) : !IsThere(request.SourceAccount)))
            throw new RefusedException("The invitation is no longer valid.", Refusal.NoTeam);
        // Looked up by sender, not by asked.Team. If A, without a team, invites B and C, B's
        // acceptance founds the team, and C then joins it although C's invitation says 0.
        var team = Of(request.SourceAccount);
        if (team is { IsFull: true })
            throw new RefusedException("The team is full.", Refusal.TeamFull);
        if (team == null)
        {
            // The founder enters a team too, so invitations waiting for the founder are refused.
            RefuseOthers(request.SourceAccount, asked);
            // The index is evaluated first, so the key and the constructor both get the raised id.
            team = teams[++lastId] = new Team(lastId) { Leader = request.SourceAccount };
            // The founder is added before the newcomer and so gets number 1.
            team.Add(asked.From, Now);
        }
        Join(team, citizen, asked);
        return new NullRes();
    }

    void Apply(Citizen citizen, TeamApplyReq request)
    {
        // Allows one open application from a player to the same leader. Whether the team is full
        // is checked only on acceptance.
        if (!MayAsk(citizen) || Of(citizen.Role.AccountId) != null || !teams.TryGetValue(request.TeamId, out var team)
            || Find(citizen.Role.AccountId, team.Leader, isApplication: true) != null)
            return;
        // Addressed to the present leader. If the leadership changes meanwhile, the old leader no
        // longer passes Led, and accepting closes the application as refused.
        var asked = new TeamRequest(People.Describe(citizen.Role), team.Find(team.Leader)!.BaseInfo!, true, team.Id, Now + RequestTime);
        requests.Add(asked);
        Tell(asked);
    }

    void AcceptApplication(Citizen citizen, TeamAcceptApplyReq request)
    {
        if (Find(request.SourceAccount, citizen.Role.AccountId, isApplication: true) is not { } asked)
            return;
        // Everything may have changed since the application was sent: leadership, free places, the
        // applicant's team and presence. If one check fails, the applicant is told of a refusal.
        if (Led(citizen) is not { IsFull: false } team || Of(request.SourceAccount) != null
            || Server.Online.GetValueOrDefault(request.SourceAccount)?.Citizen is not { } applicant)
            Close(asked, InviteState.Refused);
        else
            Join(team, applicant, asked);
    }

    void HandOver(Citizen citizen, TeamChangeLeaderReq request)
    {
        if (Led(citizen) is not { } team || team.Find(request.AccountId) is not { IsOffline: false })
            return;
        // The setter also clears the chosen game and the ready members if the leader really
        // changes.
        team.Leader = request.AccountId;
        Changed(team);
    }

    void Join(Team team, Citizen newcomer, TeamRequest asked)
    {
        // The order matters: the newcomer is added before Close, so the message with the accepted
        // request already shows the team. Callers have checked that there is room.
        RefuseOthers(newcomer.Role.AccountId, asked);
        team.Add(People.Describe(newcomer.Role), Now);
        Close(asked, InviteState.Accepted);
        Changed(team);
    }

    /// <summary>Refuses the other invitations to a player who is about to join a team.</summary>
    void RefuseOthers(ulong account, TeamRequest accepted)
    {
        // FindAll returns a new list, so Close may remove from requests meanwhile. The player's
        // own applications stay open; AcceptApplication refuses them once the player has a team.
        foreach (var other in requests.FindAll(asked => asked != accepted && !asked.IsApplication && asked.To.AccountId == account))
            Close(other, InviteState.Refused);
    }

    void Refuse(Citizen citizen, TeamRequest? asked)
    {
        if (asked != null)
            Close(asked, InviteState.Refused);
    }

    void Leave(Citizen citizen, ulong account)
    {
        if (Of(citizen.Role.AccountId) is { } team && team.Find(account) != null)
            Remove(team, account);
    }

    void Remove(Team team, ulong account)
    {
        // Before Forget, whose message would otherwise still contain the team. It also picks a new
        // leader if needed.
        team.Remove(account);
        Forget(account);
        // One player alone is no team: if one of two quits, the other is told by End as well.
        if (team.Members.Count < 2)
            End(team);
        else
            Changed(team);
    }

    void End(Team? team)
    {
        // The team leaves the dictionary before members are told, so Of no longer finds it. A
        // second call for the same team stops here.
        if (team == null || !teams.Remove(team.Id))
            return;
        shelf.Put(team.Id, new StoredTeam(0, []));
        foreach (var member in team.Members)
            Forget(member.BaseInfo!.AccountId);
    }

    /// <summary>Tells a player, and everybody who sees the player, that the player is in no team any more.</summary>
    void Forget(ulong account)
    {
        Server.Online.GetValueOrDefault(account)?.Citizen?.Tell(static update => update.TeamInfo = new SceneTeamProto());
        Tell(account);
    }

    /// <summary>
    /// Stores the team and sends it to each member who is online, for the scene and for the team
    /// window. Code that alters a Team must call this afterwards. The chosen game and the ready
    /// members aren't stored.
    /// </summary>
    internal void Changed(Team team)
    {
        shelf.Put(team.Id, new StoredTeam(team.Leader,
            [.. team.Members.Select(static member => new StoredMember(member.BaseInfo!.RoleId, member.MemberNumber, member.JoinStamp))]));
        foreach (var member in team.Members)
        {
            Server.Online.GetValueOrDefault(member.BaseInfo!.AccountId)?.Citizen?.Tell(update => update.TeamInfo = ForScene(team));
            Tell(member.BaseInfo.AccountId);
        }
    }

    /// <summary>Ends a request. Both players get one message with the result, in which the request appears for the last time.</summary>
    void Close(TeamRequest asked, InviteState state)
    {
        // The state is set before Tell and the request removed after it; otherwise the sender
        // would never see the result.
        asked.State = state;
        Tell(asked);
        requests.Remove(asked);
    }

    void Tell(TeamRequest asked)
    {
        Tell(asked.From.AccountId);
        Tell(asked.To.AccountId);
    }

    void Tell(ulong account)
    {
        if (Server.Online.GetValueOrDefault(account) is not { } session)
            return;
        // A null TeamProto means no team. Senders see their requests in whatever state, receivers
        // only waiting ones. An application's state is capped at ApplyState.Timeout, so higher
        // InviteState values are sent as that.
        var data = new SocialTeamData { TeamProto = Of(account)?.Describe() };
        foreach (var asked in requests)
            if (asked.From.AccountId == account && asked.IsApplication)
                data.SendApplyList.Add(new SendApplyInfoProto { ValidStamp = asked.ValidUntil, TargetAccount = asked.To.AccountId,
                    TargetRoleName = asked.To.RoleName, ApplyState = (ApplyState)Math.Min((int)asked.State, (int)ApplyState.Timeout) });
            else if (asked.From.AccountId == account)
                data.SendInviteList.Add(new SendInviteInfoProto { ValidStamp = asked.ValidUntil, TargetAccount = asked.To.AccountId,
                    TargetRoleName = asked.To.RoleName, InviteState = asked.State });
            else if (asked.To.AccountId == account && asked.State == InviteState.Waited && asked.IsApplication)
                data.GetApplyList.Add(new GetApplyInfoProto
                    { ValidStamp = asked.ValidUntil, SourceAccount = asked.From.AccountId, SourceRoleName = asked.From.RoleName });
            else if (asked.To.AccountId == account && asked.State == InviteState.Waited)
                data.GetInviteList.Add(new GetInviteInfoProto
                    { ValidStamp = asked.ValidUntil, SourceAccount = asked.From.AccountId, SourceRoleName = asked.From.RoleName });
        session.Push(LogicCmd.UpdateUserLogicData, new UserLogicData { LogicServer = 1, TeamData = data });
    }

    TeamRequest? Find(ulong from, ulong to, bool isApplication) => requests.Find(asked =>
        asked.From.AccountId == from && asked.To.AccountId == to && asked.IsApplication == isApplication);

    bool IsThere(ulong account) => Server.Online.GetValueOrDefault(account) is { HasEnded: false };

    /// <summary>Returns the team that the player leads, or null.</summary>
    Team? Led(Citizen citizen) => Of(citizen.Role.AccountId) is { } team && team.Leader == citizen.Role.AccountId ? team : null;

    /// <summary>
    /// Not a mere question: each call spends from the budget that invitations and applications
    /// share.
    /// </summary>
    bool MayAsk(Citizen citizen) => asking.Spend(citizen.Role.AccountId, 1);

    /// <summary>Describes the team for the map and the names over heads. Offline members have entity 0.</summary>
    SceneTeamProto ForScene(Team team)
    {
        var info = new TeamInfo { TeamId = team.Id };
        foreach (var member in team.Members)
            info.MemberList.Add(new TeamMemberInfo
            {
                AccountId = member.BaseInfo!.AccountId,
                MemberId = Server.Online.GetValueOrDefault(member.BaseInfo.AccountId)?.Citizen?.Entity ?? 0,
            });
        return new SceneTeamProto { TeamInfo = info };
    }

    /// <summary>
    /// Restores a team after a restart of the server. Its members count as offline from now on, and can return within some minutes.
    /// </summary>
    void Restore(ulong id, StoredTeam stored)
    {
        // Comes before the return for ended teams: if the highest entry is an empty team 7, the
        // next team still gets 8.
        lastId = Math.Max(lastId, id);
        if (stored.Members.Length == 0)
            return;
        var team = teams[id] = new Team(id) { Leader = stored.Leader };
        // Roles that no longer exist are skipped. Team.Add isn't used, because the old number and
        // join time must be kept.
        foreach (var member in stored.Members)
            if (Server.Roles.Find(member.Role) is { } role)
            {
                var user = People.Present(role);
                // Starts the time limits anew, so time during which the server was down doesn't
                // count against anybody.
                user.LastOnlineTime = Now;
                team.Members.Add(new TeamMemberProto
                    { BaseInfo = user, MemberNumber = member.Number, JoinStamp = member.JoinedAt, IsOffline = true });
            }
    }
}
