namespace Veyra.Play.Matches;

/// One rule of a game.
public sealed class HudModeIntroWidget : UIWidget<HudModeIntroWidgetView>
{
    public void SetString(string guide) => View.modeIntroLabel.text = guide;
}
