using Veyra.Base.Authored;
using Veyra.Protocol;

namespace Veyra.Play.Missions;

/// <summary>
/// Describes a mission and lists the players who would take part. A button begins it, and the panel closes when the server agrees.
/// </summary>
public sealed class MissionEntryPanel : UIPanel<MissionEntryView>
{
    readonly List<MissionTeamMemberWidget> allMissionTeamMemberWidgets = [];
    MainMission? shownMission;
    bool isAsking;

    /// <summary>Id of the mission to show. Set it before opening the panel.</summary>
    public static int MissionId { get; set; }

    public static string MissionGuid { get; set; } = "";

    public static Action? CloseAction { get; set; }

    protected override Task OnOpen()
    {
        TakeInput<CommonUiMode>();
        ListenInput(InputEventId.CommonUIOnEsc, Leave);
        MuiUtil.ShowGuideTip(new KeyGuide(KeyGuideType.Letter, "#返回", [KeyCaps.Back]));
        View.startTaskButton.onClick = () => OnClickStart().Forget();
        return Task.CompletedTask;
    }

    protected override async Task OnShow()
    {
        TryPlay("ShowMissionEntry");
        shownMission = await EditorConfigManager.LoadConfig<MainMission>(MissionGuid);
        if (!HasView || shownMission?.missionProperties is not { } mission)
            return;
        CutSceneManager.Prepare(mission.missionStartCutsceneIds.FirstOrDefault());
        View.missionTitleLabel.Text = mission.missionName;
        View.missionDetailLabel.Text = mission.missionDescription;
        View.payLabelPro.value = TaskManager.PayOf(MissionId);
        View.miniImage.IsShown = mission.teamMiniGraphPath != "";
        MuiUtil.ShowPicture(View.miniImage, mission.teamMiniGraphPath).Forget();
        var isForTeams = mission.taskClassification == TaskClassification.Team;
        View.participantLimitLabel.Text = isForTeams ? $"{mission.missionMemberMinAmountLimit}–{mission.MostPlayers}" : "1";
        foreach (var (account, name) in Players(mission))
            if (await UIManager.CreateWidget<MissionTeamMemberWidget>() is { } row)
            {
                if (!HasView)
                {
                    row.Clear();
                    return;
                }
                row.SetData(account, name);
                allMissionTeamMemberWidgets.Add(row);
                View.teamMemberScrollView.AddElement(row.RootElement!);
            }
    }

    protected override void OnClose() => MuiUtil.ClearGuideTip();

    protected override void OnClear() => MuiUtil.ClearWidgets(allMissionTeamMemberWidgets);

    /// <summary>Returns the accounts and names of the player and of the team members near him.</summary>
    static IEnumerable<(ulong Account, string Name)> Players(MissionProperties mission)
    {
        yield return (DataManager.Player?.BaseInfo?.Id ?? 0, DataManager.Player?.BaseInfo?.Name ?? "");
        if (mission.taskClassification != TaskClassification.Team)
            yield break;
        foreach (var member in TeamManager.MemberList.Where(IsNear).Take(mission.MostPlayers - 1))
            yield return (member.BaseInfo!.AccountId, member.BaseInfo.RoleName ?? "");
    }

    /// <summary>Returns whether another member is so near that the server lets him take part.</summary>
    static bool IsNear(TeamMemberProto member) => member.BaseInfo is { } known
        && DataManager.QueryDataByAccountId(known.AccountId, out var other) && PedManager.TryQuery(other.EntityId, out var ped)
        && PlayerManager.PlayerTransform.Alive() is { } player
        && Vector3.Distance(ped.Transform.Position, player.Position) <= PeopleRules.Together;

    void Leave()
    {
        // The player doesn't begin the mission, so its prepared cut scene isn't needed.
        if (MissionManager.displayData.localCutsceneDatas.Count == 0)
            CutSceneManager.Prepare(0);
        UIManager.Close(this).Forget();
    }

    async Task OnClickStart()
    {
        if (shownMission == null || isAsking)
            return;
        isAsking = true;
        // The cut scenes must be set before the server's first message about the mission arrives.
        MissionManager.displayData.localCutsceneDatas.Clear();
        MissionManager.displayData.UpdateLocalCutsceneData(shownMission.missionProperties.missionStartCutsceneIds);
        var answer = await NetCmd.AcceptMission(new AcceptMissionReq { MainMissionId = MissionId });
        isAsking = false;
        if (!answer.IsOk())
        {
            MissionManager.displayData.localCutsceneDatas.Clear();
            return;
        }
        CloseAction?.Invoke();
        Leave();
        if (MissionManager.displayData.localCutsceneDatas.Count > 0)
            MissionManager.displayHandler.ShowLocalCutscenes().Forget();
    }
}
