/*
 * Shows one player as a row that a list can fill again through SetPlayerInfo. A click and a gain
 * of focus both run the callback given there.
 */
using Engine.Interface;

namespace Veyra.Play.Social;

public sealed class NearbyPlayerProfileWidget : UIWidget<NearbyPlayerProfileWidgetView>
{
    Portrait? portrait;

    public void SetPlayerInfo(PlayerData player, Action choose)
    {
        portrait!.Show(player.BaseInfo?.Id ?? 0);
        View.nearbyPlayerNameLabel.Written = player.Name;
        View.nearbyPlayerLevelLabel.text = $"{player.Level}";
        // Assigned instead of added, so that a row filled again for another player no longer calls
        // the callback of the previous one.
        View.playerProfileButton.onClick = choose;
    }

    public void ToggleSelectStyle(bool isSelected) => View.playerProfileButton.SetSelectedClass(isSelected);

    public void TakeFocus() => Focus.Set(View.playerProfileButton);

    protected override Task OnCreate()
    {
        portrait = new Portrait(View.avatarImage);
        // Players with a gamepad or the arrow keys choose by moving the focus.
        View.playerProfileButton.On<FocusInEvent>(_ => View.playerProfileButton.onClick?.Invoke());
        return Task.CompletedTask;
    }

    protected override void OnClear() => portrait?.Dispose();
}
