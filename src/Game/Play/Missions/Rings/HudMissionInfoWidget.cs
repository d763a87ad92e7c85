/*
 * Fills the card above a mission's ring, either by guid, which loads the mission and looks up its
 * present pay, or from data already at hand.
 */
using Veyra.Base.Authored;

namespace Veyra.Play.Missions;

/// <summary>Shows the name, pay and description of a mission above its ring.</summary>
public sealed class HudMissionInfoWidget : UIWidget<HudMissionInfoWidgetView>
{
    public async Task SetMissionInfo(string guid)
    {
        // HasView is tested after the await, since the widget can lose its view while the config
        // loads.
        if (await EditorConfigManager.LoadConfig<MainMission>(guid) is { } mission && HasView)
            SetMissionData(mission.missionProperties, TaskManager.PayOf(mission.missionID));
    }

    public void SetMissionData(MissionProperties missionData, string pay)
    {
        View.payLabelPro.value = pay;
        View.taskNameLabelPro.value = missionData.missionName;
        View.spotLabelPro.value = missionData.missionIntroduction;
        View.participantLimitNumberLabelPro.value = $"{missionData.MostPlayers}";
        View.participantLimitGroup.IsShown = missionData.taskClassification == TaskClassification.Team;
    }
}
