namespace Veyra.Play.Tips;

/// <summary>
/// Shows the most important subtitle. When it ends, those that it has replaced appear again. The goal of a mission has a place of its own.
/// </summary>
public sealed class SubtitlesPanel : UIPanel<SubtitlesView>
{
    const int GoalOrder = 3;

    /// <summary>Number of subtitles since the start of the program, so that each has a different id.</summary>
    static int subtitleCnt;

    readonly List<SubtitlesInfo> list = [];
    bool needRefresh = true;

    /// <summary>The area that the subtitle covers on the canvas. Empty if there is none.</summary>
    internal static Rect Plate => UIManager.TryGetPanel<SubtitlesPanel>(PanelEnum.Subtitles, out var panel) && panel!.HasView
        && panel.View.subtitlesLabelPro.IsShown ? panel.View.subtitlesLabelPro.WorldBox : default;

    /// <summary>Adds a subtitle. Returns the id for removing it.</summary>
    public int ShowNewSubtitles(SubtitlesInfo info)
    {
        info.id = ++subtitleCnt;
        list.Add(info);
        needRefresh = true;
        return info.id;
    }

    public void RemoveSubtitles(int id) => needRefresh |= list.RemoveAll(info => info.id == id) > 0;

    protected override Task OnOpen()
    {
        MuiUtil.DisableAllPickingEvent(RootElement!, false);
        return Task.CompletedTask;
    }

    protected override void OnUpdate(float deltaTime)
    {
        // The mission's goal is hidden while a full-screen panel is open.
        RootElement!.SetClass("covered", UIManager.HasFullScreen());
        for (var i = list.Count - 1; i >= 0; i--)
        {
            var info = list[i];
            if (!info.hasLife)
                continue;
            info.time -= deltaTime;
            list[i] = info;
            if (info.time > 0)
                continue;
            list.RemoveAt(i);
            needRefresh = true;
        }
        if (!needRefresh)
            return;
        needRefresh = false;
        Refresh();
    }

    void Refresh()
    {
        var goal = list.FindLast(static info => info.order >= GoalOrder);
        View.goalGroup.IsShown = !string.IsNullOrEmpty(goal.content);
        View.goalLabelPro.value = goal.content ?? "";
        // If several have the same order, the latest is shown.
        SubtitlesInfo? shown = null;
        foreach (var info in list)
            if (info.order < GoalOrder && (shown == null || info.order <= shown.Value.order))
                shown = info;
        View.subtitlesLabelPro.IsShown = !string.IsNullOrEmpty(shown?.content);
        if (shown is not { } line)
            return;
        View.subtitlesLabelPro.value = line.content;
        if (line.fontSize < 1)
            View.subtitlesLabelPro.label.Style.FontSize = View.subtitlesLabelPro.background.Style.FontSize = null;
        else
            View.subtitlesLabelPro.SetFontSize(line.fontSize);
    }
}
