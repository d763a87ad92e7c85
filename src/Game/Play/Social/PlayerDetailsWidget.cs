namespace Veyra.Play.Social;

/// <summary>Details of the chosen player in the list of nearby players.</summary>
public sealed class PlayerDetailsWidget : UIWidget<PlayerDetailsWidgetView>
{
    public void RefreshPlayerInfo(PlayerData player)
    {
        View.playerChosenNameLabel.Written = player.Name;
        View.levelNumberLabel.text = $"{player.Level}";
    }
}
