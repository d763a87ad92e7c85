namespace Veyra.Play.Missions;

/// Shows the live lines of a mission.
public interface IMissionHud
{
    void UpdateMissionData(MissionUiPanelData data);

    void ShowMissionData(List<MissionUiPanelData> data);

    void HideMissionData(List<string> variableGuids);

    void ShowMissionSettle(List<MissionUiPanelData> data);
}
