using Veyra.Config;
using Veyra.Protocol;

namespace Veyra.Play.Social.Team;

/// <summary>Holds the player's team as the server last reported it, and sends team requests.</summary>
public sealed class TeamManager : BaseManager<TeamManager>
{
    public const int MaxMemberNumber = SocialLimits.TeamMembers;

    static readonly PBList<TeamMemberProto> nobody = [];

    /// <summary>The player is notified of new team members who joined at most this number of seconds ago.</summary>
    const int JustNow = 10;

    readonly SocialTeamData data = new();

    public static bool IsInTeam => p_instance?.data.TeamProto != null;

    public static bool IsTeamFull => p_instance?.data.TeamProto?.MemberList.Count >= MaxMemberNumber;

    public static ulong LeaderUserId => p_instance?.data.TeamProto?.TeamLeader ?? 0;

    public static bool IsLeader => LeaderUserId != 0 && LeaderUserId == DataManager.Player?.BaseInfo?.Id;

    /// <summary>Id of the team's voice channel; 0 without a team.</summary>
    public static long VoiceChatChannel => p_instance?.data.TeamProto?.VoiceChatChannel ?? 0;

    /// <summary>The team's members, in the order of the server. Copy members that you keep, because the objects are reused.</summary>
    public static PBList<TeamMemberProto> MemberList => p_instance?.data.TeamProto?.MemberList ?? nobody;

    /// <summary>The match that the team prepares for; null if there is none.</summary>
    public static TeamMatchProto? MatchData => p_instance?.data.TeamProto?.MatchInfo;

    public static bool IsPlayerReady(ulong accountId) => MatchData?.ReadyList.Contains(accountId) == true;

    /// <summary>Returns a member's colour; white for players outside the team.</summary>
    public static Color ColorOf(ulong accountId)
    {
        foreach (var member in MemberList)
            if (member.BaseInfo?.AccountId == accountId && ConfigLoader.TeamMemberIconMap.ContainsKey((int)member.MemberNumber)
                && ConfigLoader.MapIconMap.TryGetValue((int)member.MemberNumber, out var icon))
                return ColorEx.GetConfigColor((ConfigEnum.CfgColor)icon.iconColor);
        return Color.White;
    }

    /// <summary>Invites a player to the team, or asks to join his team if he has one. Shows the player what was sent or why not.</summary>
    public static void AskToJoin(ulong accountId, ulong teamId, string name)
    {
        if (teamId != 0 && IsInTeam)
            MuiUtil.Refuse("#你已在队伍中");
        else if (CheckIsApply(accountId))
            MuiUtil.Refuse("#发送申请过于频繁");
        else if (teamId != 0)
        {
            NetCmd.TeamApply(new TeamApplyReq { TeamId = teamId });
            MuiUtil.ShowNotification(Phrase.Of("已向[{0}]发送组队申请", name), true);
        }
        else if (CheckIsInvite(accountId))
            MuiUtil.Refuse("#发送邀请过于频繁");
        else if (IsTeamFull)
            MuiUtil.Refuse("#队伍已满，无法邀请");
        else
        {
            NetCmd.TeamInvite(new TeamInviteReq { TargetAccount = accountId });
            MuiUtil.ShowNotification(Phrase.Of("已向[{0}]发送组队邀请", name), true);
        }
    }

    /// <summary>Handles the server's news about the team.</summary>
    public static void Tell(SocialTeamData news) => p_instance!.HandleNewTeamData(news);

    public static bool IsInMyTeam(ulong accountId) =>
        p_instance?.data.TeamProto?.MemberList.Find(member => member.BaseInfo?.AccountId == accountId) != null;

    /// <summary>Whether the player can make this member the leader.</summary>
    public static bool CanHandOverTo(ulong accountId) =>
        IsLeader && accountId != LeaderUserId
        && p_instance?.data.TeamProto?.MemberList.Find(member => member.BaseInfo?.AccountId == accountId) is { IsOffline: false };

    /// <summary>Whether the player has invited this account and is waiting for an answer.</summary>
    public static bool CheckIsInvite(ulong accountId) =>
        p_instance?.data.SendInviteList.Find(asked => asked.TargetAccount == accountId && asked.InviteState == InviteState.Waited) != null;

    public static bool CheckIsApply(ulong accountId) =>
        p_instance?.data.SendApplyList.Find(asked => asked.TargetAccount == accountId && asked.ApplyState == ApplyState.Waited) != null;

    protected override Task OnInit()
    {
        Listen(LogicCmd.UpdateUserLogicData, OnUserLogicData);
        Listen(ConnectionEvents.LogoutSuccess, Forget);
        return Task.CompletedTask;
    }

    protected override void OnUpdate(float deltaTime) => InvitePopups.Update();

    /// <summary>Other updates of the player's data arrive without the team.</summary>
    void OnUserLogicData(UserLogicData message)
    {
        if (message.TeamData != null)
            Tell(message.TeamData);
    }

    /// <summary>Forgets the team after a logout. It continues on the server, which reports it again after the next login.</summary>
    void Forget()
    {
        var wasInTeam = IsInTeam;
        data.CloneFrom(new SocialTeamData());
        InvitePopups.Clear();
        if (wasInTeam)
            EventManager.SendEvent(TeamEvents.LeaveTeam);
        EventManager.SendEvent(TeamEvents.UpdateTeamInfo);
    }

    void HandleNewTeamData(SocialTeamData message)
    {
        var (wasInTeam, wasLeader) = (IsInTeam, IsLeader);
        TellOfMates(message.TeamProto);
        data.CloneFrom(message);
        if (IsInTeam && !wasInTeam)
        {
            InvitePopups.RefuseTeams();
            EventManager.SendEvent(TeamEvents.EnterNewTeam);
            var own = MemberList.Find(static member => member.BaseInfo?.AccountId == DataManager.Player?.BaseInfo?.Id);
            if (!IsLeader && HasJustJoined(own))
                MuiUtil.ShowNotification("#你加入了队伍", true);
        }
        else if (!IsInTeam && wasInTeam)
        {
            EventManager.SendEvent(TeamEvents.LeaveTeam);
            MuiUtil.ShowNotification("#你离开了队伍", true);
        }
        else if (IsLeader && !wasLeader && wasInTeam)
            MuiUtil.ShowNotification("#你成为了队长", true);
        EventManager.SendEvent(TeamEvents.UpdateTeamInfo);
        // The answers copy the account, because the next message overwrites these lists.
        foreach (var asked in data.GetInviteList)
        {
            var from = asked.SourceAccount;
            InvitePopups.Add(from, asked.SourceRoleName, asked.ValidStamp, InvitePopups.ToTeam, () => AcceptInvite(from).Forget(),
                () => NetCmd.TeamRefuseInvite(new TeamRefuseInviteReq { SourceAccount = from }));
        }
        foreach (var asked in data.GetApplyList)
        {
            var from = asked.SourceAccount;
            InvitePopups.Add(from, asked.SourceRoleName, asked.ValidStamp, "#申请加入队伍。",
                () => NetCmd.TeamAcceptApply(new TeamAcceptApplyReq { SourceAccount = from }),
                () => NetCmd.TeamRefuseApply(new TeamRefuseApplyReq { SourceAccount = from }));
        }
        foreach (var asked in data.SendInviteList)
            TellOutcome(asked.InviteState, asked.TargetRoleName);
        foreach (var asked in data.SendApplyList)
            TellOutcome((InviteState)asked.ApplyState, asked.TargetRoleName);
    }

    /// <summary>
    /// Notifies the player of members who have joined, left or come back. A player who has just joined himself isn't told about the others.
    /// </summary>
    void TellOfMates(TeamInfoProto? team)
    {
        if (team == null || DataManager.Player?.BaseInfo is not { } self || !IsInTeam && team.TeamLeader != self.Id)
            return;
        foreach (var member in team.MemberList)
        {
            var known = MemberList.Find(known => known.BaseInfo?.AccountId == member.BaseInfo?.AccountId);
            if (member.BaseInfo?.AccountId != self.Id)
                Say(known == null ? HasJustJoined(member) ? "[{0}]加入了队伍" : null
                    : known.IsOffline == member.IsOffline ? null : member.IsOffline ? "[{0}]离开了城市" : "[{0}]回来了", member);
        }
        foreach (var known in MemberList)
            if (known.BaseInfo?.AccountId != self.Id
                && team.MemberList.Find(member => member.BaseInfo?.AccountId == known.BaseInfo?.AccountId) == null)
                Say("[{0}]离开了队伍", known);

        static void Say(string? text, TeamMemberProto who)
        {
            if (text != null)
                MuiUtil.ShowNotification(Phrase.Of(text, who.BaseInfo?.RoleName ?? ""), true);
        }
    }

    static bool HasJustJoined(TeamMemberProto? member) => member?.JoinStamp > DayTimeManager.GetServerTimeSeconds() - JustNow;

    static async Task AcceptInvite(ulong from)
    {
        var answer = await NetCmd.TeamAcceptInvite(new TeamAcceptInviteReq { SourceAccount = from });
        if (!answer.IsOk())
            MuiUtil.Refuse(NetManager.Explain(answer.Error));
    }

    static void TellOutcome(InviteState state, string? name)
    {
        var text = state switch
        {
            InviteState.Refused => "[{0}]拒绝了你的组队邀请", InviteState.Busy => "[{0}]现在不能加入队伍", InviteState.Timeout => "[{0}]没有回应", _ => null,
        };
        if (text != null)
            MuiUtil.ShowNotification(Phrase.Of(text, name ?? ""), true);
    }
}
