namespace Veyra.Play.Social;

/// The one who is chosen among those nearby.
public sealed class PlayerDetailsWidget : UIWidget<PlayerDetailsWidgetView>
{
    public void RefreshPlayerInfo(PlayerData player)
    {
        View.playerChosenNameLabel.Written = player.Name;
        View.levelNumberLabel.text = $"{player.Level}";
    }
}
