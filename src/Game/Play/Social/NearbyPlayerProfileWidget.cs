namespace Veyra.Play.Social;

public sealed class NearbyPlayerProfileWidget : UIWidget<NearbyPlayerProfileWidgetView>
{
    public void SetPlayerInfo(PlayerData player, Action choose)
    {
        View.nearbyPlayerNameLabel.Written = player.Name;
        View.nearbyPlayerLevelLabel.text = $"{player.Level}";
        View.playerProfileButton.onClick = choose;
    }

    public void ToggleSelectStyle(bool isSelected) => View.playerProfileButton.SetSelectedClass(isSelected);
}
