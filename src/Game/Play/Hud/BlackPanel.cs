namespace Veyra.Play.Hud;

/// <summary>Covers the whole screen in black. Popups lie below it, so it disappears while one is shown.</summary>
public sealed class BlackPanel : UIPanel<BlackView>
{
    protected override void OnUpdate(float deltaTime) => RootElement!.IsShown = isShow && !PopupManager.IsAnyPopupShowing;
}
