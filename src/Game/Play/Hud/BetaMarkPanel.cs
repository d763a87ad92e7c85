namespace Veyra.Play.Hud;

/// Who plays and which version, so that every picture that a tester sends tells it.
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
