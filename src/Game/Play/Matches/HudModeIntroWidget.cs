namespace Veyra.Play.Matches;

/// <summary>A rule of a match.</summary>
public sealed class HudModeIntroWidget : UIWidget<HudModeIntroWidgetView>
{
    public void SetString(string guide) => View.modeIntroLabel.text = guide;
}
