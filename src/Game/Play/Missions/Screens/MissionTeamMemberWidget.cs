/*
 * Shows a player's name and draws his avatar through a portrait that lives from OnCreate to
 * OnClear.
 */
namespace Veyra.Play.Missions;

/// <summary>A player who would take part in a mission.</summary>
public sealed class MissionTeamMemberWidget : UIWidget<MissionTeamMemberWidgetView>
{
    Portrait? portrait;

    public void SetData(ulong account, string name)
    {
        View.playerNameLabel.Written = name;
        // OnCreate must have run before, because it creates the portrait.
        portrait!.Show(account);
    }

    protected override Task OnCreate()
    {
        portrait = new Portrait(View.playerAvatarImage);
        return Task.CompletedTask;
    }

    protected override void OnClear() => portrait?.Dispose();
}
