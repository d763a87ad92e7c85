namespace Veyra.Play.Matches;

/// What a game is about, line by line.
public sealed class HudModeIntroListWidget : UIWidget<HudModeIntroListWidgetView>
{
    readonly List<UIWidget> lines = [];

    /// A bar stands between two lines.
    public async Task AddGuide(string title, string guideText)
    {
        View.modeTitleLabel.text = title;
        foreach (var line in guideText.Split('|'))
            (await AddWidget<HudModeIntroWidget>(View.modeIntroGroup, lines))?.SetString(line);
    }

    protected override void OnClear() => MuiUtil.ClearWidgets(lines);
}
