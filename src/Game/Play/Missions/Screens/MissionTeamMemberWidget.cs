namespace Veyra.Play.Missions;

/// Somebody who would play along.
public sealed class MissionTeamMemberWidget : UIWidget<MissionTeamMemberWidgetView>
{
    public void SetData(string name) => View.playerNameLabel.text = name;
}
