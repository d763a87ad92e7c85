using Engine.Interface;

namespace Veyra.Play.Tips;

/// Shows one line of all that want to be shown. What it covers comes back after it.
public sealed class SubtitlesPanel : UIPanel<SubtitlesView>
{
    /// Ids are never used twice in a run of the game.
    static int subtitleCnt;

    readonly List<SubtitlesInfo> list = [];
    bool needRefresh = true;

    /// Returns the id by which it can be removed.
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
        View.SubtitlesCanvas.Style.Display = list.Count > 0 ? Display.Flex : Display.None;
        if (list.Count == 0)
            return;
        // Of equal ones the latest.
        var shown = list[0];
        foreach (var info in list)
            if (info.order <= shown.order)
                shown = info;
        View.subtitlesLabelPro.value = shown.content;
        if (shown.fontSize < 1)
            View.subtitlesLabelPro.label.Style.FontSize = View.subtitlesLabelPro.background.Style.FontSize = null;
        else
            View.subtitlesLabelPro.SetFontSize(shown.fontSize);
    }
}
