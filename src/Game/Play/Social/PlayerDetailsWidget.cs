/*
 * Shows the portrait, name and level of one player. OnCreate makes the portrait that each refresh
 * fills again and OnClear disposes, so RefreshPlayerInfo needs a widget that has been created.
 */
namespace Veyra.Play.Social;

/// <summary>Details of the chosen player in the list of nearby players.</summary>
public sealed class PlayerDetailsWidget : UIWidget<PlayerDetailsWidgetView>
{
    Portrait? portrait;

    public void RefreshPlayerInfo(PlayerData player)
    {
        portrait!.Show(player.BaseInfo?.Id ?? 0);
        View.playerChosenNameLabel.Written = player.Name;
        View.levelNumberLabel.text = $"{player.Level}";
    }

    protected override Task OnCreate()
    {
        portrait = new Portrait(View.avatarImage);
        return Task.CompletedTask;
    }

    protected override void OnClear() => portrait?.Dispose();
}
