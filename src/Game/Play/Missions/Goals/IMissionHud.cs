namespace Veyra.Play.Missions;

/// <summary>A HUD that shows the values of a mission.</summary>
public interface IMissionHud
{
    void UpdateMissionData(MissionUiPanelData data);

    void ShowMissionData(List<MissionUiPanelData> data);

    void HideMissionData(List<string> variableGuids);

    void ShowMissionSettle(List<MissionUiPanelData> data);
}
