namespace Veyra.Play.Matches;

/// <summary>Lists the rules of a match.</summary>
public sealed class HudModeIntroListWidget : UIWidget<HudModeIntroListWidgetView>
{
    readonly List<UIWidget> lines = [];

    /// <summary>Shows the title and the rules, which are separated by "|".</summary>
    public async Task AddGuide(string title, string guideText)
    {
        View.modeTitleLabel.text = title;
        foreach (var line in guideText.Split('|'))
            (await AddWidget<HudModeIntroWidget>(View.modeIntroGroup, lines))?.SetString(line);
    }

    protected override void OnClear() => MuiUtil.ClearWidgets(lines);
}
