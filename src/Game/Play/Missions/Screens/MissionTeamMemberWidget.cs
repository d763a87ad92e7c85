namespace Veyra.Play.Missions;

/// <summary>A player who would take part in a mission.</summary>
public sealed class MissionTeamMemberWidget : UIWidget<MissionTeamMemberWidgetView>
{
    public void SetData(string name) => View.playerNameLabel.text = name;
}
