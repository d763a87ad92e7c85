namespace Veyra.Play.Hud;

/// <summary>
/// Shows the player's id and the game's version while the cursor is visible, so that the screenshots in testers' reports contain them.
/// </summary>
public sealed class BetaMarkPanel : UIPanel<BetaMarkView>
{
    protected override Task OnOpen()
    {
        MuiUtil.DisableAllPickingEvent(RootElement!, false);
        View.uidLabel.text = $"{DataManager.Player?.BaseInfo?.Id}";
        View.verLabel.text = Define.assetVersion.Length > 0 ? Define.assetVersion : Define.appVersion;
        return Task.CompletedTask;
    }

    protected override void OnUpdate(float deltaTime) => RestingHud.Update(RootElement!);
}
