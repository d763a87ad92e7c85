using Engine.Interface;
using Veyra.Framework.UI;

namespace Veyra.Gameplay.Modules.UI;

/// Shows one line of all that want to be shown. What it covers comes back after it.
public sealed class SubtitlesPanel : UIPanel
{
    /// Ids are never used twice in a run of the game.
    static int SubtitleCnt;

    readonly List<SubtitlesInfo> _list = [];
    bool _needRefresh = true;

    public override PanelEnum Name => PanelEnum.Subtitles;

    public override Type ViewType => typeof(SubtitlesView);

    SubtitlesView View => (SubtitlesView)_baseView!;

    /// Returns the id by which it can be removed.
    public int ShowNewSubtitles(SubtitlesInfo info)
    {
        info.id = ++SubtitleCnt;
        _list.Add(info);
        _needRefresh = true;
        return info.id;
    }

    public void RemoveSubtitles(int id) => _needRefresh |= _list.RemoveAll(info => info.id == id) > 0;

    protected override Task OnOpen()
    {
        MuiUtil.DisableAllPickingEvent(RootElement!, false);
        return Task.CompletedTask;
    }

    protected override void OnUpdate(float deltaTime)
    {
        for (var i = _list.Count - 1; i >= 0; i--)
        {
            var info = _list[i];
            if (!info.hasLife)
                continue;
            info.time -= deltaTime;
            _list[i] = info;
            if (info.time > 0)
                continue;
            _list.RemoveAt(i);
            _needRefresh = true;
        }
        if (!_needRefresh)
            return;
        _needRefresh = false;
        Refresh();
    }

    void Refresh()
    {
        View.SubtitlesCanvas.Style.Display = _list.Count > 0 ? Display.Flex : Display.None;
        if (_list.Count == 0)
            return;
        // Of equal ones the latest.
        var shown = _list[0];
        foreach (var info in _list)
            if (info.order <= shown.order)
                shown = info;
        View.subtitlesLabelPro.value = shown.content;
        if (shown.fontSize < 1)
            View.subtitlesLabelPro.label.Style.FontSize = View.subtitlesLabelPro.background.Style.FontSize = null;
        else
            View.subtitlesLabelPro.SetFontSize(shown.fontSize);
    }
}
